/*
 * Turns booked gains into a queue of effects and plays them in turn: a turning card, then a badge
 * or character card, then a wait for a tap. StartNextRewardAnimation() takes the next effect and
 * starts its coroutine; SkipOrContinue() either jumps to the end of the current one or clears it
 * and calls StartNextRewardAnimation() again. When the queue has run out, the claim screen shows
 * the rewards together, or the popup closes. The queue, its index, the active effect and the
 * routine handle belong together, and CompleteEffects() resets all four.
 */
#include "screens/gifts/PopupRewardScene.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/gifts/PinataRewardView.h"
#include "screens/team/CharacterPowerPresentation.h"
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "screens/team/CollectionCharacter.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/bundles/AssetBundleManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupRewardScene> TYPE;

namespace {

const ClipName APPEAR("APPEAR");

// Destroys the whole object that carries the component, then empties the caller's reference. An
// empty one stays empty, so this can run again on the same field.
template <class T> void Remove(Ref<T>& component)
{
    if (component)
        component->GetObject().Destroy();
    component = nullptr;
}

}

void PopupRewardScene::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_templates, m_characterDatabase, m_inventory, m_networkManager, m_iconConfig, m_assetBundleManager);
}

PopupRewardScene::CharacterState PopupRewardScene::GetCharacterState(const CharacterDatabase& characterDatabase, const std::string& characterId)
{
    return characterDatabase.GetState(characterId);
}

void PopupRewardScene::Open(const std::vector<BundleItem>& items)
{
    // UpdateView() switches the tap button off and StartNextRewardAnimation() switches it on, so
    // the popup has to open before the first reveal starts.
    Open();
    DepositItemsAndPrepareEffects(items, "", OperationBase::NO_PARENT_ID);
    StartNextRewardAnimation();
}

void PopupRewardScene::OpenCharacterScene(const BundleItem& item, const CharacterState& stateBefore, const CharacterState& stateAfter)
{
    // Checked before Open(), so a wrong item is logged and the popup stays shut with nothing
    // queued.
    if (item.type != ItemType::CharacterTokens)
        return LogError("Invalid item type: " + std::string(GetEnumeratorName(item.type)));
    Open();
    // The stage itself serves as the destination, so on the claim screen the single card stands
    // where it was revealed.
    PushCharacterTokensEffect(item, stateBefore, stateAfter, m_cardPosition.Get());
    StartNextRewardAnimation();
}

void PopupRewardScene::DebugOpen()
{
    Open();
    ZarnInventory::Gains gains;
    for (const DebugRewardItem& reward : m_debugRewardItems)
        gains.push_back({reward.item, reward.before, reward.after});
    // The configured states go straight to PushEffects(), past Grant() and the server queue, so
    // nothing is booked.
    PushEffects(gains);
    StartNextRewardAnimation();
}

void PopupRewardScene::UpdateView()
{
    Listen(m_tapButton->GetClicked(), [this] { SkipOrContinue(); });
    Listen(m_claimButton->GetClicked(), [this] { ClaimRewards(); });
    // PrepareCharacterPower() moves the header to its placeholder, and OpenClaimScreen() needs
    // this position to put it back.
    m_headerPosition = m_header->GetAnchoredPosition();
    SetHeaderVisible(false);
    SetTapButtonActive(false);
    SetTapText("");
    SetClaimButtonActive(false);
    m_closeButton->GetObject().SetActive(!GetForceOpening());
}

void PopupRewardScene::DepositItemsAndPrepareEffects(
    const std::vector<BundleItem>& items, const std::string& operationSource, std::int64_t parentOpId)
{
    PrepareEffects(m_inventory->Grant(items, operationSource, parentOpId, GetGrowthCalls()));
}

GrowthCalls PopupRewardScene::GetGrowthCalls()
{
    // The lambdas go through the virtual hooks, so a derived scene hears of an unlock or upgrade
    // by overriding them. They hold this, so the scene must be alive when they are called.
    return {.onUnlocked = [this](const CharacterConfig& config) { OnCharacterUnlocked(config); },
        .onUpgraded = [this](const CharacterConfig& config) { OnCharacterUpgraded(config); }};
}

void PopupRewardScene::PrepareEffects(const ZarnInventory::Gains& gains)
{
    constexpr std::size_t MOST_ON_CLAIM_SCREEN = 3;
    // Has to come before PushEffects(), since GetSummeryPosition() reads the flag. With 4 gains it
    // goes off, each destination becomes the card position, and the last tap leads to
    // ClaimRewards() instead of the claim screen; with 3 it keeps its value.
    if (gains.size() > MOST_ON_CLAIM_SCREEN)
        m_claimScreen = false;
    PushEffects(gains);
    // The counters follow the answer also when this scene has closed.
    m_networkManager->GetConnection().SendOperationQueueToServer(
        {*m_networkManager, [&signals = GetRuntime().GetSignals()] { signals.Get<GameSignals::InventorySync>().Dispatch(); }});
}

