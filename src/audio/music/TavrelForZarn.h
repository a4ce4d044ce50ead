#pragma once
#include "audio/music/TavrelCore.h"

namespace zarn {

// The game's music. Its theme follows the place that the player entered last; its layers follow what the player does there. A won or lost
// level stops it like a tape, lets a stinger play, and sets it going again.
class TavrelForZarn : public TavrelCore {
public:
    enum class GameEventType {
        StartScreenLoading,
        MainHubAccess,
        StartMenuStart,
        MusicTestStart,
        MusicTestStop,
        // The text names the theme.
        StartTheme,
        LevelLoading,
        LevelStarted,
        LevelCompleted,
        LevelFailed,
        LevelCompletedStartWinningSequence,
        LevelCompletedStartLosingSequence,
    };

    // Any thread may call this.
    static void AnnounceGameEvent(GameEventType eventType, float parameter = 0, std::string text = {});

    // The music that is playing fades away first. The first theme of all is announced by a stinger.
    void StartTheme(const std::string& themeName, bool restartIfSame);

protected:
    void OnStarted() override;
    void HandleUpdatedContexts(const Contexts& contexts) override;
    void HandleGameEvent(const GameEvent& event) override;
    void CoreActivationPoint(Song& song, Activation& endingActivation, ActivationPoint point) override;
    void Process(const std::string& eventName) override;

private:
    void FollowPinata(bool isOpen);
    void StopLikeATape(const char* stinger);
    void SetMusicGoing(float seconds);
    void ContinueAfterStinger(Song& stinger, const Activation& ending, ActivationPoint point);
    void ChainNextPart(Song& song, const Activation& ending);

    BOOST_DESCRIBE_CLASS(TavrelForZarn, (TavrelCore), (), (), ())

    std::string m_activeTheme;
    int m_startedSongs = 0;
    std::string m_adaptationBeforePinata;
};

}
