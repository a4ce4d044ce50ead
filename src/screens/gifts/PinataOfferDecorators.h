#pragma once
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class ILocalization;

// What a PinataOfferButton can show besides its price.

// How much of the price the player has.
class PinataTokensProgressDecorator : public engine::Component {
public:
    void SetProgress(int current, int cost);

private:
    engine::Ref<engine::Image> m_progressLine;
    engine::Ref<engine::Text> m_counter;
    BOOST_DESCRIBE_CLASS(PinataTokensProgressDecorator, (Component), (), (), (m_progressLine, m_counter))
};

// The player has to come further first.
class PinataOfferLockedDecorator : public engine::Component {
public:
    void AttachLock(int sagaLevel, const ILocalization& localization);
    void Unlock();

private:
    engine::Ref<engine::Text> m_message;
    BOOST_DESCRIBE_CLASS(PinataOfferLockedDecorator, (Component), (), (), (m_message))
};

// Counts down to the next free piñata.
class FreePinataOfferDecorator : public engine::Component {
public:
    void EnableFreeGachaTimer(engine::UtcTime freeGachaTime);
    void SetGetForFreeMode();

private:
    void Inject(engine::Container& container) override;
    engine::Routine CoRefresh();

    engine::Ref<engine::SceneObject> m_getForFree;
    engine::Ref<engine::Text> m_freeGachaTimer;
    BOOST_DESCRIBE_CLASS(FreePinataOfferDecorator, (Component), (), (), (m_getForFree, m_freeGachaTimer))

    const ILocalization* m_localization = nullptr;
    engine::UtcTime m_freeGachaTime;
    engine::RoutineHandle m_refreshing;
};

}
