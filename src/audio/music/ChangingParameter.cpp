/*
 * Moves a value to its target in a straight line, and predicts it without moving it.
 */
#include "audio/music/ChangingParameter.h"

namespace zarn {

void ChangingParameter::SetTransition(float target, float seconds)
{
    targetValue = target;
    if (seconds <= 0)
        currentValue = target;
    transitionSeconds = seconds;
}

void ChangingParameter::UpdateWithTime(float seconds)
{
    if (currentValue == targetValue || (seconds <= 0 && transitionSeconds > 0))
        return;
    if (seconds < transitionSeconds) {
        // Dividing by the time still left keeps the line straight: from 0 to 1 with 2 seconds
        // left, a step of 0.5 gives 0.25; the next adds 0.75 * 0.5 / 1.5, again 0.25.
        currentValue += (targetValue - currentValue) * seconds / transitionSeconds;
        transitionSeconds -= seconds;
    } else {
        currentValue = targetValue;
        transitionSeconds = 0;
    }
}

float ChangingParameter::GetPredictedValue(float secondsIntoTheFuture) const
{
    if (secondsIntoTheFuture >= transitionSeconds)
        return targetValue;
    if (secondsIntoTheFuture <= 0)
        return currentValue;
    const float way = secondsIntoTheFuture / transitionSeconds;
    return currentValue * (1 - way) + targetValue * way;
}

}
