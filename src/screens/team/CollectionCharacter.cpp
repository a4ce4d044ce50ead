/*
 * Runs a character's card, from the still picture to the animated way to a new level. Setup comes
 * first, as nearly all else reads the character from it; then Lock or SetLevel sets the level and
 * the price, and UpdateMaterialCount the count. The level on the badge and the numbers in the
 * upgrade bar serve as the card's state: the animations read from them where to begin. The figure
 * is made when a clip is first wanted and its bundle is there, and takes the picture's place.
 */
#include "screens/team/CollectionCharacter.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/AssetUtility.h"
#include "foundation/MathUtils.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "services/ILocalization.h"
#include "services/bundles/AssetBundleManager.h"
#include "ui/widgets/CardRarityDecorator.h"
#include "ui/widgets/ValueToText.h"
#include <cmath>

using namespace engine;

namespace zarn {

static const ComponentType<CollectionCharacter> TYPE;

namespace {

const ClipName NEW_LEVEL("NEW_LEVEL");
const ClipName IDLE_LOOP("IDLE_LOOP");
constexpr std::string_view COUNTING_SOUND = "sfx/ui/ui_pointcount_loop";

void ShowCount(Text& text, int count)
{
    text.GetObject().SetActive(true);
    // A gain of 5 reads "+5", a loss of 2 "-2", and nothing "0".
    text.SetText(FormatText("{0:+#;-#;0}", count));
}

}

void CollectionCharacter::Inject(Container& container) { container.Get(m_templates, m_localization, m_audio); }

void CollectionCharacter::OnDestroyed()
{
    // Without a bundle there is nothing to give back, and the manager may not be set, as the
    // shorter Setup leaves it null.
    if (m_characterBundle)
        m_assetBundleManager->UnloadBundle(m_characterBundle.Get());
}

void CollectionCharacter::Setup(const CharacterConfig& config)
{
    m_character = &config;
    m_charImage->SetPicture(config.GetCollectionImage());
    for (Text* text : {m_levelUpText.Get(), m_levelUpPreviewText.Get()})
        text->SetText(m_localization->GetString("popup.pinata.levelup"));
    for (Text* text : {m_unlockText.Get(), m_unlockPreviewText.Get()})
        text->SetText(m_localization->GetString("popup.pinata.character.unlocked"));
    if (m_rarityDecorator)
        m_rarityDecorator->ApplyTier(config.GetRarity());
}

void CollectionCharacter::Setup(const CharacterConfig& config, AssetBundleManager& assetBundleManager)
{
    Setup(config);
    // Kept before the bundle is asked for, so that OnDestroyed has the manager whenever a bundle
    // has come.
    m_assetBundleManager = &assetBundleManager;
    assetBundleManager.GetBundle(
        AssetUtility::GetBundleName(config.GetUITemplatePath()), {*this, [this](const AssetBundle* bundle) { m_characterBundle = bundle; }});
}

void CollectionCharacter::Lock(bool useDarkOverLay)
{
    // Level 0 stands for a locked character; the animations take it as the sign that the character
    // is new.
    m_levelValue->SetValue(0);
    m_levelBadge->SetActive(false);
    m_lockIcon->SetActive(true);
    SetShaded(useDarkOverLay);
    m_upgradeBar->SetValues(0, m_character->GetUnlockPrice());
}

void CollectionCharacter::SetLevel(int level)
{
    // Has to come before IsAtMaxLevel, which compares the level shown here.
    m_levelValue->SetValue(level);
    m_levelBadge->SetActive(true);
    m_lockIcon->SetActive(false);
    SetShaded(false);
    if (IsAtMaxLevel())
        m_upgradeBar->SetToMax();
    else
        m_upgradeBar->SetValues(0, m_character->GetLevelConfig(level).UpgradeCost);
}

void CollectionCharacter::SetShaded(bool shaded)
{
    m_darkLayer->SetActive(shaded);
    m_charImage->SetColor(shaded ? m_shadedColor : Color());
}

bool CollectionCharacter::IsAtMaxLevel() const { return m_levelValue->GetValue() == m_character->GetMaxLevel(); }

void CollectionCharacter::UpdateMaterialCount(int materialsCollected)
{
    if (IsAtMaxLevel())
        m_upgradeBar->SetToMax();
    else
        m_upgradeBar->SetValues(materialsCollected, m_upgradeBar->GetMaterialsRequired());
}

void CollectionCharacter::ShowProgress(const CharacterDatabase& characterDatabase)
{
    const std::string id = m_character->GetCharacterID();
    if (characterDatabase.IsCharacterUnlocked(id))
        SetLevel(characterDatabase.GetCharacterLevel(id));
    else
        Lock(true);
    // Comes last, since SetLevel and Lock both put the count back to 0 and set the price that it
    // is measured against.
    UpdateMaterialCount(characterDatabase.GetTokens(id));
}

void CollectionCharacter::ShowPlusCount(int count) { ShowCount(*m_plusCountText, count); }

void CollectionCharacter::HidePlusCount() { m_plusCountText->GetObject().SetActive(false); }

void CollectionCharacter::ShowPlusCountPreview(int count) { ShowCount(*m_plusCountPreviewText, count); }

void CollectionCharacter::HidePlusCountPreview() { m_plusCountPreviewText->GetObject().SetActive(false); }

void CollectionCharacter::SetUnlockTextVisible(bool visible) { m_unlockText->GetObject().SetActive(visible); }

void CollectionCharacter::SetLevelUpTextVisible(bool visible) { m_levelUpText->GetObject().SetActive(visible); }

void CollectionCharacter::SetProgressInfoVisible(bool visible)
{
    m_levelBadge->SetActive(visible);
    m_upgradeBar->GetObject().SetActive(visible);
}

Routine CollectionCharacter::CoAnimateProgression(int level, int materialsCount)
{
    constexpr float SECONDS_TO_COUNT_REST = 0.5F;
    co_await RealSeconds(m_appearanceDelay);
    // Remembered now, because CoLevelUp changes the badge, and the end of this routine still has
    // to know whether the level rose and from where.
    const int shown = m_levelValue->GetValue();
    if (shown < level) {
        Routine rising = CoLevelUp(level);
        co_await rising;
    }
    if (level == m_character->GetMaxLevel()) {
        m_upgradeBar->SetToMax();
    } else {
        // After a new level the bar stands at 0 of the next price, so this counts up what is left
        // over. Without one it goes on from the count shown.
        CountMaterialsTo(materialsCount, SECONDS_TO_COUNT_REST);
        co_await Until([this] { return !m_counting.IsRunning(); });
    }
    if (shown >= level)
        co_return;
    co_await RealSeconds(m_upgradeTextDelay);
    m_upgradeBar->GetObject().SetActive(false);
    const Text& preview = shown == 0 ? *m_unlockPreviewText : *m_levelUpPreviewText;
    // CoLevelUp has already made this text visible; here it moves to its place now that the bar is
    // gone.
    preview.GetObject().SetWorldPosition(m_previewTextPlaceholder->GetWorldPosition());
}

Routine CollectionCharacter::CoLevelUp(int level)
{
    constexpr float SECONDS_TO_FILL = 1;
    const int shown = m_levelValue->GetValue();
    const bool isNew = shown == 0;
    // Also stops the bar from switching the arrow by itself, so it stays on while the count climbs
    // and after SetLevel empties the bar.
    m_upgradeBar->SetArrowIconActive(true);
    // Fills the bar up to the price of the level shown, or of the unlocking. With 3 of 10 tokens
    // it runs from 3 to 10 in a second, and then SetLevel starts the next level at 0.
    CountMaterialsTo(isNew ? m_character->GetUnlockPrice() : m_character->GetLevelConfig(shown).UpgradeCost, SECONDS_TO_FILL);
    co_await Until([this] { return !m_counting.IsRunning(); });
    HidePlusCount();
    SetLevel(level);
    if (isNew)
        Celebrate(ClipName("GREAT_SHOT"), m_character->GetUnlockAudio());
    else
        Celebrate(ClipName("LEVEL_UP"), m_character->GetLevelUpAudio());
    (isNew ? m_unlockPreviewText : m_levelUpPreviewText)->GetObject().SetActive(true);
    Routine growing = m_levelAnimation->CoPlay(NEW_LEVEL);
    co_await growing;
    m_audio->PostEvent("sfx/ui/ui_character_levelincrease");
    m_levelParticles->Play();
}

void CollectionCharacter::CountMaterialsTo(int materialsCount, float seconds)
{
    m_audio->PostEvent(COUNTING_SOUND, &GetObject());
    const int required = m_upgradeBar->GetMaterialsRequired();
    // The count is rounded up, so on the way from 3 to 10 a value of 3.2 already shows 4. The
    // price was read before and goes back in unchanged. The sound loops on this object until the
    // count is done.
    m_counting = Change(static_cast<float>(m_upgradeBar->GetMaterialsNow()), static_cast<float>(materialsCount),
        {.seconds = seconds, .realTime = true, .onDone = [this] { m_audio->StopEvent(COUNTING_SOUND, &GetObject()); }},
        [this, required](float count) { m_upgradeBar->SetValues(static_cast<int>(std::ceil(count)), required); });
}

void CollectionCharacter::Celebrate(ClipName clip, const std::string& sound)
{
    // Has to be there before the clip starts: without a figure the callback runs within that call
    // and destroys the effect at once. The idle loop then returns quietly, as it brings no
    // callback.
    m_currentWindEffect = &m_templates->Create(m_windEffect, GetObject());
    StartCharacterAnimation(clip, false, [this] {
        m_currentWindEffect->Destroy();
        StartCharacterAnimation(IDLE_LOOP, true);
    });
    if (!sound.empty())
        m_audio->PostEvent(sound, &GetObject());
}

// Brings both numbers to the same length and turns the digits by index, each one upwards: from 8
// to 1 it passes 9 and starts again at 0. The speed has to be above 0, or a digit that differs
// would never arrive.
Routine CollectionCharacter::CoAnimateMaterialsCount(int materialsCount, float speed)
{
    std::vector<int> digits = MathUtils::SplitIntoDigits(m_upgradeBar->GetMaterialsNow());
    std::vector<int> target = MathUtils::SplitIntoDigits(materialsCount);
    const int length = static_cast<int>(std::max(digits.size(), target.size()));
    digits = MathUtils::ExpandDigitsArray(digits, length);
    target = MathUtils::ExpandDigitsArray(target, length);
    for (std::size_t i = 0; i < digits.size(); i++) {
        float turned = static_cast<float>(digits[i]);
        while (digits[i] != target[i]) {
            co_await NextFrame();
            // A late frame must not turn past the digit that is to come.
            turned += std::min(speed * GetClock().GetRealDelta(), 1.0F);
            if (turned > 9)
                turned = 0;
            digits[i] = static_cast<int>(std::nearbyint(turned));
            UpdateMaterialCount(MathUtils::JoinDigitsIntoNumber(digits));
        }
    }
}

void CollectionCharacter::StartIdleAnimation()
{
    StartCharacterAnimation(IDLE_LOOP, true);
    // Without the way there.
    m_levelAnimation->Show(NEW_LEVEL, m_levelAnimation->GetLength(NEW_LEVEL));
}

void CollectionCharacter::StartCharacterAnimation(ClipName clip, bool loop, std::function<void()> onCompleted)
{
    if (!m_figure && !CreateFigure()) {
        if (onCompleted)
            onCompleted();
        return;
    }
    // Replaces the callback of the clip before, which is then not called any more if that clip was
    // cut short.
    m_onCompleted = std::move(onCompleted);
    m_playing = loop ? m_figure->Loop(clip) : m_figure->Play(clip);
}

bool CollectionCharacter::CreateFigure()
{
    // The bundle may still be on its way; a later clip tries again, and until then the picture
    // stays.
    if (!m_characterBundle)
        return false;
    m_charImage->GetObject().SetActive(false);
    m_figure = &m_templates->Create<Figure>(AssetUtility::GetTemplate(m_character->GetUITemplatePath()), *m_animationRoot);
    m_figure->SetFlipped(CharacterTypeMethods::IsGrob(m_character->GetCharacter()));
    Listen(m_figure->Completed, [this](FigureEntry entry) {
        // The end of a clip that has since been replaced does not count.
        if (entry == m_playing && m_onCompleted)
            std::exchange(m_onCompleted, {})();
    });
    return true;
}

void CollectionCharacter::SetClickCallback(Callback<std::string> callback)
{
    m_callback = std::move(callback);
    m_raycaster->SetEnabled(true);
}

void CollectionCharacter::OnPointerClick()
{
    // A tap before Setup has no character to report.
    if (!m_character)
        return;
    m_callback(m_character->GetCharacterID());
    m_audio->PostEvent("sfx/ui/ui_select");
}

}
