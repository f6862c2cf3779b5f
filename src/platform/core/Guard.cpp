#include "platform/core/Guard.h"

#include <exception>

#include "platform/core/Log.h"

namespace Platform {

void LogFailure(const char* what) {
    try {
        throw;
    } catch (const std::exception& error) {
        Log::Error("{0} failed: {1}", what, error.what());
    } catch (...) {
        Log::Error("{0} failed", what);
    }
}

}
