/*
 * Checks ciphers, digests, Base64 and Gzip against known results, round trips and damaged input.
 * FromHex turns written-out keys and blocks into bytes, and Letters makes the same test bytes for
 * a given length each time. Where input can be refused, the refusal is an empty result, which the
 * tests tell apart from wrong data.
 */
#include "platform/data/Cipher.h"

#include <gtest/gtest.h>

#include "TestFolder.h"
#include "platform/data/Base64.h"
#include "platform/data/Digest.h"
#include "platform/data/Gzip.h"

using namespace Platform;

namespace {

std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

std::string Letters(size_t count) {
    std::string text;
    // In one byte i * 31 repeats after 256 steps. Adding i / 256 shifts each further stretch, so a
    // block lost or swapped in a long text shows up.
    for (size_t i = 0; i < count; ++i) text += static_cast<char>(i * 31 + i / 256);
    return text;
}

}

// Published examples: NIST SP 800-38A for AES, RFC 6229 for RC4, RFC 8032 for the signature.
TEST(Cipher, AgreesWithPublishedExamples) {
    std::string key = FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
    std::string vector = FromHex("000102030405060708090a0b0c0d0e0f");
    std::string block = FromHex("6bc1bee22e409f96e93d7e117393172a");
    // Padding adds a second block behind this full one, so only the first 16 bytes match the
    // published text.
    EXPECT_EQ(Hex(EncryptAesCbc(block, key, vector)->substr(0, 16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
    EXPECT_EQ(Hex(EncryptAesEcb(block, FromHex("2b7e151628aed2a6abf7158809cf4f3c"))->substr(0, 16)),
              "3ad77bb40d7a3660a89ecaf32466ef97");
    EXPECT_EQ(Hex(Rc4(FromHex("0102030405"), std::string(16, '\0'))), "b2396305f03dc027ccc3524a0a1118a8");

    std::string publicKey = FromHex("3d4017c3e843895a92b70aa74d1b7ebc9c982ccf2ec4968cc0cd55f12af4660c");
    std::string signature = FromHex(
        "92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da"
        "085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aeeb00d291612bb0c00");
    EXPECT_TRUE(IsSignedBy(publicKey, "\x72", signature));
    // Another message, a missing signature and a missing key must each fail.
    EXPECT_FALSE(IsSignedBy(publicKey, "\x73", signature));
    EXPECT_FALSE(IsSignedBy(publicKey, "\x72", ""));
    EXPECT_FALSE(IsSignedBy("", "\x72", signature));

    EXPECT_EQ(Hex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Hex(Sha1("abc"), true), "A9993E364706816ABA3E25717850C26C9CD0D89D");
}

TEST(Cipher, PadsToWholeBlocksAndRefusesDamage) {
    const std::string key = Letters(32), vector = Letters(16);
    for (size_t size : {1, 15, 16, 17, 100000}) {
        auto sealed = EncryptAesCbc(Letters(size), key, vector);
        ASSERT_TRUE(sealed);
        // Padding adds at least one byte: 15 bytes become 16, but 16 become 32.
        EXPECT_EQ(sealed->size(), 16 * (size / 16 + 1));
        EXPECT_EQ(DecryptAesCbc(*sealed, key, vector), Letters(size));
        // One byte less is no whole number of blocks, and below a key of 33 bytes fits no form of
        // AES.
        EXPECT_FALSE(DecryptAesCbc(sealed->substr(1), key, vector));
        EXPECT_FALSE(DecryptAesCbc(*sealed, key + "x", vector));
        // A wrong key of the right length can leave valid padding by chance, so the test asks only
        // that the text differs, not that it is refused.
        EXPECT_NE(DecryptAesCbc(*sealed, Letters(33).substr(1), vector), Letters(size));
    }
    EXPECT_FALSE(EncryptAesCbc("", key, vector));
    EXPECT_FALSE(DecryptAesCbc("", key, vector));
    EXPECT_EQ(DecryptAesEcb(*EncryptAesEcb("sixteen letters.", vector), vector), "sixteen letters.");
    // RC4 is its own inverse, as both directions combine the text with the same key stream.
    EXPECT_EQ(Rc4("k", Rc4("k", "text")), "text");
}

TEST(Base64, TurnsBytesIntoTextAndRefusesAnythingElse) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xfb\xff", "+/8="}};
    for (auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    EXPECT_EQ(FromBase64(ToBase64(Letters(1000))), Letters(1000));
    // Padding must be complete and stand only at the end; spaces, line breaks and the minus of the
    // URL alphabet are refused.
    for (const char* text : {"Zg", "Zg=", "Zg==Zm9v", "Z===", "====", "Zm9\n", " Zm9v", "Zm9v\n", "Zm-v"})
        EXPECT_FALSE(FromBase64(text)) << text;
}

TEST(Gzip, UnpacksOnlyWhole) {
    for (size_t size : {0, 1, 100000}) EXPECT_EQ(Gunzip(Gzip(Letters(size))), Letters(size));
    std::string packed = Gzip(std::string(5000000, 'a'));
    EXPECT_LT(packed.size(), 10000u);
    EXPECT_EQ(Gunzip(packed)->size(), 5000000u);
    // One byte below the real size. The limit keeps a small archive from filling the memory.
    EXPECT_FALSE(Gunzip(packed, 4999999));
    EXPECT_FALSE(Gunzip(packed.substr(0, packed.size() - 1)));
    EXPECT_FALSE(Gunzip(packed + "x"));
    packed = Gzip(Letters(1000));
    // A single flipped bit must not pass: it breaks the packed data or the checksum that gzip
    // keeps of the content.
    packed[packed.size() / 2] ^= 1;
    EXPECT_FALSE(Gunzip(packed));
    EXPECT_FALSE(Gunzip(""));
    EXPECT_FALSE(Gunzip("no archive"));
}

TEST(Digest, OfAFile) {
    const TestFolder folder("digest");
    folder.Write("letters", Letters(200000));
    EXPECT_EQ(Md5OfFile(folder.path / "letters"), Md5(Letters(200000)));
    EXPECT_FALSE(Md5OfFile(folder.path / "missing"));
    EXPECT_FALSE(Md5OfFile(folder.path));
}