void PopupRewardScene::PushEffects(const ZarnInventory::Gains& gains)
{
    for (std::size_t i = 0; i < gains.size(); i++) {
        const auto& [item, before, after] = gains[i];
        SceneObject* destination = GetSummeryPosition(gains.size(), i);
        if (item.type == ItemType::CharacterTokens)
            PushCharacterTokensEffect(item, before, after, destination);
        else
            PushRewardBadgeEffect(item, destination);
    }
}

void PopupRewardScene::PushRewardBadgeEffect(const BundleItem& item, SceneObject* destination, GachaTier rarity)
{
    // With character left null, the effect is shown as a badge in CoAnimate(), Skip() and
    // ShowClaimPreview().
    m_rewardEffects.push_back({.item = item, .rarity = rarity, .destination = destination});
}

void PopupRewardScene::PushCharacterTokensEffect(
    const BundleItem& item, const CharacterState& stateBefore, const CharacterState& stateAfter, SceneObject* destination)
{
    m_rewardEffects.push_back(
        {.item = item, .destination = destination, .character = m_characterDatabase->FindById(item.id), .before = stateBefore, .after = stateAfter});
}

SceneObject* PopupRewardScene::GetSummeryPosition(std::size_t basketSize, std::size_t rewardNum) const
{
    if (!m_claimScreen)
        return m_cardPosition.Get();
    // The entry for n rewards is at index n - 1: in a basket of 2, the second reward takes
    // destinations[1] of entry 1. The basket must hold at least one reward, which PushEffects()
    // ensures by asking only from inside its loop.
    if (m_rewardSummeryPositions.size() < basketSize) {
        LogError(FormatText("Not enough placements configured for basket size {0}", basketSize));
        // Null is a valid answer: the reward is still revealed on the stage, and OpenClaimScreen()
        // leaves it out.
        return nullptr;
    }
    const auto& destinations = m_rewardSummeryPositions[basketSize - 1].destinations;
    if (rewardNum >= destinations.size()) {
        LogError(FormatText("Not enough placements configured for reward number {0} basket size {1}", rewardNum, basketSize));
        return nullptr;
    }
    return destinations[rewardNum].Get();
}

void PopupRewardScene::StartNextRewardAnimation()
{
    // With two effects queued, the index goes from 0 to 1 to 2, and the third call ends here. An
    // empty queue gets here on the first call.
    if (m_nextStepIndex == m_rewardEffects.size())
        return m_claimScreen ? OpenClaimScreen() : ClaimRewards();
    // A deque keeps references to its elements valid when more are pushed at the end, so this
    // pointer and the routine's reference hold until CompleteEffects() clears the queue.
    m_activeRewardEffect = &m_rewardEffects[m_nextStepIndex++];
    SetHeaderVisible(false);
    SetTapText("");
    SetTapButtonActive(true);
    m_activeEffectRoutine = BeginRoutine(CoAnimate(*m_activeRewardEffect));
}

Routine PopupRewardScene::CoAnimate(RewardEffect& effect)
{
    // The flip has to be over before the reveal begins, and Finish() is reached when both have
    // run. A skip stops this routine, so Skip() calls Finish() itself.
    Routine flip = CoFlipCard(effect);
    co_await flip;
    Routine reveal = effect.character ? CoRevealCharacter(effect) : CoRevealRewardCard(effect);
    co_await reveal;
    Finish(effect);
}

Routine PopupRewardScene::CoFlipCard(RewardEffect& effect)
{
    // Kept in the effect, so that Complete() can take the card away if a tap ends the routine
    // during the flip.
    effect.cardAnimation = &m_templates->Create<ClipPlayer>(m_cardFlip, *m_flyingAnimationRoot);
    PlaceOnStage(effect.cardAnimation->GetObject());
    PlaySound("sfx/ui/ui_pinata_rewardspin");
    // A card that somebody takes away counts as turned.
    co_await Until([flip = Ref<ClipPlayer>(effect.cardAnimation.Get())] { return !flip || !flip->IsPlaying(); });
    PlaySound("sfx/ui/ui_pinata_rewardreveal");
    Remove(effect.cardAnimation);
}

