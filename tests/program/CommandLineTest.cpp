#include "program/CommandLine.h"

#include <gtest/gtest.h>

using Game::CommandLine;

TEST(CommandLineTest, ReadsItsValues) {
    auto line = CommandLine::Parse({"--size", "700x900", "--notch", "40", "--seed", "7", "--script", "-", "-h"}, true);
    EXPECT_EQ(line.problem, "");
    EXPECT_EQ(std::tuple(line.width, line.height, line.notch, *line.seed), std::tuple(700, 900, 40, 7u));
    EXPECT_TRUE(line.help);
}

TEST(CommandLineTest, RefusesWhatItDoesNotUnderstand) {
    const std::vector<std::string> cases[] = {
        {"--size", "700x900junk"}, {"--size", "700"}, {"--size", "10x900"}, {"--notch", "abc"}, {"--notch", "-1"},
        {"--notch", "2000"},       {"--seed", "x"},   {"--script", ""},     {"--data"},         {"--fast"}};
    for (const auto& arguments : cases) EXPECT_NE(CommandLine::Parse(arguments, true).problem, "") << arguments.back();
    EXPECT_EQ(CommandLine::Parse({"--script", "-"}, /*playsScripts=*/false).problem, "--script is not known.");
}
