/*
 * Decides which song plays and which of its layers sound, in the hooks that the base class calls
 * during its update. Contexts, theme events and game events lead to StartTheme, to another layer
 * adaptation or to a tape stop. From there the activation points carry the music on: an item near
 * its end brings in the next part of its layer, and the end of a stinger starts the theme or gives
 * the stopped songs their speed back.
 */
#include "audio/music/TavrelForZarn.h"
#include "audio/music/ZarnSongs.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<TavrelForZarn> TYPE;

namespace {

constexpr const char* PINATA = "pinata";
constexpr std::string_view THEME_EVENTS = "music/tavrel/start_theme/";
constexpr float THEME_FADE_SECONDS = 2;
constexpr float TAPE_SECONDS = 1;

}

void TavrelForZarn::AnnounceGameEvent(GameEventType eventType, float parameter, std::string text)
{
    Announce(static_cast<int>(eventType), parameter, std::move(text));
}

void TavrelForZarn::OnStarted() { SetLayerAdaptation("menu_plus", 0); }

void TavrelForZarn::HandleUpdatedContexts(const Contexts& contexts)
{
    bool isPinataOpen = false;
    std::string theme;
    double latest = 0;
    // The latest entry wins: of two places entered at 10 and 25 the second gives the theme, and
    // once it is left the first does again. The pinata changes only the layers, so it is kept out
    // of this. With no other place left, the old theme plays on.
    for (const auto& [name, time] : contexts)
        if (name == PINATA) {
            isPinataOpen = true;
        } else if (time > latest) {
            latest = time;
            theme = name;
        }
    if (latest > 0)
        StartTheme(theme, false);
    FollowPinata(isPinataOpen);
}

void TavrelForZarn::FollowPinata(bool isOpen)
{
    if (isOpen == (GetLayerAdaptation() == PINATA))
        return;
    // Saved only at the moment of opening; later it would be the pinata's own adaptation, and
    // closing could not bring the old one back.
    if (isOpen)
        m_adaptationBeforePinata = GetLayerAdaptation();
    SetLayerAdaptation(isOpen ? PINATA : m_adaptationBeforePinata, 1);
}

void TavrelForZarn::StartTheme(const std::string& themeName, bool restartIfSame)
{
    if (themeName == m_activeTheme && !restartIfSame)
        return;
    // The theme begins as soon as nothing else is heard.
    float delay = 0;
    for (const std::unique_ptr<Song>& song : GetActiveSongs()) {
        // A song that is already closing keeps its own fade and only adds to the wait.
        if (!song->isClosing) {
            // One that still waits for its turn never begins.
            const bool hasBegun = std::ranges::any_of(song->activations, &Activation::isPosted);
            const float seconds = hasBegun ? THEME_FADE_SECONDS : 0;
            FadeOut(*song, seconds);
            CloseSong(*song, seconds);
        }
        delay = std::max(delay, song->closingSeconds);
    }
    // Kept also while the start stinger plays in its place, since ContinueAfterStinger takes the
    // theme from here. On that call themeName is this very member.
    m_activeTheme = themeName;
    std::unique_ptr<Song> song = m_startedSongs == 0 ? ZarnSongs::MakeStinger(ZarnSongs::START_STINGER) : ZarnSongs::MakeTheme(themeName);
    m_startedSongs++;
    float longestHead = 0;
    if (!song->horizontalParts.empty())
        for (const MusicItem* item : song->horizontalParts.front().items)
            longestHead = std::max(longestHead, item->headLength);
    // The delay counts to the body, so the longest head is added: after a fade of 2 seconds and
    // with a head of 1, the body begins at 3 and the head at 2.
    ActivateSong(std::move(song), 0, delay + longestHead);
}

