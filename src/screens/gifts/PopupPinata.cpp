/*
 * Takes a piñata from offer to presents: pay, break, watch the effects, then claim or go again.
 * Both ways to open store m_pinata and m_price, which the view, the payment check and the draw
 * read. Payment queues the effects, and the next tap breaks the figure and sets them going; from
 * then on m_pinataBroken sends taps to PopupRewardScene. Messages, shop and odds hide the figure
 * while they are up, and ShowAgain brings it back.
 */
#include "screens/gifts/PopupPinata.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Figures.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/gacha/GachaManager.h"
#include "screens/gifts/PopupPinataInfo.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "ui/MenuScreens.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TextSprite.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPinata> TYPE;

namespace {

// In the order of the categories.
constexpr std::array<std::string_view, 3> BREAK_SOUNDS{"sfx/ui/ui_pinata_basic_open", "sfx/ui/ui_pinata_premium_open", "sfx/ui/ui_pinata_star_open"};
// Before the next piñata can be paid for.
constexpr double SECONDS_TO_LOOK = 0.8;

}

void PopupPinata::Inject(Container& container)
{
    PopupRewardScene::Inject(container);
    m_services = &container;
    container.Get(m_gachaManager, m_analytics, m_screens, m_figures);
}

// Replaces the whole price before the other overload runs. The offer's free flag alone is not
// enough: if GachaManager has no free one left, the offer costs its normal price.
void PopupPinata::Open(const PinataOffer& offer)
{
    m_price = {.currency = offer.currency, .cost = offer.cost, .isFree = offer.freeGacha && m_gachaManager->HasFreeGacha()};
    Open(offer.pinata, {});
}

void PopupPinata::Open(const Pinata& pinata, Callback<> onStarPinataOpened)
{
    m_pinata = pinata;
    // Only the callback changes, because the other overload has already filled in currency, cost
    // and free flag. Both members are set before Popup::Open, so that the view is built from them.
    m_price.onStarPinataOpened = std::move(onStarPinataOpened);
    Popup::Open();
    m_analytics->GachaShopOpen("gacha_shop", m_pinata.category, m_price.isFree);
}

void PopupPinata::DebugOpen()
{
    m_debugMode = true;
    Open(PinataOffer{.currency = CurrencyType::SoftCurrency,
        .pinata = {.pinataName = "popup.pinata.offers.premium", .itemOrItemSetWithdrawCount = 1, .animationSkin = "premium"}});
}

void PopupPinata::UpdateView()
{
    PopupRewardScene::UpdateView();
    m_statusBar = {.buttons = IsStar() || m_price.isFree ? StatusBar::Buttons::None : GetCurrencyCounter(), .interactive = false, .onTop = true};
    SetHeaderVisible(true);
    ShowOffer(true);
    m_openMorePanel->SetActive(false);
    SetTitleText(m_localization->GetString(m_price.isFree ? "popup.pinata.offers.free" : m_pinata.pinataName));
    RefreshPriceTag();
    Listen<GameSignals::FreeGachaStateUpdated>([this] { RefreshPriceTag(); });
    CreatePinata();
    // Anything but premium is paid for at once if possible, so the next tap breaks it. The check
    // is silent: if it fails, the offer simply stays up for the player's own tap. Premium waits
    // for a tap even when it is free.
    if (m_pinata.category != LootTableCategory::Premium && TryOpenPinataOffer(true))
        BuyPinata();
}

void PopupPinata::ShowStatusBar(StatusBar::Buttons buttons)
{
    m_popupManager->ShowStatusBarForPopup(*this, {.buttons = buttons, .interactive = false, .onTop = true});
}

StatusBar::Buttons PopupPinata::GetCurrencyCounter() const
{
    return m_price.currency == CurrencyType::HardCurrency ? StatusBar::Buttons::Gems : StatusBar::Buttons::Coins;
}

void PopupPinata::ShowOffer(bool visible)
{
    m_priceContainer->SetActive(visible);
    m_infoButton->SetActive(visible && !IsStar());
}

void PopupPinata::RefreshPriceTag()
{
    m_openLabel->SetActive(IsStar());
    m_priceLabel->SetActive(!IsStar());
    m_priceTag->GetObject().SetActive(!IsStar());
    m_priceTag->SetText(m_price.isFree ? m_localization->GetString("generic.free") : TextSprite::FormatPrice(m_price.currency, m_price.cost));
}

