#pragma once

namespace engine {

// The kind of device for which this copy of the game is built.
enum class Platform { Desktop, Android, Ios };

#if defined(__ANDROID__)
inline constexpr Platform PLATFORM = Platform::Android;
#elif defined(__APPLE__) && defined(__ENVIRONMENT_IPHONE_OS_VERSION_MIN_REQUIRED__)
inline constexpr Platform PLATFORM = Platform::Ios;
#else
inline constexpr Platform PLATFORM = Platform::Desktop;
#endif

}
