#include "platform/core/LargeVector.h"

#include <sys/mman.h>

namespace Platform {

void FillWithZeros(std::vector<uint8_t>& bytes, size_t size) {
    bytes.reserve(size);
#ifdef MADV_HUGEPAGE
    constexpr uintptr_t HugePage = 2 << 20;
    auto begin = reinterpret_cast<uintptr_t>(bytes.data());
    uintptr_t first = (begin + HugePage - 1) & ~(HugePage - 1), end = (begin + size) & ~(HugePage - 1);
    if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
#endif
    bytes.resize(size);
}

}
