#pragma once
#include "meta/inventory/ItemBundle.h"
#include "services/player/LevelRecords.h"
#include <optional>

// What the game server answers. The names of the members are those on the wire.
namespace zarn {

struct PlayerProfileResponse {
    std::string id = {};
    std::string nickname = {};
    std::string avatar = {};
    bool hasFacebook = false;
    int level = 1;
};
BOOST_DESCRIBE_STRUCT(PlayerProfileResponse, (), (id, nickname, avatar, hasFacebook, level))

// An item before anybody has looked at what it is.
struct RawInventoryItem {
    // The number of an ItemType; newer servers may know more of them.
    int type = 0;
    std::string id = {};
    int count = 0;
    int level = 1;
};
BOOST_DESCRIBE_STRUCT(RawInventoryItem, (), (type, id, count, level))

// Those of which this version knows everything. The server keeps the others for a newer one.
struct KnownItemBundles : std::vector<ItemBundle> { };
void FromJson(const engine::json::value& from, KnownItemBundles& to, const engine::JsonPlace& place);

struct InventoryResponse {
    std::vector<RawInventoryItem> items = {};
    KnownItemBundles itemBundles = {};
};
BOOST_DESCRIBE_STRUCT(InventoryResponse, (), (items, itemBundles))

struct StarGachaResponse {
    int prevStarRequirement = 0;
    int curStarRequirement = 0;
    int starGachasClaimed = 0;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(StarGachaResponse, (), (prevStarRequirement, curStarRequirement, starGachasClaimed))

struct CalendarEventInfo {
    std::string id = {};
    std::string groupId = {};
    std::string type = {};
    int score = 0;
    int rank = 0;
    int level = 0;
};
BOOST_DESCRIBE_STRUCT(CalendarEventInfo, (), (id, groupId, type, score, rank, level))

struct EventProgress {
    std::vector<CalendarEventInfo> events = {};
};
BOOST_DESCRIBE_STRUCT(EventProgress, (), (events))

struct OfferResponse {
    std::string offerId = {};
    // In milliseconds, by the server's clock.
    std::int64_t purchaseTime = 0;
};
BOOST_DESCRIBE_STRUCT(OfferResponse, (), (offerId, purchaseTime))

struct ChapterUpdated {
    int chapter = 0;
    std::int64_t updateTime = 0;
    std::vector<LevelRecord> levels = {};
};
BOOST_DESCRIBE_STRUCT(ChapterUpdated, (), (chapter, updateTime, levels))

struct ChapterResponse : ChapterUpdated { };
BOOST_DESCRIBE_STRUCT(ChapterResponse, (ChapterUpdated), ())

// Everything that the server knows about the player.
struct PlayerStateResponse {
    int curChapter = 0;
    int lastLevel = 0;
    // When each chapter's results last changed, from chapter 1 on.
    std::vector<std::int64_t> chapters = {};
    std::int64_t lastOperationId = 0;
    // In milliseconds since 1970, as is the next one.
    std::int64_t serverTime = 0;
    std::int64_t unlimitedLivesEnd = 0;
    // An answer without these two is none.
    std::optional<PlayerProfileResponse> profile = {};
    std::optional<InventoryResponse> inventory = {};
    std::vector<ChapterUpdated> chaptersUpdated = {};
    std::optional<StarGachaResponse> starGacha = {};
    std::optional<EventProgress> eventProgress = {};
    std::vector<OfferResponse> offers = {};
    std::int64_t flags = 0;
    std::int64_t achievementsUpdated = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerStateResponse, (),
    (curChapter, lastLevel, chapters, lastOperationId, serverTime, unlimitedLivesEnd, profile, inventory, chaptersUpdated, starGacha, eventProgress,
        offers, flags, achievementsUpdated))

// Both throw a JsonError for what no honest server says.
void CheckPlayerState(const PlayerStateResponse& state, std::string_view source);
void CheckLevels(const std::vector<LevelRecord>& levels, std::string_view source);

struct PlayerInLeaderboard {
    std::string name = {};
    std::string avatar = {};
    int score = 0;
    int rank = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerInLeaderboard, (), (name, avatar, score, rank))

struct EventRankingInfo {
    std::string id = {};
    std::string groupId = {};
    int size = 0;
    std::vector<PlayerInLeaderboard> players = {};
    // Where the player stands among them.
    int myIndex = 0;
};
BOOST_DESCRIBE_STRUCT(EventRankingInfo, (), (id, groupId, size, players, myIndex))

// Throws a JsonError for more players than a screen can show.
void CheckRanking(const EventRankingInfo& ranking, std::string_view source);

struct AchievementState {
    int id = 0;
    int level = 0;
    int value = 0;
};
BOOST_DESCRIBE_STRUCT(AchievementState, (), (id, level, value))

struct AchievementsResponse {
    std::vector<AchievementState> achievements = {};
};
BOOST_DESCRIBE_STRUCT(AchievementsResponse, (), (achievements))

struct RawCalendarEvent {
    std::string id = {};
    std::string name = {};
    std::string templateTypeName = {};
    std::int64_t startDateSec = 0;
    std::int64_t endDateSec = 0;
    // The template's settings.
    JsonText config = {};
};
BOOST_DESCRIBE_STRUCT(RawCalendarEvent, (), (id, name, templateTypeName, startDateSec, endDateSec, config))

struct CalendarResponse {
    std::vector<RawCalendarEvent> events = {};
};
BOOST_DESCRIBE_STRUCT(CalendarResponse, (), (events))

}
