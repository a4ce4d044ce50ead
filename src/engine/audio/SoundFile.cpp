#include "engine/audio/SoundFile.h"
#include <bit>
#include <stdexcept>
#include <vorbis/vorbisfile.h>

namespace engine {

SoundFile::SoundFile(const std::string& path)
    : m_file(std::make_unique<OggVorbis_File>())
{
    if (ov_fopen(path.c_str(), m_file.get()) != 0)
        throw std::runtime_error("cannot read the sound " + path);
    const vorbis_info& info = *ov_info(m_file.get(), -1);
    m_channels = info.channels;
    m_rate = static_cast<int>(info.rate);
    m_length = ov_pcm_total(m_file.get(), -1);
    // A second recording in the same file could have other channels. Seeking prepares the decoder, which must not be used once that failed.
    if (m_channels > 2 || m_length <= 0 || ov_streams(m_file.get()) != 1 || ov_pcm_seek(m_file.get(), 0) != 0) {
        ov_clear(m_file.get());
        throw std::runtime_error("the sound " + path + " is damaged, has no end, or is neither mono nor stereo");
    }
}

SoundFile::~SoundFile() { ov_clear(m_file.get()); }

void SoundFile::Seek(std::int64_t frame) { ov_pcm_seek(m_file.get(), frame); }

int SoundFile::Read(std::int16_t* samples, int frames)
{
    constexpr int BIG_ENDIAN_ORDER = std::endian::native == std::endian::big;
    constexpr int BYTES = sizeof(std::int16_t);
    int read = 0;
    while (read < frames) {
        int section = 0;
        const long bytes = ov_read(m_file.get(), reinterpret_cast<char*>(samples + read * m_channels), (frames - read) * m_channels * BYTES,
            BIG_ENDIAN_ORDER, BYTES, 1, &section);
        // A hole in the file is passed over.
        if (bytes == OV_HOLE)
            continue;
        if (bytes <= 0)
            break;
        read += static_cast<int>(bytes) / (m_channels * BYTES);
    }
    return read;
}

}
