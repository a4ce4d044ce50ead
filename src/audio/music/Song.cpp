/*
 * Links the items of a song to their parts and layers, and sets the clock for each playing of an
 * item. The links are raw pointers into the vectors, so UpdateReferences runs after the last item
 * is added and before the song is activated.
 */
#include "audio/music/Song.h"
#include <algorithm>

namespace zarn {

namespace {

// Seconds that an activation stays after its sound has ended.
constexpr float AFTERLIFE = 5;

}

// With a head of 2 seconds and a delay of 3, the clock starts at -5: the head begins at -2, the
// body at 0.
Activation::Activation(const MusicItem& played, int number, double delayToHead)
    : item(played)
    , serialNumber(number)
    , currentTime(-(played.headLength + delayToHead))
    , deathTime(played.bodyLength + played.tailLength + AFTERLIFE)
{
}

Song::Song(std::string songName, float songTempo, int songBeatsPerBar, float predictionLengthAddition)
    : name(std::move(songName))
    , tempo(songTempo)
    , beatsPerBar(songBeatsPerBar)
    , m_predictionLengthAddition(predictionLengthAddition)
{
}

void Song::UpdateReferences()
{
    float longestHead = 0;
    int lastIndex = -1;
    verticalLayers.clear();
    for (const MusicItem& item : items) {
        longestHead = std::max(longestHead, item.headLength);
        lastIndex = std::max(lastIndex, item.horizontalIndex);
        if (std::ranges::find(verticalLayers, item.verticalLayerName, &VerticalLayer::name) == verticalLayers.end())
            verticalLayers.emplace_back().name = item.verticalLayerName;
    }
    predictionLength = longestHead + m_predictionLengthAddition;
    horizontalParts.clear();
    for (int index = 0; index <= lastIndex; index++)
        horizontalParts.emplace_back().index = index;
    // This needs a second pass, because pointers to layers hold only once their vector has stopped
    // growing.
    for (MusicItem& item : items) {
        item.layer = &*std::ranges::find(verticalLayers, item.verticalLayerName, &VerticalLayer::name);
        item.layer->items.push_back(&item);
        horizontalParts[static_cast<std::size_t>(item.horizontalIndex)].items.push_back(&item);
    }
}

}
