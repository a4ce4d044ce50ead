#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace zarn {

// Keeps a player's file from being read or edited by hand: AES-128 with a key made from a pass phrase. The same phrase
// and salt always give the same key, so files can be read back later. The salt is a setting of the build.
class CryptoUtility {
public:
    using Bytes = std::vector<std::uint8_t>;

    // Takes about a millisecond on purpose: make one per player, not one per file.
    CryptoUtility(std::string_view passPhrase, std::string_view salt);

    Bytes Encrypt(std::span<const std::uint8_t> clearBytes) const;
    // Leaves out the bytes before the offset, where the caller may keep a mark of its own. Throws when the rest was
    // damaged or encrypted with another pass phrase.
    Bytes Decrypt(std::span<const std::uint8_t> encryptedBytes, std::size_t offset) const;

private:
    static constexpr std::size_t BLOCK_SIZE = 16;

    std::array<std::uint8_t, BLOCK_SIZE> m_keyBytes{};
    std::array<std::uint8_t, BLOCK_SIZE> m_ivBytes{};
};

}
