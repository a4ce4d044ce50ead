#pragma once
#include "audio/music/ChangingParameter.h"
#include "engine/core/Object.h"
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace zarn {

struct VerticalLayer;

// One recording of a song: what one layer plays in one part. The head leads up to the part, the body is the part itself, and the tail rings
// on over the next one. Lengths are in seconds.
struct MusicItem {
    std::string audioEventName{};
    int horizontalIndex = -1;
    std::string verticalLayerName{};
    float headLength = 0;
    float bodyLength = 0;
    float tailLength = 0;
    // 0 for what the song says.
    float tempo = 0;
    int beatsPerBar = 0;

    VerticalLayer* layer = nullptr;
};

// What sounds at the same time; parts follow one another. It has one item for each layer, in the order of the layers.
struct HorizontalPart {
    int index = -1;
    std::vector<const MusicItem*> items;
};

// What sounds together from part to part, such as the drums.
struct VerticalLayer {
    std::string name;
    int activationCounter = 0;
    ChangingParameter volume{1};
    ChangingParameter speed{1};
    std::vector<const MusicItem*> items;
};

enum class ActivationPoint {
    Zero,
    // The next part has to be prepared.
    PredictionPoint,
    BodyStarted,
    BodyEnded,
    TailEnded,
};

// One playing of an item. It is the source of its sound.
struct Activation : engine::Object {
    Activation(const MusicItem& played, int number, double delayToHead);

    // On its own clock, which begins with the body and goes as fast as the music.
    double GetTimeToTailStart() const { return item.bodyLength - currentTime; }
    double GetTimeToTailEnd() const { return item.bodyLength + item.tailLength - currentTime; }
    double GetTimeToHead() const { return -item.headLength - currentTime; }
    bool IsDead() const { return currentTime >= deathTime; }

    const MusicItem& item;
    int serialNumber;
    double currentTime;
    double deathTime;
    ChangingParameter speed{1};
    ChangingParameter volume{1};
    ActivationPoint reachedPoint = ActivationPoint::Zero;
    bool isPosted = false;
};

// Music in layers that sound together and parts that follow one another.
class Song {
public:
    Song(std::string name, float tempo, int beatsPerBar = 4, float predictionLengthAddition = 1.05F);
    Song(const Song&) = delete;
    Song& operator=(const Song&) = delete;

    // Finds its parts and layers, once all items are there.
    void UpdateReferences();

    float GetTempo(const MusicItem& item) const { return item.tempo != 0 ? item.tempo : tempo; }
    int GetBeatsPerBar(const MusicItem& item) const { return item.beatsPerBar != 0 ? item.beatsPerBar : beatsPerBar; }

    const std::string name;
    const float tempo;
    const int beatsPerBar;
    std::vector<MusicItem> items;
    // Which layers sound in which mood.
    std::map<std::string, std::vector<std::string>> layerAdaptations;

    // So long before a body ends, the next part is prepared.
    float predictionLength = 0;
    std::vector<HorizontalPart> horizontalParts;
    std::vector<VerticalLayer> verticalLayers;
    std::vector<std::unique_ptr<Activation>> activations;
    bool isClosing = false;
    float closingSeconds = 0;
    bool hasEnded = false;

private:
    const float m_predictionLengthAddition;
};

}
