#include "platform/core/Callback.h"

#include <atomic>

namespace Platform::Detail {

uint64_t NewCallbackToken() {
    static std::atomic<uint64_t> last{0};
    return ++last;
}

Counted::~Counted() = default;

void CountedPointer::Release() {
    if (target->users.fetch_sub(1, std::memory_order_acq_rel) == 1) delete target;
}

}
