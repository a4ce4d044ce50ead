/*
 * Keeps the chosen levels, move limit and log switch as members, because the controls are built
 * anew for each frame and hold nothing themselves.
 */
#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

enum class BotMode;

// Lets the automatic player play.
class BotPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

    void StartBot(BotMode mode);
    void StopBot();

private:
    void DrawLevelChoice(DebugControls& controls, const char* label, int& level);

    int m_botStartLevel = 1;
    int m_botEndLevel = 75;
    int m_botMoveLimit = 999;
    bool m_botSendLogs = false;
};

}
