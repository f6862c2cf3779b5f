#include "game/progress/LastPlay.h"

#include <algorithm>

#include "framework/Presence.h"
#include "game/progress/ProgressWindows.h"
#include "platform/core/Clock.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceFacts.h"
#include "platform/input/Input.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Game {

LastPlay::LastPlay() : device(Hex(Sha1(DeviceFacts::Get().id + Files::DataFolder())).substr(0, 12)) {}

// Whoever comes back from another device may tap before the server has told of it. That is no play yet, nor is the
// answer to a question.
void LastPlay::OnFrame() {
    constexpr double untilServerAnswers = 10;  // seconds
    if (!Presence::IsThere()) secondsHere = 0;
    secondsHere += Clock::UnscaledFrameTime();
    if (secondsHere < untilServerAnswers || !Input::WentDown() || UIPopupChooseProgressController::IsOpenWindow())
        return;
    auto& common = StorageManager::GetStorage<StorageCommon>();
    const std::string key = Format("{0}-{1}", device, common.playerId.Get());  // Two players may share the device.
    common.playedAt.Set(key, std::max(static_cast<uint64_t>(Clock::DeviceMs()), common.playedAt.Get(key) + 1));
}

}
