/*
 * Fills one popup for three kinds of news: a feature, a power-up or a badge. UpdateView hides the
 * images, then branches on the achievement type in the properties. ShowBadge needs a badge from
 * the badge manager and falls back to ShowFeature without one; ShowFeature reads its texts and
 * picture from the feature config. Both paths end in SetTitle and mostly in one of the two
 * Describe overloads, which choose the text layout.
 */
#include "screens/profile/PopupUnlockFeature.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/PowerUp.h"
#include "meta/badges/BadgeManager.h"
#include "meta/features/FeatureConfig.h"
#include "screens/profile/BadgeItemView.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include <cmath>

using namespace engine;

namespace zarn {

static const ComponentType<PopupUnlockFeature> TYPE;

namespace {

constexpr float PROGRESS_DURATION = 4;

}

void PopupUnlockFeature::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_featureConfig, m_networkManager, m_badgeManager);
}

void PopupUnlockFeature::UpdateView()
{
    const bool isBadge = m_props.achievementType != AchievementType::None;
    m_badgeContents->SetActive(isBadge);
    // Both images go off before the branch, so ShowFeature only has to switch on the one it uses,
    // and a badge is shown with neither.
    m_featureImage->GetObject().SetActive(false);
    m_powerUpImage->GetObject().SetActive(false);
    isBadge ? ShowBadge() : ShowFeature();
    PlaySound("sfx/ui/ui_pinata_premium_open");
}

void PopupUnlockFeature::ShowFeature()
{
    const FeatureConfig::Feature* entry = m_featureConfig->GetItem(m_props.feature);
    if (!entry) {
        // The player can still leave, and whoever waits for that goes on.
        LogError(FormatText("Received invalid feature or feature {0} doesn't have config'", GetEnumeratorName(m_props.feature)));
        SetTitle("feature.new.title");
        m_nameAndDescription.root->SetActive(false);
        m_description.root->SetActive(false);
        return;
    }
    const bool isPowerUp = PowerUpMethods::IsPowerUp(entry->feature);
    // Power-ups have their own image element, but the picture itself comes from the same config
    // entry in both cases.
    Image& image = isPowerUp ? *m_powerUpImage : *m_featureImage;
    image.GetObject().SetActive(true);
    image.SetPicture(entry->image);
    // Tested before the power-up and general cases, so that a pinata unlocked while offline gets
    // its own message instead of the one in the config.
    if (entry->feature == UnlockableFeature::Pinata && !m_networkManager->IsOnline()) {
        SetTitle("feature.unlockedpinata.title");
        Describe("feature.unlockedpinata.message_offline");
    } else if (isPowerUp) {
        SetTitle("popup.powerup.unlocked");
        // The config's title serves as the name here, under a fixed popup title, and its message
        // is not used.
        Describe(entry->titleLocKey, "popup.power.ups.try");
    } else {
        SetTitle(entry->titleLocKey);
        Describe(entry->messageLocKey);
    }
}

void PopupUnlockFeature::ShowBadge()
{
    const std::shared_ptr<BadgeState> state = m_badgeManager->GetOrCreateBadgeState(m_props.achievementType);
    const std::shared_ptr<const Badge> badge = state ? state->GetBadge() : nullptr;
    // Covers both a missing state and a state without a badge. UpdateView has already switched the
    // badge contents on, so they must go off again before the feature is shown in their place.
    if (!badge) {
        m_badgeContents->SetActive(false);
        return ShowFeature();
    }
    SetTitle("badge.badge_unlocked");
    Describe(badge->titleKey, badge->descriptionKey);
    m_badge->Initialize({.badge = badge, .badgeState = state, .unlocked = true});
    m_badge->AnimateProgressFromZero(PROGRESS_DURATION);
    CountProgress(state->GetCount(), *badge);
}

// Counts the text up from zero over the same four seconds as the badge's own animation. With a
// count of 7 and a first level that requires 10, it ends on "7/10".
void PopupUnlockFeature::CountProgress(int count, const Badge& badge)
{
    // Cleared first, so a badge without levels, which has no requirement to count towards, leaves
    // no old numbers behind.
    m_badgeProgress->SetText("");
    if (badge.badgeLevels.empty())
        return;
    Change(0.0F, static_cast<float>(count), {.seconds = PROGRESS_DURATION, .easing = Easing::InOutCubic},
        [this, requirement = badge.badgeLevels.front().requirement](
            float shown) { m_badgeProgress->SetText(FormatText("{0}/{1}", static_cast<int>(std::lround(shown)), requirement)); });
}

void PopupUnlockFeature::SetTitle(std::string_view key) { m_title->SetText(m_localization->GetString(key)); }

void PopupUnlockFeature::Describe(std::string_view descriptionKey)
{
    m_nameAndDescription.root->SetActive(false);
    m_description.root->SetActive(true);
    m_description.description->SetText(m_localization->GetString(descriptionKey));
}

void PopupUnlockFeature::Describe(std::string_view nameKey, std::string_view descriptionKey)
{
    m_description.root->SetActive(false);
    m_nameAndDescription.root->SetActive(true);
    m_nameAndDescription.name->SetText(m_localization->GetString(nameKey));
    m_nameAndDescription.description->SetText(m_localization->GetString(descriptionKey));
}

}
