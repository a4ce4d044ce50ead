#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class AvatarConfig;
class CalendarEventManager;
class EventTitle;
class ICalendarEventState;
class IServiceScreens;
class LeaderboardItem;
class NetworkManager;
class ScrollList;
struct EventRankingInfo;

// How the players of an event stand against each other, and what each place brings. It shows what is known at once, and asks for news.
class PopupLeaderboard : public Popup {
public:
    // Before it opens.
    void Setup(std::shared_ptr<const ICalendarEventState> eventState);
    void OpenChooseNamePopup();
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;
    void UpdateView() override;

    engine::Routine CoRefresh();
    void AddRows();
    LeaderboardItem& AddPlayer(const EventRankingInfo& ranking, std::size_t index);
    // Until the ranking is there; without a network it will not come.
    void ShowWaiting();

    engine::Ref<EventTitle> m_title;
    engine::Ref<engine::Text> m_timer;
    engine::Ref<ScrollList> m_players;
    engine::TemplateName m_row;
    engine::TemplateName m_ownRow;
    engine::ImageName m_starTournamentTrophy;
    engine::ImageName m_endOfContentTrophy;
    engine::Ref<engine::SceneObject> m_spinner;
    engine::Ref<engine::SceneObject> m_noConnection;
    // How long an answer may take, in seconds.
    float m_patience = 10;
    BOOST_DESCRIBE_CLASS(PopupLeaderboard, (Popup), (), (),
        (m_title, m_timer, m_players, m_row, m_ownRow, m_starTournamentTrophy, m_endOfContentTrophy, m_spinner, m_noConnection, m_patience,
            OpenChooseNamePopup))

    const AvatarConfig* m_avatarConfig = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    NetworkManager* m_networkManager = nullptr;
    IServiceScreens* m_screens = nullptr;
    std::shared_ptr<const ICalendarEventState> m_eventState;
};

}
