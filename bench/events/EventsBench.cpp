// What events cost the real game. A closed one may cost a flag test. With all of them open, a frame of the merge screen
// may take 0.5 ms without pixels, and any of their windows has 16 ms to open.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <string>
#include <vector>

#include "Allocations.h"
#include "GameOnBoard.h"
#include "events/kit/EventTrial.h"
#include "events/kit/views/PrizeList.h"
#include "events/melon/cellar/MelonCellarModel.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"
#include "platform/views/Views.h"
#include "platform/widgets/ScrollView.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIRoot.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

enum class EventState { Unscheduled, Coming, Open };

double ThreadMilliseconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// The merge screen of a player who may enter every event, and has joined those that are open.
class BoardWithEvents : public GameOnBoard {
public:
    explicit BoardWithEvents(EventState state) {
        for (const char* line : {"option level 30", "option item 100204", "option item 100304", "run 3"}) Do(line);
        for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
            if (state == EventState::Coming) EventTrials::Schedule(*event.model, {.start = 3600});
            if (state == EventState::Open) EventTrials::StartAndJoin(*event.model);
        }
        for (int second = 0; second < 15; ++second) {
            Do("run 1");
            CloseEventWindows();
        }
    }

    static bool IsOfEvent(const std::string& window) { return window.starts_with("Activity/"); }
    static void CloseEventWindows() {
        for (UIWindow* window : UIManager::Instance().ShownWindows())
            if (IsOfEvent(window->WindowName())) window->CloseNow();
    }
};

// Every rule of an event begins with this test. One iteration asks one event.
void EventsClosedTest(benchmark::State& state, EventState events) {
    BoardWithEvents game(events);
    const auto& all = Registry<RegisteredEvent>::All();
    const int64_t allocated = AllocationCount();
    while (state.KeepRunningBatch(std::ssize(all)))
        for (const RegisteredEvent& event : all) benchmark::DoNotOptimize(event.model->IsRunning());
    const int64_t allocations = AllocationCount() - allocated;
    state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK_CAPTURE(EventsClosedTest, Unscheduled, EventState::Unscheduled)->Iterations(5'000'000);
BENCHMARK_CAPTURE(EventsClosedTest, Coming, EventState::Coming)->Iterations(5'000'000);

void EventsMergeFrame(benchmark::State& state, EventState events) {
    BoardWithEvents game(events);
    std::vector<double> frames;
    for (auto _ : state) {
        const double start = ThreadMilliseconds();
        App::Frame(1.0 / 60);
        frames.push_back(ThreadMilliseconds() - start);
    }
    std::ranges::sort(frames);
    state.counters["99th_percentile_ms"] = frames[frames.size() * 99 / 100];
    state.counters["running"] = static_cast<double>(std::ranges::count_if(
        Registry<RegisteredEvent>::All(), [](const RegisteredEvent& event) { return event.model->IsRunning(); }));
    state.SetLabel("in front: " + UIManager::Instance().ShownWindows().back()->WindowName());
}
BENCHMARK_CAPTURE(EventsMergeFrame, AllClosed, EventState::Coming)->Iterations(6000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(EventsMergeFrame, AllOpen, EventState::Open)->Iterations(6000)->Unit(benchmark::kMicrosecond);

// A cellar of 264 cells, opened over the merge screen, may at most double the frame: only the rows in sight have views.
void EventsCellarFrame(benchmark::State& state, bool isOpen) {
    BoardWithEvents game(EventState::Coming);
    SummerWatermelonSixModel& cellar = SummerWatermelonSixModel::Instance();
    EventTrials::StartAndJoin(cellar);
    if (isOpen) cellar.OpenMainPopup();
    game.Do("run 2");
    for (auto _ : state) App::Frame(1.0 / 60);
    state.SetLabel("in front: " + UIManager::Instance().ShownWindows().back()->WindowName());
}
BENCHMARK_CAPTURE(EventsCellarFrame, MergeScreen, false)->Iterations(6000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(EventsCellarFrame, CellarOverIt, true)->Iterations(6000)->Unit(benchmark::kMicrosecond);

// Opens each window for the first time in the game's run, up to the end of its first frame. The label lists the
// slowest.
void EventsWindowOpening(benchmark::State& state) {
    BoardWithEvents game(EventState::Open);
    std::vector<std::pair<double, std::string>> openings;
    for (auto _ : state)
        for (const std::string& path : UIManager::Instance().RegisteredPaths()) {
            if (!BoardWithEvents::IsOfEvent(path)) continue;
            const double start = ThreadMilliseconds();
            const bool hasOpened = UIManager::Instance().OpenSample(path) != nullptr;
            App::Frame(1.0 / 60);
            openings.emplace_back(ThreadMilliseconds() - start, path);
            if (!hasOpened) return state.SkipWithError((path + " does not open").c_str());
            state.PauseTiming();
            BoardWithEvents::CloseEventWindows();
            game.Do("run 0.2");
            state.ResumeTiming();
        }
    std::ranges::sort(openings, std::greater());
    state.counters["windows"] = static_cast<double>(openings.size());
    state.counters["median_ms"] = openings[openings.size() / 2].first;
    state.counters["slowest_ms"] = openings.front().first;
    std::string slowest;
    for (size_t i = 0; i < std::min<size_t>(openings.size(), 5); ++i)
        slowest += Format("{0} {1:F1}; ", openings[i].second, openings[i].first);
    state.SetLabel(slowest);
}
BENCHMARK(EventsWindowOpening)->Iterations(1)->Unit(benchmark::kMillisecond);

// One frame while a finger scrolls a track of thirty prizes, fast enough to show a new row in every third frame. A
// phone has some four times this time left for it.
void EventsPrizeListScroll(benchmark::State& state) {
    GameOnBoard game;
    constexpr int prizes = 30;
    constexpr float step = 50;
    RewardTrack track;
    for (int i = 1; i <= prizes; ++i)
        track.Add({i, 10 * i, {{UserData::Coin, i}, {UserData::Energy, i}, {UserData::Diamond, i}}});
    Node* view = Views::Create("Samples/EventTrack", &UIRoot::Instance().GetNode());
    PrizeList& list = view->Child<PrizeList>("Root/Prizes");
    list.Show(track, 150);
    game.Do("run 1");

    ScrollView& scroll = *list.GetNode().Get<ScrollView>();
    const float room = scroll.Content()->Size().y - scroll.Viewport()->Size().y;
    std::vector<double> frames;
    for (float at = 0; auto _ : state) {
        const double start = ThreadMilliseconds();
        at = at + step < room ? at + step : 0;
        scroll.SetContentPosition({0, at});
        App::Frame(1.0 / 60);
        frames.push_back(ThreadMilliseconds() - start);
    }
    std::ranges::sort(frames);
    state.counters["99th_percentile_ms"] = frames[frames.size() * 99 / 100];
}
BENCHMARK(EventsPrizeListScroll)->Iterations(3000)->Unit(benchmark::kMicrosecond);

}

}
