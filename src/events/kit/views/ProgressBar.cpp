#include "events/kit/views/ProgressBar.h"

#include <cstdint>
#include <utility>

#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void ProgressBar::Show(Progress progress) {
    moving.Kill();
    goal = progress;
    Paint(progress);
}

bool ProgressBar::MoveTo(Progress progress) {
    if (progress == goal) return false;
    if (shown.need < 1) Paint({0, progress.need});  // there is nothing to fill up
    const bool isFillingUp = moving.IsRunning() && goal.need != shown.need;
    goal = progress;
    if (progress.need == shown.need)
        Count(progress);
    else if (!isFillingUp)  // otherwise fast changes would hold it up
        Count({shown.need, shown.need}, {this, [this] {
                                             Paint({0, goal.need});
                                             Count(goal);
                                         }});
    return true;
}

void ProgressBar::Paint(Progress progress) {
    shown = progress;
    float share = shown.need < 1 ? 1 : static_cast<float>(shown.have) / static_cast<float>(shown.need);
    Child<Image>("").SetFillAmount(share);
    Child<Text>("Text").SetText(shown.Text());
}

void ProgressBar::Count(Progress to, Callback<> done) {
    constexpr float seconds = 0.3f;
    moving.Kill();
    auto step = [this, need = to.need](int64_t have) { Paint({static_cast<int>(have), need}); };
    moving = Tween::Int(shown.have, to.have, seconds, {this, step}).SetTarget(this).OnEnd(std::move(done));
}

}
