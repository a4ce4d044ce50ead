#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// A zip archive in memory, whose files are unpacked one by one. Archives come over the network, so nothing that they say is believed.
class ZipArchive {
public:
    // Larger files than this are refused: a few bytes could otherwise fill the memory.
    static constexpr std::uint32_t MAX_FILE_SIZE = 16 * 1024 * 1024;

    // Throws std::invalid_argument for what is no archive.
    explicit ZipArchive(std::string bytes);

    // Sorted.
    std::vector<std::string> GetNames() const;
    bool Has(std::string_view name) const { return m_entries.contains(name); }
    // None when there is no such file. Throws std::invalid_argument for a damaged one.
    std::optional<std::string> Read(std::string_view name) const;

private:
    struct Entry {
        std::uint32_t header = 0;
        std::uint32_t packedSize = 0;
        std::uint32_t size = 0;
        std::uint32_t checksum = 0;
        std::uint16_t method = 0;
    };

    void ReadDirectory();
    std::string_view GetBytes(std::size_t begin, std::size_t size) const;
    std::uint32_t GetNumber(std::size_t at, int bytes) const;

    std::string m_bytes;
    std::map<std::string, Entry, std::less<>> m_entries;
};

}
