#pragma once
// An event's entry icon, at home or on the board. It shows while its event runs, counts the time down and keeps its red
// dot up to date. Its view is an <EventHomeEntry> or an <EventBoardEntry>. Most icons need no class:
//
//   event.Entry({.key = "Dc_HomeCandy", .view = "Prefabs/Activity/Candy/DynamicHome_Candy", .open = OpenCandyMachine,
//                .redDot = [] { return CandyModel::Instance().CanDraw(); }});
//
// On the board, an icon may have a bar with the next prize, and the player's place:
//
//   event.Entry({.key = "Dc_GameCatSwimming", .view = "Prefabs/Activity/CatSwimming/DynamicGame_CatSwimming",
//                .open = OpenMain, .tokens = {UserData::CatSwimming}, .progress = {cat, &CatModel::ToNextLevel},
//                .prize = {cat, &CatModel::NextPrize}, .rank = {board, &CatBoard::MyRank}});
//
// One that shows more derives from EventIcon and is registered with Entry<ItsClass>.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/model/TimedEvent.h"
#include "events/kit/views/ProgressBar.h"
#include "liveops/entries/EntryPlaces.h"
#include "liveops/slots/Aux_ItemBase.h"
#include "tutorial/GuideTypes.h"

namespace Platform {
class Text;
}

namespace Game {

class RedDot;

struct EventEntry {
    std::string_view key;                  // "Dc_HomeCandy" at home, "Dc_GameCandy" above the board
    std::optional<EntryPlace> place = {};  // if that is not the left bar or the order strip
    std::string view;
    Callback<> open;
    Query<bool> isShown = {};          // narrows IsAvailable
    Query<int> redDot = {};            // how many things wait; a bool will do
    int countsFrom = 1;                // fewer things are a dot without a number
    Query<std::string> timeText = {};  // replaces the time left in the phase
    std::vector<int> tokens = {};      // the resources that fly to this icon while it shows
    Query<Progress> progress = {};     // fills the bar; it waits for tokens that are on their way
    Query<int> prize = {};             // the resource or item at the bar's end, or 0
    Query<int> rank = {};              // from 1, or 0 without one
    Query<int> total = {};             // the score so far, for as long as there is no rank
    // The tutorial step that shows the way in. Whoever has found it, by this icon or another, needs no word about it.
    std::optional<GuideTriggerPosition> introduction = {};
};

class EventIcon : public Aux_ItemBase {
public:
    static bool IsDue(const TimedEvent& event, const EventEntry& entry);
    void Bind(TimedEvent& owner, EventEntry description);

    // Returns the key of the event's icon on the board while that is shown, else the key of its icon at home.
    static std::string_view KeyInSight(std::string_view onBoard, std::string_view atHome);
    // Flies up to eight copies of the icon's token from a place in the world to the icon of that key. The score has
    // been added before. `landed` runs when the last one arrives, or at once if the icon is not on the screen.
    static void FlyTokens(std::string_view key, int count, Vec3 from, Callback<> landed = {});
    // The same for a display that counts along: `landed` runs for each copy, with its share of the count.
    static void FlyShares(std::string_view key, int count, Vec3 from, Callback<int> landed);
    // Each of up to eight copies stands for an equal share of the count, so 10 points make 5 copies.
    static int ShareOfCopy(int count);

    void UpdateUI() final;
    void OnButtonClick() final;

protected:
    virtual void OnBound() {}    // runs once, before the first refresh; listen to the event bus here
    virtual void OnRefresh() {}  // runs every second while the icon is shown
    virtual void OnTick() {}     // runs every second, also while the icon is hidden

    // For a score without a bar. Whenever it changes, the time left gives way to it.
    void SetScore(std::string_view textPath, std::string_view score);

    template <class Model = TimedEvent>
    Model& Owner() const {
        return dynamic_cast<Model&>(*event.Get());
    }

private:
    Node* FindPart(std::string_view atHome, std::string_view onBoard) const;
    void Nod();  // its event is over
    void ShowScore();
    void MoveBar();
    void GiveWay();  // the time left takes turns with the score, and leaves the place to a gain
    void OnTokenLanded();

    Ref<TimedEvent> event;
    EventEntry entry;
    Ref<Text> timeLabel;
    Ref<RedDot> dot;
    Ref<ProgressBar> bar;
    int flying = 0;  // tokens
    bool hasNodded = false;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::EventIcon>();
