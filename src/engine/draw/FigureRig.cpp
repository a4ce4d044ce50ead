/*
 * Reads and writes rigs and skins as JSON. The FromJson and ToJson pairs handle the values that
 * have a compact form of their own: keys, moments and pictures. ReadFile lets Record fill the rig
 * and then checks what no single value can show, such as parents that are missing or form a ring;
 * FigurePlayer builds on this when it orders the parts.
 */
#include "engine/draw/FigureRig.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<engine::FigureRig>;
template struct engine::Record<engine::FigureSkin>;

namespace engine {

namespace {

const std::string FOLDER = "figures/";
constexpr std::string_view ENDING = ".svg";

// ToJson uses what it finds here without a test, so a new easing needs its line.
constexpr std::pair<FigureEasing, std::string_view> EASINGS[] = {
    {FigureEasing::InOut, "inOut"},
    {FigureEasing::Linear, "linear"},
    {FigureEasing::Out, "out"},
    {FigureEasing::Back, "back"},
    {FigureEasing::Step, "step"},
};

// Relies on FailExpecting not to return, since get_array does not check the kind of value.
const json::array& GetKey(const json::value& from, std::size_t least, std::size_t most, std::string_view form, const JsonPlace& place)
{
    if (!from.is_array() || from.get_array().size() < least || from.get_array().size() > most)
        place.FailExpecting(form, from);
    return from.get_array();
}

void CheckParents(const FigureRig& rig, const JsonPlace& place)
{
    for (const FigurePart& part : rig.parts) {
        // Those without a parent would take it for theirs, and it would be its own.
        if (part.name.IsEmpty())
            place.Fail("a part has no name");
        Name above = part.parent;
        // A chain without a ring ends within as many steps as there are parts. With two parts that
        // are each other's parent, the count reaches 3 and fails.
        for (std::size_t steps = 0; !above.IsEmpty(); steps++) {
            const auto parent = std::ranges::find(rig.parts, above, &FigurePart::name);
            if (parent == rig.parts.end())
                (place / part.name.GetText()).Fail("there is no parent " + above.GetText());
            if (steps > rig.parts.size())
                (place / part.name.GetText()).Fail("is its own ancestor");
            above = parent->parent;
        }
    }
}

void CheckClip(const FigureRig& rig, const FigureClip& clip, const JsonPlace& place)
{
    if (clip.length <= 0)
        place.Fail("a clip takes some time");
    // The player looks tracks up by the names of the rig's parts, so a misspelt name would
    // otherwise go unnoticed.
    for (const auto& [name, tracks] : clip.parts) {
        if (std::ranges::find(rig.parts, name, &FigurePart::name) == rig.parts.end())
            place.Fail("there is no part " + name.GetText());
        // Two keys at the same time count as ordered.
        for (const std::vector<FigureKey>* keys : {&tracks.rotate, &tracks.move, &tracks.scale})
            if (!std::ranges::is_sorted(*keys, {}, &FigureKey::time))
                (place / name.GetText()).Fail("keys stand in the order of their times");
    }
}

}

void FromJson(const json::value& from, FigureKey& to, const JsonPlace& place)
{
    const json::array& key = GetKey(from, 2, 4, "[time, one or two numbers, easing]", place);
    const bool hasEasing = key.back().is_string();
    // The easing counts as 1: [0.5, 30, "out"] has two numbers, a time and x, while [0.5, 10, 20]
    // has three. [0.5, "out"] is left with one and fails.
    const std::size_t numbers = key.size() - hasEasing;
    if (numbers < 2 || numbers > 3)
        place.FailExpecting("[time, one or two numbers, easing]", from);
    ReadValue(key[0], to.time, place / 0);
    ReadValue(key[1], to.value.x, place / 1);
    if (numbers == 3)
        ReadValue(key[2], to.value.y, place / 2);
    // The key keeps the easing it came with, InOut for a fresh one.
    if (!hasEasing)
        return;
    const auto easing = std::ranges::find(EASINGS, std::string_view(key.back().get_string()), [](const auto& entry) { return entry.second; });
    if (easing == std::end(EASINGS))
        place.FailExpecting("a known easing", key.back());
    to.easing = easing->first;
}

json::value ToJson(const FigureKey& key)
{
    const auto easing = std::ranges::find(EASINGS, key.easing, [](const auto& entry) { return entry.first; });
    return {key.time, key.value.x, key.value.y, easing->second};
}

void FromJson(const json::value& from, FigureMoment& to, const JsonPlace& place)
{
    const json::array& key = GetKey(from, 2, 2, "[time, name]", place);
    ReadValue(key[0], to.time, place / 0);
    ReadValue(key[1], to.name, place / 1);
}

json::value ToJson(const FigureMoment& moment) { return {moment.time, moment.name.GetText()}; }

void FromJson(const json::value& from, FigureImage& to, const JsonPlace& place)
{
    const json::object* image = from.if_object();
    const json::value* file = image ? image->if_contains("file") : nullptr;
    const json::value* at = image ? image->if_contains("at") : nullptr;
    if (!file || !file->is_string() || !file->get_string().ends_with(ENDING) || !at)
        place.FailExpecting("the file of a drawing and its place", from);
    std::string_view name = file->get_string();
    name.remove_suffix(ENDING.size());
    // kavu/head.svg becomes figures/kavu/head; ToJson turns it back, counting on the folder to
    // stand in front.
    to.picture = ImageName(FOLDER + std::string(name));
    ReadValue(*at, to.at, place / "at");
}

json::value ToJson(const FigureImage& image)
{
    return {{"file", image.picture.GetText().substr(FOLDER.size()).append(ENDING)}, {"at", WriteValue(image.at)}};
}

FigureRig FigureRig::ReadFile(const std::string& file)
{
    FigureRig rig = Record<FigureRig>::ReadFile(file);
    const JsonPlace place(file);
    CheckParents(rig, place / "parts");
    for (const auto& [name, clip] : rig.clips)
        CheckClip(rig, clip, place / "clips" / name.GetText());
    return rig;
}

}
