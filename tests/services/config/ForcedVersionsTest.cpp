/*
 * Checks how version numbers compare and which version, if any, a player on a given channel must
 * install.
 */
#include "services/config/ForcedVersions.h"
#include "engine/core/Log.h"
#include <gtest/gtest.h>
#include <stdexcept>

namespace zarn {

TEST(ForcedVersions, VersionsCompareByNumber)
{
    // As text, 1.10.0 would come before 1.9.3. By number, 10 is greater than 9.
    EXPECT_GT(ForcedVersions::CompareVersions("1.10.0", "1.9.3"), 0);
    EXPECT_EQ(ForcedVersions::CompareVersions("1.2.3", "1.2.3"), 0);
    EXPECT_LT(ForcedVersions::CompareVersions("1.2.3.4", "1.2.3.5"), 0);
    // A missing part is not taken for zero: different lengths throw in either order, as do letters
    // and empty parts.
    for (const auto& [a, b] : {std::pair("1.2", "1.2.0"), {"1.2.0", "1.2"}, {"1.2.0", "1.2.0.0"}, {"1.2.x", "1.2.0"}, {"1..2", "1.2.0"}})
        EXPECT_THROW(ForcedVersions::CompareVersions(a, b), std::invalid_argument) << a << " " << b;
}

TEST(ForcedVersions, FindsWhatThePlayerMustInstall)
{
    const engine::LogCapture log;
    const ForcedVersions versions{.stores = {{"amazon", "a"}, {"velkor", "v"}},
        .minVersions = {{"3.0", {"all"}}, {"2.0.0", {"all"}}, {"4.0.0", {"amazon"}}},
        .forcedVersions = {{{"2.1.0", "2.1.1"}, {"velkor"}}}};
    struct Case {
        const char* version;
        const char* channel;
        const char* required;
    };
    // At 2.0.0 the general minimum is met, but amazon has its own of 4.0.0. The forced list gives
    // 2.1.1 for velkor and nothing for a channel it does not name. A broken version yields an
    // empty answer instead of an exception, and the malformed "3.0" raises nobody's minimum.
    for (const Case& test : {Case{"1.9.9", "velkor", "2.0.0"}, {"2.0.0", "velkor", ""}, {"2.0.0", "amazon", "4.0.0"}, {"2.1.1", "velkor", "2.1.1"},
             {"2.1.1", "other", ""}, {"broken", "velkor", ""}})
        EXPECT_EQ(versions.FindRequiredVersion(test.version, test.channel), test.required) << test.version << " " << test.channel;
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "'3.0' is ignored"));
    EXPECT_EQ(versions.GetStoreAddress("velkor"), "v");
    // "all" stands for the channels in a list, but is no store with an address.
    EXPECT_EQ(versions.GetStoreAddress("all"), "");
}

}
