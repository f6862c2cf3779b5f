#include "platform/draw/PictureFile.h"

#include <gtest/gtest.h>

#include <cstring>
#include <fstream>
#include <iterator>

#include "ExpectError.h"
#include "TestFolder.h"
#include "platform/core/Log.h"

using namespace Platform;

TEST(PictureFile, WhatIsWrittenCanBeReadAgain) {
    const TestFolder folder("pictures");
    const std::string path = folder.path / "written.png";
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

TEST(PictureFile, UnreadableBytesGiveNoneAndALine) {
    ExpectError("a.png");
    Log::ClearEntries();
    EXPECT_FALSE(ReadPicture("broken", "\x89PNG but not really"));
    EXPECT_FALSE(ReadPicture("empty", ""));
    EXPECT_FALSE(WritePng("/proc/a.png", 1, 1, std::vector<uint32_t>(1).data()));
    EXPECT_EQ(Log::Entries().size(), 3u);
}
