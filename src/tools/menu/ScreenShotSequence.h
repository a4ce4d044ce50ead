#pragma once
#include "engine/scene/Component.h"
#include "tools/captures/LevelSheet.h"
#include <optional>
#include <string>

namespace engine {
class Container;
}

namespace zarn {

class DebugControls;
struct GameStateObject;

// Goes through the levels of the saga by itself and photographs the top and the bottom of each, until somebody stops it. The pictures stand
// in the user folder.
class ScreenShotSequence : public engine::Component {
public:
    enum class ScreenShotMode { Full, BottomOnly, TopOnly, NoShots };
    BOOST_DESCRIBE_NESTED_ENUM(ScreenShotMode, Full, BottomOnly, TopOnly, NoShots)

    void Draw(DebugControls& controls);
    // Only these levels, for one picture. Then the game ends.
    void MakeSheet(LevelSheet::Plan plan);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;

    bool IsActive() const;
    void SetActive(bool isActive);
    void OnNewLevelStarted();
    void OnTransitionToGameFinished();
    void OnGridInputAllowed();
    void GoOn();
    void TakeShot(bool isTop);

    engine::Container* m_services = nullptr;
    GameStateObject* m_gameState = nullptr;
    ScreenShotMode m_screenShotMode = ScreenShotMode::Full;
    // None while the pictures are to stand alone.
    std::optional<LevelSheet> m_sheet;
};

}
