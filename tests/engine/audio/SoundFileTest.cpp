#include "engine/audio/SoundFile.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/Folders.h"
#include <fstream>
#include <gtest/gtest.h>

namespace engine {

namespace {

// One page of an Ogg file begins with a mark; its length follows from the table behind the 27 bytes of its head.
std::size_t GetPageSize(const std::string& file, std::size_t begin)
{
    const auto at = [&](std::size_t index) { return static_cast<std::size_t>(static_cast<unsigned char>(file.at(begin + index))); };
    std::size_t size = 27 + at(26);
    for (std::size_t i = 0; i < at(26); i++)
        size += at(27 + i);
    return size;
}

// Somebody who crafts a file makes the checksum fit.
void SealPage(std::string& file, std::size_t begin)
{
    constexpr std::size_t CHECKSUM = 22;
    file.replace(begin + CHECKSUM, 4, 4, '\0');
    std::uint32_t checksum = 0;
    for (const unsigned char byte : file.substr(begin, GetPageSize(file, begin))) {
        checksum ^= static_cast<std::uint32_t>(byte) << 24;
        for (int bit = 0; bit < 8; bit++)
            checksum = checksum << 1 ^ (checksum >> 31 ? 0x04c11db7 : 0);
    }
    for (std::size_t i = 0; i < 4; i++)
        file[begin + CHECKSUM + i] = static_cast<char>(checksum >> 8 * i);
}

}

TEST(SoundFile, SurvivesCraftedRecordings)
{
    const std::string whole = ReadFile(CONTENT_FOLDER + "/sound/sfx/materials/wood_hit_2.ogg").value();
    const TemporaryFolder folder;
    const std::string path = folder.GetPath() + "/crafted.ogg";
    // The second page says how everything behind it is to be unpacked.
    const std::size_t begin = whole.find("OggS", 1);
    const std::size_t end = begin + GetPageSize(whole, begin);
    int refused = 0;
    for (std::size_t at = begin + 100; at < end; at += 13) {
        std::string crafted = whole;
        crafted[at] = static_cast<char>(crafted[at] ^ 1 << at % 8);
        SealPage(crafted, begin);
        std::ofstream(path, std::ios::binary) << crafted;
        try {
            SoundFile file(path);
            std::vector<std::int16_t> samples(static_cast<std::size_t>(2 * file.GetLength()));
            file.Seek(file.GetLength() / 2);
            file.Read(samples.data(), static_cast<int>(file.GetLength()));
            file.Read(samples.data(), 1);
        } catch (const std::runtime_error&) {
            refused++;
        }
    }
    EXPECT_GT(refused, 10);
}

}
