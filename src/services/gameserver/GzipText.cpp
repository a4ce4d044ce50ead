/*
 * Recognises gzip data by its first two bytes and unpacks it with zlib, up to a limit of text.
 */
#include "services/gameserver/GzipText.h"
#include <array>
#include <stdexcept>
#include <zlib.h>

namespace zarn {

bool IsGzip(std::string_view bytes) { return bytes.size() > 2 && bytes.starts_with("\x1f\x8b"); }

std::string InflateGzip(std::string_view bytes, std::size_t mostBytes)
{
    // The added 16 makes zlib take only a gzip header; bare zlib data fails.
    constexpr int GZIP_ONLY = 16 + MAX_WBITS;
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    if (inflateInit2(&stream, GZIP_ONLY) != Z_OK)
        throw std::runtime_error("gzip: no memory");
    std::string text;
    int state = Z_OK;
    // Empty or cut-off input ends the loop too, as inflate then returns Z_BUF_ERROR. The text may
    // pass mostBytes by up to 4096 bytes before the loop stops.
    while (state == Z_OK && text.size() <= mostBytes) {
        std::array<char, 4096> buffer;
        stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
        stream.avail_out = buffer.size();
        state = inflate(&stream, Z_NO_FLUSH);
        text.append(buffer.data(), buffer.size() - stream.avail_out);
    }
    // Comes before the throw, so that zlib's memory is freed on failure too.
    inflateEnd(&stream);
    if (state != Z_STREAM_END || text.size() > mostBytes)
        throw std::runtime_error("gzip: the text is damaged or too long");
    return text;
}

}
