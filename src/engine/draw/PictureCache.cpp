/*
 * Keeps each drawn bitmap in a file of its own for name and sharpness: a header, then the rows as
 * differences, packed with zlib. Read undoes what Write did and checks the header's hash against
 * the drawing's present content, so a changed drawing is simply not found. Reading also renews the
 * file's time, by which DropOldest chooses what to delete when a cache is constructed. The object
 * itself holds nothing but the folder's name.
 */
#include "engine/draw/PictureCache.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <zlib.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

// Every size of the window needs pictures of its own; those that were not used for the longest time go first.
constexpr std::uintmax_t MOST_BYTES = 256 << 20;
// File names carry the sharpness in thousandths, so 1.5 becomes 1500, and values that round to the
// same number share a file.
constexpr float SHARPNESS_UNITS = 1000;
// Bounds what a damaged header can make Read allocate: 8192 by 8192 pixels of 4 bytes are 256 MiB.
constexpr std::int32_t LARGEST_SIDE = 8192;

// Goes to the disk as it lies in memory. The hash may differ between standard libraries; then the
// file merely counts as outdated.
struct Header {
    std::uint64_t source = 0;
    std::int32_t width = 0;
    std::int32_t height = 0;
};

// Rows differ little from the one above, and what is left of them packs well and quickly.
void TakeRowsApart(std::vector<std::uint32_t>& argb, int width)
{
    auto* bytes = reinterpret_cast<std::uint8_t*>(argb.data());
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    // From the end backwards, so that the row above still has its own values when it is
    // subtracted: 10, 12, 15 down a column become 10, 2, 3. Bytes wrap around, which the addition
    // later reverses.
    for (std::size_t i = argb.size() * 4; i-- > row;)
        bytes[i] = static_cast<std::uint8_t>(bytes[i] - bytes[i - row]);
}

void PutRowsTogether(std::vector<std::uint32_t>& argb, int width)
{
    auto* bytes = reinterpret_cast<std::uint8_t*>(argb.data());
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    // Forwards, because each row needs the one above already restored: 10, 2, 3 become 10, 12, 15
    // again.
    for (std::size_t i = row; i < argb.size() * 4; i++)
        bytes[i] = static_cast<std::uint8_t>(bytes[i] + bytes[i - row]);
}

}

PictureCache::PictureCache(std::string folder)
    : m_folder(std::move(folder))
{
    if (m_folder.empty())
        return;
    // A failure here is not reported; reading then finds nothing, and writing logs a warning.
    std::error_code error;
    fs::create_directories(m_folder, error);
    DropOldest();
}

void PictureCache::DropOldest() const
{
    struct Entry {
        fs::file_time_type used;
        std::uintmax_t size = 0;
        fs::path path;
    };
    std::vector<Entry> entries;
    std::uintmax_t bytes = 0;
    std::error_code error;
    // The time of last writing stands for the last use, since Read sets it anew. Sorted by it, the
    // files unused for longest come first.
    for (const fs::directory_entry& file : fs::directory_iterator(m_folder, error)) {
        entries.push_back({file.last_write_time(error), file.file_size(error), file.path()});
        bytes += entries.back().size;
    }
    if (bytes <= MOST_BYTES)
        return;
    std::ranges::sort(entries, {}, &Entry::used);
    for (const Entry& entry : entries) {
        // To half, so that this is not done again at every start.
        if (bytes <= MOST_BYTES / 2)
            break;
        fs::remove(entry.path, error);
        bytes -= entry.size;
    }
}

std::string PictureCache::GetFile(ImageName name, float sharpness) const
{
    std::string file = name.GetText();
    std::ranges::replace(file, '/', '+');
    return m_folder + "/" + file + "@" + std::to_string(std::lround(sharpness * SHARPNESS_UNITS)) + ".pixels";
}

// Looks at the header alone, which is quick, so a file whose pixels do not unpack still counts as
// there.
bool PictureCache::Has(ImageName name, float sharpness, std::string_view source) const
{
    Header header;
    std::ifstream file(GetFile(name, sharpness), std::ios::binary);
    return file.read(reinterpret_cast<char*>(&header), sizeof header) && header.source == std::hash<std::string_view>()(source);
}

std::optional<Bitmap> PictureCache::Read(ImageName name, float sharpness, std::string_view source) const
{
    if (m_folder.empty())
        return std::nullopt;
    const std::string path = GetFile(name, sharpness);
    const std::optional<std::string> file = ReadFile(path);
    Header header;
    if (!file || file->size() < sizeof header)
        return std::nullopt;
    std::memcpy(&header, file->data(), sizeof header);
    const auto makesSense = [](std::int32_t side) { return side > 0 && side <= LARGEST_SIDE; };
    // The sides are checked before they decide how much memory is taken.
    if (header.source != std::hash<std::string_view>()(source) || !makesSense(header.width) || !makesSense(header.height))
        return std::nullopt;
    Bitmap bitmap{header.width, header.height, {}};
    bitmap.argb.resize(static_cast<std::size_t>(header.width) * static_cast<std::size_t>(header.height));
    // Tells zlib how much room there is and afterwards holds how much was filled; fewer bytes than
    // the header promises are refused as well.
    uLongf size = bitmap.argb.size() * 4;
    const auto* packed = reinterpret_cast<const Bytef*>(file->data() + sizeof header);
    if (uncompress(reinterpret_cast<Bytef*>(bitmap.argb.data()), &size, packed, file->size() - sizeof header) != Z_OK
        || size != bitmap.argb.size() * 4)
        return std::nullopt;
    PutRowsTogether(bitmap.argb, bitmap.width);
    std::error_code ignored;
    // Marks the file as used. If that fails, it only seems older to DropOldest.
    fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
    return bitmap;
}

void PictureCache::Write(ImageName name, float sharpness, std::string_view source, const Bitmap& bitmap) const
{
    if (m_folder.empty())
        return;
    // The differences are made in place, and the caller still needs the bitmap.
    std::vector<std::uint32_t> rows = bitmap.argb;
    TakeRowsApart(rows, bitmap.width);
    // The greatest size that packing can lead to, so the room suffices; compress2 replaces it with
    // the real one, to which the content is then cut.
    uLongf size = compressBound(rows.size() * 4);
    std::string content(sizeof(Header) + size, '\0');
    const Header header{std::hash<std::string_view>()(source), bitmap.width, bitmap.height};
    std::memcpy(content.data(), &header, sizeof header);
    compress2(
        reinterpret_cast<Bytef*>(content.data() + sizeof header), &size, reinterpret_cast<const Bytef*>(rows.data()), rows.size() * 4, Z_BEST_SPEED);
    content.resize(sizeof header + size);

    // Beside the file and then in its place, so that nobody reads half of it. A crash may still leave one that does not
    // unpack; that is cheaper than waiting for the disk.
    const std::string path = GetFile(name, sharpness);
    // The stream is closed at the end of this statement, so the content has been handed over
    // before the file is renamed.
    std::ofstream(path + ".new", std::ios::binary) << content;
    std::error_code error;
    fs::rename(path + ".new", path, error);
    if (error)
        LogWarning(path + ": the drawn picture could not be kept: " + error.message());
}

}
