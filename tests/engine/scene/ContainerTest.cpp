/*
 * Checks in which order a container makes, connects, ticks and disposes of its services, and how a
 * scene's container builds on that of the application. The services write each step into a shared
 * list, which the tests compare as a whole. Purse and Shop need each other and therefore fetch
 * each other in Inject, after both have been made. The list is declared before the containers,
 * because services still write to it while they are destroyed.
 */
#include "engine/scene/Container.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneServices.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/Service.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

using Steps = std::vector<std::string>;

class Reporter {
public:
    Reporter(Steps& steps, std::string name)
        : m_steps(steps)
        , m_name(std::move(name))
    {
        Say("made");
    }
    ~Reporter() { Say("gone"); }
    void Initialize() { Say("initialized"); }
    // Throws after it has noted the step, so a test can see whether the next service is still
    // ticked.
    void Tick()
    {
        Say("ticked");
        throw std::runtime_error("tired");
    }
    void Dispose() { Say("disposed"); }

protected:
    void Say(const char* what) { m_steps.push_back(m_name + " " + what); }

private:
    Steps& m_steps;
    std::string m_name;
};

struct IPurse {
    virtual ~IPurse() = default;
    virtual int GetCoins() const = 0;
};

class Shop;

// Refers to the shop, which refers back.
class Purse : public Reporter, public IPurse {
public:
    explicit Purse(Steps& steps)
        : Reporter(steps, "purse")
    {
    }
    // Asks for the shop here and not in the constructor, since the shop is added later than the
    // purse.
    void Inject(Container& container)
    {
        m_shop = &container.Get<Shop>();
        Say("connected");
    }
    int GetCoins() const override { return 7; }

    Shop* m_shop = nullptr;
};

class Shop : public Reporter {
public:
    explicit Shop(Steps& steps)
        : Reporter(steps, "shop")
    {
    }
    void Inject(Container& container)
    {
        m_purse = &container.Get<IPurse>();
        Say("connected");
    }

    IPurse* m_purse = nullptr;
};

struct DoorOpened : Signal<> { };

// Says something once more when it goes.
class Doorkeeper : public Service {
public:
    Doorkeeper(Runtime& runtime, Steps& steps)
        : Service(runtime)
        , m_steps(steps)
    {
    }
    // By now the service has been disposed of, and its own listener must not hear this any more.
    ~Doorkeeper() override { Dispatch<DoorOpened>(); }
    void Initialize()
    {
        Listen<DoorOpened>([this] { m_steps.push_back("heard"); });
    }
    // The listener is still there during Dispose, so this signal is heard before "disposed" is
    // noted.
    void Dispose()
    {
        Dispatch<DoorOpened>();
        m_steps.push_back("disposed");
    }

private:
    Steps& m_steps;
};

class Counter : public Component {
public:
    IPurse* m_purse = nullptr;

private:
    void Inject(Container& container) override { m_purse = &container.Get<IPurse>(); }
    BOOST_DESCRIBE_CLASS(Counter, (Component), (), (), ())
};

}

TEST(Container, RunsTheHooksOfAllServicesInOrder)
{
    Steps steps;
    LogCapture log;
    {
        Container container;
        Purse& purse = container.Add<Purse>(steps);
        // Makes the purse available under its interface, which is the type that Shop asks for.
        container.Offer<IPurse>(purse);
        Shop& shop = container.Add<Shop>(steps);
        container.Connect();
        container.Initialize();
        container.Tick();
        EXPECT_EQ(purse.m_shop, &shop);
        EXPECT_EQ(shop.m_purse, &purse);
        // The container already has a Shop, and a second one of the same type is refused.
        EXPECT_THROW(container.Offer<Shop>(shop), std::logic_error);
    }
    // Services go in the reverse of the order in which they were added. All are disposed of before
    // the first is destroyed, so in Dispose they can still use each other. Both tick, although the
    // purse throws.
    EXPECT_EQ(steps,
        (Steps{"purse made", "shop made", "purse connected", "shop connected", "purse initialized", "shop initialized", "purse ticked", "shop ticked",
            "shop disposed", "purse disposed", "shop gone", "purse gone"}));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Purse::Tick"));
}

TEST(Container, ServicesHearNothingOnceTheyAreDisposed)
{
    Steps steps;
    Runtime runtime;
    {
        Container container;
        container.Add<Doorkeeper>(runtime, steps);
        container.Connect();
        container.Initialize();
        runtime.GetSignals().Get<DoorOpened>().Dispatch();
    }
    // One signal comes from the test and one from Dispose; the one from the destructor leaves no
    // trace.
    EXPECT_EQ(steps, (Steps{"heard", "heard", "disposed"}));
}

TEST(Container, ASceneStandsOnTheApplication)
{
    Steps steps;
    LogCapture log;
    Runtime runtime;
    Container application;
    SceneTree tree(runtime);
    // Whatever hangs below the root can find the application's services. The tree is declared
    // after the container and so is destroyed before it.
    tree.GetRoot().SetContainer(application);
    Purse& purse = application.Add<Purse>(steps);
    application.Offer<IPurse>(purse);

    // The scene is put together outside the tree, so nothing is connected yet and the counter has
    // no purse.
    std::unique_ptr<SceneObject> scene = tree.Make("Map");
    Container& services = scene->Add<SceneServices>(*scene).GetContainer();
    Shop& shop = services.Add<Shop>(steps);
    Counter& counter = scene->AddChild("Counter").Add<Counter>();
    services.Offer(counter);
    EXPECT_EQ(counter.m_purse, nullptr);

    // Joining the tree connects the scene's services and components; what the scene doesn't have
    // itself is found in the application.
    SceneObject& awake = tree.GetRoot().Adopt(std::move(scene));
    EXPECT_EQ(shop.m_purse, &purse);
    EXPECT_EQ(counter.m_purse, &purse);
    // A component added to a scene that is already in the tree is connected at once.
    EXPECT_EQ(awake.AddChild("Late").Add<Counter>().m_purse, &purse);
    // The search goes from the scene up to the application and not down again, so the application
    // doesn't see what a scene offers.
    EXPECT_THROW(application.Get<Counter>(), std::logic_error);
    steps.clear();
    runtime.Step(0.1);
    awake.Destroy();
    runtime.Step(0.1);
    // The scene still ticks in the frame after Destroy and goes within it. The purse is missing
    // from the list because the application's container isn't ticked here and is still alive.
    EXPECT_EQ(steps, (Steps{"shop ticked", "shop ticked", "shop disposed", "shop gone"}));
}
