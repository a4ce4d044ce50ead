#pragma once
#include "level/hud/GameHud.h"
#include "level/previews/InputPreviewHandler.h"

namespace zarn {

// Lets the upper half of the display make way for the aim.
class GameHudFadingHandler : public InputPreviewHandler {
public:
    explicit GameHudFadingHandler(GameHud& gameHud)
        : m_gameHud(gameHud)
    {
    }

    void UpdateShotPreview() override { m_gameHud.SetFadeTopHud(true); }
    void HideAllPreviewEffects() override { m_gameHud.SetFadeTopHud(false); }

private:
    GameHud& m_gameHud;
};

}
