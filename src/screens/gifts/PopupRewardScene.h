#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/GachaTier.h"
#include "meta/inventory/ZarnInventory.h"
#include "ui/popups/Popup.h"
#include <deque>

namespace engine {
class ClipPlayer;
class Templates;
}

namespace zarn {

class AssetBundleManager;
class CharacterConfig;
class CharacterDatabase;
class CollectionCharacter;
class IconConfig;
class NetworkManager;
class PinataRewardView;

// Gives the player a basket of rewards and reveals them one by one. Everything is booked before the first one is seen, so nothing is lost
// when the game ends in between.
class PopupRewardScene : public Popup {
public:
    using CharacterState = zarn::CharacterState;

    using Popup::Open;
    void Open(const std::vector<BundleItem>& items);
    // Only shows what new tokens have made of a character; whoever opens it has booked them.
    void OpenCharacterScene(const BundleItem& item, const CharacterState& stateBefore, const CharacterState& stateAfter);
    void DebugOpen() override;

    // Whether all rewards are seen together at the end.
    bool GetClaimScreen() const { return m_claimScreen; }
    void SetClaimScreen(bool claimScreen) { m_claimScreen = claimScreen; }

    static CharacterState GetCharacterState(const CharacterDatabase& characterDatabase, const std::string& characterId);

protected:
    void Inject(engine::Container& container) override;
    void UpdateView() override;

    // The player cannot leave without the rewards.
    virtual bool GetForceOpening() const { return true; }
    virtual void OpenClaimScreen();
    virtual void ClaimRewards();
    // A tap goes straight to the end of what is being revealed, and from there to the next reward.
    virtual void SkipOrContinue();
    // Makes room for what a character can do now.
    virtual void PrepareCharacterPower(const CharacterConfig& charConfig);
    virtual void OnCharacterUnlocked(const CharacterConfig&) { }
    virtual void OnCharacterUpgraded(const CharacterConfig&) { }

    void DepositItemsAndPrepareEffects(const std::vector<BundleItem>& items, const std::string& operationSource, std::int64_t parentOpId);
    GrowthCalls GetGrowthCalls();
    // Shows what was booked, and tells the server.
    void PrepareEffects(const ZarnInventory::Gains& gains);
    void PushEffects(const ZarnInventory::Gains& gains);
    // The destination is the reward's place among all of them at the end; none if it has no such place.
    void PushRewardBadgeEffect(const BundleItem& item, engine::SceneObject* destination, GachaTier rarity = GachaTier::Common);
    void PushCharacterTokensEffect(
        const BundleItem& item, const CharacterState& stateBefore, const CharacterState& stateAfter, engine::SceneObject* destination);
    engine::SceneObject* GetSummeryPosition(std::size_t basketSize, std::size_t rewardNum) const;

    void StartNextRewardAnimation();
    void SetTapToContinueMode();
    // Takes everything away that rewards have put on the screen, and forgets them.
    void CompleteEffects();

    void SetTitleText(std::string_view text);
    void SetHeaderVisible(bool visible);
    void SetTapText(std::string_view text);
    void SetTapButtonActive(bool active);
    void SetClaimButtonActive(bool active);

    engine::Templates* m_templates = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    ZarnInventory* m_inventory = nullptr;
    NetworkManager* m_networkManager = nullptr;

    // Where everything that is revealed stands.
    engine::Ref<engine::SceneObject> m_flyingAnimationRoot;
    engine::Ref<engine::SceneObject> m_cardPosition;

private:
    // One reward on its way to the player.
    struct RewardEffect {
        BundleItem item{};
        GachaTier rarity = GachaTier::Common;
        engine::Ref<engine::SceneObject> destination{};
        // Whose tokens they are; none for everything else.
        const CharacterConfig* character = nullptr;
        CharacterState before{};
        CharacterState after{};

        // It stands there as it will stay, and a tap leads on.
        bool done = false;
        engine::Ref<engine::ClipPlayer> cardAnimation{};
        engine::Ref<PinataRewardView> rewardView{};
        engine::Ref<CollectionCharacter> charBox{};

        bool HasLevelRisen() const { return after.level > before.level; }
        // Nobody misses a friend who comes or grows.
        bool IsSkippable() const { return !HasLevelRisen(); }
    };
    // The places for so many rewards.
    struct RewardSummeryPositions {
        std::vector<engine::Ref<engine::SceneObject>> destinations;
        BOOST_DESCRIBE_CLASS(RewardSummeryPositions, (), (destinations), (), ())
    };
    struct DebugRewardItem {
        BundleItem item{};
        CharacterState before{};
        CharacterState after{};
        BOOST_DESCRIBE_CLASS(DebugRewardItem, (), (item, before, after), (), ())
    };

    engine::Routine CoAnimate(RewardEffect& effect);
    engine::Routine CoFlipCard(RewardEffect& effect);
    engine::Routine CoRevealRewardCard(RewardEffect& effect);
    engine::Routine CoRevealCharacter(RewardEffect& effect);
    void Skip(RewardEffect& effect);
    void Complete(RewardEffect& effect);
    void ShowClaimPreview(RewardEffect& effect);
    void Finish(RewardEffect& effect);

    PinataRewardView& CreateRewardBadge(const RewardEffect& effect, engine::SceneObject& parent) const;
    std::string GetAmountText(const BundleItem& item) const;
    CollectionCharacter& CreateCharacterCard(const RewardEffect& effect, const CharacterState& state, engine::SceneObject& parent) const;
    void ShowCharacterPower(const RewardEffect& effect) const;
    void PlaceOnStage(engine::SceneObject& card) const;

    std::vector<RewardSummeryPositions> m_rewardSummeryPositions;
    engine::TemplateName m_cardFlip;
    engine::TemplateName m_rewardCard;
    engine::TemplateName m_characterCard;
    engine::TemplateName m_characterPower;
    engine::TemplateName m_glowEffect;
    engine::TemplateName m_appearEffect;
    engine::Ref<engine::Element> m_header;
    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Element> m_headerPlaceholder;
    engine::Ref<engine::Button> m_claimButton;
    engine::Ref<engine::Button> m_tapButton;
    engine::Ref<engine::Text> m_tapText;
    bool m_claimScreen = true;
    std::vector<DebugRewardItem> m_debugRewardItems;
    BOOST_DESCRIBE_CLASS(PopupRewardScene, (Popup), (), (),
        (m_flyingAnimationRoot, m_cardPosition, m_rewardSummeryPositions, m_cardFlip, m_rewardCard, m_characterCard, m_characterPower, m_glowEffect,
            m_appearEffect, m_header, m_title, m_headerPlaceholder, m_claimButton, m_tapButton, m_tapText, m_claimScreen, m_debugRewardItems,
            ClaimRewards))

    const IconConfig* m_iconConfig = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    engine::Vec2 m_headerPosition;
    // Running ones hold references to them.
    std::deque<RewardEffect> m_rewardEffects;
    std::size_t m_nextStepIndex = 0;
    RewardEffect* m_activeRewardEffect = nullptr;
    engine::RoutineHandle m_activeEffectRoutine;
};

}
