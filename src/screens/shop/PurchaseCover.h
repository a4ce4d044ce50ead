#pragma once
#include "engine/core/Object.h"

namespace zarn {

class ILocalization;
class PopupLoading;
class PopupManager;

// Lies over a screen that sells something while the store is at work: until then the player can do nothing else.
class PurchaseCover {
public:
    void Show(PopupManager& popupManager);
    void Hide();
    // Tells the player that nothing was bought.
    void HideAfterFailure(PopupManager& popupManager, const ILocalization& localization);
    bool IsShown() const { return static_cast<bool>(m_loading); }

private:
    engine::Ref<PopupLoading> m_loading;
};

}
