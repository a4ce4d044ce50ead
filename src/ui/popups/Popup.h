#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/ComponentType.h"
#include "foundation/FSM.h"
#include "ui/animseq/UIAnimSequence.h"
#include "ui/popups/GlobalInputLock.h"
#include "ui/popups/IOverlayOwner.h"
#include "ui/popups/OpenCloseTweening.h"
#include "ui/popups/StatusBarStack.h"
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Button;
class Input;
}

namespace zarn {

class IAudioWrapper;
class ILocalization;
class PopupManager;

// The base of every screen and dialog. The PopupManager makes them, from the template in content/templates/screens that is named after
// the class, and takes them away when they have closed:
//
//     m_popupManager->GetPopup<PopupGenericMessage>().Open({.title = "...", .message = "..."});
//
// Whoever remembers a popup for later holds a Ref, because it can close at any time.
class Popup : public engine::Component, public IOverlayOwner {
public:
    // The map's full-screen tabs.
    static constexpr int UI_LAYER = 0;
    // Where the status bar and the map's menu bar are, and what belongs to them.
    static constexpr int NAV_BAR_LAYER = 1;
    // Above everything else.
    static constexpr int POPUP_LAYER = 2;

    struct Properties {
        bool showCloseButton = false;
        // A tap beside the popup does not close it.
        bool suppressBackButton = false;
        OverlayType overlayType = OverlayType::Invisible;
        int orderInLayer = POPUP_LAYER;
        // Nothing can be touched while it opens or closes.
        bool blockInput = true;
    };

    Popup();
    ~Popup() override;

    // Only a closed popup opens. Without properties it keeps those of its template.
    virtual void Open();
    virtual void Open(const Properties& properties);
    virtual void SetProperties(const Properties& properties);
    // Only an opened popup closes: one that is just opening stays.
    virtual void Close();
    // The callback runs once, at the end of the next closing; at once if the popup is closed.
    void Close(engine::Callback<> onFinished);
    Popup& SubscribeOnExitClosing(engine::Callback<> callback);
    // Ends when the popup has closed or is gone.
    engine::Routine CoOpenAndWaitTillClosed();

    bool IsOpened() const { return m_fsm.IsCurrent(&m_opened); }
    bool IsClosed() const { return m_fsm.IsCurrent(&m_closed); }
    bool IsOpening() const { return m_fsm.IsCurrent(&m_opening); }
    bool IsClosing() const { return m_fsm.IsCurrent(&m_closing); }
    int GetOrderInLayer() const { return m_orderInLayer; }
    // It stands in nobody's way, and goes by itself.
    bool IsNote() const { return m_overlayType == OverlayType::None && !m_blockInput; }
    // In seconds, for whoever goes through the screens by itself: how long to look at this one.
    virtual float GetWait() const { return 0.5F; }

    void SetOpenAnimationSequence(std::shared_ptr<const UIAnimSequence> sequence) { m_openSequence = std::move(sequence); }
    void SetCloseAnimationSequence(std::shared_ptr<const UIAnimSequence> sequence) { m_closeSequence = std::move(sequence); }

    // The popup gives the lock back when it closes, if nobody does so earlier.
    std::shared_ptr<GlobalInputLock> GetInputLock();
    void ReleaseInputLock(const std::shared_ptr<GlobalInputLock>& lock);

    // The player wants to leave: by the close button, a tap beside the popup, or the device's back key in screens that hear it.
    virtual void OnBackButtonPress();
    // For development: opens with made-up content.
    virtual void DebugOpen() { Open(); }

    OverlayType GetOverlayType() const override { return m_overlayType; }
    void OnOverlayTapped() override { OnBackButtonPress(); }
    engine::SceneObject& GetForeground() override { return GetObject(); }

protected:
    void Inject(engine::Container& container) override;

    // Fills the popup with what it shows, just before it appears.
    virtual void UpdateView() { }
    // It has its place among the others.
    virtual void OnAddedToHierarchy() { }

    virtual void OnExitClosed() { }
    virtual void OnEnterOpening();
    virtual void OnExitOpening() { }
    virtual void OnEnterOpened() { }
    virtual void OnExitOpened() { }
    virtual void OnEnterClosing();
    // Calls those who wait for the end.
    virtual void OnExitClosing();
    virtual void OnEnterClosed() { }

