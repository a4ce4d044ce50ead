#pragma once

namespace zarn {

// Leads the player from place to place; for those who know no screen.
class IScenes {
public:
    virtual ~IScenes() = default;

    virtual void GoToStartScreen() = 0;
    virtual void GoToMap() = 0;
    // Into the level that was prepared.
    virtual void GoToLevel() = 0;
};

}
