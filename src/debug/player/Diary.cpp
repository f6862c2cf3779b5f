#include "debug/player/Diary.h"

#include <sstream>

#include "debug/script/ScriptWorld.h"
#include "platform/core/Clock.h"
#include "platform/data/Files.h"

namespace Game {

namespace {

std::string Path() {
    return Files::Join(Files::DataFolder(), "diary.txt");
}

}

void Diary::InitImmediately() {
    std::istringstream file(Files::Read(Path()).value_or(""));
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        auto& [when, amounts] = lastRun.emplace_back();
        words >> when;
        for (int id, count; words >> id >> count;) amounts[id] = count;
    }
    Files::Delete(Path());
    atStart = CountBelongings();
}

double Diary::CompareWithLastRun() const {
    if (lastRun.empty()) return 0;
    // A new level is saved at once, and the end may have come before the next note.
    constexpr int mostLevelsInFrame = 2;
    Booking nothing{.perhaps = OfItself(mostLevelsInFrame)};
    for (auto note = lastRun.rbegin(); note != lastRun.rend(); ++note)
        if (nothing.Explains(Sum(atStart, note->second, -1)))
            return static_cast<double>(lastRun.back().first - note->first) / 1000;
    throw ScriptFailure("since the last run this has changed: " + ToText(Sum(atStart, lastRun.back().second, -1)));
}

void Diary::OnFrame() {
    Amounts now = CountBelongings();
    if (now == noted) return;
    noted = now;
    std::string line = std::to_string(Clock::DeviceMs());
    for (const auto& [id, count] : noted) line += Format(" {0} {1}", id, count);
    Files::Append(Path(), line + "\n");
}

}
