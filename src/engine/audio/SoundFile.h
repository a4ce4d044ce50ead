#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct OggVorbis_File;

namespace engine {

// A recording on the disk, unpacked piece by piece. A frame is one moment of it, with a sample for each channel.
class SoundFile {
public:
    // Throws when it cannot be read, or is neither mono nor stereo.
    explicit SoundFile(const std::string& path);
    ~SoundFile();

    int GetChannels() const { return m_channels; }
    int GetRate() const { return m_rate; }
    std::int64_t GetLength() const { return m_length; }

    void Seek(std::int64_t frame);
    // Returns how many frames there were; fewer than asked for only at the end.
    int Read(std::int16_t* samples, int frames);

private:
    std::unique_ptr<OggVorbis_File> m_file;
    int m_channels = 0;
    int m_rate = 0;
    std::int64_t m_length = 0;
};

}
