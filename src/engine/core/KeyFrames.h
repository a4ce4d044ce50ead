#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

namespace engine {

// Whether so many seconds more bring a clip to its end. Sums of frames miss it by a hair.
inline bool ReachesEnd(float time, float seconds, float length)
{
    constexpr float TOLERANCE = 1e-5F;
    return time + seconds >= length - TOLERANCE;
}

// Carries a clip on, at most to its end, and takes the time that this needed off the seconds. True when the end is reached.
inline bool AdvanceClip(float& time, float& seconds, float length)
{
    const float from = time;
    const bool isAtEnd = ReachesEnd(from, seconds, length);
    time = isAtEnd ? length : from + seconds;
    seconds = std::max(0.0F, seconds - (time - from));
    return isAtEnd;
}

// Whether a clip that went on from one time to the other has come by this moment. Its last moment belongs to it.
inline bool HasPassed(float moment, float from, float to, float length) { return moment >= from && (moment < to || to == length); }

// The two keys around a moment, and how far it has come from the one to the other.
template <class Key> struct KeySpan {
    const Key& from;
    const Key& to;
    float share = 0;
};

// Keys stand in the order of their times, and there is at least one. The first and the last key hold still outside; in a loop of the
// given length the last one leads on to the first one instead.
template <class Key> KeySpan<Key> FindKeys(const std::vector<Key>& keys, float time, float length, bool loop)
{
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (!loop && next == keys.begin())
        return {keys.front(), keys.front()};
    if (!loop && next == keys.end())
        return {keys.back(), keys.back()};
    const Key& from = next == keys.begin() ? keys.back() : *std::prev(next);
    const Key& to = next == keys.end() ? keys.front() : *next;
    const auto getWay = [length](float begin, float end) {
        const float way = std::fmod(end - begin, length);
        return way < 0 ? way + length : way;
    };
    const float whole = getWay(from.time, to.time);
    return {from, to, getWay(from.time, time) / (whole > 0 ? whole : length)};
}

}
