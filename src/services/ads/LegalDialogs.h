#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/backend/nimb/LegalDialogs.h"
#include <memory>

namespace engine {
class Container;
}

namespace Nimb {
class NIMBSDK;
class Session;
}

namespace zarn {

class AnalyticsEvents;
class ILocalization;

// What the law wants players to see: the terms of service, which every login waits for until they are accepted, and the notice that their
// data is about to be erased, as they have asked.
class LegalDialogs : public engine::Service {
public:
    using Service::Service;
    ~LegalDialogs() override;
    void Inject(engine::Container& services);

    // The session must outlive them.
    void SetSession(Nimb::Session* session);
    bool IsTosAccepted() const { return m_isTosAccepted; }
    // The player is reading them.
    bool IsTosDialogShown() const { return m_isTosDialogShown; }

    // Ends when the terms are accepted, or when the backend cannot show them.
    engine::Routine CoTosDialog();
    // The notice does not hold up anything.
    engine::Routine CoErasureDialog();
    // Another try, unless there is nothing left to show.
    void TryShowTosDialog();
    void TryShowErasureDialog();

private:
    void ShowTosDialog();
    void PrepareErasureDialog();
    void ShowErasureDialog();

    Nimb::NIMBSDK* m_library = nullptr;
    const ILocalization* m_localization = nullptr;
    AnalyticsEvents* m_analyticsEvents = nullptr;
    Nimb::Session* m_session = nullptr;
    std::unique_ptr<Nimb::TosDialog> m_tosDialog;
    std::unique_ptr<Nimb::ErasureDialog> m_erasureDialog;
    // For as long as the game runs.
    bool m_isTosAccepted = false;
    // Whoever waits for the terms waits for the dialog that is open, which another one would replace.
    bool m_isCoTosDialogRunning = false;
    bool m_isTosDialogShown = false;
    bool m_isErasureDialogShown = false;
};

}
