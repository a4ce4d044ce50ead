/*
 * Sets up a status bar with sample values and offers one method for each dialog or effect to try.
 * The Show methods are listed in the class description, so they can be reached by name, and they
 * do not depend on one another's state. Messages and questions go through the popup manager, while
 * coins and gems fly from a place on the map to a counter of the status bar. Gain then raises that
 * counter, which is the only place where the sums are kept.
 */
#include "tools/PopupTestScene.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "services/ILocalization.h"
#include "tools/menu/DebugUI.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/bars/StarPinataProgressBar.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/effects/FlyingGems.h"
#include "ui/effects/ParticleFlowEffect.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/TooltipSpawner.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupTestScene> TYPE;

void PopupTestScene::Inject(Container& container)
{
    container.Get(m_popupManager, m_localization, m_particleFlow, m_templates);
    // Looked up with Find and not with Get, because the debug menu may be absent; m_debugUi has to
    // be checked before each use.
    m_debugUi = container.Find<DebugUI>();
}

void PopupTestScene::OnStarted()
{
    m_popupManager->ShowStatusBarForScene(StatusBar::Buttons::MainHubHome, true);
    m_popupManager->GetMapMenuBar().GetObject().SetActive(true);
    const StatusBar& statusBar = m_popupManager->GetStatusBar();
    statusBar.GetStarPinataBar().Setup(9, 15);
    statusBar.GetStarPinataBar().RefreshBarProgress({});
    statusBar.GetProfileEntryPoint().SetLocked(false);
    statusBar.GetProfileEntryPoint().SetExperience(100, 70, 20);
    // Adds to whatever the counter shows already, by the same way that the flying coins and gems
    // take later.
    Gain(ItemType::SoftCurrency, 40);
    Gain(ItemType::HardCurrency, 85);
    if (m_openDebugUiAtStart && m_debugUi) {
        m_debugUi->SetOpen(true);
        m_debugUi->SetTabNameToOpen("Popups");
    }
}

// Looks at direct children only, not deeper. An empty name matches as soon as there is a child,
// and without children the answer is false.
bool PopupTestScene::DoesChildExist(std::string_view childName) const
{
    return std::ranges::any_of(GetObject().GetChildren(), [&](const auto& child) { return child->GetName().starts_with(childName); });
}

void PopupTestScene::ShowMessage()
{
    m_popupManager->GetPopup<PopupGenericMessage>().Open({
        .title = m_localization->GetString("popup.connectionerror.title"),
        .message = m_localization->GetString("popup.connectionerror.message"),
    });
}

// Accepting really ends the program, so this button is not just for looking at the dialog.
void PopupTestScene::ShowQuestion()
{
    m_popupManager->GetPopup<PopupGenericChoice>().Open({
        .title = m_localization->GetString("popup.quit.game.title"),
        .message = m_localization->GetString("popup.quit.game.message"),
        .buttonLabel = m_localization->GetString("popup.quit.game.button"),
        .onAccepted = {*this, [this] { GetRuntime().Quit(); }},
        .deviceBackButtonTriggersCancel = true,
    });
}

void PopupTestScene::ShowTooltip()
{
    // The data goes in before the tooltip is spawned, so that it appears with its picture and
    // text.
    m_tooltip->SetData({
        .image = ImageName("ui/icon-coin"),
        .text = m_localization->GetString("mainhub.topbar.pinatatokens.tooltip.default"),
        .autoCloseTime = 4,
    });
    m_tooltip->SpawnTooltip();
}

void PopupTestScene::ShowStack()
{
    // The second dialog opens without waiting for the first to be closed, which is what puts them
    // on top of each other.
    ShowMessage();
    ShowQuestion();
}

void PopupTestScene::ShowQueue()
{
    // Three notices that share one title and differ in their message.
    for (const char* news : {"popup.dailyquest.alldone", "popup.star.pinata.info", "popup.freepinata.message"}) {
        PopupGenericMessage& notice = m_popupManager->GetPopup<PopupGenericMessage>();
        // Only the properties are set here. Opening is left to the manager's queue; calling Open
        // as ShowMessage does would bypass it.
        notice.SetProperties({.title = m_localization->GetString("popup.questcomplete.title"), .message = m_localization->GetString(news)});
        m_popupManager->EnqueuePopup(notice);
    }
}

// The counter grows as coins vanish, not when the button is pressed: 12 coins at 25 each add 300
// once all have despawned. The start is found by its path below this object, so renaming that node
// in the scene means changing it here too.
void PopupTestScene::ShowCoins()
{
    m_particleFlow->CreateEffect({
        .particle = TemplateName("effects/flying-coin"),
        .parent = &m_popupManager->GetPopupRoot(),
        .spawnPosition = GetObject().Get<Element>("Map/Road/GainCoins").GetWorldCenter(),
        .attractionPoint = m_popupManager->GetStatusBar().GetCounter(ItemType::SoftCurrency).place->GetWorldCenter(),
        .particlesCount = 12,
        .rate = 0.06F,
        .timeLimit = 10,
        .allowOrbiting = false,
        .maxVelocity = 16,
        .gravityFactor = 2,
        .initialVelocityFactor = 2,
        .onDespawnParticle = {*this, [this] { Gain(ItemType::SoftCurrency, 25); }},
    });
}

// Unlike the coins, the amount is not fixed in the callback: the effect passes it along when a gem
// arrives, and Gain adds just that.
void PopupTestScene::ShowGems()
{
    m_templates->Create<FlyingGems>(TemplateName("effects/gem-shower"), m_popupManager->GetPopupRoot())
        .Open({
            .gemsToSpawn = 8,
            .incrementPerGem = 5,
            .source = GetObject().Get<Element>("Map/Road/GainGems").GetWorldCenter(),
            .target = m_popupManager->GetStatusBar().GetCounter(ItemType::HardCurrency).place->GetWorldCenter(),
            .onGemReachedTarget = {*this, [this](int gems) { Gain(ItemType::HardCurrency, gems); }},
        });
}

void PopupTestScene::Gain(ItemType item, int amount)
{
    // The new value is built from the one in the widget, with no inventory behind it. A counter at
    // 40 goes to 65 after one coin of 25.
    ValueToText& number = *m_popupManager->GetStatusBar().GetCounter(item).number;
    number.SetValue(number.GetValue() + amount);
}

}
