/*
 * Shows a session's terms of service and erasure notice, and lets routines wait for them. The
 * library answers through callbacks that set flags, and the routines wait for those flags. The
 * callbacks for success and dismissal hold a Ref to their dialog, which is empty once that dialog
 * is destroyed, so late answers from a replaced dialog change no flags. SetSession must come
 * before the routines, which use the session without a check.
 */
#include "services/ads/LegalDialogs.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "services/ILocalization.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/backend/PendingCall.h"
#include "services/backend/nimb/NIMBSDK.h"

using namespace engine;

namespace zarn {

using TosState = Nimb::TosDialog::TosState;

LegalDialogs::~LegalDialogs() = default;

void LegalDialogs::Inject(Container& services) { services.Get(m_library, m_localization, m_analyticsEvents); }

// Destroying the dialogs empties the Refs to them, which lets a waiting CoTosDialog end. That
// routine then leaves the running flag alone, so it is cleared here. The acceptance stays,
// whatever the session.
void LegalDialogs::SetSession(Nimb::Session* session)
{
    m_session = session;
    m_tosDialog.reset();
    m_erasureDialog.reset();
    m_isErasureDialogShown = false;
    m_isCoTosDialogRunning = false;
    m_isTosDialogShown = false;
}

void LegalDialogs::TryShowTosDialog()
{
    if (!m_isCoTosDialogRunning && m_session && !m_isTosAccepted)
        BeginRoutine(CoTosDialog());
}

void LegalDialogs::TryShowErasureDialog()
{
    if (m_session && !m_isErasureDialogShown)
        BeginRoutine(CoErasureDialog());
}

Routine LegalDialogs::CoTosDialog()
{
    LogInfo("Orvel :: tos dialog started");
    m_isCoTosDialogRunning = true;
    m_isTosDialogShown = false;
    m_tosDialog = m_library->MakeTosDialog(*m_session);
    // A dialog that has been replaced has nothing to say any more.
    const Ref<const Nimb::TosDialog> dialog = m_tosDialog.get();
    PendingCall<> asking(GetClock());
    m_tosDialog->Initialize(
        [this, dialog, answered = asking.OnSuccess()](TosState state) {
            // Comes before the check of the dialog, so that the routine is woken even when the
            // dialog has been replaced.
            answered();
            if (!dialog)
                return;
            LogInfo("Orvel :: InitSuccessCallback :: s " + std::string(GetEnumeratorName(state)));
            m_isTosAccepted = state == TosState::TosStateAccepted;
            if (!m_isTosAccepted)
                ShowTosDialog();
        },
        [failed = asking.OnError()](Nimb::TosDialog::ErrorCode error, const std::string& message) {
            LogWarning("Orvel :: errorCode " + std::string(GetEnumeratorName(error)) + " " + message);
            failed();
        });
    // Whoever has accepted them in this run does not wait for the answer.
    if (!m_isTosAccepted)
        co_await asking;
    // After a failure there is nothing to accept, so the routine ends and a later TryShowTosDialog
    // may ask again.
    if (!asking.HasFailed())
        co_await Until([this, dialog] { return m_isTosAccepted || !dialog; });
    LogInfo("Orvel :: tos dialog finished");
    // A newer dialog has a routine of its own; clearing the flag here would let TryShowTosDialog
    // replace it while the player reads.
    if (dialog)
        m_isCoTosDialogRunning = false;
}

void LegalDialogs::ShowTosDialog()
{
    LogInfo("Orvel :: ShowTosDialog");
    m_isTosDialogShown = true;
    m_tosDialog->Show([this, dialog = Ref<const Nimb::TosDialog>(m_tosDialog.get())](TosState state) {
        if (!dialog)
            return;
        LogInfo("Orvel :: DialogDismissedCallback :: s " + std::string(GetEnumeratorName(state)));
        // Any other state opens the same dialog again, so only acceptance or a replacement leads
        // out.
        if (state != TosState::TosStateAccepted)
            return ShowTosDialog();
        m_isTosDialogShown = false;
        m_isTosAccepted = true;
        m_analyticsEvents->TutorialStepStart(2, "accept_terms_of_service");
    });
}

Routine LegalDialogs::CoErasureDialog()
{
    LogInfo("Orvel :: erasure dialog started");
    // The notice that is open would go with its dialog, and nobody could close it any more.
    if (!m_isErasureDialogShown)
        PrepareErasureDialog();
    co_await Until([this] { return !m_isErasureDialogShown; });
    LogInfo("Orvel :: erasure dialog finished");
}

void LegalDialogs::PrepareErasureDialog()
{
    // A failure is only logged and leaves the shown flag unset, so TryShowErasureDialog can try
    // again.
    m_erasureDialog = m_library->MakeErasureDialog(*m_session, m_localization->GetCurrentLocale());
    m_erasureDialog->Initialize(
        [this, dialog = Ref<const Nimb::ErasureDialog>(m_erasureDialog.get())] {
            if (dialog)
                ShowErasureDialog();
        },
        [](Nimb::ErasureDialog::ErrorCode error, const std::string& message) {
            LogInfo("Orvel :: erasureDialog :: errorCode " + std::string(GetEnumeratorName(error)) + " message " + message);
        });
}

void LegalDialogs::ShowErasureDialog()
{
    LogInfo("Orvel :: ErasureDialog :: Show");
    m_isErasureDialogShown = true;
    m_erasureDialog->Show([this, dialog = Ref<const Nimb::ErasureDialog>(m_erasureDialog.get())] {
        LogInfo("Orvel :: ErasureDialog :: Dismissed");
        if (dialog)
            m_isErasureDialogShown = false;
    });
}

}
