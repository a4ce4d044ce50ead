/*
 * Derives a key and a starting vector once from pass phrase and salt, then encrypts and decrypts
 * bytes with AES-128 in CBC mode through OpenSSL. Both directions use the same derived bytes, so
 * an object made from the same phrase and salt can read what another wrote. Failed calls become
 * exceptions.
 */
#include "foundation/CryptoUtility.h"
#include <algorithm>
#include <memory>
#include <openssl/evp.h>
#include <stdexcept>
#include <string>

namespace zarn {

namespace {

void Require(int succeeded, const char* message)
{
    if (succeeded != 1)
        throw std::runtime_error(message);
}

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

// The deleter frees the context on return and also when Require throws.
Cipher MakeCipher() { return {EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free}; }

}

CryptoUtility::CryptoUtility(std::string_view passPhrase, std::string_view salt)
{
    constexpr int ITERATIONS = 1000;
    std::array<std::uint8_t, 2 * BLOCK_SIZE> derived{};
    Require(PKCS5_PBKDF2_HMAC_SHA1(passPhrase.data(), static_cast<int>(passPhrase.size()), reinterpret_cast<const std::uint8_t*>(salt.data()),
                static_cast<int>(salt.size()), ITERATIONS, static_cast<int>(derived.size()), derived.data()),
        "CryptoUtility: no key can be derived");
    // Of the 32 derived bytes, 0 to 15 are the key and 16 to 31 the starting vector; another split
    // would make existing files unreadable.
    std::copy_n(derived.begin(), BLOCK_SIZE, m_keyBytes.begin());
    std::copy_n(derived.begin() + BLOCK_SIZE, BLOCK_SIZE, m_ivBytes.begin());
}

CryptoUtility::Bytes CryptoUtility::Encrypt(std::span<const std::uint8_t> clearBytes) const
{
    const Cipher cipher = MakeCipher();
    // Padding adds 1 to 16 bytes, so one extra block is enough: 20 bytes become 32, and 16 also
    // become 32.
    Bytes encrypted(clearBytes.size() + BLOCK_SIZE);
    int written = 0;
    int writtenLast = 0;
    constexpr const char* FAILED = "CryptoUtility: encryption failed";
    Require(EVP_EncryptInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, m_keyBytes.data(), m_ivBytes.data()), FAILED);
    Require(EVP_EncryptUpdate(cipher.get(), encrypted.data(), &written, clearBytes.data(), static_cast<int>(clearBytes.size())), FAILED);
    Require(EVP_EncryptFinal_ex(cipher.get(), encrypted.data() + written, &writtenLast), FAILED);
    encrypted.resize(written + writtenLast);
    return encrypted;
}

CryptoUtility::Bytes CryptoUtility::Decrypt(std::span<const std::uint8_t> encryptedBytes, std::size_t offset) const
{
    // An offset equal to the size passes, but the empty rest fails at the final step, since even
    // empty input encrypts to 16 bytes.
    if (offset > encryptedBytes.size())
        throw std::invalid_argument(
            "CryptoUtility: offset " + std::to_string(offset) + " lies beyond the " + std::to_string(encryptedBytes.size()) + " bytes to decrypt");
    const auto source = encryptedBytes.subspan(offset);

    const Cipher cipher = MakeCipher();
    Bytes clear(source.size() + BLOCK_SIZE);
    int written = 0;
    int writtenLast = 0;
    constexpr const char* FAILED = "CryptoUtility: the bytes are damaged or were encrypted with another pass phrase";
    Require(EVP_DecryptInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, m_keyBytes.data(), m_ivBytes.data()), FAILED);
    Require(EVP_DecryptUpdate(cipher.get(), clear.data(), &written, source.data(), static_cast<int>(source.size())), FAILED);
    // The padding is checked and taken off here, so the true length is known only afterwards.
    Require(EVP_DecryptFinal_ex(cipher.get(), clear.data() + written, &writtenLast), FAILED);
    clear.resize(written + writtenLast);
    return clear;
}

}
