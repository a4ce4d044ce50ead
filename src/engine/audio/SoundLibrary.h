#pragma once
#include "engine/audio/SoundEvent.h"
#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

// One recording. Effects are unpacked in memory; music is read from its file while it is heard.
struct Sound {
    std::string path;
    int channels = 0;
    int rate = 0;
    std::int64_t length = 0;
    // Empty for what is read from its file.
    std::vector<std::int16_t> samples;
};

// The sounds of a folder, and what its events.json says about them. A folder without that file has none.
class SoundLibrary {
public:
    explicit SoundLibrary(std::string folder);
    ~SoundLibrary();

    // None for an event that nobody has made.
    const SoundEvent* FindEvent(std::string_view name) const;
    // The names of all events, in the order of the alphabet.
    std::vector<std::string> ListEvents() const;
    // None, and a line in the log, when the file is broken.
    std::shared_ptr<const Sound> Find(const std::string& file);

    // Unpacks all effects on a thread. One that is wanted before its turn is read from its file.
    void BeginUnpacking();

private:
    std::shared_ptr<const Sound> Load(const std::string& file, bool unpack) const;
    void Unpack();

    std::string m_folder;
    std::map<std::string, SoundEvent, std::less<>> m_events;
    std::mutex m_mutex;
    std::map<std::string, std::shared_ptr<const Sound>> m_sounds;
    std::atomic<bool> m_isClosing = false;
    std::thread m_unpacking;
};

}
