/*
 * Places the player among fixed rivals by score and turns the final place into a reward bundle.
 * Settle uses Rank to refresh the player's ranks, then pays out and removes the events that have
 * ended.
 */
#include "tools/cloud/EventRankings.h"
#include "engine/core/RecordCode.h"
#include "meta/events/CalendarEvents.h"
#include <algorithm>

namespace zarn {

namespace {

// The reward for the player's place; none for a place without one.
std::optional<ItemBundle> MakeReward(const RawCalendarEvent& event, const CalendarEventInfo& reached)
{
    const std::shared_ptr<const CalendarEventBase> known = CalendarEventDeserializer::Deserialize(event);
    // Ranks count from 1, rewards from 0. With three rewards, rank 3 takes index 2 and rank 4 gets
    // nothing.
    if (!known || reached.rank < 1 || reached.rank > static_cast<int>(known->rewards.size()))
        return std::nullopt;
    const EventRewardSourceData source{.id = event.id, .type = event.templateTypeName, .score = reached.score, .rank = reached.rank};
    return ItemBundle{.id = "reward of " + event.id,
        .source = ItemBundleSource::EventReward,
        .sourceData = {engine::Record<EventRewardSourceData>::WriteText(source)},
        .items = known->rewards[static_cast<std::size_t>(reached.rank - 1)]};
}

}

// Needs the player's profile. An event without progress counts as a score of 0.
EventRankingInfo EventRankings::Rank(const std::string& eventId, const PlayerStateResponse& player) const
{
    const std::vector<CalendarEventInfo> events = player.eventProgress.value_or(EventProgress()).events;
    const auto reached = std::ranges::find(events, eventId, &CalendarEventInfo::id);
    EventRankingInfo ranking{.id = eventId, .groupId = "local", .size = static_cast<int>(m_rivals.size()) + 1, .players = m_rivals};
    std::ranges::stable_sort(ranking.players, std::ranges::greater(), &PlayerInLeaderboard::score);
    const int score = reached == events.end() ? 0 : reached->score;
    // Only a lower score counts as behind, so the player comes after rivals with the same score.
    // Among 50, 30, 30 and 10, a player with 30 gets index 3 and rank 4. This relies on the
    // descending order made above.
    const auto behind = std::ranges::find_if(ranking.players, [score](const PlayerInLeaderboard& rival) { return rival.score < score; });
    // Taken before the insertion, which may invalidate the iterator.
    ranking.myIndex = static_cast<int>(behind - ranking.players.begin());
    ranking.players.insert(behind, {.name = player.profile->nickname, .avatar = player.profile->avatar, .score = score});
    for (int rank = 1; PlayerInLeaderboard & each : ranking.players)
        each.rank = rank++;
    return ranking;
}

void EventRankings::Settle(const std::vector<RawCalendarEvent>& calendar, PlayerStateResponse& player) const
{
    if (!player.eventProgress)
        return;
    std::vector<CalendarEventInfo>& events = player.eventProgress->events;
    // Must come before the payout, because MakeReward reads the rank stored here.
    for (CalendarEventInfo& reached : events)
        reached.rank = Rank(reached.id, player).myIndex + 1;
    for (const RawCalendarEvent& event : calendar) {
        const auto reached = std::ranges::find(events, event.id, &CalendarEventInfo::id);
        // The end is in seconds and serverTime in milliseconds: an end of 100 is settled from
        // 100000 on.
        if (reached == events.end() || event.endDateSec * 1000 > player.serverTime)
            continue;
        if (std::optional<ItemBundle> reward = MakeReward(event, *reached))
            player.inventory->itemBundles.push_back(std::move(*reward));
        // Removed even if there was no reward, so that a later call cannot pay for the same event
        // again.
        events.erase(reached);
    }
}

}
