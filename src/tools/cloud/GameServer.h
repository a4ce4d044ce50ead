#pragma once
#include "engine/net/WebServer.h"
#include "tools/cloud/EventRankings.h"
#include "tools/cloud/PlayerBooks.h"
#include <mutex>

namespace zarn {

// A small game server inside this process, for one player.
class GameServer {
public:
    using Liar = std::function<void(const engine::WebServer::Request& request, engine::WebServer::Reply& reply)>;

    GameServer();
    ~GameServer();

    const std::string& GetAddress() const { return m_server.GetAddress(); }
    std::vector<engine::WebServer::Request> GetRequests() const { return m_server.GetRequests(); }

    // The next answers are these instead, one after the other. The server has carried out the request all the same.
    void SayInstead(std::vector<engine::WebServer::Reply> replies);
    // Has the last word on every answer from now on, and may take its time.
    void SetLiar(Liar liar);
    int GetCount(ItemType type, const std::string& id = {});
    void SetCount(ItemType type, int count);
    void Grant(ItemBundle bundle);
    void SetCalendar(std::vector<RawCalendarEvent> events);
    // What it knows of the chapters from the first one on.
    void SetChapters(std::vector<ChapterResponse> chapters);
    // Its clock only moves with this, and a little with each answer, unless it keeps its books in a file.
    void Pass(std::int64_t seconds);
    void SetEventProgress(std::vector<CalendarEventInfo> events);
    void SetNickname(std::string nickname);
    std::int64_t GetLastOperationId();
    // What it has answered last, or would have.
    std::string GetLastAnswer();
    // Without them nobody is ranked, and no event brings a reward.
    void SetRivals(std::vector<PlayerInLeaderboard> rivals);

    // Goes on with the books in this file, or begins them with this state, and follows the real time. What it has answered is in the file,
    // even after a crash.
    void KeepBooks(std::string file, PlayerStateResponse beginning);

private:
    engine::WebServer::Reply Answer(const engine::WebServer::Request& request);
    engine::WebServer::Reply AnswerHonestly(const engine::WebServer::Request& request);
    std::string WriteAnswer(const engine::WebServer::Request& request);

    std::mutex m_mutex;
    PlayerBooks m_books;
    std::string m_file;
    CalendarResponse m_calendar;
    std::vector<ChapterResponse> m_chapters;
    std::optional<EventRankings> m_rankings;
    std::vector<engine::WebServer::Reply> m_replies;
    std::string m_lastAnswer;
    Liar m_liar;
    // Last: its threads use the rest.
    engine::WebServer m_server;
};

}
