#pragma once
// A step, routine or listener that throws is logged and ends alone; the frame goes on.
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
