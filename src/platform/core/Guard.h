#pragma once
// Runs a call and logs any exception it throws, so that one failing callback does not end the frame.
//   Guarded("a listener", [&] { callback(args...); });
#include <utility>

namespace Platform {

void LogFailure(const char* what);  // only inside a catch block: logs the failure being handled

template <class Call>
void Guarded(const char* what, Call&& call) {
    try {
        std::forward<Call>(call)();
    } catch (...) {
        LogFailure(what);
    }
}

}