    void PlaySound(std::string_view eventName) const;

    ILocalization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;
    IAudioWrapper* m_audio = nullptr;

    // A template gives these, or UpdateView does.

    // It does what a tap beside the popup does, but works also where that is suppressed.
    engine::OptionalRef<engine::Button> m_closeButton;
    // The device's back key does what a tap beside the popup does.
    bool m_hearsBackKey = false;
    // A tap beside the popup does nothing.
    bool m_suppressBackButton = false;
    // What it wants of the status bar. Otherwise the bar stays as it is.
    std::optional<StatusBarStack::Wish> m_statusBar;

private:
    friend class PopupManager;
    enum Event { FSM_EVENT_OPEN, FSM_EVENT_OPENED, FSM_EVENT_CLOSE, FSM_EVENT_CLOSED };

    // The ceremonies of opening and closing.
    void Appear();
    void Leave();
    void OnLeft();
    // Leaves without telling those who wait for it.
    void Dismiss();

    // Both report their end at once when there is nothing to play.
    void PlayOpenAnimation(std::function<void()> onDone);
    void PlayCloseAnimation(std::function<void()> onDone);
    void PlaySequence(const std::shared_ptr<const UIAnimSequence>& sequence, std::function<void()> onDone);
    engine::Vec2 GetOutside(OpenCloseTweening::Direction direction) const;
    void ReleaseAllInputLocks();
    void OnCloseTapped();
    void ListenToBackKey();

    std::shared_ptr<const OpenCloseTweening> m_openCloseTweening;
    // Where it slides to.
    engine::Vec2 m_originalPosition;
    std::shared_ptr<const UIAnimSequence> m_openSequence;
    std::shared_ptr<const UIAnimSequence> m_closeSequence;
    OverlayType m_overlayType = OverlayType::Invisible;
    int m_orderInLayer = POPUP_LAYER;
    bool m_blockInput = true;
    // Waits unseen for another time when it has closed, instead of being destroyed.
    bool m_isPersistent = false;
    std::string m_openSound = "sfx/ui/ui_popup_open";
    std::string m_closeSound = "sfx/ui/ui_popup_close";
    BOOST_DESCRIBE_CLASS(Popup, (Component), (), (),
        (m_openCloseTweening, m_originalPosition, m_openSequence, m_closeSequence, m_overlayType, m_orderInLayer, m_suppressBackButton, m_blockInput,
            m_isPersistent, m_closeButton, m_hearsBackKey, m_statusBar, m_openSound, m_closeSound, (void())Close, OnBackButtonPress))

    engine::Ref<PopupManager> m_owner;
    engine::Input* m_input = nullptr;
    FSM m_fsm;
    FSM::State m_closed;
    FSM::State m_opening;
    FSM::State m_opened;
    FSM::State m_closing;
    std::vector<engine::Callback<>> m_onExitClosing;
    // How often it has closed.
    int m_closings = 0;
    engine::Tween m_sliding;
    bool m_isLeaving = false;
    bool m_isDismissed = false;
    std::vector<std::shared_ptr<GlobalInputLock>> m_inputLocks;
};

// A screen that is told what to show, and keeps it in m_props:
//
//     struct OutOfLivesScreen { ... };
//     class PopupOutOfLives : public PopupWith<OutOfLivesScreen> { ... };
//
//     m_popupManager->GetPopup<PopupOutOfLives>().Open({.onCancel = ...});
template <class GivenProperties> class PopupWith : public Popup {
public:
    using Properties = GivenProperties;

    using Popup::Open;
    void Open(Properties properties)
    {
        SetProperties(std::move(properties));
        Open();
    }
    // For those who open it later.
    void SetProperties(Properties properties) { m_props = std::move(properties); }

protected:
    Properties m_props;
};

}

// Every screen has these fields, so their code is made once.
extern template struct engine::FieldValue<std::shared_ptr<const zarn::OpenCloseTweening>>;
extern template struct engine::FieldValue<std::shared_ptr<const zarn::UIAnimSequence>>;
extern template struct engine::FieldValue<zarn::OverlayType>;
extern template struct engine::FieldValue<engine::OptionalRef<engine::Button>>;
extern template struct engine::FieldValue<std::optional<zarn::StatusBarStack::Wish>>;
