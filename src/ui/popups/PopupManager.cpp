/*
 * Keeps the opened popups sorted by layer and derives from that list the order in which popups,
 * overlays, bars and tooltips are drawn. A popup comes from the kept closed ones or from its
 * template, enters the list in ShowPopup and leaves it in HidePopup. Both go through the overlay
 * functions, which end in Arrange, and the status bar stack decides which popup's wish the bar
 * follows. The popup lists hold plain pointers, so a popup that goes away has to be taken out
 * through Forget.
 */
#include "ui/popups/PopupManager.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "engine/ui/Input.h"
#include "services/ServiceSignals.h"
#include "ui/PopupSignals.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/Tooltip.h"
#include "ui/transition/TransitionEffect.h"
#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace zarn {

static const ComponentType<PopupManager> TYPE;

namespace {

const std::string SCREENS = "screens/";

}

PopupManager& PopupManager::Install(Container& services, SceneObject& root)
{
    std::unique_ptr<SceneObject> made = services.Get<Templates>().Make(TemplateName("ui/popup-manager"));
    PopupManager& manager = *made->Get<PopupManager>();
    services.Offer(manager);
    // Moving the pointer hands over ownership but leaves the object where it is, so the reference
    // stays valid for the caller.
    root.Adopt(std::move(made));
    return manager;
}

void PopupManager::Inject(Container& container)
{
    container.Get(m_templates);
    // The lock function can outlive the manager. The Ref is then empty, and the function reports
    // no lock.
    container.Get<Input>().AddLock([manager = Ref<const PopupManager>(this)] { return manager && manager->IsInputLocked(); });
}

bool PopupManager::IsInputLocked() const { return *m_inputLocks > 0 || m_transition->IsActive(); }

void PopupManager::OnCreated()
{
    Listen<GameSignals::ShowOverlay>([this](IOverlayOwner& owner) { ShowOverlay(owner); });
    Listen<GameSignals::HideOverlay>([this](IOverlayOwner& owner) { HideOverlay(owner); });
    Listen<GameSignals::ShowTooltip>([this](Tooltip& tooltip) { ShowTooltip(tooltip); });
    Listen<GameSignals::CharacterSelectionStarted>([this] { HideMenuBar(); });
    Listen<GameSignals::CharacterSelectionCancelled>([this] { ShowMenuBar(); });
    SetBordersVisible(false);
    HideStatusBarAndMapMenuBar();
}

TemplateName PopupManager::GetTemplate(const std::string& screen) { return TemplateName(SCREENS + screen); }

// Makes a new popup on each call. Unlike the template version, it does not look among the kept
// ones first.
Popup& PopupManager::GetPopup(const std::string& screen)
{
    Popup& made = m_templates->Create<Popup>(GetTemplate(screen), *m_popupRoot);
    Prepare(made);
    return made;
}

void PopupManager::Prepare(Popup& made)
{
    const bool isComplete = made.IsRunning();
    // It has run its first hooks, and waits unseen.
    made.GetObject().SetActive(false);
    if (isComplete)
        return;
    made.GetObject().Destroy();
    throw std::logic_error("'" + made.GetObject().GetName() + "' has not got all its services; the log says which is missing");
}

std::vector<std::string> PopupManager::GetScreens() const
{
    std::vector<std::string> screens;
    for (const TemplateName& name : m_templates->List())
        if (name.GetText().starts_with(SCREENS))
            screens.push_back(name.GetText().substr(SCREENS.size()));
    // The names come without their folder, as GetTemplate expects them: "screens/PopupX" gives
    // "PopupX".
    return screens;
}

Popup* PopupManager::TakeKept(const std::type_info& type)
{
    // Searches from the back, so the one that closed last is reused first. The type must match
    // exactly, because GetPopup casts the result to it without a check; a derived class does not
    // count.
    const auto kept = std::find_if(m_closedPersistentPopups.rbegin(), m_closedPersistentPopups.rend(),
        [&](const Popup* popup) { return typeid(*popup) == type && !popup->GetObject().IsDestroyed(); });
    if (kept == m_closedPersistentPopups.rend())
        return nullptr;
    Popup* popup = *kept;
    std::erase(m_closedPersistentPopups, popup);
    return popup;
}

