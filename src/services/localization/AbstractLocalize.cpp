#include "services/localization/AbstractLocalize.h"

#include <utility>

#include "platform/core/Log.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void AbstractLocalize::OnShow() {
    if (CurrLocalize != LocalizationManager::Instance().GetCurrentLocale()) Localize();
}

void AbstractLocalize::SetTerm(std::string_view term) {
    Term = term;
    Localize();
}

void AbstractLocalize::SetTermFormats(std::vector<std::string> values) {
    TermFormats = std::move(values);
    if (Term.empty()) return Log::Error("没有初始Term");
    Localize();
}

}
