#pragma once
#include "meta/mailbox/MessageScreens.h"
#include "ui/popups/Popup.h"

namespace zarn {

class BadgeItemView;
class BadgeManager;

// Kavu explains the player's first badge, which then flies to the player's profile.
class PopupBadgeUnlockTutorial : public PopupWith<BadgeUnlockTutorialScreen> {
public:
    // It stays on the screen when this one goes, and belongs to whoever has asked for it.
    BadgeItemView& DetachBadgeItemView();
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnExitClosing() override;

    engine::Ref<BadgeItemView> m_badge;
    BOOST_DESCRIBE_CLASS(PopupBadgeUnlockTutorial, (Popup), (), (), (m_badge))

    BadgeManager* m_badgeManager = nullptr;
};

}
