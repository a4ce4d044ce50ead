/*
 * Decides whether a version of the game may still be played on a distribution channel.
 * FindRequiredVersion asks the least versions first, which are compared part by part as numbers,
 * and then the lists of single versions, which are compared as plain text. An empty result means
 * that nothing forbids the version. A malformed least version is logged and passed over, so it
 * cannot stop the other entries from being checked.
 */
#include "services/config/ForcedVersions.h"
#include "engine/core/RecordCode.h"
#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <charconv>
#include <stdexcept>

template struct engine::Record<zarn::ForcedVersions>;

namespace zarn {

namespace {

bool Contains(const std::vector<std::string>& list, std::string_view text) { return std::ranges::find(list, text) != list.end(); }

// An entry whose list contains "all" holds for every channel; otherwise the name must match
// exactly, capitals included.
bool IsMeant(const std::vector<std::string>& channels, std::string_view name) { return Contains(channels, name) || Contains(channels, "all"); }

std::vector<std::string> Split(std::string_view version)
{
    std::vector<std::string> parts;
    // Neighbouring dots are not merged: "1..2" gives three parts with an empty one in the middle,
    // which ReadPart then refuses.
    boost::split(parts, version, boost::is_any_of("."));
    return parts;
}

int ReadPart(const std::string& part)
{
    int number = 0;
    const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
    // The whole part must be one number. "3b" leaves a letter over, an empty part has no digits,
    // and too large a number sets the error; all of them throw.
    if (error != std::errc() || end != part.data() + part.size() || number < 0)
        throw std::invalid_argument("'" + part + "' is no part of a version");
    return number;
}

}

bool ForcedVersions::MinVersionSettings::HasDistributionChannel(std::string_view name) const { return IsMeant(distributionChannels, name); }

bool ForcedVersions::ForcedVersionsSettings::HasDistributionChannel(std::string_view name) const { return IsMeant(distributionChannels, name); }

bool ForcedVersions::ForcedVersionsSettings::HasVersion(std::string_view text) const { return Contains(versions, text); }

std::string ForcedVersions::FindRequiredVersion(const std::string& version, std::string_view distributionChannel) const
{
    // A least version that applies wins over the exact lists. It returns the version to reach,
    // whereas FindForcedVersion returns the player's own, so callers can rely only on empty or
    // not.
    const std::string found = FindMinVersion(version, distributionChannel);
    return found.empty() ? FindForcedVersion(version, distributionChannel) : found;
}

std::string ForcedVersions::FindMinVersion(const std::string& version, std::string_view distributionChannel) const
{
    for (const MinVersionSettings& entry : minVersions) {
        try {
            // The channel is tested first, so entries for other channels are never parsed. The
            // first entry that applies wins, not the highest: with 2.0.0 listed before 3.0.0,
            // version 1.9.0 gets 2.0.0.
            if (entry.HasDistributionChannel(distributionChannel) && CompareVersions(version, entry.version) < 0)
                return entry.version;
        } catch (const std::invalid_argument& error) {
            engine::LogError("The least version '" + entry.version + "' is ignored: " + error.what());
        }
    }
    return {};
}

std::string ForcedVersions::FindForcedVersion(const std::string& version, std::string_view distributionChannel) const
{
    // Channel and version must match within the same entry. The text has to be identical, so "1.2"
    // does not match "1.2.0".
    const bool isForced = std::ranges::any_of(forcedVersions,
        [&](const ForcedVersionsSettings& entry) { return entry.HasDistributionChannel(distributionChannel) && entry.HasVersion(version); });
    return isForced ? version : "";
}

std::string ForcedVersions::GetStoreAddress(std::string_view distributionChannel) const
{
    // Here "all" has no special meaning: a store is found only under the channel's own name, and
    // the first one counts.
    const auto found = std::ranges::find(stores, distributionChannel, &StoreSettings::distributionChannel);
    return found == stores.end() ? "" : found->address;
}

int ForcedVersions::CompareVersions(std::string_view verA, std::string_view verB)
{
    constexpr std::size_t LEAST_PARTS = 3;
    const std::vector<std::string> a = Split(verA);
    const std::vector<std::string> b = Split(verB);
    if (a.size() < LEAST_PARTS)
        throw std::invalid_argument("Version 'verA' must have at least 3 parts!");
    if (b.size() < LEAST_PARTS)
        throw std::invalid_argument("Version 'verB' must have at least 3 parts!");
    if (a.size() != b.size())
        throw std::invalid_argument("Version 'verA' must have same amount of parts as 'verB'!");
    // Numbers decide, not text: 1.10.0 against 1.9.3 gives 0, then 10 - 9 = 1, so the first is
    // newer. Parts after the first difference are not read. ReadPart returns nothing below 0, so
    // the subtraction cannot overflow.
    for (std::size_t i = 0; i < a.size(); i++)
        if (const int difference = ReadPart(a[i]) - ReadPart(b[i]); difference != 0)
            return difference;
    return 0;
}

}
