/*
 * Checks that the silent service logs a posted event at debug level, behind a fixed prefix.
 */
#include "audio/SilentAudio.h"
#include "engine/core/Log.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(SilentAudio, WritesIntoTheLogWhatWouldBeHeard)
{
    const engine::LogCapture log;
    SilentAudio().PostEvent("sfx/ui/ui_select", nullptr, 0);
    EXPECT_TRUE(log.Has(engine::LogLevel::Debug, "sound: sfx/ui/ui_select"));
}

}
