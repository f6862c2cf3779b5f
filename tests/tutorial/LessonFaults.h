#pragma once
#include <string>
#include <vector>

// Describes what the tutorial step on the screen covers with its tip, its skip button or its hand: the thing that it
// speaks of, or words in that thing's window and above it. The hand may lie on what it points at, but not on its words.
// A light that is wider than the thing's window is a fault, too.
//
//   EXPECT_THAT(FindLessonFaults(), testing::IsEmpty());
std::vector<std::string> FindLessonFaults();
