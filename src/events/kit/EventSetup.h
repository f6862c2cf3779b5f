#pragma once
// Joins an event to the game: the schedule, its icons, windows and pop-ups, and the test of an event's life.
//
//   void AddCandy(Feature& feature) {
//       EventSetup event(feature, CandyModel::Instance(), {.join = JoinCandy, .earn = WinThreeCandies});
//       event.Entry({.key = "Dc_HomeCandy", .view = "Prefabs/Activity/Candy/DynamicHome_Candy", .open = OpenCandy});
//       event.Window<UIPopupCandyMainController>(UINameConst::UIPopupCandyMain);
//       event.PopUp("CandyModel.CanShowUI", [] { return CandyModel::Instance().CanShowUI(); });
//   }
#include <concepts>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "events/kit/EventTrial.h"
#include "events/kit/views/EventIcon.h"
#include "events/kit/views/EventWindow.h"
#include "framework/Feature.h"

namespace Game {

struct AutoPopUp;

class EventSetup {
public:
    EventSetup(Feature& feature, TimedEvent& model, EventTrial trial);

    template <std::derived_from<EventIcon> Icon = EventIcon>
    void Entry(EventEntry entry) {
        AddEntry(TypeOf<Icon>(), std::move(entry));
    }

    // The same for an icon that has a view for each skin of the event; see EventSkins.h. Its `view` is the path without
    // a skin.
    template <std::derived_from<EventIcon> Icon = EventIcon>
    void SkinnedEntry(EventEntry entry) {
        AddLook(entry.key, std::exchange(entry.view, {}));
        AddEntry(TypeOf<Icon>(), std::move(entry));
    }

    // Registers a window of the event, on the normal layer unless the window catalogue says otherwise. Its sample opens
    // in a trial run that the player has joined.
    template <class T>
    void Window(std::string_view path, typename T::Args sample = {}) {
        Window<T>(path, [sample] { return sample; });
    }
    template <class T, std::invocable<> MakeSample>
    void Window(std::string_view path, MakeSample makeSample) {
        AddWindow(path);
        feature.Window<T>(path, [event = &model, makeSample] {
            EventTrials::StartAndJoin(*event);
            return makeSample();
        });
    }

    // Registers a window that has a view for each skin of the event; see EventSkins.h. The path is the one without a
    // skin.
    template <class T>
    void SkinnedWindow(std::string_view path, typename T::Args sample = {}) {
        SkinnedWindow<T>(path, [sample] { return sample; });
    }
    template <class T, std::invocable<> MakeSample>
    void SkinnedWindow(std::string_view path, MakeSample makeSample) {
        AddSkinned(path, Unowned([setup = *this, makeSample](std::string_view skinned) mutable {
                       setup.template Window<T>(skinned, makeSample);
                   }));
    }

    // Gives the pop-up queue its entry of that name; see EventPopUps.h for the tests. A name that begins with the
    // event's key, "rain_barrel.start", comes after all others when the player is home. Others stand in PopUpOrder.cpp.
    void PopUp(std::string_view name, Query<bool> tryOpen);
    void PopUp(AutoPopUp popUp);
    // The same for a window that tells how a run has ended. It comes before those that tell of something new. It also
    // opens when that happens, once the screen is free and the player has seen what the end has paid. Several come one
    // after the other, in this order. After some days it is no news any more.
    void EndPopUp(std::string_view name, Query<bool> tryOpen = {});  // without it, only what the end has paid is shown
    // The same for a ranking, which asks the server for the final places and pays by itself.
    void RanksPopUp(std::string_view name, Query<bool> tryOpen);
    // Adds a debug option that lets these tutorial steps play again.
    void ResetGuideOption(OptionInfo info, std::vector<int> steps);

private:
    void AddEntry(const ComponentType& type, EventEntry entry);
    void AddLook(std::string_view key, std::string view);
    void AddWindow(std::string_view path);
    void AddSkinned(std::string_view path, Callback<std::string_view> add);

    Feature& feature;
    TimedEvent& model;
};

}
