/*
 * Checks whole-file access, writing in the background and the preferences kept in a file. Tests
 * that change files work in a Folder and look at the result through Files. A background write is
 * certain to have been tried only after WaitForWorkers, while BackgroundFiles::Read gives the
 * newest content at once. Preferences are shared state, and opening a file replaces what is in
 * memory, so changes that were not flushed are lost.
 */
#include "platform/App.h"
#include "platform/data/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "ExpectError.h"
#include "TestFolder.h"
#include "platform/core/Threads.h"
#include "platform/data/BackgroundFiles.h"
#include "platform/data/Preferences.h"

using namespace Platform;

namespace {

struct Folder : TestFolder {
    std::string operator/(std::string_view name) const { return Files::Join(path.string(), name); }
};

}

TEST(Files, WritesWholeFilesAndFindsThemAgain) {
    ExpectError("[files]");
    Folder folder;
    EXPECT_FALSE(Files::Read(folder / "a/b.txt"));
    EXPECT_EQ(Files::Write(folder / "a/b.txt", "one"), Files::Result::Done);
    // The text holds a zero byte, so its length is given; a bare literal would end there.
    EXPECT_EQ(Files::Write(folder / "a/b.txt", std::string("t\0wo", 4)), Files::Result::Done);
    EXPECT_EQ(Files::Read(folder / "a/b.txt"), std::string("t\0wo", 4));
    EXPECT_EQ(Files::Append(folder / "c/d", "1"), Files::Result::Done);
    EXPECT_EQ(Files::Append(folder / "c/d", "2"), Files::Result::Done);
    EXPECT_TRUE(Files::Move(folder / "c/d", folder / "e/f"));
    EXPECT_FALSE(Files::Move(folder / "c/d", folder / "e/f"));
    // Paths are relative to the folder and name files only, so c, now empty, is missing.
    EXPECT_EQ(Files::List(folder.path), (std::vector<std::string>{"a/b.txt", "e/f"}));
    EXPECT_EQ(Files::Size(folder / "e/f"), 2u);
    EXPECT_FALSE(Files::Read(folder / "e"));
    EXPECT_TRUE(Files::Delete(folder / "a"));
    EXPECT_FALSE(Files::Size(folder / "a/b.txt"));
    EXPECT_TRUE(Files::List(folder / "none").empty());
}

// A disk that is full halfway leaves the old file as it was. /dev/full is always full; a limit on the size of files
// stands for any other trouble.
TEST(Files, AFailedWriteKeepsTheOldFileAndTellsWhy) {
    ExpectError("[files]");
    Folder folder;
    Files::Write(folder / "save", "old");
    EXPECT_EQ(Files::Append("/dev/full", "x"), Files::Result::NoSpace);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Crossing the limit sends SIGXFSZ, which by default ends the process. Ignored, it lets the
    // write fail with an error instead.
    auto handler = std::signal(SIGXFSZ, SIG_IGN);
    // Lowers only the soft limit; the hard one stays, so the old value can be set again.
    rlimit small = {1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_EQ(Files::Write(folder / "save", std::string(5000, 'x')), Files::Result::Failed);
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
    EXPECT_EQ(Files::Read(folder / "save"), "old");
    // A single entry shows that no half-written file stays behind.
    EXPECT_EQ(Files::List(folder.path).size(), 1u);
    // save is a file, so it cannot serve as the folder for below.
    EXPECT_EQ(Files::Write(folder / "save/below", "x"), Files::Result::Failed);
}

// A disk can put anything in the place of a file: a folder, or gigabytes that no memory holds.
TEST(Files, WhatIsTooLargeOrNoFileIsNotRead) {
    ExpectError("[files]");
    Folder folder;
    Files::Write(folder / "save", "1234");
    // The limit is inclusive: four bytes pass at 4 and fail at 3.
    EXPECT_EQ(Files::Read(folder / "save", 4), "1234");
    EXPECT_FALSE(Files::Read(folder / "save", 3));
    EXPECT_FALSE(Files::IsUseless(folder / "save", 4));
    EXPECT_TRUE(Files::IsUseless(folder / "save", 3));
    // A missing file is not useless, as there is nothing to put aside.
    EXPECT_FALSE(Files::IsUseless(folder / "none"));

    Files::Write(folder / "settings/x", "x");
    // The second round finds settings.damaged taken by the first and must replace it, so only y is
    // left there.
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(Files::IsUseless(folder / "settings"));
        EXPECT_TRUE(Files::PutAside(folder / "settings"));
        EXPECT_EQ(Files::Write(folder / "settings", "good"), Files::Result::Done);
        Files::Delete(folder / "settings");
        Files::Write(folder / "settings/y", "y");
    }
    EXPECT_EQ(Files::List(folder.path), (std::vector<std::string>{"save", "settings.damaged/y", "settings/y"}));
}

