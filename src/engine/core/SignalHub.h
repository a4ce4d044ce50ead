#pragma once
#include "engine/core/Signal.h"
#include <typeindex>
#include <unordered_map>

namespace engine {

// The signals that the whole game shares: one of each type, made when somebody first asks for it.
class SignalHub {
public:
    template <std::derived_from<AnySignal> SignalType> SignalType& Get()
    {
        std::unique_ptr<AnySignal>& signal = m_signals[typeid(SignalType)];
        if (!signal)
            signal = std::make_unique<SignalType>();
        return static_cast<SignalType&>(*signal);
    }

private:
    std::unordered_map<std::type_index, std::unique_ptr<AnySignal>> m_signals;
};

}
