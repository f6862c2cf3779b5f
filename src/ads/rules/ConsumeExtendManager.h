#pragma once
// Limits the offers that let the player pay a resource instead of watching a video, such as the balloon's gem button.
// An id names a ConsumeExtend row. One without a row passes every check and records nothing.
#include <string_view>

namespace Game {

class ConsumeExtendManager {
public:
    static bool CanShowConsumeExtend(int id) { return !IsFailedByCDOK(id) && !IsFailedWithinLimit(id); }
    static bool IsFailedByCDOK(int id);
    static bool IsFailedWithinLimit(int id);

    // Records a use. Offers with the same placement share their record.
    static void ADConsumeRecord(int id);
    static void ADConsumeRecord(std::string_view placement);
};

}
