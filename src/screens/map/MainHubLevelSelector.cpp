/*
 * Draws one level's button from the state it is given, and passes a tap on to the hub. Setup sets
 * each part anew, shown or hidden, because the same button may be used for another level later.
 * Between setups OnUpdate changes only the size, from the button's height on the screen, unless
 * the pulse is playing.
 */
#include "screens/map/MainHubLevelSelector.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "screens/map/PopupMainHub.h"
#include "services/ILocalization.h"
#include "services/config/GameConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "ui/popups/TooltipSpawner.h"
#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>

using namespace engine;

namespace zarn {

static const ComponentType<MainHubLevelSelector> TYPE;

void MainHubLevelSelector::Inject(Container& container) { container.Get(m_audio, m_gameConfig, m_iconConfig, m_localization); }

void MainHubLevelSelector::Setup(PopupMainHub& hub, const LevelInChapter& level, const State& state)
{
    m_hub = &hub;
    // The hub wants the number within the chapter, while the comparison below and the text use the
    // one within the saga.
    m_levelNumber = level.levelNumber;
    const bool isNext = level.sagaLevelNumber == state.progressLevel;
    const LevelDifficulty difficulty = level.level->GetDifficulty();
    // A locked level doesn't reveal how hard it is.
    m_hardTag->SetActive(!state.isLocked && difficulty == LevelDifficulty::Hard);
    m_extremeTag->SetActive(!state.isLocked && difficulty == LevelDifficulty::Extreme);
    m_levelNumberText->SetText(std::to_string(level.sagaLevelNumber));
    ShowLook(state, isNext);
    ShowPulse(isNext);
    ShowNewFeature(level.sagaLevelNumber, state.progressLevel);
}

void MainHubLevelSelector::ShowLook(const State& state, bool isNext)
{
    // The first match wins: the next level keeps its own picture even if it has stars.
    m_face->SetPicture(state.isLocked ? m_lockedPicture : isNext ? m_nextPicture : state.stars > 0 ? m_wonPicture : m_openPicture);
    // A lock lies where the number would be.
    m_levelNumberText->GetObject().SetActive(!state.isLocked);
    m_blackStars->SetActive(!state.isLocked);
    // With two stars, 0 and 1 are below 2 and light up, and the third stays dark.
    for (int star = 0; const Ref<SceneObject>& object : m_stars)
        object->SetActive(star++ < state.stars);
    m_enterLevelButton->SetInteractable(!state.isLocked);
}

void MainHubLevelSelector::ShowPulse(bool isNext)
{
    m_animated = isNext;
    if (isNext)
        m_pulse->Play(m_pulseClip);
    else
        m_pulse->Show(m_pulseClip, 0);
}

void MainHubLevelSelector::ShowNewFeature(int sagaLevel, int progressLevel)
{
    // Hidden first, so that each early return below leaves no sign of an earlier level.
    m_newFeature->SetActive(false);
    const auto& unlocks = m_gameConfig->GetLevelButtonUnlocks();
    if (unlocks.empty())
        return LogWarning("No unlocks config found, skipping showing new feature in Mainhub level buttons");
    // What came with levels already passed is no longer new; the next level itself still shows its
    // sign.
    if (sagaLevel < progressLevel)
        return;
    const auto unlock = std::ranges::find(unlocks, sagaLevel, &GameConfigData::LevelButtonUnlock::sagaLevel);
    if (unlock == unlocks.end())
        return;
    const IconConfig::IconMapping* icon = m_iconConfig->FindIcon(ItemType::Unknown, unlock->unlockedFeature);
    if (!icon)
        return;
    m_newFeature->SetActive(true);
    m_featureIcon->SetPicture(icon->sprite);
    m_featureTooltip->SetData({.activator = this, .text = DescribeFeature(unlock->unlockedFeature)});
}

std::string MainHubLevelSelector::DescribeFeature(const std::string& feature) const
{
    // What is new on the board is met in the level itself; everything else is won with it.
    const char* sentence = feature.starts_with("feat") ? "levelbutton.feature.this" : "levelbutton.feature.next";
    // The keys are in lower case, so "featBomb" looks up "levelbutton.feature.name.featbomb". The
    // test above sees the name as it was written.
    const std::string name = m_localization->GetString("levelbutton.feature.name." + boost::algorithm::to_lower_copy(feature));
    return FormatText(m_localization->GetString(sentence), name);
}

void MainHubLevelSelector::OnUpdate()
{
    // The pulse has the size to itself; scaling here would work against it.
    if (m_animated)
        return;
    const float distance = GetObject().GetWorldPosition().y;
    // Squaring makes above and below alike. With the default values the middle gives 50 / 40 =
    // 1.25, a distance of 3 gives 41 / 40 = 1.025, and from a squared distance of 14 on it stays
    // at 0.9.
    const float scale = std::max(m_scrollSizeMin, (m_scrollSizeAffectingDist - distance * distance) / m_scrollSizeAffectingDist2);
    m_scaledElement->SetScale(scale);
    m_newFeature->SetScale(scale);
}

void MainHubLevelSelector::OnPlayTapped()
{
    m_hub->OnPlayTapped(m_levelNumber);
    m_audio->PostEvent("sfx/ui/ui_select");
}

void MainHubLevelSelector::OnTooltipTapped() { m_featureTooltip->SpawnTooltip(); }

}
