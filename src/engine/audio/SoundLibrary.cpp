/*
 * Reads the list of events and hands out sounds by file, loading each when it is first asked for.
 * BeginUnpacking also starts a thread that goes through all events and puts unpacked sounds in
 * their place. m_mutex guards m_sounds, which both threads use; m_events stays as the constructor
 * read it and needs no lock.
 */
#include "engine/audio/SoundLibrary.h"
#include "engine/audio/SoundFile.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"
#include <filesystem>

template struct engine::Record<std::map<std::string, engine::SoundEvent, std::less<>>>;

namespace engine {

namespace {

// What is longer is music or the air of a place, and would take too much memory.
constexpr int LONGEST_EFFECT_SECONDS = 6;

}

SoundLibrary::SoundLibrary(std::string folder)
    : m_folder(std::move(folder))
{
    const std::string file = m_folder + "/events.json";
    if (std::filesystem::exists(file))
        m_events = Record<decltype(m_events)>::ReadFile(file);
}

SoundLibrary::~SoundLibrary()
{
    m_isClosing = true;
    // The thread uses the members, and destroying one that is still joinable ends the program. It
    // stops after the file it is at; without BeginUnpacking there is none to wait for.
    if (m_unpacking.joinable())
        m_unpacking.join();
}

const SoundEvent* SoundLibrary::FindEvent(std::string_view name) const
{
    const auto found = m_events.find(name);
    // Valid as long as the library, as the map no longer changes.
    return found == m_events.end() ? nullptr : &found->second;
}

std::vector<std::string> SoundLibrary::ListEvents() const
{
    std::vector<std::string> names;
    for (const auto& [name, event] : m_events)
        names.push_back(name);
    return names;
}

std::shared_ptr<const Sound> SoundLibrary::Find(const std::string& file)
{
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_sounds.find(file); found != m_sounds.end())
            return found->second;
    }
    // Without the lock, so that a slow disk does not hold up the other thread. Only the
    // recording's properties are read, not its samples.
    std::shared_ptr<const Sound> sound = Load(file, false);
    const std::lock_guard lock(m_mutex);
    // If the other thread was faster, its sound is kept and this one dropped. A null is stored
    // too, so a broken file is not tried at each play.
    return m_sounds.try_emplace(file, std::move(sound)).first->second;
}

std::shared_ptr<const Sound> SoundLibrary::Load(const std::string& file, bool unpack) const
{
    try {
        auto sound = std::make_shared<Sound>();
        sound->path = m_folder + "/" + file;
        SoundFile recording(sound->path);
        sound->channels = recording.GetChannels();
        sound->rate = recording.GetRate();
        sound->length = recording.GetLength();
        // At 48000 frames a second the limit is 288000 frames, in stereo 576000 samples.
        if (unpack && sound->length <= static_cast<std::int64_t>(sound->rate) * LONGEST_EFFECT_SECONDS) {
            sound->samples.resize(static_cast<std::size_t>(sound->length * sound->channels));
            recording.Read(sound->samples.data(), static_cast<int>(sound->length));
        } else if (unpack) {
            // From then on the system has it in memory. Music that waits for a slow disk would stop, and the frame with it.
            ReadFile(sound->path);
        }
        return sound;
    } catch (const std::exception& error) {
        LogError(error.what());
        // Nothing is thrown further: on the unpacking thread an exception would end the program.
        return nullptr;
    }
}

void SoundLibrary::BeginUnpacking()
{
    m_unpacking = std::thread([this] { Unpack(); });
}

void SoundLibrary::Unpack()
{
    for (const auto& [name, event] : m_events)
        for (const std::string& file : event.files) {
            if (m_isClosing)
                return;
            std::shared_ptr<const Sound> sound = Load(file, true);
            const std::lock_guard lock(m_mutex);
            // Replaces what Find may have stored without samples. Whoever holds the old sound
            // keeps it alive through the shared_ptr.
            m_sounds[file] = std::move(sound);
        }
}

}
