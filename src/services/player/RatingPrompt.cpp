/*
 * Puts a rating request in the mailbox after the first win of certain saga levels, and stores what
 * came of the last request. The stored info is read at the start and at each change of user, and
 * SetRatingPromptShown replaces it.
 */
#include "services/player/RatingPrompt.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/mailbox/Mailbox.h"
#include "puzzle/LevelSignals.h"
#include "services/BuildConfig.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/player/StoredRecord.h"
#include <algorithm>

using namespace engine;

namespace zarn {

BOOST_DESCRIBE_STRUCT(RatingPrompt::Info, (), (shown, time, version, attemps))

namespace {

const std::string KEY_RATING_PROMPT_INFO = "RatingPromptInfo";

}

void RatingPrompt::Inject(Container& services) { services.Get(m_userPrefs, m_gameConfig, m_gameStateObject, m_mailbox, m_buildConfig); }

void RatingPrompt::Initialize()
{
    Listen<GameSignals::UserChanged>([this] { Load(); });
    Listen<GameSignals::LevelCompleted>([this] { OnLevelCompleted(); });
    Load();
}

void RatingPrompt::Load()
{
    LogInfo("[RatingPrompt] Loading");
    m_info = ReadStoredRecord<Info>(*m_userPrefs, KEY_RATING_PROMPT_INFO);
}

void RatingPrompt::OnLevelCompleted()
{
    // The results may be missing, so they are tested before they are read; without them the win
    // doesn't count as a first one.
    const bool isFirstWin = m_gameStateObject->isSagaLevel && m_gameStateObject->results && !m_gameStateObject->results->levelPlayedBefore;
    const std::vector<int>& levels = m_gameConfig->GetData().ratingPromptSagaLevels;
    if (isFirstWin && !m_gameConfig->GetUrl().empty() && std::ranges::count(levels, m_gameStateObject->levelSequenceNumber))
        m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_RATING_PROMPT, "", 1, MessageImportance::Important);
}

void RatingPrompt::SetRatingPromptShown(bool isShown)
{
    // The new value is complete before it is assigned, so the count on the right is still the old
    // one: 2 becomes 3. It rises whatever the answer was.
    m_info = {.shown = isShown, .time = GetClock().GetUtc(), .version = m_buildConfig->buildVersion, .attemps = m_info.attemps + 1};
    m_userPrefs->SetString(KEY_RATING_PROMPT_INFO, Record<Info>::WriteText(m_info));
    m_userPrefs->Save();
}

}