Popup* PopupManager::FindOpened(const std::type_info& type) const
{
    // A dismissed popup can still be in the list, but is passed over. With several of one class,
    // the one in the lowest layer wins, and within a layer the one shown first.
    const auto found = std::ranges::find_if(m_openedPopups,
        [&](const PopupContainer& container) { return typeid(*container.popup) == type && !container.popup->m_isDismissed; });
    return found == m_openedPopups.end() ? nullptr : found->popup;
}

bool PopupManager::IsAnswerAwaited() const
{
    return std::ranges::any_of(m_openedPopups, [](const PopupContainer& container) { return !container.popup->IsNote(); });
}

// The pointer leads into m_openedPopups and holds only until that list changes.
PopupManager::PopupContainer* PopupManager::FindContainer(const Popup& popup)
{
    const auto found = std::ranges::find(m_openedPopups, &popup, &PopupContainer::popup);
    return found == m_openedPopups.end() ? nullptr : &*found;
}

void PopupManager::EnqueuePopup(Popup& popup)
{
    m_queue.push_back(&popup);
    OpenNextQueued();
}

void PopupManager::OpenNextQueued()
{
    // Runs on each update as well, which is how the next popup gets its turn after the previous
    // one has closed. Popups that were opened without the queue do not hold it up. An entry whose
    // popup is gone leaves m_fromQueue empty, so the loop goes straight on to the next.
    while (!m_queue.empty() && (!m_fromQueue || m_fromQueue->IsClosed())) {
        m_fromQueue = m_queue.front();
        m_queue.pop_front();
        if (m_fromQueue)
            m_fromQueue->Open();
    }
}

void PopupManager::ShowPopup(Popup& popup, int orderInLayer)
{
    if (orderInLayer < Popup::UI_LAYER || orderInLayer > Popup::POPUP_LAYER)
        throw std::invalid_argument("Invalid popup layer: " + std::to_string(orderInLayer));
    std::erase(m_closedPersistentPopups, &popup);
    // The place behind all entries of the same layer keeps the order of showing. With layers 0, 2,
    // 2 in the list, a new 1 goes to index 1 and a new 2 to the end.
    const auto place = std::ranges::upper_bound(m_openedPopups, orderInLayer, {}, &PopupContainer::orderInLayer);
    // Has to come before the status bar is asked for, since ShowStatusBarForPopup ignores a popup
    // that is not in the list.
    m_openedPopups.insert(place, {.orderInLayer = orderInLayer, .popup = &popup});
    // A screen that asks for nothing else keeps what is seen of the status bar. A note leaves it where it is, too.
    if (!popup.IsNote())
        ShowStatusBarForPopup(popup, {.buttons = m_statusBar->GetButtonsVisible(), .interactive = m_statusBar->AreButtonsInteractive()});
    ShowOverlay(popup);
}

void PopupManager::HidePopup(const Popup& popup)
{
    std::erase_if(m_openedPopups, [&](const PopupContainer& container) { return container.popup == &popup; });
    HideOverlay(popup);
    if (m_statusBarStack.Forget(popup))
        UpdateStatusBar();
}

void PopupManager::CloseAllPopups()
{
    // Goes through a copy, from the uppermost down, because closing popups take their entries out
    // of m_openedPopups.
    const std::vector<PopupContainer> opened = m_openedPopups;
    for (auto container = opened.rbegin(); container != opened.rend(); container++)
        // One that closes may have taken others along.
        if (FindContainer(*container->popup))
            container->popup->Dismiss();
}

void PopupManager::Forget(const Popup& popup)
{
    std::erase(m_closedPersistentPopups, &popup);
    if (FindContainer(popup))
        HidePopup(popup);
}

void PopupManager::ShowOverlay(IOverlayOwner& owner)
{
    if (owner.GetOverlayType() != OverlayType::None)
        (owner.GetOverlayType() == OverlayType::Gray ? m_overlayGray : m_overlayInvisible)->AddOwner(owner);
    Arrange();
}

void PopupManager::HideOverlay(const IOverlayOwner& owner)
{
    // Whatever its type says by now.
    m_overlayInvisible->RemoveOwner(owner);
    m_overlayGray->RemoveOwner(owner);
    Arrange();
}

void PopupManager::ShowTooltip(Tooltip& tooltip)
{
    SceneObject& object = tooltip.GetObject();
    // The layout must be up to date before StayWithin fits the tooltip into the root's rectangle.
    object.Get<Element>()->UpdateLayout();
    object.SetParentKeepingWorld(*m_popupRoot);
    tooltip.StayWithin(m_popupRoot->Get<Element>()->GetRect());
    // A tooltip that is shown again moves to the end, above the others. Those that are gone are
    // dropped on the way.
    std::erase_if(m_tooltips, [&](const Ref<SceneObject>& other) { return !other || other.Get() == &object; });
    m_tooltips.push_back(&object);
    ShowOverlay(tooltip);
}

