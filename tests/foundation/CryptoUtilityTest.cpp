/*
 * Checks that encrypted bytes keep their format, that they can be read back by another object with
 * the same pass phrase and salt, and that unreadable input throws. Decrypt takes the number of
 * leading bytes to skip, which leaves room for a mark before the encrypted part.
 */
#include "foundation/CryptoUtility.h"
#include <gtest/gtest.h>
#include <string>

namespace zarn {

namespace {

CryptoUtility::Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

const char* const PASS_PHRASE = "Lumi-17 pässword";
const char* const SALT = "abcdefghijkl";

}

// The expected bytes come from another implementation of the same algorithms.
TEST(CryptoUtility, FilesStayReadableAcrossVersions)
{
    // The 13 bytes of text fill up to one block of 16. If these bytes change, files written
    // earlier can no longer be read.
    const CryptoUtility::Bytes expected{0x99, 0x82, 0xe8, 0x33, 0x33, 0x09, 0x0b, 0x99, 0x0c, 0x53, 0xde, 0x4d, 0x1f, 0x3f, 0x5a, 0x01};
    EXPECT_EQ(CryptoUtility(PASS_PHRASE, SALT).Encrypt(ToBytes("{\"coins\": 12}")), expected);
}

TEST(CryptoUtility, GivesBackWhatItEncryptedBehindAnyMark)
{
    const CryptoUtility writer(PASS_PHRASE, SALT);
    const CryptoUtility reader(PASS_PHRASE, SALT);
    for (const std::size_t size : {0, 15, 16, 17, 5000}) {
        const CryptoUtility::Bytes clear(size, 'x');
        CryptoUtility::Bytes file = writer.Encrypt(clear);
        // Padding adds at least one byte, so a full block gets another: 15 bytes become 16, but 16
        // become 32.
        EXPECT_EQ(file.size(), 16 * (size / 16 + 1));
        EXPECT_EQ(reader.Decrypt(file, 0), clear);
        file.insert(file.begin(), {'E', 'N'});
        EXPECT_EQ(reader.Decrypt(file, 2), clear);
    }
}

TEST(CryptoUtility, RefusesWhatItCannotRead)
{
    const CryptoUtility crypto(PASS_PHRASE, SALT);
    const CryptoUtility::Bytes file = crypto.Encrypt(ToBytes("a text that is longer than a block"));
    EXPECT_THROW(CryptoUtility("another", SALT).Decrypt(file, 0), std::runtime_error);
    // The 34 bytes of text make 48 encrypted ones; 47 are no whole number of blocks.
    EXPECT_THROW(crypto.Decrypt(std::span(file).first(file.size() - 1), 0), std::runtime_error);
    // Skipping the whole file is a valid offset that leaves nothing to decrypt. One further lies
    // outside the file and throws another type.
    EXPECT_THROW(crypto.Decrypt(file, file.size()), std::runtime_error);
    EXPECT_THROW(crypto.Decrypt(file, file.size() + 1), std::invalid_argument);
}

}