void TavrelForZarn::HandleGameEvent(const GameEvent& event)
{
    switch (static_cast<GameEventType>(event.gameSpecificEventType)) {
    case GameEventType::StartTheme:
        StartTheme(event.text, false);
        break;
    case GameEventType::LevelLoading:
        SetLayerAdaptation(GetLayerAdaptation() == "menu_plus" ? "ingame_plus" : "ingame", 5);
        break;
    // A level can be left in the middle, without an end: the game begins anew.
    case GameEventType::StartScreenLoading:
    case GameEventType::MainHubAccess:
        if (!GetLayerAdaptation().starts_with("ingame"))
            break;
        [[fallthrough]];
    case GameEventType::LevelCompleted:
    case GameEventType::LevelFailed:
        // The count includes the start stinger: after 3 or 6 started songs the fuller menu layers
        // come, after 4 or 5 the plain ones. LevelLoading carries the choice on into the level.
        SetLayerAdaptation(m_startedSongs % 3 == 0 ? "menu_plus" : "menu", 1);
        break;
    case GameEventType::LevelCompletedStartWinningSequence:
        StopLikeATape(ZarnSongs::WINNING_STINGER);
        break;
    case GameEventType::LevelCompletedStartLosingSequence:
        StopLikeATape(ZarnSongs::LOSING_STINGER);
        break;
    default:
        break;
    }
}

void TavrelForZarn::StopLikeATape(const char* stinger)
{
    for (const std::unique_ptr<Song>& song : GetActiveSongs())
        for (VerticalLayer& layer : song->verticalLayers)
            layer.speed.SetTransition(0, TAPE_SECONDS);
    // The stinger's body begins just when the others have come to a stand. It is not among the
    // active songs until the next update, so the loop above leaves its speed alone.
    ActivateSong(ZarnSongs::MakeStinger(stinger), 0, TAPE_SECONDS);
}

void TavrelForZarn::SetMusicGoing(float seconds)
{
    // A closing song stays as slow as it is, so that it does not start up again during its last
    // seconds.
    for (const std::unique_ptr<Song>& song : GetActiveSongs())
        if (!song->isClosing)
            for (VerticalLayer& layer : song->verticalLayers)
                layer.speed.SetTransition(1, seconds);
}

void TavrelForZarn::CoreActivationPoint(Song& song, Activation& endingActivation, ActivationPoint point)
{
    const bool isStinger = song.name == ZarnSongs::START_STINGER || song.name == ZarnSongs::WINNING_STINGER || song.name == ZarnSongs::LOSING_STINGER;
    if (isStinger)
        ContinueAfterStinger(song, endingActivation, point);
    else if (point == ActivationPoint::PredictionPoint)
        ChainNextPart(song, endingActivation);
}

void TavrelForZarn::ContinueAfterStinger(Song& stinger, const Activation& ending, ActivationPoint point)
{
    // Several items of a stinger can reach the same point, but only the first may close it and go
    // on. One that a new theme has already closed must not start anything either.
    if (stinger.isClosing)
        return;
    if (stinger.name == ZarnSongs::START_STINGER) {
        if (point != ActivationPoint::TailEnded)
            return;
        // Closed first, so that StartTheme finds nothing to fade and no time to wait for.
        CloseSong(stinger, 0);
        StartTheme(m_activeTheme, true);
    } else if (point == ActivationPoint::BodyEnded) {
        CloseSong(stinger, ending.item.tailLength);
        SetMusicGoing(stinger.name == ZarnSongs::LOSING_STINGER ? TAPE_SECONDS : 0);
    }
}

void TavrelForZarn::ChainNextPart(Song& song, const Activation& ending)
{
    // After the last part the song begins again: with 3 parts, index 2 leads to 3 % 3 = 0. The
    // wait is what is left of the body less the next head, so 1.5 seconds left and a head of 0.5
    // give a delay of 1.
    const std::size_t next = static_cast<std::size_t>(ending.item.horizontalIndex + 1) % song.horizontalParts.size();
    // Each layer goes on by itself; as all parts are equally long in every layer, they stay together.
    for (const MusicItem* item : song.horizontalParts[next].items)
        if (item->layer == ending.item.layer)
            ActivateMusicItem(song, *item, ending.GetTimeToTailStart() - item->headLength);
}

void TavrelForZarn::Process(const std::string& eventName)
{
    if (eventName.starts_with(THEME_EVENTS))
        StartTheme(eventName.substr(THEME_EVENTS.size()), false);
}

}
