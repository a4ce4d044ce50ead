/*
 * Answers the game's requests over a TestServer from a state held in memory, so that a test can
 * play both sides. A request goes through Answer, which serves calendar and chapters directly,
 * carries out the operations of a POST and then returns either a prepared reply or the whole
 * player state. Tests change and read the same state through the public methods while the server's
 * threads use it, so one mutex guards it all. An operation is counted by its id only after it
 * succeeded, which makes sending a log twice harmless.
 */
#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/core/RecordCode.h"
#include "meta/inventory/InventoryItems.h"
#include "services/gameserver/ServerReplies.h"
#include "tests/engine/net/TestServer.h"
#include <map>
#include <mutex>

namespace zarn {

// A small game server in the test process. It keeps one player's items and the number of the last operation: what it knows already it
// passes over, and the first operation that the player cannot afford ends the request.
class GameServer {
public:
    GameServer()
        : m_server([this](const TestServer::Request& request) { return Answer(request); })
    {
    }

    const std::string& GetAddress() const { return m_server.GetAddress(); }
    std::vector<TestServer::Request> GetRequests() const { return m_server.GetRequests(); }

    // The next answers are these instead, one after the other. The server has carried out the request all the same.
    void SayInstead(std::vector<TestServer::Reply> replies)
    {
        const std::lock_guard lock(m_mutex);
        m_replies = std::move(replies);
    }
    // An item never seen counts 0, but asking creates its entry, so it appears in the inventory of
    // later answers.
    int GetCount(ItemType type, const std::string& id = {})
    {
        const std::lock_guard lock(m_mutex);
        return m_counts[{type, id}];
    }
    void SetCount(ItemType type, int count)
    {
        const std::lock_guard lock(m_mutex);
        m_counts[{type, ""}] = count;
    }
    void Grant(ItemBundle bundle)
    {
        const std::lock_guard lock(m_mutex);
        // The id is still intact as the key: std::move only casts, and the bundle is emptied by
        // the assignment after the key was looked up.
        m_bundles[bundle.id] = std::move(bundle);
    }
    void SetCalendar(std::vector<RawCalendarEvent> events)
    {
        const std::lock_guard lock(m_mutex);
        m_calendar.events = std::move(events);
    }
    // What it knows of the chapters from the first one on.
    void SetChapters(std::vector<ChapterResponse> chapters)
    {
        const std::lock_guard lock(m_mutex);
        // The player state lists the update times, while the chapters themselves are fetched one
        // by one. Both are replaced together so that they agree, and the times are copied first
        // because the move below empties the argument.
        m_state.chapters.clear();
        for (const ChapterResponse& chapter : chapters)
            m_state.chapters.push_back(chapter.updateTime);
        m_chapters = std::move(chapters);
    }
    // Its clock only moves with the test's.
    void Pass(std::int64_t seconds)
    {
        const std::lock_guard lock(m_mutex);
        // The server's time is in milliseconds: Pass(60) adds 60,000.
        m_state.serverTime += seconds * 1000;
    }
    // What the player has reached in events is up to the test.
    void SetEventProgress(std::vector<CalendarEventInfo> events)
    {
        const std::lock_guard lock(m_mutex);
        m_state.eventProgress = EventProgress{std::move(events)};
    }
    void SetNickname(std::string nickname)
    {
        const std::lock_guard lock(m_mutex);
        m_nickname = std::move(nickname);
    }
    std::int64_t GetLastOperationId()
    {
        const std::lock_guard lock(m_mutex);
        return m_state.lastOperationId;
    }

private:
    TestServer::Reply Answer(const TestServer::Request& request)
    {
        const std::lock_guard lock(m_mutex);
        // Calendar and chapter requests return before the prepared replies are looked at, so they
        // never use one up.
        if (request.path.starts_with("eventcalendar/"))
            return {.body = engine::Record<CalendarResponse>::WriteText(m_calendar)};
        // Chapters are numbered from 1 in the path: "progress/chapter/3" reads m_chapters.at(2). A
        // number for which SetChapters gave nothing makes at() throw.
        if (const std::string chapter = "progress/chapter/"; request.path.starts_with(chapter))
            return {.body = engine::Record<ChapterResponse>::WriteText(m_chapters.at(std::stoul(request.path.substr(chapter.size())) - 1))};
        if (request.method == "POST")
            Apply(engine::ParseJson(request.body, "a request"));
        if (!m_replies.empty()) {
            const TestServer::Reply reply = m_replies.front();
            m_replies.erase(m_replies.begin());
            return reply;
        }
        return {.body = WriteState()};
    }

    // Nickname and operations are both optional, and the nickname is taken even when an operation
    // fails later on.
    void Apply(const engine::json::value& body)
    {
        if (const engine::json::value* nickname = body.as_object().if_contains("nickname"))
            m_nickname = nickname->as_string();
        const engine::json::value* operations = body.as_object().if_contains("operations");
        if (!operations)
            return;
        for (const engine::json::value& operation : operations->as_array()) {
            const std::int64_t id = operation.at("id").to_number<std::int64_t>();
            // After operation 5, a request with 4, 5 and 6 carries out only 6. If 6 fails, the
            // last id stays 5 and what follows 6 is not tried, so the game can send them again.
            if (id <= m_state.lastOperationId)
                continue;
            if (!Apply(operation.as_object()))
                return;
            m_state.lastOperationId = id;
        }
    }

