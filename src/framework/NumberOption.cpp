#include "framework/NumberOption.h"

#include "framework/Feature.h"

namespace Framework {

std::shared_ptr<int> AddNumberOption(Feature& feature, const OptionInfo& info, int number) {
    auto held = std::make_shared<int>(number);
    feature.Option(
        info, [held](int entered) { *held = entered; }, [held] { return *held; });
    return held;
}

}
