#include "spare/motion/Counters.h"

#include <functional>

#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"

namespace Game {

namespace {

// Shows each value and then waits for one step, after the last value too.
Routine CountInSteps(double from, double to, float time, std::function<void(double value, bool isLast)> show) {
    constexpr float stepsPerSecond = 30;
    int count = std::max(static_cast<int>(time * stepsPerSecond), 0);
    for (int i = 0; i <= count; ++i) {
        show(i == count ? to : from + (to - from) * i / count, i == count);
        if (count > 0) co_await Seconds(time / float(count));
    }
}

void ShowPlain(Text& text, const std::string& words) {
    if (auto* localized = text.GetNode().Get<LocalizeText>())
        localized->SetText(words);  // forgets its key
    else
        text.SetText(words);
}

}

Routine CommonUtils::DoProgressJump(Ref<Slider> slider, float from, float to, float time, Callback<> callBack) {
    return CountInSteps(from, to, time, [slider, callBack](double value, bool isLast) {
        if (slider) slider->SetValue(static_cast<float>(value));
        if (isLast) callBack();
    });
}

Routine CommonUtils::DoNumberJump(Ref<Text> text, int from, int to, float time, NumberJump how) {
    Routine counting = CountInSteps(from, to, time, [&text, &how](double value, bool) {
        if (text) ShowPlain(*text, how.prefix + Utils::FormatNumber(static_cast<int>(value)) + how.suffix);
    });
    co_await counting;
    how.action();
}

Tween CommonUtils::DoTextAnim(Text& text, int64_t oldValue, int64_t newValue, float duration, Callback<> onUpdate,
                              Callback<> onComplete) {
    auto step = [&text, onUpdate](int64_t value) {
        ShowPlain(text, Utils::FormatNumber(value));
        onUpdate();
    };
    return Tween::Int(oldValue, newValue, duration, {&text, step}).SetTarget(&text).OnEnd(std::move(onComplete));
}

}