void PopupManager::ShowStatusBarForPopup(Popup& popup, const StatusBarStack::Wish& wish)
{
    if (const PopupContainer* container = FindContainer(popup); container && m_statusBarStack.Ask(popup, container->orderInLayer, wish))
        UpdateStatusBar();
}

void PopupManager::ShowStatusBarForScene(StatusBar::Buttons visible, bool interactive)
{
    m_statusBarStack.AskForScene(visible, interactive);
    m_statusBar->GetObject().SetActive(true);
    m_statusBar->ShowButtons(visible, interactive);
}

void PopupManager::ShowMenuBar(MapDirection direction)
{
    m_mapMenuBar->SetActive(true);
    // Tests have a bar without tabs.
    if (auto* menuBar = m_mapMenuBar->Get<MapMenuBar>())
        menuBar->OpenCurrentHub(direction);
}

void PopupManager::ShowMenuBar() { ShowMenuBar(MapDirection::BackFromOtherMenu); }

MapMenuBar& PopupManager::GetMapMenuBar() const { return *m_mapMenuBar->Get<MapMenuBar>(); }

void PopupManager::InitializeAndShowStatusBarAndMapMenuBar()
{
    ShowStatusBarForScene(StatusBar::Buttons::MainHub, true);
    ShowMenuBar(MapDirection::BackFromLevel);
}

void PopupManager::HideStatusBarAndMapMenuBar()
{
    ShowStatusBarForScene(StatusBar::Buttons::None, true);
    // Must follow the call above, which switches the bar on.
    m_statusBar->GetObject().SetActive(false);
    HideMenuBar();
}

void PopupManager::UpdateStatusBar()
{
    const StatusBarStack::Wish& wish = m_statusBarStack.GetWish();
    m_statusBar->GetObject().SetActive(true);
    m_statusBar->ShowButtons(wish.buttons, wish.interactive);
    Arrange();
}

// Collects everything from back to front and numbers it. With one popup in layer 0, and one in
// layer 2 that owns the gray overlay, the order is borders 0, first popup 1, status bar 2, menu
// bar 3, unused invisible overlay 4, gray overlay 5, second popup 6.
void PopupManager::Arrange()
{
    std::vector<SceneObject*> order{m_borders.Get()};
    // An overlay goes directly behind its current owner, so it covers what lies below and leaves
    // the owner free.
    const auto add = [&](IOverlayOwner& owner) {
        for (const Ref<Overlay>& overlay : {m_overlayInvisible, m_overlayGray})
            if (overlay->GetOwner() == &owner)
                order.push_back(&overlay->GetObject());
        order.push_back(&owner.GetForeground());
    };
    const bool isBarOnTop = m_statusBarStack.GetWish().onTop;
    const auto addPopups = [&](auto from, auto to) {
        for (; from != to; from++) {
            add(*from->popup);
            if (isBarOnTop && m_statusBarStack.GetPopup() == from->popup)
                order.push_back(&m_statusBar->GetObject());
        }
    };
    // Splits the list at the first entry of layer 1 or higher: layer 0 lies below the bars, layers
    // 1 and 2 above them.
    const auto firstAboveBars = std::ranges::lower_bound(m_openedPopups, Popup::NAV_BAR_LAYER, {}, &PopupContainer::orderInLayer);
    addPopups(m_openedPopups.begin(), firstAboveBars);
    // If the wish is for the top, addPopups puts the bar directly above the popup that asked, and
    // it must not be listed here too.
    if (!isBarOnTop)
        order.push_back(&m_statusBar->GetObject());
    order.push_back(m_mapMenuBar.Get());
    // One that nobody needs any more fades out here.
    for (const Ref<Overlay>& overlay : {m_overlayInvisible, m_overlayGray})
        if (!overlay->GetOwner())
            order.push_back(&overlay->GetObject());
    addPopups(firstAboveBars, m_openedPopups.end());
    for (const Ref<SceneObject>& tooltip : m_tooltips)
        if (tooltip)
            add(*tooltip->Get<Tooltip>());
    for (int index = 0; SceneObject * object : order)
        object->SetSiblingIndex(index++);
}

}
