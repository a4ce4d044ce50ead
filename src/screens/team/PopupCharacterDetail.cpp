/*
 * Shows one character's level, stats, ability and picture, and lets the player raise its level.
 * Open takes a snapshot of the character into m_model, and the Show methods draw from that and
 * from the character's configuration. After a successful upgrade the snapshot is made anew and
 * only progress and stats are drawn again, while background, figure and tooltip stay. The card
 * that the page was opened from, if there is one, is then announced through CharacterUpgraded, so
 * that the collection can redraw it.
 */
#include "screens/team/PopupCharacterDetail.h"
#include "engine/draw/Figure.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/AssetUtility.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CharacterAbilityElement.h"
#include "screens/team/CharacterStatElement.h"
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "screens/team/CollectionCharacter.h"
#include "screens/team/PopupCharacterCollection.h"
#include "services/ILocalization.h"
#include "services/bundles/AssetBundleManager.h"
#include "ui/popups/TooltipSpawner.h"
#include "ui/scene/TransformExtensions.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupCharacterDetail> TYPE;

namespace {

const ClipName IDLE_LOOP("IDLE_LOOP");
const ClipName LEVEL_UP("LEVEL_UP");
// Stats are numbered from 1, so ShowStats asks the configuration for 1, 2 and 3, not for 0.
constexpr int STAT_COUNT = 3;

// Which character DebugOpen shows next.
std::size_t s_debugOpenCount = 0;

}

void PopupCharacterDetail::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_templates, m_characterDatabase, m_assetBundleManager);
}

void PopupCharacterDetail::Open(const CharacterConfig& character, CollectionCharacter* collectionCharacter)
{
    // The model has to be there before the popup opens, since UpdateView reads it and follows its
    // pointer to the character.
    m_model = MakeModel(character);
    m_collectionCharacter = collectionCharacter;
    Open();
}

void PopupCharacterDetail::DebugOpen()
{
    const std::vector<const CharacterConfig*>& characters = m_characterDatabase->GetAllCharacters();
    Open(*characters[s_debugOpenCount], nullptr);
    // The remainder leads back to the start: with five characters the index runs 0, 1, 2, 3, 4 and
    // then 0 again.
    s_debugOpenCount = (s_debugOpenCount + 1) % characters.size();
}

// Level and tokens come from the database, while price and charge threshold come from the
// configuration of that level. The result does not follow later changes, so it has to be made
// again after each upgrade.
PopupCharacterDetail::Model PopupCharacterDetail::MakeModel(const CharacterConfig& character) const
{
    const std::string id = character.GetCharacterID();
    const int level = m_characterDatabase->GetCharacterLevel(id);
    const CharacterLevel& levelConfig = character.GetLevelConfig(level);
    return {
        .characterName = m_localization->GetString(character.GetDisplayNameKey()),
        .characterLevel = level,
        .characterMaxLevel = character.GetMaxLevel(),
        .materialsCollectedForUpgrade = std::min(m_characterDatabase->GetTokens(id), levelConfig.UpgradeCost),
        .materialsRequiredForUpgrade = levelConfig.UpgradeCost,
        .character = &character,
        .abilityName = m_localization->GetString(character.GetCollectionAbilityNameKey()),
        .abilityImage = character.GetAbilityImage(),
        .bubbleImage = character.GetCollectionBubbleImage(),
        .bubbleCount = levelConfig.ChargeThreshold,
        .arrow = character.GetCollectionArrowImage(),
    };
}

void PopupCharacterDetail::UpdateView()
{
    m_levelLabel->SetText(m_localization->GetString("popup.characterdetail.level"));
    ShowProgress();
    ShowStats(m_model.characterLevel);
    ShowCharacter();
}

// At the highest level the bar is set to its full state and the button disappears. Below it, the
// button stays visible but can be tapped only when there are enough tokens. The model caps the
// tokens at the cost, which keeps the comparison valid: 37 tokens at a cost of 20 become 20 of 20
// and allow the tap, while 12 remain 12 of 20 and do not.
void PopupCharacterDetail::ShowProgress()
{
    const bool canGrow = m_model.characterLevel < m_model.characterMaxLevel;
    m_characterNameText->SetText(m_model.characterName);
    m_characterLevelText->SetValue(m_model.characterLevel);
    if (canGrow)
        m_upgradeBar->SetValues(m_model.materialsCollectedForUpgrade, m_model.materialsRequiredForUpgrade);
    else
        m_upgradeBar->SetToMax();
    m_upgradeButton->GetObject().SetActive(canGrow);
    m_upgradeButton->SetInteractable(m_model.materialsCollectedForUpgrade >= m_model.materialsRequiredForUpgrade);
    m_abilityElement->Initialize(m_model.abilityName, m_model.bubbleImage, m_model.abilityImage, m_model.bubbleCount, m_model.arrow);
}

