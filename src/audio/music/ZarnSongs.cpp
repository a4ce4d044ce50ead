/*
 * Builds a new Song for each request, either a short stinger from a table or the theme of a place.
 * Both ways end in MakeSong, which fills in the items and the shared layer adaptations. Most
 * themes are a grid of four layers by four parts, whose event names are put together from the
 * place, the layer and the part.
 */
#include "audio/music/ZarnSongs.h"
#include "audio/music/Song.h"

namespace zarn {

namespace {

constexpr float THEME_TEMPO = 120;
// In seconds, one for each horizontal part; at 120 beats per minute the first, 8, holds 16 beats.
// The size of this array also sets how many parts MakeTheme makes.
constexpr float PART_LENGTHS[] = {8, 18, 64, 44};

// Every song gets the whole table, so a list may name layers that a song lacks: the village themes
// have only base, melo, slow and med.
const std::map<std::string, std::vector<std::string>> LAYER_ADAPTATIONS{
    {"ingame_plus", {"melodic", "main", "other", "drumsandbass", "base", "melo", "slow"}},
    {"ingame", {"melodic", "main", "other", "base", "melo"}},
    {"menu_plus", {"menu", "main", "drumsandbass", "base", "slow", "med"}},
    {"menu", {"menu", "main", "slow", "med"}},
    {"pinata", {"main", "drumsandbass", "base", "melo", "slow", "med"}},
};

const std::map<std::string, MusicItem> STINGERS{
    {ZarnSongs::START_STINGER, {.audioEventName = "music/stingers/zarn_mus_stinger_launcher", .bodyLength = 7.1F}},
    {ZarnSongs::WINNING_STINGER, {.audioEventName = "music/stingers/mus_levelcompleted", .bodyLength = 15.36F, .tailLength = 1.6733007F}},
    {ZarnSongs::LOSING_STINGER, {.audioEventName = "music/stingers/mus_levelfailed", .bodyLength = 6.788F}},
};

std::unique_ptr<Song> MakeSong(const std::string& name, float tempo, std::vector<MusicItem> items)
{
    auto song = std::make_unique<Song>(name, tempo);
    song->layerAdaptations = LAYER_ADAPTATIONS;
    song->items = std::move(items);
    // Comes last, when the adaptations and items are in place.
    song->UpdateReferences();
    return song;
}

std::unique_ptr<Song> MakeSongOfOne(const std::string& name, float tempo, MusicItem item)
{
    // The item is a copy, so the entry in STINGERS stays as it is.
    item.horizontalIndex = 0;
    item.verticalLayerName = "main";
    return MakeSong(name, tempo, {item});
}

}

// An unknown name makes at() throw std::out_of_range.
std::unique_ptr<Song> ZarnSongs::MakeStinger(const std::string& name) { return MakeSongOfOne(name, 0, STINGERS.at(name)); }

std::unique_ptr<Song> ZarnSongs::MakeTheme(const std::string& name)
{
    if (name == "halloween")
        return MakeSong(name, THEME_TEMPO, {});
    if (name == "spacerace")
        return MakeSongOfOne(name, THEME_TEMPO, {.audioEventName = "music/metagame/mus_metagame_spacerace", .bodyLength = 73.396F});
    const bool isNight = name == "tirlovillage_night" || name == "grobcity_night";
    const std::string stems = isNight ? "tavrel/runtime/tirlovillage_night/tlv_night_layer_" : "tavrel/runtime/tirlovillage_day/tlv_day_layer_";
    std::vector<MusicItem> items;
    for (const char* layer : {"base", "melo", "slow", "med"})
        for (int part = 0; part < static_cast<int>(std::size(PART_LENGTHS)); part++)
            items.push_back({.audioEventName = stems + layer + "_pt" + std::to_string(part),
                .horizontalIndex = part,
                .verticalLayerName = layer,
                .bodyLength = PART_LENGTHS[part]});
    return MakeSong(name, THEME_TEMPO, std::move(items));
}

}
