#pragma once
// An amount of coins or diamonds. It is never saved as one number: a random share lies in one field and an eighth of
// the rest in the other, drawn anew with each change. Resetting a record leaves an amount alone, so this is no
// StorageBase.
#include "platform/data/Field.h"

namespace Sdk {

class StorageCurrency {
public:
    int GetValue() const;
    void SetValue(int value);  // below 1 becomes 0; counts one change when the value differs

private:
    Platform::Field<float> _vc0{"_vc0"};
    Platform::Field<int> _vc1{"_vc1"};
};

}
