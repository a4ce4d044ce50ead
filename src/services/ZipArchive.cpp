/*
 * Reads a zip archive that lies wholly in memory. The constructor walks the directory once and
 * keeps, for each name, where its file begins, its sizes, checksum and method; Read later goes
 * back to the bytes and unpacks one file. Offsets and lengths taken from the archive reach the
 * bytes through GetBytes, which checks the range, and a failed check throws std::invalid_argument
 * through Require.
 */
#include "services/ZipArchive.h"
#include <stdexcept>
#include <zlib.h>

namespace zarn {

namespace {

constexpr std::string_view DIRECTORY_END = "PK\x05\x06";
constexpr std::string_view DIRECTORY_ENTRY = "PK\x01\x02";
constexpr std::string_view FILE_HEADER = "PK\x03\x04";
constexpr std::size_t DIRECTORY_ENTRY_SIZE = 46;
constexpr std::size_t FILE_HEADER_SIZE = 30;

constexpr int STORED = 0;
constexpr int DEFLATED = 8;

void Require(bool condition, const char* otherwise)
{
    if (!condition)
        throw std::invalid_argument(otherwise);
}

std::string Inflate(std::string_view packed, std::size_t size)
{
    // The buffer has exactly the size that the directory promised, and zlib is told so. One call
    // with Z_FINISH must then reach the end of the stream and leave no room over.
    std::string text(size, '\0');
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(text.data());
    stream.avail_out = static_cast<uInt>(size);
    // The data has no header of its own.
    Require(inflateInit2(&stream, -MAX_WBITS) == Z_OK, "no memory to unpack it");
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    Require(result == Z_STREAM_END && stream.avail_out == 0, "a file in the archive is damaged");
    return text;
}

}

ZipArchive::ZipArchive(std::string bytes)
    : m_bytes(std::move(bytes))
{
    ReadDirectory();
}

std::vector<std::string> ZipArchive::GetNames() const
{
    std::vector<std::string> names;
    for (const auto& [name, entry] : m_entries)
        names.push_back(name);
    return names;
}

std::optional<std::string> ZipArchive::Read(std::string_view name) const
{
    const auto found = m_entries.find(name);
    if (found == m_entries.end())
        return std::nullopt;
    const Entry& entry = found->second;
    Require(GetBytes(entry.header, FILE_HEADER.size()) == FILE_HEADER, "a file in the archive has no header");
    // The lengths of the name and the extra field come from the file's own header, whose extra
    // field may differ from the directory's. With a header at 100 and lengths 5 and 0, the data
    // begins at 135.
    const std::size_t begin = entry.header + FILE_HEADER_SIZE + GetNumber(entry.header + 26, 2) + GetNumber(entry.header + 28, 2);
    const std::string_view packed = GetBytes(begin, entry.packedSize);
    std::string text = entry.method == DEFLATED ? Inflate(packed, entry.size) : std::string(packed);
    const auto checksum = crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
    Require(text.size() == entry.size && checksum == entry.checksum, "a file in the archive is damaged");
    return text;
}

void ZipArchive::ReadDirectory()
{
    // Searched from the back, because the end record follows the files and the directory.
    const std::size_t end = m_bytes.rfind(DIRECTORY_END);
    Require(end != std::string::npos, "this is no archive");
    const std::uint32_t count = GetNumber(end + 10, 2);
    std::size_t at = GetNumber(end + 16, 4);
    for (std::uint32_t i = 0; i < count; i++) {
        Require(GetBytes(at, DIRECTORY_ENTRY.size()) == DIRECTORY_ENTRY, "the archive's directory is damaged");
        const Entry entry{.header = GetNumber(at + 42, 4),
            .packedSize = GetNumber(at + 20, 4),
            .size = GetNumber(at + 24, 4),
            .checksum = GetNumber(at + 16, 4),
            .method = static_cast<std::uint16_t>(GetNumber(at + 10, 2))};
        Require(entry.method == STORED || entry.method == DEFLATED, "the archive is packed in a way that we do not know");
        Require(entry.size <= MAX_FILE_SIZE, "a file in the archive is too large");
        const std::uint32_t nameSize = GetNumber(at + 28, 2);
        // Of two entries with the same name, emplace keeps the first.
        m_entries.emplace(GetBytes(at + DIRECTORY_ENTRY_SIZE, nameSize), entry);
        at += DIRECTORY_ENTRY_SIZE + nameSize + GetNumber(at + 30, 2) + GetNumber(at + 32, 2);
    }
}

std::string_view ZipArchive::GetBytes(std::size_t begin, std::size_t size) const
{
    // Subtracting keeps a huge size from wrapping around: of 100 bytes, 20 from 90 on fail because
    // only 10 are left.
    Require(begin <= m_bytes.size() && size <= m_bytes.size() - begin, "the archive ends too early");
    return std::string_view(m_bytes).substr(begin, size);
}

std::uint32_t ZipArchive::GetNumber(std::size_t at, int bytes) const
{
    std::uint32_t number = 0;
    for (int shift = 0; const char byte : GetBytes(at, static_cast<std::size_t>(bytes))) {
        // The lowest byte comes first: 0x34 0x12 gives 0x1234. Without the step through unsigned
        // char, a byte from 0x80 on could count as negative and set all higher bits.
        number |= static_cast<std::uint32_t>(static_cast<unsigned char>(byte)) << shift;
        shift += 8;
    }
    return number;
}

}
