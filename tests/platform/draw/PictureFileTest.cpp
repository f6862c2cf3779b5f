/*
 * PNG and JPEG pictures are written, read back and damaged, to check that ReadPicture gives a
 * whole texture or none. It takes the bytes and a name for messages, so the first test loads its
 * file by itself.
 */
#include "platform/draw/PictureFile.h"

#include <gtest/gtest.h>

#include <cstring>
#include <fstream>
#include <iterator>

#include "ExpectError.h"
#include "TestFolder.h"
#include "platform/core/Log.h"
#include "platform/draw/PictureEncoding.h"

using namespace Platform;

TEST(PictureFile, WhatIsWrittenCanBeReadAgain) {
    const TestFolder folder("pictures");
    const std::string path = folder.path / "written.png";
    // Alpha is the highest byte. The clear and nearly clear pixels are there because rounding on
    // the way to the file and back shows most at a low alpha.
    const uint32_t pixels[] = {0xFF0000FF, 0x80400000, 0, 0xFF102030, 0x01010101, 0xFFFFFFFF};
    ASSERT_TRUE(WritePng(path, 3, 2, pixels));
    std::ifstream file(path, std::ios::binary);
    std::string bytes((std::istreambuf_iterator<char>(file)), {});

    TexturePtr read = ReadPicture("picture", bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Width(), 3);
    EXPECT_EQ(read->Height(), 2);
    EXPECT_EQ(0, std::memcmp(read->Pixels().data(), pixels, sizeof pixels));
}

TEST(PictureFile, APictureOf16BitsIsAsDarkAsAnyOther) {
    constexpr uint8_t darkGrey[] = {0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, 0x00, 0x00, 0x00, 0x0D, 0x49, 0x48,
                                    0x44, 0x52, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x01, 0x10, 0x00, 0x00, 0x00,
                                    0x00, 0x6A, 0xEE, 0x47, 0x16, 0x00, 0x00, 0x00, 0x0B, 0x49, 0x44, 0x41, 0x54, 0x78,
                                    0xDA, 0x63, 0x70, 0x70, 0x00, 0x00, 0x00, 0xC3, 0x00, 0x81, 0x4C, 0x7B, 0xF5, 0x01,
                                    0x00, 0x00, 0x00, 0x00, 0x49, 0x45, 0x4E, 0x44, 0xAE, 0x42, 0x60, 0x82};
    TexturePtr read = ReadPicture("grey", {reinterpret_cast<const char*>(darkGrey), sizeof darkGrey});
    ASSERT_TRUE(read);
    // Pixels() holds one byte for a channel. 0x40 is about a quarter of full brightness, and a
    // step that brightens the picture would give more.
    EXPECT_EQ(read->Pixels()[0], 0x40);
}

TEST(PictureFile, AProgressiveFileIsWholeAndOfFewScans) {
    std::string file = EncodeJpeg(Texture("white", 8, 8, std::vector<uint8_t>(8 * 8 * 4, 255)));
    // FF C0 starts the frame of a baseline JPEG, FF DA a scan.
    const size_t frame = file.find("\xFF\xC0"), scan = file.find("\xFF\xDA");
    file[frame + 1] = '\xC2';  // progressive
    // With three channels the scan header has 2 bytes of marker, 2 of length, 1 of count and 6 for
    // the channels, so byte 12 is the last coefficient.
    file[scan + 12] = 0;       // with one coefficient in each scan
    // The last two bytes are the end marker, which may stand only once, so the copied scan stops
    // before it.
    const std::string again = file.substr(scan, file.size() - 2 - scan);
    file.insert(scan, again);
    EXPECT_TRUE(ReadPicture("good", file));
    EXPECT_FALSE(ReadPicture("damaged", std::string(file).insert(file.size() - 2, "\xFF\xC4\x01")));
    // These scans are valid, but each costs another pass over the picture. Two scans are accepted,
    // 502 are too many.
    for (int i = 0; i < 500; ++i) file.insert(scan, again);
    EXPECT_FALSE(ReadPicture("endless", file));
}

TEST(PictureFile, UnreadableBytesGiveNoneAndALine) {
    ExpectError("a.png");
    Log::ClearEntries();
    EXPECT_FALSE(ReadPicture("broken", "\x89PNG but not really"));
    EXPECT_FALSE(ReadPicture("empty", ""));
    // Linux lets nobody create a file in /proc, so writing fails whatever rights the test has.
    EXPECT_FALSE(WritePng("/proc/a.png", 1, 1, std::vector<uint32_t>(1).data()));
    EXPECT_EQ(Log::Entries().size(), 3u);
}
