#include "ui/popups/OfferTurns.h"

#include <string>

#include "framework/DebugSwitches.h"
#include "services/player/CoolingTimeManager.h"

namespace Game {

namespace {

constexpr std::string_view latest = "Offer";

std::string KeyOf(std::string_view offer) {
    return std::string(latest) + "/" + std::string(offer);
}

}

// A script may start several offers in one sitting.
bool OfferTurns::HasOneBeen() {
    return CoolingTimeManager::IsCooling(CoolingTimeManager::CDType::LossTime, latest) &&
           !DebugSwitches::Instance().holdsLevelPopUps;
}

void OfferTurns::Note(std::string_view offer) {
    constexpr int64_t sitting = 4 * 60 * 60'000;
    CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::LossTime, latest, CommonUtils::GetTimeStamp(),
                                       sitting);
    CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::OtherDay, KeyOf(offer));
}

int64_t OfferTurns::LastOf(std::string_view offer) {
    return CoolingTimeManager::GetStart(CoolingTimeManager::CDType::OtherDay, KeyOf(offer));
}

}
