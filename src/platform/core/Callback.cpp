#include "platform/core/Callback.h"

#include <atomic>

namespace Platform::Detail {

uint64_t NewCallbackToken() {
    static std::atomic<uint64_t> last{0};
    return ++last;
}

}
