#pragma once
#include <cstdint>

// Returns how often operator new has been called since the program started.
int64_t AllocationCount();