// Used for the first piñata and again by Reopen. A broken figure is only hidden, so it is
// destroyed here before its successor is made, and clearing m_pinataBroken lets the next tap break
// something again.
void PopupPinata::CreatePinata()
{
    if (m_animation)
        m_animation->GetObject().Destroy();
    m_animation = &m_templates->Create<Figure>(IsStar() ? m_starPinata : m_basicPinata, *m_pinataRoot);
    m_animation->SetSkin(m_figures->GetSkin(m_pinata.animationSkin));
    if (SceneObject* crown = m_animation->GetObject().Find("Crown"))
        crown->SetActive(m_pinata.category == LootTableCategory::Premium);
    m_pinataBroken = false;
}

bool PopupPinata::GetForceOpening() const
{
    switch (m_pinata.category) {
    case LootTableCategory::Star:
        return true;
    case LootTableCategory::Premium:
        return false;
    default:
        return m_gachaManager->GetAffordableBasicGachaAvailable();
    }
}

bool PopupPinata::CanPay() const { return m_price.isFree || IsStar() || m_inventory->HasEnoughCurrency(m_price.currency, m_price.cost); }

// Only checks, and takes nothing. The gem message leads on to the shop, which brings the piñata
// back when it closes; the coin message brings it back directly.
bool PopupPinata::TryOpenPinataOffer(bool silent)
{
    if (m_debugMode || CanPay())
        return true;
    if (silent)
        return false;
    if (m_price.currency == CurrencyType::HardCurrency)
        ShowObstacle("popup.outofgems", m_localization->GetString("popup.outofgems.button"), {*this, [this] { OpenGemShop(); }});
    else
        ShowObstacle("popup.outofcoins", {}, ShowAgain());
    return false;
}

void PopupPinata::TryBuyPinata()
{
    if (TryOpenPinataOffer(false))
        BuyPinata();
}

// The presents are drawn and their effects queued before the tap that breaks the piñata, because
// BreakPinata starts the first effect straight away.
void PopupPinata::BuyPinata()
{
    if (m_debugMode)
        PrepareDebugRewards();
    else
        WithdrawFromLootTable();
    ShowOffer(false);
    SetTapToContinueMode();
    SetTapText(m_localization->GetString("popup.pinata.break"));
}

void PopupPinata::WithdrawFromLootTable()
{
    PinataDraw draw(GetRuntime(), m_pinata, m_price);
    draw.Inject(*m_services);
    const ZarnInventory::Gains gains = draw.WithdrawFromLootTable(GetGrowthCalls());
    if (gains.empty())
        return;
    PushEffects(gains);
    // At once, because an answer that is already on its way does not know of new unlimited lives.
    m_networkManager->GetConnection().SendOperationQueueToServer();
    Dispatch<GameSignals::InventorySync>();
}

void PopupPinata::OnCharacterUnlocked(const CharacterConfig& charConfig)
{
    const std::string id = charConfig.GetCharacterID();
    LogInfo(FormatText("Character {0} automatically unlocked", id));
    m_analytics->ItemGainFromGacha(1, "card", id, m_pinata.category, m_price.isFree);
}

void PopupPinata::OnCharacterUpgraded(const CharacterConfig& charConfig)
{
    const std::string id = charConfig.GetCharacterID();
    const int level = m_characterDatabase->GetCharacterLevel(id);
    LogInfo(FormatText("Character {0} automatically upgraded to level {1}", id, level));
    // An upgrade is reported with the level in front: a character with the id "x" at level 3 goes
    // out as "3_x", while an unlock sends the bare id.
    m_analytics->ItemGainFromGacha(1, "card_lvl_up", std::to_string(level) + "_" + id, m_pinata.category, m_price.isFree);
}

// In debug mode m_debugRewards takes the place of the draw. With four rewards, the loop asks for
// places 0 to 3 out of 4.
void PopupPinata::PrepareDebugRewards()
{
    for (std::size_t i = 0; i < m_debugRewards.size(); i++) {
        const DebugReward& reward = m_debugRewards[i];
        const BundleItem item = reward.item.ToInventoryItem();
        SceneObject* destination = GetSummeryPosition(m_debugRewards.size(), i);
        if (item.type == ItemType::CharacterTokens)
            PushCharacterTokensEffect(item, reward.stateBefore, reward.stateAfter, destination);
        else
            PushRewardBadgeEffect(item, destination, reward.item.tier);
    }
}

