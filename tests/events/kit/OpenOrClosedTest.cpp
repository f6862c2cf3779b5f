// Whatever becomes of an event while the game is closed must end as if the game had been open. All events run side by
// side here, each with something earned, and one change comes to all of them. Only if that makes a difference are they
// tried one by one, so that the failure names those at fault. To try a single one: EVENT=postcard_day ./test kit
#include <algorithm>
#include <string>
#include <vector>

#include "events/kit/EventFace.h"
#include "events/kit/EventLife.h"
#include "events/kit/SheetTexts.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Random.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/StorageManager.h"

using namespace Game;

namespace {

using Answer = Protocol::SGetResActivities;
using Keys = std::vector<std::string>;

enum class Text { Same, Other, Shorter };

struct Change {
    const char* name;
    void (*apply)(Protocol::ResActivity& row);
    Text text = Text::Same;
    bool isListed = true;  // the server still speaks of the run
    int64_t away = 60;     // seconds until the player looks again
    bool isLate = false;   // the answer comes when the player is on the board already
};

constexpr int64_t Hour = 3600, RunHours = 4;
constexpr uint64_t Luck = 1;
void KeepRow(Protocol::ResActivity&) {}
void MoveEnd(Protocol::ResActivity& row) {
    row.set_end_time(row.end_time() + 1000);
}  // a text comes with new times

const Change changes[] = {
    {"nothing", KeepRow},
    {"another text", MoveEnd, Text::Other},
    {"a shorter text", MoveEnd, Text::Shorter},
    {"prolonged", [](auto& row) { row.set_end_time(row.end_time() + 80 * Hour * 1000); }, {}, true, 5 * Hour},
    {"ended", KeepRow, {}, true, 5 * Hour},
    {"ended and forgotten", KeepRow, {}, false, 5 * Hour},
    {"ended by hand", [](auto& row) { row.set_manual_end(true); }},
    {"replaced", [](auto& row) { row.set_activity_id(row.activity_id() + "-next"); }},
    {"dropped from the schedule", KeepRow, {}, false},
    {"another text that comes late", MoveEnd, Text::Other, true, 60, true},
    {"prolonged and told late",
     [](auto& row) { row.set_end_time(row.end_time() + 20 * Hour * 1000); },
     {},
     true,
     5 * Hour,
     true},
    {"ended and told late", KeepRow, {}, true, 5 * Hour, true},
};

struct Look {
    Amounts owned;
    std::vector<std::string> sights;  // icons, and the next reward of each event that goes on
};

class OpenOrClosedTest : public EventLife, public testing::WithParamInterface<Change> {
protected:
    // Starts new runs, joins them and earns something in each.
    Answer BeginRuns(const Keys& keys) {
        const std::string run = "run" + std::to_string(++runs);
        Answer answer;
        for (const std::string& key : keys) {
            TimedEvent& event = *EventTrials::Find(key).model;
            EventTrials::RaiseLevelFor(event);
            if (!event.HasSchedule()) continue;
            const std::string text = SheetTexts::ToText(SheetTexts::LoadBuiltIn(event));
            EventTrials::AddRow(answer, event, {.id = run, .end = RunHours * Hour, .config = text});
        }
        ActivityManager::Instance().ParseActivityServerData(answer);
        for (const std::string& key : keys) EventTrials::StartAndJoin(*EventTrials::Find(key).model);
        Dismiss();
        for (const std::string& key : keys) EventTrials::Find(key).trial.earn();
        Dismiss();
        return answer;
    }

    static Answer Changed(const Answer& before, const Change& change) {
        Answer answer;
        if (!change.isListed) return answer;
        answer = before;
        for (Protocol::ResActivity& row : *answer.mutable_activities()) change.apply(row);
        return answer;
    }

    static void SetTexts(Answer& answer, Text text) {
        for (Protocol::ResActivity& row : *answer.mutable_activities()) {
            auto& event = dynamic_cast<TimedEvent&>(*ActivityManager::Instance().Find(row.activity_type()));
            const JsonValue builtIn = SheetTexts::LoadBuiltIn(event);
            if (text == Text::Other) row.set_config(SheetTexts::ToText(SheetTexts::MultiplyPrizes(builtIn, 2)));
            if (text == Text::Shorter) row.set_config(SheetTexts::ToText(SheetTexts::DropLastRows(builtIn)));
            event.Info().loadSheets({});
        }
    }

