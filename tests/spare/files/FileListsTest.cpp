/*
 * Lists the files and folders below a small test tree and looks up a file by name.
 */
#include "TestFolder.h"
#include "platform/SceneTest.h"
#include "spare/files/myHelp.h"

using namespace Sdk;

namespace {

using FileListsTest = SceneTest;

TEST_F(FileListsTest, AFoldersOwnFilesAreListedFirst) {
    TestFolder folder("lists");
    const std::string path = folder.path;
    for (const char* file : {"a/z.txt", "a/z.txt.meta"}) folder.Write(file, "");
    ASSERT_TRUE(myHelp::CreateFile(path, "Z.txt", "line"));
    // The name given as Z.txt comes back in lower case, the .meta file is left out, and a missing
    // folder yields an empty list.
    EXPECT_THAT(myHelp::GetAllFile(path), testing::ElementsAre(path + "/z.txt", path + "/a/z.txt"));
    EXPECT_EQ(myHelp::FindAndGetFilePath("z.txt", path), path + "/z.txt");
    EXPECT_THAT(myHelp::GetAllDirectory(path), testing::ElementsAre(path + "/a"));
    EXPECT_THAT(myHelp::GetAllDirectory(path + "/none"), testing::IsEmpty());
}

}