    // Returns false before anything is changed, so a refused operation leaves no trace. A type not
    // listed here returns true and counts as done without an effect.
    bool Apply(const engine::json::object& operation)
    {
        const std::string_view type = operation.at("type").as_string();
        if (type == "ClaimBundle") {
            const auto found = m_bundles.find(std::string(operation.at("bundleId").as_string()));
            if (found == m_bundles.end())
                return false;
            for (const BundleItem& item : found->second.items)
                m_counts[{item.type, item.id}] += item.amount;
            // A bundle can be claimed once; a second claim under a new operation id finds nothing
            // and ends the request.
            m_bundles.erase(found);
        } else if (type == "ClaimGachaItems") {
            for (const engine::json::value& item : operation.at("items").as_array())
                GetCountOf(item.at("type"), item.at("id")) += item.at("amount").to_number<int>();
        } else if (type == "PlayerLevelUp") {
            // Levelling up is paid for in experience: with 120 and a price of 100, 20 remain. The
            // new level is taken as the game sent it.
            int& experience = m_counts[{ItemType::Experience, ""}];
            if (experience < operation.at("xp").to_number<int>())
                return false;
            experience -= operation.at("xp").to_number<int>();
            m_playerLevel = operation.at("newLevel").to_number<int>();
        } else if (type == "SagaLevel") {
            const std::pair won(operation.at("chapterId").to_number<int>(), operation.at("level").to_number<int>());
            // Pairs compare the chapter first and then the level, so progress never goes back: at
            // (2, 5), winning (1, 9) changes nothing, and winning (2, 6) gives (2, 6).
            std::tie(m_state.curChapter, m_state.lastLevel) = std::max(std::pair(m_state.curChapter, m_state.lastLevel), won);
        } else if (type == "ClaimStarGacha") {
            m_state.starGacha = StarGachaResponse{operation.at("prevStarRequirement").to_number<int>(),
                operation.at("curStarRequirement").to_number<int>(), operation.at("starGachasClaimed").to_number<int>()};
        } else if (type == "AddCharacter") {
            m_characters[std::string(operation.at("characterId").as_string())] = operation.at("level").to_number<int>();
        } else if (type == "UpgradeCharacter") {
            // Unlike AddCharacter, this throws for a character that was never added.
            m_characters.at(std::string(operation.at("characterId").as_string())) = operation.at("newLevel").to_number<int>();
        } else if (type == "InventoryDeposit" || type == "InventoryWithdraw") {
            const int amount = operation.at("amount").to_number<int>();
            int& count = GetCountOf(operation.at("itemType"), operation.at("itemId"));
            // Withdrawing exactly what is there is allowed and leaves 0. An item not seen before
            // starts at 0, so withdrawing from it is refused.
            if (type == "InventoryWithdraw" && count < amount)
                return false;
            count += type == "InventoryDeposit" ? amount : -amount;
        }
        return true;
    }

    // The type must be the name of an ItemType. The reference points into a std::map and stays
    // valid when other items are added.
    int& GetCountOf(const engine::json::value& type, const engine::json::value& id)
    {
        return m_counts[{*engine::FindEnumerator<ItemType>(std::string_view(type.as_string())), std::string(id.as_string())}];
    }

    // Needs the mutex held, like both forms of Apply and GetCountOf. It is not recursive, so none
    // of them may call the public methods that lock it.
    std::string WriteState()
    {
        m_state.profile = PlayerProfileResponse{.id = "player", .nickname = m_nickname, .level = m_playerLevel};
        // Starts from an empty inventory each time; m_state lives on between answers, and the
        // items would otherwise pile up.
        m_state.inventory.emplace();
        for (const auto& [what, count] : m_counts)
            m_state.inventory->items.push_back({.type = static_cast<int>(what.first), .id = what.second, .count = count});
        // Characters go out as items too, but with a level instead of a count.
        for (const auto& [id, level] : m_characters)
            m_state.inventory->items.push_back({.type = static_cast<int>(ItemType::Character), .id = id, .level = level});
        for (const auto& [id, bundle] : m_bundles)
            m_state.inventory->itemBundles.push_back(bundle);
        return engine::Record<PlayerStateResponse>::WriteText(m_state);
    }

    std::mutex m_mutex;
    // The same moment at which the clock of PlayerServices starts, there in seconds and here in
    // milliseconds.
    PlayerStateResponse m_state{.serverTime = 1'800'000'000'000};
    CalendarResponse m_calendar;
    std::vector<ChapterResponse> m_chapters;
    // Both currencies exist from the start, so the first answer already lists them with 0.
    std::map<std::pair<ItemType, std::string>, int> m_counts{{{ItemType::SoftCurrency, ""}, 0}, {{ItemType::HardCurrency, ""}, 0}};
    std::map<std::string, int> m_characters;
    int m_playerLevel = 1;
    std::string m_nickname;
    engine::OrderedMap<std::string, ItemBundle> m_bundles;
    std::vector<TestServer::Reply> m_replies;
    // Last: its threads use the rest.
    TestServer m_server;
};

}