    // The items of some prizes are drawn to suit the orders of now, so only their number counts.
    static std::string SumUp(const ResList& rewards) {
        constexpr int anyItem = 0;
        Amounts sum;
        for (const auto& [id, count] : CountRewards(rewards)) sum[UserData::IsResource(id) ? id : anyItem] += count;
        return ToText(sum);
    }

    // The player comes from home to the board, takes what waits, and plays on. So it does not matter which pop-ups had
    // their turn at home.
    Look LookAround(const Keys& keys, int64_t at) {
        Dismiss();
        Board();
        Run(static_cast<double>(at - Clock::DeviceMs()) / 1000);
        std::vector<const RegisteredEvent*> running;
        for (const std::string& key : keys)
            if (const RegisteredEvent& event = EventTrials::Find(key); event.model->IsRunning())
                running.push_back(&event);
        for (const RegisteredEvent* event : running) {
            event->trial.join();
            event->trial.claim();
        }
        Dismiss();
        Look look{.owned = CountEverything()};
        for (const std::string& icon : ShownIcons()) {
            const EventFace* face = Registry<EventFace>::Find(&EventFace::name, icon.substr(0, icon.find(' ')));
            if (face && std::ranges::count(keys, face->event) > 0) look.sights.push_back(icon);
        }
        Random::Shared().Seed(Luck);
        for (const RegisteredEvent* event : running)
            if (const ResList reward = event->trial.earn(); !reward.empty())
                look.sights.push_back(Format("the next reward of {0}: {1}", event->model->Info().key, SumUp(reward)));
        return look;
    }

    // Returns what is different for whoever was away.
    std::string Compare(const Keys& keys, const Change& change) {
        constexpr int64_t patience = 120'000;
        constexpr double lateness = 20;
        const Answer before = BeginRuns(keys);
        Answer after = Changed(before, change);
        if (change.text != Text::Same) SetTexts(after, change.text);
        Play("option energy 0", "run 1");
        StorageManager::Instance().SaveAndWait();
        KillGame();
        const int64_t closedAt = Clock::DeviceMs(), openedAt = closedAt + change.away * 1000;

        Random::Shared().Seed(Luck);
        // Whoever has no answer yet takes what waits as the last text says.
        const bool hasOldText = change.isLate && change.text != Text::Same;
        if (!hasOldText) ActivityManager::Instance().ParseActivityServerData(after);
        Play(Format("clock +{0}", change.away));
        if (hasOldText) {
            Dismiss();
            Play("back", "until state BackHome 20");
            Board();
        }
        ActivityManager::Instance().ParseActivityServerData(after);  // the game asks every three minutes
        Dismiss();
        Play("back", "until state BackHome 20");
        const Look open = LookAround(keys, openedAt + patience);

        ReturnToKill();
        Clock::Shift(openedAt - Clock::DeviceMs());
        Random::Shared().Seed(Luck);
        if (change.isLate) {
            Begin();
            Run(lateness);
            ActivityManager::Instance().ParseActivityServerData(after);
        } else {
            StartWith(after);
        }
        const Look closed = LookAround(keys, openedAt + patience);

        std::string difference;
        const Amounts more = Sum(closed.owned, open.owned, -1);
        if (!more.empty()) difference += Format("  owns {0}\n", ToText(more));
        auto listMissing = [&](const char* verb, const Look& from, const Look& in) {
            for (const std::string& sight : from.sights)
                if (std::ranges::count(in.sights, sight) == 0) difference += Format("  {0} {1}\n", verb, sight);
        };
        listMissing("lacks", open, closed);
        listMissing("has", closed, open);
        return difference;
    }

private:
    int runs = 0;
};

TEST_P(OpenOrClosedTest, ThePlayerHasTheSame) {
    Begin();
    const Keys keys = RegisteredKeys();
    const std::string all = Compare(keys, GetParam());
    if (all.empty()) return;
    ADD_FAILURE() << "Whoever was away\n" << all;
    if (keys.size() > 1)
        for (const std::string& key : keys) {
            StorageManager::Instance().ClearAll();
            QuitGame();
            Start();
            Board();
            if (const std::string one = Compare({key}, GetParam()); !one.empty()) ADD_FAILURE() << key << "\n" << one;
        }
}

INSTANTIATE_TEST_SUITE_P(, OpenOrClosedTest, testing::ValuesIn(changes), [](const auto& info) {
    std::string name = info.param.name;
    std::ranges::replace(name, ' ', '_');
    return name;
});

}
