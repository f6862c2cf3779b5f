#pragma once
// Hands a function to the workers or to the next frame, from any thread. Unlike RunOnMain and RunOnWorker, these calls
// belong to the run: before it has begun and after it has ended they are dropped, and so is what still waits then.
#include <functional>

namespace Framework::Async {

using AsyncFunction = std::function<void()>;
enum class AsyncType { AsyncQueue, SyncQueue };

void Enqueue(AsyncType type, AsyncFunction function);
void RunOnMainThread(AsyncFunction function);
void RunOnAsyncThread(AsyncFunction function);  // at most four run at once; the others wait in order
void Sleep(int milliseconds);

}
