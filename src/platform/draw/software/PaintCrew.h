#pragma once
// The threads that help SoftwareScreen with a large picture. They start when they are first needed and sleep in
// between.
#include <functional>

namespace Platform {

// Runs `share` on this thread and on up to `helpers` others, and returns when all who began it are done. A helper that
// wakes late stays out, so `share` must take work until none is left.
void PaintWithHelpers(int helpers, const std::function<void()>& share);

}
