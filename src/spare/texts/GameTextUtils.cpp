#include "spare/texts/GameTextUtils.h"

#include <iterator>

#include "platform/core/Random.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

std::string GameTextUtils::GetRandomTip() const {
    auto texts = localTipsDict.find(LocalizationManager::Instance().GetCurrentLocale());
    if (texts == localTipsDict.end()) return {};
    auto index = static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(std::size(tips))));
    return index < texts->second.size() ? texts->second[index] : std::string();
}

}
