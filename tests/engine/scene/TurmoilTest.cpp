/*
 * Lets components disable, destroy, move and create one another at random from within their own
 * hooks, and checks that hooks still come in order and the tree stays consistent. Each seed gets a
 * runtime and a tree of its own. Hooks, routines, tweens, timers and alarms all end in
 * MakeTrouble, which picks its victim from the shared Crowd. After each frame ExpectInOrder walks
 * the tree, and once the tree is gone no troublemaker may be left alive.
 */
#include "engine/scene/SceneTree.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Alarm : Signal<> { };

class Troublemaker;

// All troublemakers that were ever made, and the chance that moves them.
struct Crowd {
    // Belongs to the runtime and is seeded once per round, so the number of a failing seed is
    // enough to repeat its choices.
    Random& random;
    // Entries are not removed when their component dies. A pick may therefore come back null,
    // which MakeTrouble has to check.
    std::vector<Ref<Troublemaker>> members;
    // Counts from constructor to destructor, so it includes members whose object is inactive or
    // not yet in the tree.
    int alive = 0;
    int depth = 0;
};

// Does something rash to anyone in each of its hooks, and insists on the promises that hooks make.
class Troublemaker : public Component {
public:
    explicit Troublemaker(Crowd& crowd)
        : m_crowd(crowd)
    {
        m_crowd.alive++;
        m_crowd.members.push_back(this);
    }
    ~Troublemaker() override
    {
        EXPECT_FALSE(m_isEnabled);
        EXPECT_FALSE(m_isCreated) << "whoever was created hears of the end";
        m_crowd.alive--;
    }

private:
    void OnCreated() override
    {
        // The exchange sets the flag and yields its old value, so a second call fails here. It has
        // to come before MakeTrouble, which may pick this very component and set off its next hook
        // at once.
        EXPECT_FALSE(std::exchange(m_isCreated, true));
        Listen<Alarm>([this] { MakeTrouble(); });
        MakeTrouble();
    }
    void OnEnabled() override
    {
        EXPECT_TRUE(m_isCreated);
        EXPECT_FALSE(std::exchange(m_isEnabled, true));
        MakeTrouble();
    }
    void OnStarted() override
    {
        EXPECT_TRUE(m_isEnabled);
        EXPECT_FALSE(std::exchange(m_isStarted, true));
        MakeTrouble();
    }
    void OnUpdate() override
    {
        EXPECT_TRUE(m_isStarted && m_isEnabled);
        MakeTrouble();
    }
    void OnLateUpdate() override
    {
        EXPECT_TRUE(m_isStarted && m_isEnabled);
        MakeTrouble();
    }
    void OnDisabled() override
    {
        EXPECT_TRUE(std::exchange(m_isEnabled, false));
        MakeTrouble();
    }
    void OnDestroyed() override
    {
        EXPECT_FALSE(m_isEnabled);
        EXPECT_TRUE(std::exchange(m_isCreated, false));
        MakeTrouble();
    }

    // Waits, lets the friend wander once without a friend of its own, and then stays until the
    // friend is gone. With null the last condition holds from the start, so the nested call goes
    // no deeper.
    Routine CoWander(Ref<Troublemaker> friendly)
    {
        struct Guard {
            Troublemaker& self;
            // Runs whenever the routine's frame is destroyed, finished or not, and writes to the
            // component, which must still exist then.
            ~Guard() { self.m_wanderings--; }
        } const guard{*this};
        m_wanderings++;
        co_await Seconds(0.05);
        // Asked only after the wait, because the friend may have been destroyed in the meantime.
        if (friendly) {
            Routine together = friendly->CoWander(nullptr);
            co_await together;
        }
        MakeTrouble();
        co_await Until([friendly] { return !friendly; });
    }

    void MakeTrouble();

    Crowd& m_crowd;
    int m_wanderings = 0;
    bool m_isCreated = false;
    bool m_isEnabled = false;
    bool m_isStarted = false;
};

