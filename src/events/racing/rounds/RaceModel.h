#pragma once
// What the races against robots have in common. The step that decides a race also pays a win, so the record's isDone
// and isAward become true together; a loss stays without isAward until it has been told. From then on the result is
// news: the main window takes it, and the next race waits for that. If the player leaves before, the kit tells what
// they have won.
#include <optional>
#include <utility>

#include "events/kit/model/EndNews.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/robots/RobotRace.h"
#include "events/racing/rounds/RaceResult.h"

namespace Game {

template <class Record, class RacerRecord = Sdk::StorageCommonRacingPlayer>
class RaceModel : public EventModel<Record> {
public:
    using Rules = RobotRaceOf<RacerRecord>;

    Rules Race() const { return RaceOf(this->Storage()); }
    void CheckRobotScoreUpdate() {
        if (this->IsRunning()) Follow(Race().CheckRobotScoreUpdate());
    }

    bool IsJoinRacing() const { return HasJoined() && !this->Storage().isDone; }  // a race is under way
    bool CanJoin() const { return !HasJoined() || IsTold(); }  // before the first race, and between two
    bool HasResultWaiting() const { return news->has_value(); }
    bool HasWinWaiting() const { return HasResultWaiting() && (*news)->isWon; }
    bool IsTold() const { return this->Storage().isAward && !HasResultWaiting(); }
    // For the main window. Returns nothing the second time. The prize of a win is all that has not been shown yet.
    std::optional<RaceResult> TakeResult() {
        std::optional<RaceResult> result = std::exchange(*news, std::nullopt);
        if (!result) return result;
        if (!result->isWon) return Award(this->Storage());
        result->prize = EndNews::TakePrizes(this->Info().key);
        return result;
    }
    // Opens the main window on a result that waits. The pop-up queue asks for it, and so does the icon at home.
    bool TimeCheckRacingEnding() { return HasResultWaiting() && MayTellRace(HasWinWaiting()) && OpenResult(); }

protected:
    using EventModel<Record>::EventModel;

    bool HasJoined() const {
        const Record& record = this->Storage();
        if constexpr (requires { record.curRacingId; })
            return record.curRacingId > 0;
        else
            return record.curRacingIndex > 0;
    }
    virtual Rules RaceOf(Record& record) const = 0;
    virtual bool HasWon(Record& record) const { return RaceOf(record).HasWon(); }
    // Marks a decided race as settled. Returns its result, with the prize that is owed.
    virtual RaceResult Award(Record& record) = 0;
    virtual void Announce(const typename Rules::Change& change) = 0;
    virtual bool OpenResult() = 0;

    void Follow(const typename Rules::Change& change) {
        if (change.hasEnded) Decide();
        Announce(change);
    }

    // The result of another run is no news any more. A loss that has not been told is some again, and so is a win that
    // an earlier version has not paid.
    void OnScheduled() override {
        const Record& record = this->Storage();
        if (!record.isDone || record.isAward != HasWinWaiting()) news->reset();
        if (this->IsRunning()) Decide();
        if (!robotTicks.IsRunning())
            robotTicks = Every(this, "CheckRobotScoreUpdate", Rules::TickSeconds, Rules::TickSeconds,
                               [this] { CheckRobotScoreUpdate(); });
    }
    ResList Settle(Record& record) override {
        return !record.isAward && HasWon(record) ? Award(record).prize : ResList{};
    }
    void OnProlonged(Record& record, int64_t lastEnd) override { RaceOf(record).GoOnAfter(lastEnd); }
    void CleanUp(Record& record) override { RaceOf(record).DropTimelines(); }

private:
    bool TellsByItself() const override { return HasWinWaiting(); }

    void Decide() {
        Record& record = this->Storage();
        if (!record.isDone || record.isAward) return;
        *news = RaceResult{};
        if (!HasWon(record)) return;
        *news = Award(record);
        PayRace(*this, **news);
    }

    OfPlayer<std::optional<RaceResult>> news;
    TimerHandle robotTicks;
};

}
