#pragma once

namespace zarn {

// A loudness or a speed on its way to another one.
struct ChangingParameter {
    explicit ChangingParameter(float value)
        : usedValue(value)
        , currentValue(value)
        , targetValue(value)
    {
    }

    // Without a time, it is there at once.
    void SetTransition(float target, float seconds);
    void UpdateWithTime(float seconds);
    float GetPredictedValue(float secondsIntoTheFuture) const;

    // What is heard: small changes are not passed on.
    float usedValue;
    float currentValue;
    float targetValue;
    // Until it reaches the target.
    float transitionSeconds = 0;
};

}
