/*
 * A hash index with linear probing; zero marks an empty slot, and sizes are powers of two so that
 * a mask can wrap positions.
 */
#include "platform/data/OrderedMap.h"

namespace Platform::Detail {

void ResetSlots(std::vector<uint32_t>& slots, size_t entryCount) {
    // At most a quarter gets filled: 16 entries fit 64 slots, 17 need 128.
    size_t size = 64;
    while (size < entryCount * 4) size *= 2;
    slots.assign(size, 0);
}

void FillSlot(std::vector<uint32_t>& slots, size_t hash, size_t position) {
    size_t slot = hash & (slots.size() - 1);
    while (slots[slot]) slot = (slot + 1) & (slots.size() - 1);
    slots[slot] = static_cast<uint32_t>(position + 1);
}

}
