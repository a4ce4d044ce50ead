/*
 * Keeps a locked state for one feature and lets it decide which list of calls a tap runs. The
 * state is read from the unlock config on creation and on refresh, and a completed level can lift
 * it through that level's results. The popup is not opened by the tap itself, but is there for the
 * configured calls to name.
 */
#include "ui/bars/FeatureLocked.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "puzzle/LevelSignals.h"
#include "services/ILocalization.h"
#include "services/levels/GameStateObject.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<FeatureLocked> TYPE;

void FeatureLocked::Inject(Container& container) { container.Get(m_featureUnlocks, m_gameState, m_localization, m_popupManager); }

void FeatureLocked::OnCreated()
{
    Listen(m_button->GetClicked(), [this] { OnTapped(); });
    Listen<GameSignals::LevelCompleted>([this] { OnLevelCompleted(); });
    Refresh();
}

void FeatureLocked::Refresh() { SetLocked(!m_featureUnlocks->HasUnlockedFeature(m_feature)); }

void FeatureLocked::OnLevelCompleted()
{
    const std::optional<GameStateObject::LevelResults>& results = m_gameState->results;
    // Once open, the feature is not locked again from here. Without results or a level-up there is
    // nothing to look up.
    if (!m_isLocked || !results || !results->didLevelUp)
        return;
    const std::vector<UnlockableFeature>& unlocked = results->featuresUnlockedAfterLevel;
    // Stays locked unless the feature is among those this level has unlocked.
    SetLocked(std::ranges::find(unlocked, m_feature) == unlocked.end());
}

void FeatureLocked::SetLocked(bool locked)
{
    m_isLocked = locked;
    if (m_lockIcon)
        m_lockIcon->SetActive(locked);
}

void FeatureLocked::OnTapped()
{
    for (const NamedCall& call : m_isLocked ? m_featureLockedAction : m_featureUnlockedAction)
        call();
}

void FeatureLocked::ShowPopup()
{
    const std::optional<int> level = m_featureUnlocks->FindUnlockLevelForFeature(m_feature);
    // Without an unlock level the message could not be filled in, so no popup opens.
    if (!level)
        return LogWarning("Could not find feature " + std::string(GetEnumeratorName(m_feature)));
    m_popupManager->GetPopup<PopupGenericMessage>().Open({
        .title = m_localization->GetString(m_popupTitle),
        .message = FormatText(m_localization->GetString(m_popupMessage), *level),
    });
}

}