Routine PopupRewardScene::CoRevealRewardCard(RewardEffect& effect)
{
    effect.rewardView = &CreateRewardBadge(effect, *m_flyingAnimationRoot);
    SceneObject& card = effect.rewardView->GetObject();
    PlaceOnStage(card);
    m_templates->Create(m_appearEffect, card);
    // The glow becomes the card's first child, ahead of the card's own content. As a child it also
    // goes when the card is removed.
    m_templates->Create(m_glowEffect, card).SetAsFirstSibling();
    Routine appearance = effect.rewardView->GetAppearAnimation().CoPlay(APPEAR);
    co_await appearance;
}

Routine PopupRewardScene::CoRevealCharacter(RewardEffect& effect)
{
    // Starts from the state before the reward, so that CoAnimateProgression() has the whole way to
    // the new level and token count to show.
    effect.charBox = &CreateCharacterCard(effect, effect.before, *m_flyingAnimationRoot);
    CollectionCharacter& card = *effect.charBox;
    PlaceOnStage(card.GetObject());
    m_templates->Create(m_appearEffect, card.GetObject());
    m_templates->Create(m_glowEffect, card.GetObject()).SetAsFirstSibling();
    Routine appearance = card.GetAppearAnimation().CoPlay(APPEAR);
    co_await appearance;
    // The header with the name comes up before the progress runs, while the power itself waits
    // until the progress has ended. Tokens that leave the level as it was, say 3 and 3, get
    // neither.
    if (effect.HasLevelRisen())
        PrepareCharacterPower(*effect.character);
    card.ShowPlusCount(effect.item.amount);
    Routine progress = card.CoAnimateProgression(effect.after.level, effect.after.tokensCount);
    co_await progress;
    if (effect.HasLevelRisen())
        ShowCharacterPower(effect);
}

void PopupRewardScene::PrepareCharacterPower(const CharacterConfig& charConfig)
{
    SetHeaderVisible(true);
    m_header->SetAnchoredPosition(m_headerPlaceholder->GetAnchoredPosition());
    SetTitleText(m_localization->GetString(charConfig.GetDisplayNameKey()));
}

void PopupRewardScene::ShowCharacterPower(const RewardEffect& effect) const
{
    // Created under the root first and then moved to the card with its world placement kept, so
    // the new parent does not shift it.
    auto& power = m_templates->Create<CharacterPowerPresentation>(m_characterPower, *m_flyingAnimationRoot);
    // It goes with the card.
    power.GetObject().SetParentKeepingWorld(effect.charBox->GetObject());
    if (!effect.before.unlocked && effect.after.unlocked)
        power.Setup(*effect.character, *m_localization);
    else
        power.Setup(*effect.character, effect.after.level, *m_localization);
}

void PopupRewardScene::Finish(RewardEffect& effect)
{
    // From here SkipOrContinue() takes a tap as going on, also for a reward that could not be
    // skipped.
    effect.done = true;
    SetTapToContinueMode();
}

void PopupRewardScene::SetTapToContinueMode()
{
    SetTapText(m_localization->GetString("popup.pinata.tap"));
    SetTapButtonActive(true);
    m_closeButton->GetObject().SetActive(false);
}

void PopupRewardScene::SkipOrContinue()
{
    // Taps are dropped when no reward is active, and while a level rise such as 2 to 3 is still
    // being revealed. With the level unchanged, or once done is set, they go through.
    if (!m_activeRewardEffect || (!m_activeRewardEffect->done && !m_activeRewardEffect->IsSkippable()))
        return;
    // Stopped before the cards are removed, because the routine works on the same effect and would
    // otherwise go on to create more.
    m_activeEffectRoutine.Stop();
    if (!m_activeRewardEffect->done)
        return Skip(*m_activeRewardEffect);
    Complete(*m_activeRewardEffect);
    StartNextRewardAnimation();
}

void PopupRewardScene::Skip(RewardEffect& effect)
{
    // Clears whatever stage the reveal had reached, then builds the end directly from the state
    // after the reward, without the appear clip. SkipOrContinue() lets no unfinished level rise
    // through to here, so there is no power to show.
    Complete(effect);
    if (effect.character) {
        effect.charBox = &CreateCharacterCard(effect, effect.after, *m_flyingAnimationRoot);
        PlaceOnStage(effect.charBox->GetObject());
        m_templates->Create(m_glowEffect, effect.charBox->GetObject()).SetAsFirstSibling();
        effect.charBox->ShowPlusCount(effect.item.amount);
    } else {
        effect.rewardView = &CreateRewardBadge(effect, *m_flyingAnimationRoot);
        PlaceOnStage(effect.rewardView->GetObject());
        m_templates->Create(m_glowEffect, effect.rewardView->GetObject()).SetAsFirstSibling();
    }
    Finish(effect);
}

// Fits each stage of a reveal, as references that are not set are passed over. The effect itself
// stays queued, because the claim screen needs it again.
void PopupRewardScene::Complete(RewardEffect& effect)
{
    Remove(effect.cardAnimation);
    Remove(effect.rewardView);
    Remove(effect.charBox);
}

