#include "game/progress/LastPlay.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "framework/Presence.h"
#include "game/progress/ProgressWindows.h"
#include "platform/core/Clock.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceFacts.h"
#include "platform/input/Input.h"
#include "sdk/storage/records/Common.h"

namespace Game {

LastPlay::LastPlay() : device(Hex(Sha1(DeviceFacts::Get().id + Files::DataFolder())).substr(0, 12)) {
    EventEnum::AddRes.Listen({this, [this] { secondsHere = untilServerAnswers; }});
}

void LastPlay::OnFrame() {
    if (!Presence::IsThere()) return;
    auto& common = SavedCommon();
    if (secondsHere == 0) atArrival = common.playedAt.Copy();
    secondsHere += Clock::UnscaledFrameTime();
    if (!Input::WentDown() || UIPopupChooseProgressController::IsOpenWindow()) return;
    const std::string key = Format("{0}-{1}", device, common.playerId.Get());  // Two players may share the device.
    common.playedAt.Set(key, std::max(static_cast<uint64_t>(Clock::DeviceMs()), common.playedAt.Get(key) + 1));
}

OrderedMap<std::string, uint64_t> LastPlay::Times() const {
    const bool hasOnlyCome = secondsHere > 0 && secondsHere < untilServerAnswers;
    return hasOnlyCome ? atArrival : SavedCommon().playedAt.Copy();
}

}
