/*
 * Drives the popup manager and several kinds of popup through opening, closing, queueing and
 * sudden destruction, and checks what players and callers notice of it. The fixture supplies the
 * manager, the input and the steps of time. A test takes a popup from the manager, opens it, lets
 * time pass and then compares flags, the log of callbacks or the order of the objects from back to
 * front. Many tests end by asking whether input is unlocked again, since a lock that outlives its
 * popup would leave the screen dead.
 */
#include "tests/ui/PopupTest.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "engine/ui/ElementGroup.h"
#include "services/ServiceSignals.h"
#include "ui/PopupSignals.h"
#include <gmock/gmock.h>

using namespace engine;

namespace zarn {

static const ComponentType<PlainPopup> PLAIN;
static const ComponentType<AnimatedPopup> ANIMATED;
static const ComponentType<SlidingPopup> SLIDING;
static const ComponentType<KeptPopup> KEPT;
static const ComponentType<LostPopup> LOST;
static const ComponentType<HungryPopup> HUNGRY;

TEST_F(PopupTest, OpensAndClosesInItsOwnWay)
{
    struct Case {
        Popup& popup;
        double openSeconds;
        double closeSeconds;
    };
    // The four popups are fetched before the first one opens, so each waits inactive until its
    // turn. A time of 0 means that Open is finished when it returns, and then input is not locked
    // at all.
    for (const auto& [popup, openSeconds, closeSeconds] : {
             Case{m_manager->GetPopup<PlainPopup>(), 0, 0},
             Case{m_manager->GetPopup<AnimatedPopup>(), 0.3, 0.2},
             Case{m_manager->GetPopup<SlidingPopup>(), 0.5, 0.5},
             // Nothing moves, but it opens and closes all the same.
             Case{m_manager->GetPopup<LostPopup>(), 1 / 60.0, 1 / 60.0},
         }) {
        SCOPED_TRACE(popup.GetObject().GetName());
        // The log is declared before the two connections that write to it, so it is destroyed
        // after them.
        std::string log;
        const Connection opened = m_runtime.GetSignals().Get<GameSignals::PopupOpened>().Listen([&] { log += "opened "; });
        const Connection closed = m_runtime.GetSignals().Get<GameSignals::PopupClosed>().Listen([&] { log += "closed "; });
        const Ref<Popup> handle = &popup;
        EXPECT_FALSE(popup.GetObject().IsActive());
        popup.Open();
        EXPECT_EQ(popup.IsOpened(), openSeconds == 0);
        EXPECT_EQ(m_manager->IsInputLocked(), openSeconds > 0);
        // One frame more than the animation takes, so that its end has surely been seen.
        Step(openSeconds + 1 / 60.0);
        EXPECT_TRUE(popup.IsOpened());
        EXPECT_FALSE(m_manager->IsInputLocked());

        // Whoever asked for the closing is told while the popup still says it is closing, and
        // before the signal goes out to everybody. The callback writes a question mark if that
        // state is already over.
        popup.Close({*m_manager, [&] { log += popup.IsClosing() ? "told " : "? "; }});
        Step(closeSeconds + 1 / 60.0);
        EXPECT_EQ(log, "opened told closed ");
        // The handle does not keep the popup alive. It turns empty because the object is destroyed
        // after closing.
        EXPECT_FALSE(handle);
        EXPECT_FALSE(m_manager->IsAnyPopupOpen() || m_manager->IsInputLocked());
    }
}

TEST_F(PopupTest, SlidesInFromOneSideAndOutAtAnother)
{
    SlidingPopup& popup = m_manager->GetPopup<SlidingPopup>();
    const Element& element = *popup.GetObject().Get<Element>();
    popup.Open();
    EXPECT_EQ(element.GetAnchoredPosition(), (Vec2{0, -1920}));
    Step(1);
    EXPECT_EQ(element.GetAnchoredPosition(), Vec2());
    popup.Close();
    // Just short of the 0.5 seconds this popup needs to close. After that its object is gone and
    // the reference to the element with it.
    Step(0.48);
    EXPECT_LT(element.GetAnchoredPosition().x, -800);
    EXPECT_EQ(element.GetAnchoredPosition().y, 0);
}

TEST_F(PopupTest, StaysWhenOnlyItsOwnButtonsMayCloseIt)
{
    PlainPopup& popup = m_manager->GetPopup<PlainPopup>();
    popup.Open({.suppressBackButton = true});
    // Suppressing the back button hides the close button too, unless showCloseButton asks for it
    // as below.
    EXPECT_FALSE(popup.GetObject().Find("Close")->IsActive());
    Step(0.1);
    Tap({0, 900});
    Step(0.1);
    ASSERT_TRUE(m_manager->IsAnyPopupOpen());
    EXPECT_EQ(m_manager->GetOpenedPopup<PlainPopup>(), &popup);
    EXPECT_FALSE(m_manager->IsPopupOpen<SlidingPopup>());
    // The properties take effect on a popup that is already open, without opening it again.
    popup.SetProperties({.showCloseButton = true, .suppressBackButton = true});
    EXPECT_TRUE(popup.GetObject().Find("Close")->IsActive());
    Step(0.1);
    Tap({0, 300});
    Step(0.1);
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
}

TEST_F(PopupTest, IsNotHandedOutWithoutItsServices)
{
    EXPECT_THROW(m_manager->GetPopup<HungryPopup>(), std::logic_error);
    EXPECT_THROW(m_manager->GetPopup("HungryPopup"), std::logic_error);
    Step(0.1);
    // The copy made from the template must not stay in the tree when its services cannot be found.
    EXPECT_EQ(m_tree.Find("HungryPopup(Copy)"), nullptr);
}

TEST_F(PopupTest, TemplateSaysWhatItWantsOfBarAndBackKey)
{
    KeptPopup& popup = m_manager->GetPopup<KeptPopup>();
    // Both rounds use the same popup, since this kind survives its closing. In the first round the
    // other one does not block input, so the back key closes the popup below it. In the second it
    // does, and the popup stays.
    for (int time = 0; time < 2; time++) {
        popup.Open();
        Step(1);
        EXPECT_EQ(m_manager->GetStatusBar().GetButtonsVisible(), StatusBar::Buttons::Gems | StatusBar::Buttons::Coins);
        // A dialog above it keeps the key for itself; a hint does not.
        PlainPopup& other = m_manager->GetPopup<PlainPopup>();
        other.Open({.blockInput = time > 0});
        m_input.Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Step(1);
        EXPECT_EQ(popup.IsOpened(), time > 0);
        other.Close();
        // With the dialog gone the key reaches the popup again. In the first round it is closed
        // already, and the key must do no harm.
        m_input.Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Step(1);
        EXPECT_TRUE(popup.IsClosed());
    }
}

TEST_F(PopupTest, TellsEverybodyWhoWaitsExactlyOnce)
{
    AnimatedPopup& popup = m_manager->GetPopup<AnimatedPopup>();
    std::string log;
    // The popup has not been opened yet, so there is nothing to wait for and the callback runs
    // within the call.
    popup.Close({*m_manager, [&] { log += "at once "; }});
    popup.Open({.blockInput = false});
    EXPECT_FALSE(m_manager->IsInputLocked());
    // Too early: it stays open, and remembers who asked.
    popup.Close({*m_manager, [&] { log += "a "; }});
    // Like Close, the back key comes too early during the opening and is ignored.
    popup.OnBackButtonPress();
    Step(1);
    EXPECT_TRUE(popup.IsOpened());
    EXPECT_EQ(log, "at once ");

    // This listener stands between a and b. The letters b and c in the log show that its exception
    // does not keep the later ones from being told.
    popup.SubscribeOnExitClosing({*m_manager, [] { throw std::runtime_error("a listener's mistake"); }});
    popup.Close({*m_manager, [&] { log += "b "; }});
    popup.Close({*m_manager, [&] { log += "c "; }});
    EXPECT_FALSE(m_manager->IsInputLocked());
    // The capture has to begin before the step, because the listeners run in there.
    LogCapture errors;
    Step(1);
    EXPECT_EQ(log, "at once a b c ");
    EXPECT_TRUE(errors.Has(LogLevel::Error, "a listener's mistake"));
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
}

TEST_F(PopupTest, WaitingEndsWithThePopupHoweverItGoes)
{
    // The lambda captures nothing, because a coroutine does not keep the captures of its lambda
    // alive. Parameters are copied into the coroutine's frame, so the popup comes as a handle and
    // the counter as a pointer.
    static const auto wait = [](Ref<Popup> popup, int* done) -> Routine {
        Routine closed = popup->CoOpenAndWaitTillClosed();
        co_await closed;
        ++*done;
    };
    int done = 0;
    AnimatedPopup& closing = m_manager->GetPopup<AnimatedPopup>();
    AnimatedPopup& killed = m_manager->GetPopup<AnimatedPopup>();
    m_runtime.GetRoutines().Begin(wait(&closing, &done));
    m_runtime.GetRoutines().Begin(wait(&killed, &done));
    Step(1);
    EXPECT_EQ(done, 0);
    closing.Close();
    // Destruction skips the closing altogether, yet the routine that waits must end as well, or
    // its caller would hang forever.
    killed.GetObject().Destroy();
    Step(1);
    EXPECT_EQ(done, 2);
}

TEST_F(PopupTest, StandsInItsLayerWithTheOverlayBehindIt)
{
    m_manager->InitializeAndShowStatusBarAndMapMenuBar();
    Popup& dialog = m_manager->GetPopup<PlainPopup>();
    Popup& tab = m_manager->GetPopup<KeptPopup>();
    Popup& question = m_manager->GetPopup<SlidingPopup>();
    dialog.Open({.showCloseButton = true, .overlayType = OverlayType::Gray});
    // On UI_LAYER a popup stands below both bars, while the dialog opened before it stays above
    // them.
    tab.Open({.overlayType = OverlayType::None, .orderInLayer = Popup::UI_LAYER});
    EXPECT_EQ(GetOrder(), "KeptPopup StatusBar MapMenuBar OverlayGray PlainPopup");
    // There is one gray overlay for all. It moves from behind the dialog to behind the question,
    // which also covers the dialog's buttons.
    question.Open({.overlayType = OverlayType::Gray});
    EXPECT_EQ(GetOrder(), "KeptPopup StatusBar MapMenuBar PlainPopup OverlayGray SlidingPopup");
    Step(1);
    EXPECT_EQ(m_input.FindObstacle(*dialog.GetObject().Find("Close")), "is covered by 'popup-manager(Copy)/OverlayGray' of 'SlidingPopup(Copy)'");

    // A tap beside them reaches only the uppermost one.
    Tap({0, 900});
    Step(1);
    EXPECT_EQ(GetOrder(), "KeptPopup StatusBar MapMenuBar OverlayGray PlainPopup");
    Tap({0, 900});
    Step(1);
    EXPECT_EQ(GetOrder(), "KeptPopup StatusBar MapMenuBar");
    // The last popup has no overlay, so a tap beside it closes nothing.
    Tap({0, 900});
    Step(1);
    EXPECT_TRUE(tab.IsOpened());
    m_runtime.GetSignals().Get<GameSignals::CharacterSelectionStarted>().Dispatch();
    EXPECT_EQ(GetOrder(), "KeptPopup StatusBar");
    m_runtime.GetSignals().Get<GameSignals::CharacterSelectionCancelled>().Dispatch();

    PlainPopup& astray = m_manager->GetPopup<PlainPopup>();
    // A layer that does not exist is refused with an exception, and the popup leaves no trace in
    // the order.
    EXPECT_THROW(astray.Open({.orderInLayer = 3}), std::invalid_argument);
    Step(0.1);
    EXPECT_EQ(GetOrder(), "KeptPopup StatusBar MapMenuBar");
}

TEST_F(PopupTest, OverlayThatFadesAwayLetsTouchesThrough)
{
    Popup& tab = m_manager->GetPopup<KeptPopup>();
    tab.Open({.orderInLayer = Popup::UI_LAYER});
    Popup& dialog = m_manager->GetPopup<PlainPopup>();
    dialog.Open({.overlayType = OverlayType::Gray});
    Step(1);
    // This popup closes without an animation, so the overlay is still fading when the tap comes.
    // The tap has to reach the popup underneath, although the overlay is still active one frame
    // later.
    dialog.Close();
    Tap({0, 900});
    Step(1 / 60.0);
    EXPECT_TRUE(IsActive("OverlayGray"));
    EXPECT_FALSE(tab.IsOpened());

    // The next dialog has it back.
    Popup& next = m_manager->GetPopup<PlainPopup>();
    next.Open({.overlayType = OverlayType::Gray});
    Step(1);
    // The fading must be cancelled when the overlay is wanted again, or it would end up
    // transparent or inactive behind the new dialog.
    EXPECT_EQ(m_tree.Find("OverlayGray")->Get<ElementGroup>()->GetAlpha(), 1);
    Tap({0, 900});
    Step(1 / 60.0);
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
}

TEST_F(PopupTest, UppermostScreenDecidesAboutTheStatusBar)
{
    using enum StatusBar::Buttons;
    const StatusBar& bar = m_manager->GetStatusBar();
    m_manager->InitializeAndShowStatusBarAndMapMenuBar();
    Popup& tab = m_manager->GetPopup<PlainPopup>();
    tab.Open({.overlayType = OverlayType::None, .orderInLayer = Popup::UI_LAYER});
    Popup& shop = m_manager->GetPopup<PlainPopup>();
    shop.Open({.overlayType = OverlayType::None});
    // With onTop the bar leaves its place below the map menu and stands above the popup that asked
    // for it.
    m_manager->ShowStatusBarForPopup(shop, {.buttons = Gems | Banner, .interactive = false, .onTop = true});
    EXPECT_EQ(GetOrder(), "PlainPopup MapMenuBar PlainPopup StatusBar");
    Popup& message = m_manager->GetPopup<PlainPopup>();
    message.Open({.overlayType = OverlayType::None});
    // The message asks for nothing. The bar goes back to its usual place, but the buttons remain
    // those the shop wanted.
    EXPECT_EQ(GetOrder(), "PlainPopup StatusBar MapMenuBar PlainPopup PlainPopup");
    EXPECT_EQ(bar.GetButtonsVisible(), Gems | Banner);

    // What a screen further below wants shows when it is its turn.
    m_manager->ShowStatusBarForPopup(tab, {.buttons = MainHubHome});
    EXPECT_EQ(bar.GetButtonsVisible(), Gems | Banner);
    message.Close();
    EXPECT_EQ(GetOrder(), "PlainPopup MapMenuBar PlainPopup StatusBar");
    shop.GetObject().Destroy();
    // A popup that is destroyed instead of closed needs a step before the bar follows. Where these
    // popups close properly, the bar has changed when Close returns.
    Step(0.1);
    EXPECT_EQ(bar.GetButtonsVisible(), MainHubHome);
    EXPECT_TRUE(bar.AreButtonsInteractive());
    tab.Close();
    // No screen has a wish any more, so the bar falls back to its own set of buttons.
    EXPECT_EQ(bar.GetButtonsVisible(), MainHub);

    // A level begins below a screen that is still open, and a message comes and goes.
    Popup& start = m_manager->GetPopup<PlainPopup>();
    start.Open();
    m_manager->HideStatusBarAndMapMenuBar();
    Popup& warning = m_manager->GetPopup<PlainPopup>();
    warning.Open();
    warning.Close();
    EXPECT_EQ(bar.GetButtonsVisible(), None);
    start.Close();
    // Hiding the bars outlasts the popups. Neither the end of the warning nor that of the older
    // screen may bring the buttons back.
    EXPECT_EQ(bar.GetButtonsVisible(), None);
}

TEST_F(PopupTest, QueueGoesOnHoweverAPopupGoes)
{
    std::vector<Ref<Popup>> queued;
    for (int i = 0; i < 6; i++)
        queued.push_back(&m_manager->GetPopup<AnimatedPopup>());
    for (const Ref<Popup>& popup : queued)
        m_manager->EnqueuePopup(*popup);
    // Gives the numbers of the popups that are up, so \"2\" means the third alone. Destroyed ones
    // have an empty handle, and those still waiting count as closed.
    const auto getOpen = [&] {
        std::string open;
        for (std::size_t i = 0; i < queued.size(); i++)
            if (queued[i] && !queued[i]->IsClosed())
                open += std::to_string(i);
        return open;
    };
    // A popup destroyed before its turn is passed over, so number 2 follows number 0.
    queued[1]->GetObject().Destroy();
    Step(0.5);
    EXPECT_EQ(getOpen(), "0");
    queued[0]->Close();
    Step(1);
    EXPECT_EQ(getOpen(), "2");
    queued[2]->GetObject().Destroy();
    Step(1);
    EXPECT_EQ(getOpen(), "3");
    // This closes what is open, but leaves the queue as it is, so number 4 comes next.
    m_manager->CloseAllPopups();
    Step(1);
    EXPECT_EQ(getOpen(), "4");
    queued[4]->SetProperties({.orderInLayer = 7});
    // Number 5 cannot be opened on such a layer. The queue must drop it and go on, which the popup
    // enqueued afterwards proves.
    queued[5]->SetProperties({.orderInLayer = -1});
    queued[4]->Close();
    Step(1);
    EXPECT_EQ(getOpen(), "");
    PlainPopup& last = m_manager->GetPopup<PlainPopup>();
    m_manager->EnqueuePopup(last);
    Step(0.1);
    EXPECT_TRUE(last.IsOpened());
}

TEST_F(PopupTest, ClosedPopupIsUsedAgainOnlyWhileItWaits)
{
    KeptPopup& popup = m_manager->GetPopup<KeptPopup>();
    popup.Open();
    int told = 0;
    popup.Close({*m_manager, [&told] { told++; }});
    Step(1);
    EXPECT_FALSE(popup.GetObject().IsActive());
    EXPECT_FALSE(m_manager->IsInputLocked());
    // Somebody who still knew it has opened it without asking.
    popup.Open();
    // While the popup is open the manager must make another one, or two callers would share the
    // same object.
    EXPECT_NE(&m_manager->GetPopup<KeptPopup>(), &popup);
    popup.Close();
    Step(1);
    EXPECT_EQ(&m_manager->GetPopup<KeptPopup>(), &popup);
    // The popup has been closed twice by now, but the listener belonged to the first closing and
    // is not called again.
    EXPECT_EQ(told, 1);
    popup.Open();
    popup.Close();
    Step(1);
    popup.GetObject().Destroy();
    // There is no step in between: a popup marked for destruction must not be handed out even in
    // the same frame.
    EXPECT_NE(&m_manager->GetPopup<KeptPopup>(), &popup);

    // Closing all popups destroys even this kind, which an ordinary closing would keep for later.
    const Ref<KeptPopup> dismissed = &m_manager->GetPopup<KeptPopup>();
    dismissed->Open();
    m_manager->CloseAllPopups();
    Step(1);
    EXPECT_FALSE(dismissed);
}

TEST_F(PopupTest, SecondTapInAFrameFindsInputLocked)
{
    AnimatedPopup& popup = m_manager->GetPopup<AnimatedPopup>();
    popup.Open();
    Step(1);
    Tap({0, 900});
    Tap({0, 900});
    Step(1);
    // The list has to match exactly. The first tap starts the closing and locks input, so the
    // second adds no further sound.
    EXPECT_THAT(m_audio.heard, testing::ElementsAre("sfx/ui/ui_popup_open", "sfx/ui/ui_popup_close", "sfx/ui/ui_back"));
}

TEST_F(PopupTest, InputStaysLockedWhileAllIsTakenAway)
{
    AnimatedPopup& opening = m_manager->GetPopup<AnimatedPopup>();
    AnimatedPopup& closing = m_manager->GetPopup<AnimatedPopup>();
    closing.Open({.blockInput = false});
    Step(1);
    int told = 0;
    closing.Close({*m_manager, [&told] { told++; }});
    opening.Open();
    opening.SubscribeOnExitClosing({*m_manager, [&told] { told += 10; }});
    m_manager->CloseAllPopups();
    Step(0.1);
    // The popup that was opening holds a lock, the other one never took any. The lock must last
    // until the popups are gone, not just until CloseAllPopups returns.
    EXPECT_TRUE(m_manager->IsInputLocked());
    Step(1);
    EXPECT_FALSE(m_manager->IsInputLocked());
    // Only the one that was leaving anyway has come to its own end.
    EXPECT_EQ(told, 1);
}

TEST_F(PopupTest, LocksGoWithThePopupThatTookThem)
{
    PlainPopup& popup = m_manager->GetPopup<PlainPopup>();
    popup.Open();
    // The test holds on to the lock itself. Input must be free all the same once the popup is
    // destroyed.
    const std::shared_ptr<GlobalInputLock> kept = popup.GetInputLock();
    popup.GetObject().Destroy();
    Step(0.1);
    EXPECT_FALSE(m_manager->IsInputLocked());
}

TEST_F(PopupTest, TurmoilLeavesNothingBehind)
{
    const std::size_t before = m_manager->GetPopupRoot().GetChildren().size();
    // The seed is fixed, so a failure comes again in the same way on the next run.
    Random random(7);
    std::vector<Ref<Popup>> popups;
    int asked = 0;
    int told = 0;
    const auto make = [&]() -> Popup& {
        switch (random.Range(0, 5)) {
        case 0:
            return m_manager->GetPopup<PlainPopup>();
        case 1:
            return m_manager->GetPopup<SlidingPopup>();
        case 2:
            return m_manager->GetPopup<KeptPopup>();
        default:
            return m_manager->GetPopup<AnimatedPopup>();
        }
    };
    LogCapture log;
    for (int made = 0; made < 10000;) {
        // Handles of destroyed popups are empty and go first, so that the limit of 12 and the
        // random choice below concern living ones.
        std::erase(popups, Ref<Popup>());
        const int what = random.Range(0, 12);
        // A draw of 0 puts the new popup in the queue, 1 to 4 open it. With 12 popups in the list
        // these draws fall through to the next branch and close one instead.
        if (what < 5 && popups.size() < 12) {
            Popup& popup = make();
            made++;
            popups.push_back(&popup);
            // Range has to leave out its upper end here, since Open throws for a layer of 3.
            popup.SetProperties(
                {.overlayType = static_cast<OverlayType>(random.Range(0, 3)), .orderInLayer = random.Range(0, 3), .blockInput = random.Chance(0.5F)});
            if (what == 0)
                m_manager->EnqueuePopup(popup);
            else
                popup.Open();
        } else if (what < 9 && !popups.empty()) {
            Popup& popup = *random.Pick(popups);
            if (what == 5) {
                popup.GetObject().Destroy();
            } else if (what == 6) {
                // What it gives back does not depend on what it says now.
                popup.SetProperties({.overlayType = static_cast<OverlayType>(random.Range(0, 3)), .blockInput = random.Chance(0.5F)});
                popup.GetInputLock();
            } else {
                asked++;
                popup.Close({*m_manager, [&told] { told++; }});
            }
        } else if (what == 9 && random.Chance(0.05F)) {
            m_manager->CloseAllPopups();
        } else {
            // Time passes on draws of 10 and 11, mostly on 9, and on 5 to 8 while there are no
            // popups. Several actions can therefore fall into the same frame.
            m_runtime.Step(0.05);
        }
    }
    // Those in the queue come up one after the other.
    for (int i = 0; i < 20; i++) {
        m_manager->CloseAllPopups();
        Step(0.6);
    }
    // Popups kept for later use are still children of the root, so they must go before the
    // children are counted.
    for (const Ref<Popup>& popup : popups)
        if (popup)
            popup->GetObject().Destroy();
    Step(0.5);

    EXPECT_GT(told, 1000);
    // A popup destroyed before its end tells nobody, so fewer calls than requests are fine. More
    // would mean that somebody was told twice.
    EXPECT_LE(told, asked);
    EXPECT_FALSE(m_manager->IsInputLocked());
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
    EXPECT_FALSE(IsActive("OverlayGray") || IsActive("OverlayInvisible"));
    EXPECT_EQ(m_manager->GetPopupRoot().GetChildren().size(), before);
    EXPECT_FALSE(log.Has(LogLevel::Warning, ""));
}

}
