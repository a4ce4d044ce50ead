/*
 * Builds a showcase of the engine's drawing and interface parts from fixed tables: a belt of
 * moving bubbles, a list of quests, a cast of animated figures and a charging ring. OnStarted
 * creates everything once; after that OnUpdate moves the belt, while routines that never end by
 * themselves drive the figures and the ring. Claiming a quest adds to m_coins, the sum behind the
 * counter in the status bar. Claims and the ring share one spark emitter through ThrowSparks.
 */
#include "tools/SampleScene.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Figures.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ScrollList.h"
#include <algorithm>
#include <cctype>

using namespace engine;

namespace zarn {

static const ComponentType<SampleScene> TYPE;

namespace {

// A row of the quest list. The needed number must not be zero, because progress is divided by it,
// and the reward can be claimed only when both numbers are equal.
struct Quest {
    const char* icon;
    const char* title;
    int done;
    int needed;
    int coins;
};

constexpr Quest QUESTS[]{
    {"ui/goal-rescue-tirlo", "Free 8 Tirlos from their jars", 8, 8, 50},
    {"tiles/bubble-red", "Pop 120 red bubbles", 84, 120, 30},
    {"ui/goal-defeat-beetle", "Chase 5 beetles away", 5, 5, 80},
    {"ui/icon-star", "Win 6 stars", 2, 6, 60},
    {"tiles/color-bomb", "Set off 10 color bombs", 7, 10, 40},
    {"ui/goal-collect-acorn", "Catch 3 golden acorns", 0, 3, 100},
    {"ui/power-hammer", "Swing the hammer once", 1, 1, 20},
    {"ui/icon-trophy", "Win 3 levels in a row", 2, 3, 120},
    {"tiles/ice-blue", "Break 40 ice bubbles", 11, 40, 35},
    {"ui/icon-pinata-ticket", "Open a lantern creature", 0, 1, 25},
};

// Each name serves twice: as the key of a figure's skin, and capitalized as the label below it. A
// name without a skin would break AddActors, which uses the skin unchecked.
constexpr const char* CAST[]{"kavu", "tolk", "dris", "ruvo", "umbek", "hesk", "quenna", "dunmo", "triska", "brukk", "pirra", "kaldo", "borum",
    "wistro", "navra", "vorrik", "catapult", "basic", "premium", "star"};

constexpr const char* BUBBLES[]{
    "tiles/bubble-red", "tiles/bubble-yellow", "tiles/bubble-green", "tiles/bubble-blue", "tiles/bubble-purple", "tiles/bubble-white"};
// Used both to lay the bubbles out and to move them; the two must agree, or the gaps would become
// uneven.
constexpr float BUBBLE_DISTANCE = 130;
// To either side, farther than any window is wide.
constexpr float BELT_REACH = 2400;

std::string Capitalize(std::string name)
{
    // The cast to unsigned char is needed because toupper is undefined for negative values, which
    // a plain char may hold.
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

}

void SampleScene::Inject(Container& container) { container.Get(m_templates, m_figures); }

void SampleScene::OnStarted()
{
    GetObject().Get<Text>("Interface/StatusBar/Middle/Coins/Count").SetText(std::to_string(m_coins));
    BuildBelt();
    AddQuests();
    AddActors();
    // The ring starts a little later than the rest, and then repeats without end.
    After(0.4, [this] { BeginRoutine(CoCharge(&GetObject().Get<Image>("Interface/Tools/Charge/Ring"))); });
}

void SampleScene::AddQuests()
{
    ScrollList& list = GetObject().Get<ScrollList>("Interface/Quests/List");
    for (const Quest& quest : QUESTS) {
        SceneObject& row = list.AddRow();
        row.Get<Image>("Icon").SetPicture(ImageName(quest.icon));
        row.Get<Text>("Title").SetText(quest.title);
        row.Get<Text>("Bar/Progress").SetText(std::to_string(quest.done) + "/" + std::to_string(quest.needed));
        Image& fill = row.Get<Image>("Bar/Fill");
        // Emptied first, because the animation starts from the current fill; otherwise the bar
        // would not grow from nothing.
        fill.SetFill(0);
        // Both are cast, since whole numbers would divide to 0 for every unfinished quest. For the
        // red bubbles, 84 of 120 gives 0.7.
        const float share = static_cast<float>(quest.done) / static_cast<float>(quest.needed);
        ChangeTo(fill, &Image::GetFill, &Image::SetFill, share, {.seconds = 0.6F, .delay = 0.2F, .easing = Easing::OutCubic});
        row.Get<Text>("Claim/Label").SetText("<sprite name=coin> " + std::to_string(quest.coins));
        Button& claim = row.Get<Button>("Claim");
        claim.SetInteractable(quest.done == quest.needed);
        // The row is captured by reference, which holds because Claim only hides it and does not
        // destroy it. The coins are copied.
        Listen(claim.GetClicked(), [this, &row, coins = quest.coins] { Claim(row, coins); });
    }
}

void SampleScene::BuildBelt()
{
    std::vector<Vec2> way;
    // A point every 30 units from -2400 to 2400, so 161 in all, on a gentle wave that swings 16 up
    // and down.
    for (float x = -BELT_REACH; x <= BELT_REACH; x += 30)
        way.push_back({x, 16 * std::sin(x / 170)});
    Ribbon& belt = GetObject().Get<Ribbon>("Interface/Belt");
    belt.SetPoints(std::move(way));
    // Sets bubbles until the belt's length is used up. Their number times the distance is then at
    // least the belt's length, and less than one distance above it.
    for (float at = 0; at < belt.GetLength(); at += BUBBLE_DISTANCE) {
        SceneObject& bubble = m_templates->Create(TemplateName("sample/bubble"), belt.GetObject());
        // The size before adding is the new bubble's index, so the six colours repeat in order:
        // the seventh bubble is red again.
        bubble.Get<Image>()->SetPicture(ImageName(BUBBLES[m_bubbles.size() % std::size(BUBBLES)]));
        m_bubbles.push_back(&bubble);
    }
}

void SampleScene::OnUpdate()
{
    Ribbon& belt = GetObject().Get<Ribbon>("Interface/Belt");
    // Computed from the clock and not summed up frame by frame, so the speed of 60 units a second
    // does not depend on the frame rate, and no rounding errors pile up.
    const float moved = static_cast<float>(GetClock().GetTime()) * 60;
    belt.SetShift(moved);
    for (std::size_t i = 0; i < m_bubbles.size(); i++) {
        // The bubbles run in a ring and start over at its end. With 10 bubbles the ring is 1300
        // long: after 3 seconds the last one is at 1170 + 180 = 1350, which wraps to 50. The jump
        // happens at the belt's ends, outside the window.
        const float at = std::fmod(static_cast<float>(i) * BUBBLE_DISTANCE + moved, static_cast<float>(m_bubbles.size()) * BUBBLE_DISTANCE);
        m_bubbles[i]->SetPosition(belt.GetPlace(at) + Vec2{0, 52});
    }
}

void SampleScene::ThrowSparks(SceneObject& from)
{
    Element& place = *from.Get<Element>();
    // The centre is read right after this, and without an update it could come from an outdated
    // layout, for instance that of a row just added or moved up.
    place.UpdateLayout();
    // There is a single emitter, which is moved to wherever sparks are wanted next.
    Particles& sparks = GetObject().Get<Particles>("Interface/Sparks");
    sparks.GetObject().SetWorldPosition(place.GetWorldCenter());
    sparks.Play();
}

void SampleScene::Claim(SceneObject& row, int coins)
{
    // Comes first, while the row is still active and its button has a place to read.
    ThrowSparks(*row.Find("Claim"));
    Text& count = GetObject().Get<Text>("Interface/StatusBar/Middle/Coins/Count");
    // Both ends are taken before m_coins grows. With 100 coins and a reward of 50, the text counts
    // from 100 to 150, while the sum itself is 150 at once, so the next claim builds on the full
    // amount.
    Change(static_cast<float>(m_coins), static_cast<float>(m_coins + coins), {.seconds = 0.8F, .delay = 0.3F},
        [&count](float shown) { count.SetText(std::to_string(std::lround(shown))); });
    m_coins += coins;
    // The others move up into the room that this one leaves.
    row.SetActive(false);
}

void SampleScene::AddActors()
{
    SceneObject& stage = *GetObject().Find("Interface/Cast/Actors");
    for (const char* name : CAST) {
        SceneObject& actor = m_templates->Create(TemplateName("sample/actor"), stage);
        actor.Get<Text>("Name").SetText(Capitalize(name));
        Figure& figure = actor.Get<Figure>("Figure");
        const std::shared_ptr<const FigureSkin> skin = m_figures->GetSkin(name);
        figure.SetSkin(skin);
        // The clips belong to the rig, not to the skin, so figures that share a rig get the same
        // list. It must not be empty: its size is a divisor here and in CoAct.
        std::vector<ClipName> clips;
        for (const auto& [clip, data] : m_figures->GetRig(skin->rig)->clips)
            clips.push_back(clip);
        // Gives the rotation below a defined order to start from. With 7 clips, the actor at index
        // 3 begins at 15 % 7 = 1, the second clip.
        std::ranges::sort(clips);
        // Everyone begins with another one.
        std::ranges::rotate(clips, clips.begin() + actor.GetSiblingIndex() * 5 % static_cast<int>(clips.size()));
        BeginRoutine(CoAct(&figure, &actor.Get<Text>("Clip"), clips));
    }
}

// Plays the clips in turn for ever, each to its end. The parameters are taken by value because the
// routine outlives the loop in AddActors, whose clip list is gone after each pass.
Routine SampleScene::CoAct(Ref<Figure> figure, Ref<Text> label, std::vector<ClipName> clips)
{
    for (std::size_t next = 0;; next = (next + 1) % clips.size()) {
        label->SetText(clips[next].GetText());
        const FigureEntry entry = figure->Play(clips[next]);
        bool hasEnded = false;
        // Only the completion of the entry just started counts, so that a late one from another
        // clip does not cut this one short. Once set, the flag stays set.
        const Connection ending = figure->Completed.Listen([&](FigureEntry completed) { hasEnded = hasEnded || completed == entry; });
        co_await Until([&hasEnded] { return hasEnded; });
    }
}

Routine SampleScene::CoCharge(Ref<Image> ring)
{
    while (true) {
        ThrowSparks(ring->GetObject());
        ChangeTo(*ring, &Image::GetFill, &Image::SetFill, 1.0F, {.seconds = 3});
        // Half a second longer than the filling takes, so the full ring can be seen before it
        // drops to 0 and the next round throws sparks again.
        co_await Seconds(3.5);
        ring->SetFill(0);
    }
}

}
