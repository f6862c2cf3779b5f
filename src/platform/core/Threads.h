#pragma once
// Passes work between threads. Calls posted to the main thread run in order at the start of the next frame, along with
// any they post themselves. A call that throws is logged and does not block the others.
#include <functional>

namespace Platform {

void RunOnMain(std::function<void()> call);    // from any thread
void RunOnWorker(std::function<void()> call);  // a small pool; for files, decoding, downloads
bool IsMainThread();

// For the frame loop and for tests.
void DrainMainQueue();
void WaitForWorkers();  // returns when everything handed to workers so far has run

}
