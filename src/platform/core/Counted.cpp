#include "platform/core/Counted.h"

namespace Platform::Detail {

Counted::~Counted() = default;

void CountedPointer::Release() {
    if (target->users.fetch_sub(1, std::memory_order_acq_rel) == 1) delete target;
}

}
