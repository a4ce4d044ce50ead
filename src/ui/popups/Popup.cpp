/*
 * Leads a popup through the states Closed, Opening, Opened and Closing. Open leads to Appear,
 * which shows the popup through the manager and plays its way in; the end of that animation makes
 * it Opened. Close leads to Leave, which plays the way out, and then to OnLeft, which hides the
 * popup, frees input and reports it closed. Dismiss joins at Leave without an event to the state
 * machine. Afterwards a persistent popup is kept by the manager, unless it was dismissed, and
 * others are destroyed.
 */
#include "ui/popups/Popup.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Input.h"
#include "services/ILocalization.h"
#include "ui/PopupSignals.h"
#include "ui/animseq/UIAnimSequencePlayer.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

template struct engine::Record<zarn::OpenCloseTweening>;
template struct engine::FieldValue<std::shared_ptr<const zarn::OpenCloseTweening>>;
template struct engine::FieldValue<std::shared_ptr<const zarn::UIAnimSequence>>;
template struct engine::FieldValue<zarn::OverlayType>;
template struct engine::FieldValue<engine::OptionalRef<engine::Button>>;
template struct engine::FieldValue<std::optional<zarn::StatusBarStack::Wish>>;

namespace zarn {

static const ComponentType<Popup> TYPE;

// The handlers capture this, so a popup has to stay at its address.
Popup::Popup()
    : m_closed(
        "Closed", [this] { OnEnterClosed(); }, [this] { OnExitClosed(); })
    , m_opening(
          "Opening", [this] { OnEnterOpening(); }, [this] { OnExitOpening(); })
    , m_opened(
          "Opened", [this] { OnEnterOpened(); }, [this] { OnExitOpened(); })
    , m_closing(
          "Closing", [this] { OnEnterClosing(); }, [this] { OnExitClosing(); })
{
    // Each state has a single way out. A Close sent while the popup is Opening therefore finds no
    // transition.
    m_closed.TransitionTo(&m_opening).When(FSM_EVENT_OPEN);
    m_opening.TransitionTo(&m_opened).When(FSM_EVENT_OPENED);
    m_opened.TransitionTo(&m_closing).When(FSM_EVENT_CLOSE);
    m_closing.TransitionTo(&m_closed).When(FSM_EVENT_CLOSED);
    m_fsm.Start(&m_closed);
}

Popup::~Popup()
{
    // A popup destroyed in the middle of an animation would otherwise leave its locks counted.
    ReleaseAllInputLocks();
    if (m_owner)
        m_owner->Forget(*this);
}

void Popup::Inject(Container& container)
{
    container.Get(m_localization, m_audio, m_input, m_popupManager);
    m_owner = m_popupManager;
    if (m_closeButton)
        Listen(m_closeButton->GetClicked(), [this] { OnCloseTapped(); });
}

void Popup::Open() { m_fsm.ProcessEvent(FSM_EVENT_OPEN); }

void Popup::Open(const Properties& properties)
{
    // Set before opening, because Appear reads the order and whether to block input.
    SetProperties(properties);
    Open();
}

void Popup::SetProperties(const Properties& properties)
{
    m_orderInLayer = properties.orderInLayer;
    m_suppressBackButton = properties.suppressBackButton;
    m_overlayType = properties.overlayType;
    m_blockInput = properties.blockInput;
    if (m_closeButton)
        m_closeButton->GetObject().SetActive(properties.showCloseButton);
}

void Popup::Close() { m_fsm.ProcessEvent(FSM_EVENT_CLOSE); }

void Popup::Close(Callback<> onFinished)
{
    // A closed popup will not leave Closing, so the callback would wait for the next round.
    if (IsClosed())
        return onFinished();
    // Subscribed before the event, since a popup without an animation can finish closing inside
    // ProcessEvent. If it is closing already, the callback joins those that wait for that end.
    SubscribeOnExitClosing(std::move(onFinished));
    m_fsm.ProcessEvent(FSM_EVENT_CLOSE);
}

Popup& Popup::SubscribeOnExitClosing(Callback<> callback)
{
    m_onExitClosing.push_back(std::move(callback));
    return *this;
}

Routine Popup::CoOpenAndWaitTillClosed()
{
    // Counting closings also catches a popup that is closed and opened again between two checks,
    // where its state alone would look unchanged. The count is taken before Open, in case the
    // popup closes at once.
    const int closings = m_closings;
    Open();
    co_await Until([this, closings] { return m_closings != closings; });
}

std::shared_ptr<GlobalInputLock> Popup::GetInputLock() { return m_inputLocks.emplace_back(m_popupManager->GetGlobalInputLock()); }

void Popup::ReleaseInputLock(const std::shared_ptr<GlobalInputLock>& lock)
{
    if (!lock)
        return;
    // Released by hand because others may still hold the pointer, as the callback of the opening
    // animation does. A second Release has no effect, so the order in which holders let go does
    // not matter.
    lock->Release();
    std::erase(m_inputLocks, lock);
}

void Popup::ReleaseAllInputLocks()
{
    for (const std::shared_ptr<GlobalInputLock>& lock : std::exchange(m_inputLocks, {}))
        lock->Release();
}

void Popup::OnBackButtonPress()
{
    if (!m_suppressBackButton && IsOpened())
        Close();
    PlaySound("sfx/ui/ui_back");
}

void Popup::OnCloseTapped()
{
    // Lifted for this one call, so that the close button still works on a popup that ignores the
    // back key.
    const bool suppressed = std::exchange(m_suppressBackButton, false);
    OnBackButtonPress();
    m_suppressBackButton = suppressed;
}

void Popup::OnEnterOpening()
{
    try {
        Appear();
    } catch (...) {
        // It would stay half open, and the queue behind it would wait for ever.
        GetObject().Destroy();
        throw;
    }
}

void Popup::Appear()
{
    GetObject().SetActive(true);
    UpdateView();
    m_popupManager->ShowPopup(*this, m_orderInLayer);
    if (m_statusBar)
        m_popupManager->ShowStatusBarForPopup(*this, *m_statusBar);
    OnAddedToHierarchy();
    ListenToBackKey();
    PlaySound(m_openSound);
    // Held during the way in and released by the callback below. It is null for a popup that does
    // not block input, which ReleaseInputLock accepts.
    const std::shared_ptr<GlobalInputLock> lock = m_blockInput ? GetInputLock() : nullptr;
    // Without a slide or a sequence the callback runs before this call returns, so whatever an
    // opened popup relies on must be done above.
    PlayOpenAnimation([this, lock] {
        ReleaseInputLock(lock);
        m_fsm.ProcessEvent(FSM_EVENT_OPENED);
        Dispatch<GameSignals::PopupOpened>(*this);
    });
}

void Popup::ListenToBackKey()
{
    // Opened once more, it is the newest listener again.
    m_input->StopListeningToBack(*this);
    // A screen that does not use the key keeps it from those beneath. Only hints, which hinder nobody, let it pass.
    if (!m_hearsBackKey && !m_blockInput)
        return;
    m_input->ListenToBack(*this, [this] {
        if (m_hearsBackKey)
            OnBackButtonPress();
        return true;
    });
}

void Popup::OnEnterClosing() { Leave(); }

// Works in whatever state the popup is. If it is not leaving yet, it is marked as dismissed and
// will be destroyed even when persistent; if it is, the mark stays unset and Leave returns at
// once.
void Popup::Dismiss()
{
    // One that was closing anyway comes to its own end.
    m_isDismissed = m_isDismissed || !m_isLeaving;
    Leave();
}

void Popup::Leave()
{
    // Makes sure that one way out runs at a time, whether Close or Dismiss began it. OnLeft clears
    // the flag.
    if (std::exchange(m_isLeaving, true))
        return;
    PlaySound(m_closeSound);
    // The returned lock needs no variable: it stays in m_inputLocks until OnLeft releases them
    // all.
    if (m_blockInput)
        GetInputLock();
    PlayCloseAnimation([this] { OnLeft(); });
}

void Popup::OnLeft()
{
    // Cleared before the event, so a popup that is opened again by a listener can leave again.
    m_isLeaving = false;
    // Hidden and unlocked before the event goes out, so whoever waits for the closing finds input
    // free of this popup's locks.
    m_popupManager->HidePopup(*this);
    ReleaseAllInputLocks();
    // A dismissed popup may still be Opening or Opened, so it sends no event for the end of
    // Closing.
    if (!m_isDismissed)
        m_fsm.ProcessEvent(FSM_EVENT_CLOSED);
    // It may have been opened anew on hearing that it is closed.
    if (IsClosed() || m_isDismissed) {
        GetObject().SetActive(false);
        if (m_isPersistent && !m_isDismissed)
            m_popupManager->Keep(*this);
        else
            GetObject().Destroy();
    }
    Dispatch<GameSignals::PopupClosed>(*this);
}

void Popup::OnExitClosing()
{
    m_closings++;
    // The list is emptied first, so a callback that subscribes again waits for the next closing
    // and does not disturb this loop. One that throws is logged, and the others still run.
    for (const Callback<>& callback : std::exchange(m_onExitClosing, {})) {
        try {
            callback();
        } catch (...) {
            LogException("somebody who waited for '" + GetObject().GetName() + "' to close");
        }
    }
}

void Popup::PlaySound(std::string_view eventName) const
{
    if (!eventName.empty())
        m_audio->PostEvent(eventName);
}

void Popup::PlayOpenAnimation(std::function<void()> onDone)
{
    // A slide, where there is one, takes the place of the sequence.
    if (!m_openCloseTweening)
        return PlaySequence(m_openSequence, std::move(onDone));
    const OpenCloseTweening& slide = *m_openCloseTweening;
    Element& element = *GetObject().Get<Element>();
    // The layout is brought up to date first, because GetOutside reads the size of the element.
    element.UpdateLayout();
    element.SetAnchoredPosition(GetOutside(slide.moveInFrom));
    m_sliding = ChangeTo(element, &Element::GetAnchoredPosition, &Element::SetAnchoredPosition, m_originalPosition,
        {.seconds = slide.openDuration, .easing = slide.moveInEasing, .realTime = true, .onDone = std::move(onDone)});
}

void Popup::PlayCloseAnimation(std::function<void()> onDone)
{
    if (!m_openCloseTweening)
        return PlaySequence(m_closeSequence, std::move(onDone));
    // Only a popup that is taken away while it opens is still on its way in.
    m_sliding.CancelAsDone();
    const OpenCloseTweening& slide = *m_openCloseTweening;
    m_sliding = ChangeTo(*GetObject().Get<Element>(), &Element::GetAnchoredPosition, &Element::SetAnchoredPosition, GetOutside(slide.moveOutTo),
        {.seconds = slide.closeDuration, .easing = slide.moveOutEasing, .realTime = true, .onDone = std::move(onDone)});
}

void Popup::PlaySequence(const std::shared_ptr<const UIAnimSequence>& sequence, std::function<void()> onDone)
{
    // Lacking a player or a sequence, the popup reports the end at once; otherwise it would stay
    // in Opening or Closing.
    UIAnimSequencePlayer* player = GetObject().Get<UIAnimSequencePlayer>();
    if (player && sequence)
        player->PlaySequence(sequence, {*this, std::move(onDone)});
    else
        onDone();
}

Vec2 Popup::GetOutside(OpenCloseTweening::Direction direction) const
{
    // For a popup of 800 by 600, Left gives {-800, 0} and Up gives {0, 600}. None gives {0, 0}.
    const Vec2 size = GetObject().Get<Element>()->GetRect().GetSize();
    using enum OpenCloseTweening::Direction;
    switch (direction) {
    case Left:
        return {-size.x, 0};
    case Right:
        return {size.x, 0};
    case Up:
        return {0, size.y};
    case Down:
        return {0, -size.y};
    case None:
        break;
    }
    return {};
}

}