// Picks any member, itself included, and in three of ten cases does one random thing to it. The
// list cannot be empty here, since the constructor has entered the caller.
void Troublemaker::MakeTrouble()
{
    Random& random = m_crowd.random;
    Troublemaker* other = random.Pick(m_crowd.members).Get();
    // Trouble makes more trouble, but not for ever.
    if (!other || !random.Chance(0.3F) || m_crowd.depth > 4)
        return;
    m_crowd.depth++;
    SceneObject& victim = other->GetObject();
    switch (random.Range(0, 13)) {
    case 0:
        victim.SetActive(!victim.IsActiveSelf());
        break;
    case 1:
        other->SetEnabled(!other->IsEnabled());
        break;
    case 2:
        victim.Destroy();
        break;
    case 3:
        // An object must not come to hang below itself or its own descendants, which would close a
        // ring.
        if (&GetObject() != &victim && !GetObject().IsBelow(victim))
            victim.SetParent(GetObject());
        break;
    case 4:
        victim.SetSiblingIndex(random.Range(0, 5));
        break;
    case 5:
        if (m_crowd.alive < 200)
            victim.AddChild("child").Add<Troublemaker>(m_crowd);
        break;
    case 6:
        if (m_crowd.alive < 200) {
            // The family gets its components and its child while still outside the tree, so a
            // whole branch enters at once, unlike the single child above.
            std::unique_ptr<SceneObject> family = victim.GetTree().Make("family");
            family->Add<Troublemaker>(m_crowd);
            family->AddChild("child").Add<Troublemaker>(m_crowd);
            victim.Adopt(std::move(family));
        }
        break;
    case 7:
        // This component begins a routine that runs on the other one, so either of them may go
        // while it waits.
        if (IsRunning())
            BeginRoutine(other->CoWander(this));
        break;
    case 8:
        other->StopRoutines();
        break;
    case 9:
        MoveTo(victim, {random.Range(-9.0F, 9.0F), 0}, {.seconds = 0.1F, .onDone = [this] { MakeTrouble(); }});
        break;
    case 10:
        After(0.02, [this] { MakeTrouble(); });
        break;
    case 11:
        victim.CancelTweens();
        break;
    case 12:
        Dispatch<Alarm>();
        break;
    }
}

// Works out activity and world transform anew from the root downwards and compares them with what
// each object reports, so that stale values show up.
void ExpectInOrder(const SceneObject& object, bool isAboveActive, const Transform& above)
{
    const bool isActive = isAboveActive && object.IsActiveSelf();
    EXPECT_EQ(object.IsActive(), isActive);
    const Transform world = above * Transform::Make(object.GetPosition(), object.GetRotation(), object.GetScale());
    EXPECT_EQ(object.GetWorldPosition(), world.origin);
    for (const auto& component : object.GetComponents())
        EXPECT_EQ(component->IsRunning(), isActive && component->IsEnabled());
    for (const auto& child : object.GetChildren()) {
        EXPECT_EQ(child->GetParent(), &object);
        ExpectInOrder(*child, isActive, world);
    }
}

}

TEST(Turmoil, ASceneKeepsItsPromisesWhateverItsComponentsDo)
{
    for (int seed = 0; seed < 50; seed++) {
        SCOPED_TRACE(seed);
        LogCapture log;
        Runtime runtime;
        runtime.GetRandom().SetSeed(static_cast<std::uint64_t>(seed));
        Crowd crowd{.random = runtime.GetRandom(), .members = {}};
        {
            // The tree ends with this block, before the crowd and the runtime, because the
            // destructors of the troublemakers still write to the crowd.
            SceneTree tree(runtime);
            for (int frame = 0; frame < 100; frame++) {
                // Adds one newcomer per frame while fewer than 20 live, so that the scene does not
                // die out.
                if (crowd.alive < 20)
                    tree.GetRoot().AddChild("stranger").Add<Troublemaker>(crowd);
                runtime.Step(0.02);
                ExpectInOrder(tree.GetRoot(), true, Transform());
                if (testing::Test::HasFailure())
                    return;
            }
        }
        EXPECT_EQ(crowd.alive, 0);
        EXPECT_FALSE(log.Has(LogLevel::Error, ""));
    }
}
