#pragma once
#include <string>

// Any logged error fails the running test, unless the test has announced it with this call. The announcement covers
// all errors that contain the text, earlier ones too, and the test fails if there is none by its end.
void ExpectError(std::string part);
