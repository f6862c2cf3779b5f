#include "ui/widgets/Countdown.h"

#include <algorithm>

#include "common/time/TimeTexts.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"

namespace Game {

void Countdown::Run(Query<int64_t> millisecondsLeft, Callback<> onEnd) {
    timeLeft = std::move(millisecondsLeft);
    ended = std::move(onEnd);
    shownSeconds = -1;
    hasEnded = false;
    Refresh();
}

void Countdown::Stop() {
    timeLeft = {};
}

void Countdown::OnFrame() {
    if (!timeLeft) return;
    bool hadEnded = std::exchange(hasEnded, Refresh() == 0);
    if (hasEnded && !hadEnded) ended();
}

int64_t Countdown::Refresh() {
    if (!timeLeft) return 0;
    int64_t left = std::max<int64_t>(timeLeft(), 0);
    if (std::exchange(shownSeconds, left / 1000) == left / 1000) return left;
    std::vector<Text*> labels = GetNode().GetInChildren<Text>();
    if (labels.empty())
        Log::Error("{0} has no text for its countdown", GetNode().Path());
    else
        labels.front()->SetText(format ? format(left) : CommonUtils::FormatLongToTimeStr(left));
    return left;
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::Countdown>();