void PopupPinata::SkipOrContinue()
{
    if (m_pinataBroken)
        PopupRewardScene::SkipOrContinue();
    else
        BreakPinata();
}

void PopupPinata::BreakPinata()
{
    m_pinataBroken = true;
    ShowStatusBar(StatusBar::Buttons::None);
    SetTapButtonActive(false);
    SetHeaderVisible(false);
    ShowOffer(false);
    // The category is the index into both m_breakEffects and BREAK_SOUNDS, so they must keep its
    // order. A value beyond the third entry makes at() throw.
    const auto kind = static_cast<std::size_t>(m_pinata.category);
    m_templates->Create(m_breakEffects.at(kind), *m_pinataRoot);
    Figure& pinata = *m_animation;
    const FigureEntry breaking = pinata.Play(ClipName("BREAK"));
    // The entry is compared so that another clip's end does not hide the figure. It is hidden and
    // not destroyed, since m_animation refers to it until CreatePinata replaces it.
    Listen(pinata.Completed, [&pinata, breaking](FigureEntry entry) {
        if (entry == breaking)
            pinata.GetObject().SetActive(false);
    });
    PlaySound(BREAK_SOUNDS.at(kind));
    StartNextRewardAnimation();
}

void PopupPinata::OpenClaimScreen()
{
    PopupRewardScene::OpenClaimScreen();
    // Asks the inventory and not CanPay, because a free first piñata does not make the next one
    // free. With 250 coins left and a cost of 100, the panel to open more replaces the claim
    // button; with 50 left, the claim button stays.
    if (IsStar() || !m_inventory->HasEnoughCurrency(m_price.currency, m_price.cost))
        return;
    SetClaimButtonActive(false);
    m_openMorePanel->SetActive(true);
    // Whoever taps quickly through the presents taps at this very place, and has not asked for another piñata.
    m_openMoreButton->SetInteractable(false);
    After(SECONDS_TO_LOOK, [this] { m_openMoreButton->SetInteractable(true); });
    m_openMorePrice->SetText(TextSprite::FormatPrice(m_price.currency, m_price.cost));
    ShowStatusBar(GetCurrencyCounter());
}

// The order matters: isFree goes first so that the tag and the check use the real price, and
// CreatePinata resets m_pinataBroken before the next tap to break. TryBuyPinata comes last, since
// on success it hides the offer shown just above.
void PopupPinata::Reopen()
{
    m_price.isFree = false;
    CompleteEffects();
    m_openMorePanel->SetActive(false);
    ShowStatusBar(StatusBar::Buttons::None);
    SetTitleText(m_localization->GetString(m_pinata.pinataName));
    CreatePinata();
    // If something is in the way by now, the player can try again or leave.
    ShowOffer(true);
    RefreshPriceTag();
    m_closeButton->GetObject().SetActive(true);
    TryBuyPinata();
}

void PopupPinata::ClaimRewards()
{
    PopupRewardScene::ClaimRewards();
    // The free piñata may be used up now, and PopupPinataOffers listens for this to update its
    // buttons.
    Dispatch<GameSignals::FreeGachaStateUpdated>();
}

void PopupPinata::SetAnimationVisible(bool visible)
{
    m_animation->GetObject().SetActive(visible);
    SetHeaderVisible(visible);
}

Callback<> PopupPinata::ShowAgain()
{
    return {*this, [this] { SetAnimationVisible(true); }};
}

void PopupPinata::ShowObstacle(const std::string& key, std::optional<std::string> buttonLabel, Callback<> onClosed)
{
    SetAnimationVisible(false);
    m_popupManager->GetPopup<PopupGenericMessage>().Open({.title = m_localization->GetString(key + ".title"),
        .message = m_localization->GetString(key + ".message"),
        .buttonLabel = std::move(buttonLabel),
        .onClosed = std::move(onClosed)});
}

// Coming back from the shop only shows the piñata again. Nothing is bought until the player taps
// once more, and that tap runs the check afresh.
void PopupPinata::OpenGemShop()
{
    const ShopScreen shop{
        .properties = {.showCloseButton = true, .overlayType = OverlayType::None}, .showPlayerGemsAndCoins = true, .originScreen = "gacha_shop"};
    m_screens->Show(shop, ShowAgain());
}

void PopupPinata::ToggleInfo()
{
    SetAnimationVisible(false);
    m_popupManager->GetPopup<PopupPinataInfo>().Open({.offer = m_pinata, .isFree = m_price.isFree, .onClose = ShowAgain()});
}

}
