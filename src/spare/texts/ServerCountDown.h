#pragma once
#include <cstdint>
#include <string>

#include "common/time/TimeTexts.h"
#include "platform/core/Number.h"
#include "sdk/api/APIManager.h"

namespace Game::CommonUtils {

// Returns the time left on the server's clock as a text, or `finishStr` when it is over.
inline std::string CountDown(int64_t endSeconds, bool& isCountEnd, const std::string& finishStr) {
    int64_t left = endSeconds - static_cast<int64_t>(Sdk::APIManager::Instance().GetServerTime() / 1000);
    isCountEnd = left < 1;
    return isCountEnd ? finishStr : DisplayTimeStr(Platform::ToWhole(static_cast<double>(left)));
}

}
