#pragma once
// Takes an event through everything that can happen to it, using only its EventTrial. The rows of the schedule are
// handed to the game directly, so no server is involved. EveryProduct does the same for what an event sells. An event
// without a schedule skips what only a schedule can do.
#include <set>
#include <string>
#include <vector>

#include "GameTest.h"
#include "debug/player/Belongings.h"
#include "events/kit/EventTrial.h"
#include "platform/data/JsonValue.h"

class EventLife : public GameTest {
protected:
    void Begin();  // starts the game and goes to the board
    void Live(const std::string& key);
    // Opens by hand whatever the event's icons open, before the event is joined and after, and closes it. Then each of
    // the event's pop-ups gets its turn, and none may open anything without news.
    void LeaveClosed(const std::string& key, const std::string& run);

    // Live operations may form a new group of players before the event's text knows it.
    void JoinInANewGroup(const std::string& key);

    // A test with events of its own registers them here, and takes the game's own out of their way afterwards.
    virtual void BeforeStart() {}
    virtual void AfterStart() {}

    static std::vector<std::string> RegisteredKeys();  // of all events, or the one that EVENT names
    static void AnswerWithoutEvents();
    void Dismiss();  // closes what has opened, as a player would, until the screen is quiet
    void Start();
    void Board();
    // Starts the game, which gets that answer while it loads.
    void StartWith(const Protocol::SGetResActivities& schedule);
    static Game::Amounts CountEverything();
    static std::vector<std::string> ShownIcons();  // of events, each with its number of news

private:
    void WaitForTheStart();
    void SeeThePreview();
    void JoinAndGetKilled();
    void MisreadTheClock();
    void LetAnotherPlayerIn();
    void EndWhilePlaying();
    void ReplaceByRunWithBrokenSheet();
    void EndWhileTheGameIsClosed();
    void EndByHand();
    void LoseABundle();
    void HearOtherSheets();
    void HearOtherSheetsBehindItsWindow();
    void LetAnotherPlayerHearAnotherText();
    void GetOtherPrizesWhileSomeWait();
    void EndByTheClockAlone();
    void ComeBack();
    void ComeBackPaid();
    void PassTheEndOffline();
    void ComeBackBesideAnOlderRun();
    void Prolong(const std::string& run, const Platform::JsonValue& before);

    Game::TimedEvent& Model() const { return *Game::EventTrials::Find(key).model; }
    void Restart();
    void NoteScreens();
    void SignIn(const std::string& player, const Game::TrialRun& run);
    std::string SignInAnother(const Game::TrialRun& run);  // returns the save of the player who was there
    void Schedule(Game::TrialRun run);
    void BeginRun(Game::TrialRun run);  // joins it, and counts anew what the event pays
    void Join();
    static void FillEnergy();
    void StayAway(int64_t seconds);
    bool Earn();  // returns whether there was a reward
    void OpenIcons();
    void OpenWindowOfIcon();  // leaves it open
    void ExpectNothingShown();
    void ExpectEverythingPaidOnce();
    void ExpectPaid();                       // at this moment
    Platform::JsonValue WhatIsKept() const;  // of the run: its record, the boards and the orders
    void ExpectKept(const Platform::JsonValue& before);

    std::string key;
    bool pays = false;
    Game::Amounts owned, due;             // before the event, and what it has promised since
    bool hasDismissed = false;            // a window, since this was last reset
    std::set<std::string> screenWindows;  // those that are open when nothing has popped up
};