TEST(Files, JoinsAndChecksPaths) {
    EXPECT_EQ(Files::Join("a", "b"), "a/b");
    EXPECT_EQ(Files::Join("a/", "b/"), "a/b/");
    // An absolute second part wins over the first.
    EXPECT_EQ(Files::Join("a", "/b"), "/b");
    EXPECT_EQ(Files::Join("", "b"), "b");
    EXPECT_EQ(Files::Join("a", ""), "a");
    // Two dots inside a name are allowed; as a whole part of the path they are not.
    for (const char* path : {"a", "a/b.c/d..e", "\u82b1/x"}) EXPECT_TRUE(Files::IsPlain(path)) << path;
    for (const char* path : {"", "/", "/a", "a/", "a//b", ".", "a/../b", "..", "a\\b", "c:x", "a\nb"})
        EXPECT_FALSE(Files::IsPlain(path)) << path;
}

TEST(Files, TheNewestContentCountsWhileAWorkerIsStillWriting) {
    Folder folder;
    const std::string path = folder / "list";
    // These writes to one path may overlap on several workers, yet the last one must win for
    // readers and on disk.
    for (int i = 0; i <= 50; ++i) BackgroundFiles::Write(path, std::to_string(i));
    EXPECT_EQ(BackgroundFiles::Read(path), "50");
    WaitForWorkers();
    EXPECT_EQ(Files::Read(path), "50");
    BackgroundFiles::Delete(path);
    // The deletion counts for readers at once, even if the file is still there.
    EXPECT_EQ(BackgroundFiles::Read(path), "");
    WaitForWorkers();
    EXPECT_FALSE(Files::Size(path));
}

TEST(Files, WhatTheDiskRefusedIsWrittenWithTheNextFile) {
    ExpectError("[files]");
    Folder folder;
    Files::Write(folder / "events", "a file in the place of the folder");
    BackgroundFiles::Write(folder / "events/walk", "1");
    WaitForWorkers();
    // The write has failed, but its content is kept in memory and read from there.
    EXPECT_EQ(BackgroundFiles::Read(folder / "events/walk"), "1");
    Files::Delete(folder / "events");
    // Writing any other file gives the refused one another try, now that its folder can be made.
    BackgroundFiles::Write(folder / "list", "2");
    WaitForWorkers();
    EXPECT_EQ(Files::Read(folder / "events/walk"), "1");
}

TEST(Preferences, LastFromTheNextFlushOrPause) {
    Folder folder;
    Preferences::Open(folder / "preferences");
    Preferences::SetText("name", "\"a\"");
    Preferences::SetInt("level", -3);
    Preferences::SetFloat("volume", 0.1f);
    Preferences::SetText("", "");
    // Pausing saves as Flush does. The 4 set afterwards is not saved, so opening the file again
    // brings back -3.
    App::Pause(true);
    Preferences::SetInt("level", 4);
    EXPECT_EQ(Preferences::GetInt("level"), 4);

    Preferences::Open(folder / "preferences");
    EXPECT_EQ(Preferences::GetText("name"), "\"a\"");
    EXPECT_EQ(Preferences::GetInt("level"), -3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_TRUE(Preferences::Has(""));
    // Text that is no number gives the default.
    EXPECT_EQ(Preferences::GetInt("name", 7), 7);
    EXPECT_EQ(Preferences::GetText("none", "x"), "x");

    // Many flushes at once: the newest wins whichever worker is quicker.
    for (int i = 0; i <= 50; ++i) {
        Preferences::SetInt("level", i);
        Preferences::Flush();
    }
    // Nothing waits for the workers here, so Open must see the last flush even if it is not yet on
    // disk.
    Preferences::Open(folder / "preferences");
    EXPECT_EQ(Preferences::GetInt("level"), 50);
    Preferences::DeleteAll();
    Preferences::Flush();
    Preferences::Open(folder / "preferences");
    EXPECT_FALSE(Preferences::Has("name"));
    Preferences::Open("");
}

TEST(Preferences, ADamagedFileIsKeptAside) {
    ExpectError("[json]");
    Folder folder;
    // Cut off after the second key. Nothing of it is taken over, not even the complete entry a.
    Files::Write(folder / "preferences", R"({"a":"1","b":)");
    Preferences::Open(folder / "preferences");
    EXPECT_FALSE(Preferences::Has("a"));
    Preferences::SetInt("a", 2);
    Preferences::Flush();
    WaitForWorkers();
    // The damaged file was moved before the flush took its name, so its content is not
    // overwritten.
    EXPECT_EQ(Files::List(folder.path), (std::vector<std::string>{"preferences", "preferences.damaged"}));
    Preferences::Open("");
}
