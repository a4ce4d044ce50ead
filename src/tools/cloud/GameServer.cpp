/*
 * Plays a game server for one player: it answers web requests from books in memory and, once
 * KeepBooks has named a file, saves them there. Requests come in through Answer, which has
 * AnswerHonestly look up or change the books and then lets m_liar alter the reply. The other
 * public methods change or read the same books, so they and the request path share m_mutex.
 */
#include "tools/cloud/GameServer.h"
#include "engine/core/Files.h"
#include "engine/core/RecordCode.h"
#include <chrono>

using engine::WebServer;

namespace zarn {

namespace {

// An empty file name means the books live in memory only, so nothing is written.
void SaveBooks(const std::string& file, const PlayerStateResponse& state)
{
    if (!file.empty())
        engine::ReplaceFile(file, engine::Record<PlayerStateResponse>::WriteText(state), false);
}

}

GameServer::GameServer()
    : m_server([this](const WebServer::Request& request) { return Answer(request); })
{
}

GameServer::~GameServer() = default;

void GameServer::SayInstead(std::vector<WebServer::Reply> replies)
{
    // The new list replaces what is left of the old one, so an empty list brings the honest
    // answers back.
    const std::lock_guard lock(m_mutex);
    m_replies = std::move(replies);
}

void GameServer::SetLiar(Liar liar)
{
    const std::lock_guard lock(m_mutex);
    m_liar = std::move(liar);
}

int GameServer::GetCount(ItemType type, const std::string& id)
{
    const std::lock_guard lock(m_mutex);
    // Asking about an item that the player lacks adds an entry for it to the inventory.
    return m_books.GetCount(type, id);
}

void GameServer::SetCount(ItemType type, int count)
{
    const std::lock_guard lock(m_mutex);
    m_books.GetCount(type) = count;
}

void GameServer::Grant(ItemBundle bundle)
{
    const std::lock_guard lock(m_mutex);
    // The items do not count yet. They wait in the bundle until a ClaimBundle operation names its
    // id.
    m_books.state.inventory->itemBundles.push_back(std::move(bundle));
    // Saved at once, while the other setters leave it to the next answer that carries the player's
    // state.
    SaveBooks(m_file, m_books.state);
}

void GameServer::SetCalendar(std::vector<RawCalendarEvent> events)
{
    const std::lock_guard lock(m_mutex);
    m_calendar.events = std::move(events);
}

void GameServer::SetChapters(std::vector<ChapterResponse> chapters)
{
    const std::lock_guard lock(m_mutex);
    // The state holds just the update times, in the order of the chapters, and AnswerHonestly
    // serves the chapters themselves. Both are replaced under one lock so that they match.
    m_books.state.chapters.clear();
    for (const ChapterResponse& chapter : chapters)
        m_books.state.chapters.push_back(chapter.updateTime);
    m_chapters = std::move(chapters);
}

void GameServer::Pass(std::int64_t seconds)
{
    const std::lock_guard lock(m_mutex);
    // The clock counts milliseconds, so Pass(60) adds 60,000. With a file the next request
    // overwrites this with the real time.
    m_books.state.serverTime += seconds * 1000;
}

void GameServer::SetEventProgress(std::vector<CalendarEventInfo> events)
{
    const std::lock_guard lock(m_mutex);
    m_books.state.eventProgress = EventProgress{std::move(events)};
}

void GameServer::SetNickname(std::string nickname)
{
    const std::lock_guard lock(m_mutex);
    m_books.state.profile->nickname = std::move(nickname);
}

std::int64_t GameServer::GetLastOperationId()
{
    const std::lock_guard lock(m_mutex);
    return m_books.state.lastOperationId;
}

std::string GameServer::GetLastAnswer()
{
    const std::lock_guard lock(m_mutex);
    return m_lastAnswer;
}

void GameServer::SetRivals(std::vector<PlayerInLeaderboard> rivals)
{
    const std::lock_guard lock(m_mutex);
    m_rankings.emplace(std::move(rivals));
    // From now on EventScore and SpaceRaceLevel operations change the books, and nothing in this
    // class turns that off again.
    m_books.countsEvents = true;
}

void GameServer::KeepBooks(std::string file, PlayerStateResponse beginning)
{
    const std::lock_guard lock(m_mutex);
    m_file = std::move(file);
    m_books.state = std::move(beginning);
    // Books found in the file win over the given beginning, which stays when nothing can be read.
    if (const std::optional<std::string> books = engine::ReadFile(m_file))
        m_books.state = engine::Record<PlayerStateResponse>::ReadText(*books, m_file);
}

WebServer::Reply GameServer::Answer(const WebServer::Request& request)
{
    WebServer::Reply reply = AnswerHonestly(request);
    Liar liar;
    {
        // The copy lets SetLiar replace m_liar while the old one still runs. As the mutex is free
        // by then, the liar can call methods such as GetCount without a deadlock.
        const std::lock_guard lock(m_mutex);
        liar = m_liar;
    }
    // Others are answered meanwhile.
    if (liar)
        liar(request, reply);
    return reply;
}

WebServer::Reply GameServer::AnswerHonestly(const WebServer::Request& request)
{
    const std::lock_guard lock(m_mutex);
    // Without a file each request moves the clock by one millisecond, so no two answers carry the
    // same time unless a caller sets it back.
    m_books.state.serverTime = m_file.empty()
        ? m_books.state.serverTime + 1
        : std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
    // The calendar and the chapters return early: they use up no reply from SayInstead, save
    // nothing and leave m_lastAnswer alone.
    if (request.path.starts_with("eventcalendar/"))
        return {.body = engine::Record<CalendarResponse>::WriteText(m_calendar)};
    // Chapters count from 1 in the path: "progress/chapter/3" reads index 2. A number outside the
    // list makes at() throw.
    if (const std::string chapter = "progress/chapter/"; request.path.starts_with(chapter))
        return {.body = engine::Record<ChapterResponse>::WriteText(m_chapters.at(std::stoul(request.path.substr(chapter.size())) - 1))};

    // The request is carried out and saved before a prepared reply can take the place of its
    // answer. A player who is told of a failure and sends the same operations again has them
    // skipped by their ids.
    m_lastAnswer = WriteAnswer(request);
    SaveBooks(m_file, m_books.state);
    if (m_replies.empty())
        return {.body = m_lastAnswer};
    WebServer::Reply instead = std::move(m_replies.front());
    m_replies.erase(m_replies.begin());
    return instead;
}

// The caller must hold m_mutex, since this changes the books.
std::string GameServer::WriteAnswer(const WebServer::Request& request)
{
    PlayerStateResponse& state = m_books.state;
    // The event's id is what stands between the two parts: "event/race7/ranking" has 19
    // characters, less 6 and 8 leaves the 5 of "race7".
    if (const std::string event = "event/", ranking = "/ranking"; m_rankings && request.path.starts_with(event) && request.path.ends_with(ranking))
        return engine::Record<EventRankingInfo>::WriteText(
            m_rankings->Rank(request.path.substr(event.size(), request.path.size() - event.size() - ranking.size()), state));

    // Other methods count as an empty object, so they bring no operations.
    const engine::json::value body = request.method == "POST" ? engine::ParseJson(request.body, "a request") : engine::json::object();
    if (request.path == "player/profile") {
        engine::ReadValue(body, *state.profile, engine::JsonPlace("a request"));
        return engine::Record<PlayerProfileResponse>::WriteText(*state.profile);
    }
    if (const engine::json::value* operations = body.as_object().if_contains("operations"))
        m_books.Apply(operations->as_array());
    // Follows the operations so that the rankings see the scores of this very request, and
    // precedes the writing so that the answer shows what Settle has changed.
    if (m_rankings)
        m_rankings->Settle(m_calendar.events, state);
    return engine::Record<PlayerStateResponse>::WriteText(state);
}

}
