#pragma once
// The two doors between threads. What is handed to the main thread runs at the start of the next frame, in order,
// together with what it adds meanwhile; a call that throws is logged and holds back none of the others.
#include <functional>

namespace Platform {

void RunOnMain(std::function<void()> call);    // from any thread
void RunOnWorker(std::function<void()> call);  // a small pool; for files, decoding, downloads
bool IsMainThread();

// For the frame loop and for tests.
void DrainMainQueue();
void WaitForWorkers();  // returns when everything handed to workers so far has run

}