// Each element starts with the value of levelBefore and is animated only if the current level has
// another one. UpdateView passes the current level, so nothing moves when the page opens. After an
// upgrade from level 3 to 4, a stat that goes from 10 to 12 starts at 10 and is animated, and one
// that stays at 5 is not.
void PopupCharacterDetail::ShowStats(int levelBefore)
{
    const CharacterConfig& character = *m_model.character;
    // This also runs after each upgrade. Without it, the three new elements would stand beside the
    // three old ones.
    TransformExtensions::DestroyAllChildren(*m_statsContainer);
    for (int stat = 1; stat <= STAT_COUNT; stat++) {
        const int before = character.GetStatForLevel(levelBefore, stat);
        auto& element = m_templates->Create<CharacterStatElement>(m_statElement, *m_statsContainer);
        element.Initialize(m_localization->GetString(character.GetStatName(stat)), before);
        if (character.GetStatForLevel(m_model.characterLevel, stat) != before)
            element.AnimateStatUpgrade();
    }
}

void PopupCharacterDetail::ShowCharacter()
{
    const CharacterConfig& character = *m_model.character;
    // Whatever is not a Tirlo gets the background of the Grobs.
    m_templates->Create(CharacterTypeMethods::IsTirlo(character.GetCharacter()) ? m_tirloBackground : m_grobBackground, *m_backgroundProxy);
    m_characterImage->SetPicture(character.GetCollectionDetailImage());
    // The picture has been set just before, so there is something to see if no figure can be had.
    SetCharacterImage();
    m_abilityTooltip->SetData({.text = m_localization->GetString(character.GetCollectionAbilityDescriptionKey())});
}

void PopupCharacterDetail::SetCharacterImage()
{
    const CharacterConfig& character = *m_model.character;
    // While the bundles are not ready or still need a download, no figure is asked for and the
    // picture stays.
    if (!m_assetBundleManager->IsInitialized() || m_assetBundleManager->RequiresDownload())
        return;
    // The lambda refers to the configuration itself, not to this method's local name for it, so it
    // does not depend on the method still running. A null bundle leaves the picture visible.
    const auto show = [this, &character](const AssetBundle* bundle) {
        if (!bundle)
            return;
        m_characterImage->GetObject().SetActive(false);
        m_figure = &m_templates->Create<Figure>(AssetUtility::GetTemplate(character.GetUITemplatePath()), *m_characterAnimationRoot);
        m_figure->Loop(IDLE_LOOP);
        // The bundle is given back only after the figure has been created from its template.
        m_assetBundleManager->UnloadBundle(bundle);
        SceneObject& root = *m_characterAnimationRoot;
        // Offset and scale come from the character's configuration and are applied on top of what
        // the root already has: the offset is added to its height, and the scale is multiplied
        // with its own.
        root.SetPosition(root.GetPosition() + Vec2{0, character.GetCollectionDetailAnimYOffset()});
        root.SetScale(root.GetScale() * character.GetCollectionDetailAnimScale());
    };
    m_assetBundleManager->GetBundle(AssetUtility::GetBundleName(character.GetUITemplatePath()), {*this, show});
}

void PopupCharacterDetail::OnUpgradeTapped()
{
    // The level is copied first, because m_model is replaced below and ShowStats needs the old one
    // to find out what has changed.
    const int levelBefore = m_model.characterLevel;
    // If the database refuses, nothing has changed, so the page stays as it is, with no sound and
    // no message to the card.
    if (!m_characterDatabase->UpgradeCharacter(*m_model.character, 0))
        return;
    m_model = MakeModel(*m_model.character);
    ShowProgress();
    ShowStats(levelBefore);
    PlaySound("sfx/ui/ui_character_levelincrease");
    // There is no figure as long as the picture stands in for it, and then only the stats and the
    // sound mark the new level.
    if (m_figure) {
        m_figure->Play(LEVEL_UP);
        m_figure->ThenLoop(IDLE_LOOP);
    }
    if (m_collectionCharacter)
        Dispatch<PopupCharacterCollection::CharacterUpgraded>(*m_collectionCharacter);
}

}
