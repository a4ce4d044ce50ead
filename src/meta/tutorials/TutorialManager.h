#pragma once
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "foundation/definitions/CharacterType.h"
#include "meta/tutorials/ITutorialManager.h"
#include <string>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class IUserPrefs;
class RemoteAppConfig;

// The two lessons about a character: how its power charges, and what to do with it then.
enum class CharacterTutorial { Charging = 1, Charged = 2 };

// Remembers what the player was taught, and shows what is still to be taught. This one has no lessons: whoever asks hears that there is
// nothing to show.
class TutorialManager : public engine::Object, public ITutorialManager {
public:
    void Inject(engine::Container& services);

    virtual bool AreTutorialsEnabled() const { return false; }
    // Tells statistics which lessons were shown.
    int GetTutorialVersion() const;
    // Of the level that was prepared.
    virtual std::vector<std::string> GetCurrentLevelTutorialIds() const { return {}; }
    TutorialGift GetTutorialGift(std::string_view) const override { return {}; }

    // On the screen before a level. The power-up that the lesson gives away, if there is one.
    virtual PowerUp ShowPreLevelPopupIfNeeded() { return PowerUp::None; }
    // The lessons of a level, one after the other, before its first shot.
    virtual engine::Routine CoShowLevelTutorials() { return {}; }

    // The lesson about a character, which a charged booster brings up.
    virtual bool IsCharacterTutorialOpen() const { return false; }

    // The last step of the first levels that statistics have heard of.
    int GetFunnelTutorialStep() const;
    void SetFunnelTutorialStep(int step);
    bool GetStarPinataEarnedShown() const override;
    void SetStarPinataEarnedShown(bool isShown) override;
    bool IsFreeSelectionTutorialShown() const;
    void SetFreeSelectionTutorialShown(bool isShown);
    bool IsCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial) const;
    void SetCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial);

protected:
    IUserPrefs* m_userPrefs = nullptr;
    const RemoteAppConfig* m_remoteAppConfig = nullptr;
};

}