void PopupRewardScene::CompleteEffects()
{
    // The routine and the active pointer both refer into the queue, so they are let go before it
    // is cleared. The index returns to 0 so that the next basket starts with its first reward.
    m_activeEffectRoutine.Stop();
    m_activeRewardEffect = nullptr;
    for (RewardEffect& effect : m_rewardEffects)
        Complete(effect);
    m_rewardEffects.clear();
    m_nextStepIndex = 0;
}

void PopupRewardScene::OpenClaimScreen()
{
    for (RewardEffect& effect : m_rewardEffects)
        if (effect.destination)
            ShowClaimPreview(effect);
    SetTapText("");
    // The last effect is still the active one and is done, so a tap would pass SkipOrContinue()
    // and build this screen again.
    SetTapButtonActive(false);
    m_header->SetAnchoredPosition(m_headerPosition);
    SetHeaderVisible(true);
    SetTitleText(m_localization->GetString("popup.pinata.claim.title"));
    SetClaimButtonActive(true);
}

void PopupRewardScene::ShowClaimPreview(RewardEffect& effect)
{
    Complete(effect);
    if (!effect.character) {
        effect.rewardView = &CreateRewardBadge(effect, *effect.destination);
        return;
    }
    effect.charBox = &CreateCharacterCard(effect, effect.after, *effect.destination);
    effect.charBox->SetProgressInfoVisible(false);
    effect.charBox->ShowPlusCountPreview(effect.item.amount);
    // An unlock that raises the level comes here too, so the state before decides the text: a
    // character who was locked gets the unlock text, one who was already unlocked the level-up
    // text.
    if (effect.HasLevelRisen())
        effect.before.unlocked ? effect.charBox->SetLevelUpTextVisible(true) : effect.charBox->SetUnlockTextVisible(true);
}

void PopupRewardScene::ClaimRewards()
{
    CompleteEffects();
    Close();
}

PinataRewardView& PopupRewardScene::CreateRewardBadge(const RewardEffect& effect, SceneObject& parent) const
{
    auto& card = m_templates->Create<PinataRewardView>(m_rewardCard, parent);
    // Without a picture of its own it shows the card's.
    if (const IconConfig::RewardConfig* config = m_iconConfig->GetRewardConfig(effect.item.type, effect.item.id))
        card.SetIcon(config->icon);
    card.SetRarity(effect.rarity);
    card.SetInfo(GetAmountText(effect.item));
    return card;
}

std::string PopupRewardScene::GetAmountText(const BundleItem& item) const
{
    constexpr int MINUTES_PER_HOUR = 60;
    // An ordinary amount carries its sign: 5 becomes +5 and -5 stays -5, while 0 has none. For
    // unlimited lives the amount counts minutes, so 45 is shown in minutes and 120 as 2 hours.
    if (!ZarnInventory::IsUnlimitedLives(item.type, item.id))
        return FormatText("{0:+#;-#;0}", item.amount);
    if (item.amount < MINUTES_PER_HOUR)
        return FormatText(m_localization->GetString("popup.pinata.minutes"), item.amount);
    return FormatText(m_localization->GetString("popup.pinata.hours"), item.amount / MINUTES_PER_HOUR);
}

CollectionCharacter& PopupRewardScene::CreateCharacterCard(const RewardEffect& effect, const CharacterState& state, SceneObject& parent) const
{
    auto& card = m_templates->Create<CollectionCharacter>(m_characterCard, parent);
    card.Setup(*effect.character, *m_assetBundleManager);
    // The level is set only for an unlocked character, the token count for both. The effect must
    // have a character, so callers check that first or come from the character path.
    if (state.unlocked)
        card.SetLevel(state.level);
    else
        card.Lock(false);
    card.UpdateMaterialCount(state.tokensCount);
    return card;
}

// Copies the world position, so a card need not share a parent with m_cardPosition.
void PopupRewardScene::PlaceOnStage(SceneObject& card) const { card.SetWorldPosition(m_cardPosition->GetWorldPosition()); }

void PopupRewardScene::SetTitleText(std::string_view text) { m_title->SetText(text); }
void PopupRewardScene::SetHeaderVisible(bool visible) { m_header->GetObject().SetActive(visible); }
void PopupRewardScene::SetTapText(std::string_view text) { m_tapText->SetText(text); }
void PopupRewardScene::SetTapButtonActive(bool active) { m_tapButton->GetObject().SetActive(active); }
void PopupRewardScene::SetClaimButtonActive(bool active) { m_claimButton->GetObject().SetActive(active); }

}
