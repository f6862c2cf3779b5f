#include "tutorial/Lessons.h"

#include <algorithm>
#include <map>
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "platform/core/Format.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "tutorial/GuideSubSystem.h"

namespace Game::Lessons {

namespace {

using Config::TableGuide;

// Empty for a step that belongs to no lesson. When all of a lesson has been learned, its name stands among the saved
// steps.
std::string NameOf(const TableGuide& row) {
    return row.lesson == 0 ? std::string() : Format("lesson {0}/{1}", int(row.lesson), int(row.guideType));
}

StorageDictionary<std::string, std::string>& LearnedSteps() {
    return SavedHome().guide->guideFinished;
}

}

std::vector<const TableGuide*> SkippedWith(const TableGuide& row) {
    std::vector<const TableGuide*> steps;
    const std::string lesson = NameOf(row);
    bool isLater = false;
    for (const TableGuide& step : Config::GlobalConfigManager::GetGuides()) {
        const bool isListed = std::ranges::count(row.skipGuides, int(step.id)) > 0;
        if (isListed || (isLater && !lesson.empty() && NameOf(step) == lesson)) steps.push_back(&step);
        isLater |= &step == &row;
    }
    return steps;
}

void KeepLearned() {
    std::map<std::string, std::vector<std::string>> lessons;
    for (const TableGuide& row : Config::GlobalConfigManager::GetGuides())
        if (row.lesson != 0) lessons[NameOf(row)].push_back(std::to_string(row.id));
    auto isSaved = [](const std::string& key) { return LearnedSteps().ContainsKey(key); };
    auto save = [](const std::string& key) { LearnedSteps().TryAdd(key, key); };
    for (const auto& [lesson, steps] : lessons) {
        if (!isSaved(lesson) && !std::ranges::all_of(steps, isSaved)) continue;
        save(lesson);
        std::ranges::for_each(steps, save);
    }
}

void Forget(int step) {
    GuideSubSystem::Instance().CacheGuideFinished().erase(step);
    LearnedSteps().Remove(std::to_string(step));
    if (const TableGuide* row = Config::GlobalConfigManager::GetGuides().Find(step))
        LearnedSteps().Remove(NameOf(*row));
}

}
