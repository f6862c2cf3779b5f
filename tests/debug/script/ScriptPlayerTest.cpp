#include "debug/script/ScriptPlayer.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Game;

namespace {

TEST(ScriptPlayerTest, AFailureNamesItsLineAlsoAfterARepeat) {
    const struct {
        const char *script, *place;
    } cases[] = {{"# comment\n\nallow error a\nallow b\n", "fail in line 4, allow b: "},
                 {"repeat 2\nallow error a\nend\n\nallow b\n", "fail in line 5, allow b: "},
                 {"allow error a\nrepeat 2\n  \nallow b\nend\n", "fail in line 4, allow b: "}};
    for (const auto& row : cases) {
        std::istringstream commands(row.script);
        std::ostringstream answers;
        EXPECT_EQ(ScriptPlayer().Run(commands, answers), 1);
        EXPECT_NE(answers.str().find(row.place), std::string::npos) << answers.str();
    }
}

}
