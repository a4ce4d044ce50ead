#pragma once
#include "engine/scene/Container.h"
#include "engine/ui/Input.h"
#include "services/ILocalization.h"
#include "tests/Folders.h"
#include "tests/audio/Ears.h"
#include "tests/services/TestScreens.h"
#include "ui/popups/PopupManager.h"
#include <gtest/gtest.h>

namespace zarn {

// One class for each way in which a popup can open and close.
class PlainPopup : public Popup {
    BOOST_DESCRIBE_CLASS(PlainPopup, (Popup), (), (), ())
};
class AnimatedPopup : public Popup {
    BOOST_DESCRIBE_CLASS(AnimatedPopup, (Popup), (), (), ())
};
class SlidingPopup : public Popup {
    BOOST_DESCRIBE_CLASS(SlidingPopup, (Popup), (), (), ())
};
class KeptPopup : public Popup {
    BOOST_DESCRIBE_CLASS(KeptPopup, (Popup), (), (), ())
};
// Its sequences were made for another screen.
class LostPopup : public Popup {
    BOOST_DESCRIBE_CLASS(LostPopup, (Popup), (), (), ())
};

// It needs a service that nobody offers.
class HungryPopup : public Popup {
    struct Feast { };
    void Inject(engine::Container& container) override
    {
        Popup::Inject(container);
        container.Get<Feast>();
    }
    BOOST_DESCRIBE_CLASS(HungryPopup, (Popup), (), (), ())
};

// A manager without any picture, in a window of 1080 x 1920 pixels.
class PopupTest : public testing::Test {
protected:
    class Keys : public ILocalization {
        std::string GetString(std::string_view key) const override { return std::string(key); }
        const std::string& GetCurrentLocale() const override { return m_locale; }
        std::string m_locale;
    };

    PopupTest()
    {
        m_services.Offer(m_view);
        m_services.Offer(m_templates);
        m_services.Offer(m_input);
        m_services.Offer<ILocalization>(m_localization);
        m_services.Offer<IAudioWrapper>(m_audio);
        m_services.Offer<IServiceScreens>(m_screens);
        m_tree.GetRoot().SetContainer(m_services);
        m_manager = &PopupManager::Install(m_services, m_tree.GetRoot());
        Step(0.1);
    }

    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += 1 / 60.0)
            m_runtime.Step(1 / 60.0);
    }

    // Places are canvas units from the middle of the window.
    void Tap(engine::Vec2 place) { m_input.Tap(place * engine::View::CANVAS_UNIT); }

    bool IsActive(const char* name) { return m_tree.Find(name)->IsActiveSelf(); }
    // What stands in the manager, from the back to the front.
    std::string GetOrder() const
    {
        std::string order;
        for (const auto& child : m_manager->GetPopupRoot().GetChildren())
            if (child->IsActiveSelf())
                order += (order.empty() ? "" : " ") + child->GetName().substr(0, child->GetName().find('('));
        return order;
    }

    engine::Runtime m_runtime;
    engine::View m_view;
    engine::Container m_services;
    engine::SceneTree m_tree{m_runtime};
    engine::Templates m_templates{m_tree, TEST_FOLDER + "/ui"};
    engine::Input m_input{m_tree, m_view};
    Keys m_localization;
    Ears m_audio;
    TestScreens m_screens;
    PopupManager* m_manager = nullptr;
};

}
