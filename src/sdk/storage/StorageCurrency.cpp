#include "sdk/storage/StorageCurrency.h"

#include <cmath>

#include "platform/core/Random.h"
#include "sdk/storage/Changes.h"

namespace Sdk {

int StorageCurrency::GetValue() const {
    double value = std::nearbyint(static_cast<double>(_vc0) * 8 + _vc1);
    return value >= 2147483647.0 ? 2147483647 : value <= 0 ? 0 : static_cast<int>(value);
}

void StorageCurrency::SetValue(int value) {
    if (value == GetValue()) return;
    ++storageChanges.localVersion;
    if (value < 1) {
        _vc0 = 0;
        _vc1 = 0;
        return;
    }
    double share = Platform::Random::Shared().Float(0, 1);
    int part = static_cast<int>(share * value);
    // A float holds 24 bits. The share takes the odd last bits of a larger rest, so that the sum stays exact.
    int rest = value - part;
    int step = 1;
    while (rest / step >= 1 << 24) step *= 2;
    part += rest % step;
    _vc0 = static_cast<float>(value - part) * 0.125f;
    _vc1 = part;
}

}
