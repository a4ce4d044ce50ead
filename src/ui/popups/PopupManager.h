#pragma once
#include "engine/core/TypeName.h"
#include "engine/scene/Templates.h"
#include "ui/popups/Overlay.h"
#include "ui/popups/Popup.h"
#include "ui/popups/StatusBarStack.h"
#include <deque>

namespace zarn {

class MapMenuBar;
class Tooltip;
class TransitionEffect;
enum class MapDirection;

// Owns every screen and dialog, from GetPopup on, and shows them in three layers, with overlays behind them and the status bar and the
// map's menu bar among them. It lives as long as the application.
class PopupManager : public engine::Component {
public:
    // Makes the manager below the root and lets everybody ask for it.
    static PopupManager& Install(engine::Container& services, engine::SceneObject& root);

    // A closed popup of this very class, ready to be opened.
    template <std::derived_from<Popup> T> T& GetPopup();
    // For development: by the name of its class. GetScreens knows them all.
    Popup& GetPopup(const std::string& screen);
    std::vector<std::string> GetScreens() const;

    // Popups that must not come at once wait here for each other.
    void EnqueuePopup(Popup& popup);

    // Takes all popups away; nobody who waits for them to close is called.
    void CloseAllPopups();

    template <class T> bool IsPopupOpen() const { return GetOpenedPopup<T>() != nullptr; }
    // From when it begins to open until it has closed.
    template <class T> T* GetOpenedPopup() const { return static_cast<T*>(FindOpened(typeid(T))); }
    // The two bars do not count.
    bool IsAnyPopupOpen() const { return !m_openedPopups.empty(); }
    // Notes that only pass by do not count either.
    bool IsAnswerAwaited() const;
    int GetOpenPopupCount() const { return static_cast<int>(m_openedPopups.size()); }

    std::shared_ptr<GlobalInputLock> GetGlobalInputLock() { return std::make_shared<GlobalInputLock>(m_inputLocks); }
    // Nothing can be touched while somebody holds a lock, or while a scene gives way to another.
    bool IsInputLocked() const;

    void ShowOverlay(IOverlayOwner& owner);
    void HideOverlay(const IOverlayOwner& owner);

    // What a screen wants of the status bar, as long as it is the uppermost one.
    void ShowStatusBarForPopup(Popup& popup, const StatusBarStack::Wish& wish);
    // What is seen of it when no screen is open.
    void ShowStatusBarForScene(StatusBar::Buttons visible, bool interactive);
    // With the map, or what else its tab shows.
    void ShowMenuBar(MapDirection direction);
    void ShowMenuBar();
    void HideMenuBar() { m_mapMenuBar->SetActive(false); }
    // For the map; everywhere else both are hidden.
    void InitializeAndShowStatusBarAndMapMenuBar();
    void HideStatusBarAndMapMenuBar();

    StatusBar& GetStatusBar() const { return *m_statusBar; }
    MapMenuBar& GetMapMenuBar() const;
    // On the map, land is seen beside the popups in a window that is wider than they are. These shade it.
    bool GetBordersVisible() const { return m_borders->IsActive(); }
    void SetBordersVisible(bool visible) { m_borders->SetActive(visible); }
    // Lies over everything while one scene gives way to another.
    TransitionEffect& GetTransition() const { return *m_transition; }
    // All popups, bars and tooltips stand here.
    engine::SceneObject& GetPopupRoot() const { return *m_popupRoot; }

private:
    friend class Popup;

    struct PopupContainer {
        int orderInLayer = 0;
        Popup* popup = nullptr;
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override { OpenNextQueued(); }

    // Throws when it has not got its services: it could only crash later.
    static void Prepare(Popup& made);
    // What a popup asks for on its way in and out.
    void ShowPopup(Popup& popup, int orderInLayer);
    void HidePopup(const Popup& popup);
    void Keep(Popup& closed) { m_closedPersistentPopups.push_back(&closed); }
    // What is left of one that is gone, however it went.
    void Forget(const Popup& popup);

    void OpenNextQueued();
    void ShowTooltip(Tooltip& tooltip);
    void UpdateStatusBar();
    // Puts everything into the order in which it is drawn.
    void Arrange();

    static engine::TemplateName GetTemplate(const std::string& screen);
    Popup* TakeKept(const std::type_info& type);
    Popup* FindOpened(const std::type_info& type) const;
    PopupContainer* FindContainer(const Popup& popup);

    engine::Ref<engine::SceneObject> m_popupRoot;
    engine::Ref<engine::SceneObject> m_borders;
    engine::Ref<Overlay> m_overlayInvisible;
    engine::Ref<Overlay> m_overlayGray;
    engine::Ref<StatusBar> m_statusBar;
    engine::Ref<engine::SceneObject> m_mapMenuBar;
    engine::Ref<TransitionEffect> m_transition;
    BOOST_DESCRIBE_CLASS(
        PopupManager, (Component), (), (), (m_popupRoot, m_borders, m_overlayInvisible, m_overlayGray, m_statusBar, m_mapMenuBar, m_transition))

    engine::Templates* m_templates = nullptr;
    GlobalInputLock::Count m_inputLocks = std::make_shared<int>(0);
    // Lower layers first, and in each layer in the order in which they were shown.
    std::vector<PopupContainer> m_openedPopups;
    // Closed ones that wait for another time.
    std::vector<Popup*> m_closedPersistentPopups;
    std::deque<engine::Ref<Popup>> m_queue;
    engine::Ref<Popup> m_fromQueue;
    std::vector<engine::Ref<engine::SceneObject>> m_tooltips;
    StatusBarStack m_statusBarStack;
};

template <std::derived_from<Popup> T> T& PopupManager::GetPopup()
{
    if (Popup* kept = TakeKept(typeid(T)))
        return static_cast<T&>(*kept);
    T& made = m_templates->Create<T>(GetTemplate(engine::GetTypeName(typeid(T))), *m_popupRoot);
    Prepare(made);
    return made;
}

}
