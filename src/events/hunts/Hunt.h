#pragma once
// What the hunts share: energy spent on the merge board brings tools, and the player searches a board of the event's
// own with them. A hunt's model also derives from this class, and the windows of HuntWindows.h need no more.
//
//   class TreasureHuntModel : public EventModel<StorageTreasureHunt>, public Hunt, ... {
//       TreasureHuntModel() : EventModel({...}), Hunt({.tools = {UserData::Hammer}, .start = ..., .main = ...}) {}
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "tutorial/GuideTypes.h"

namespace Game {

class Hunt {
public:
    struct Face {
        std::vector<int> tools;               // resources; energy brings the first
        std::string_view start, main, packs;  // windows
        std::string_view homeIcon, boardIcon;
        GuideTriggerPosition startLesson;  // points at the start window's button
    };

    virtual ~Hunt() = default;
    const Face& GetFace() const { return face; }
    int CountTools() const;  // all kinds together

    virtual bool CanPlay() const = 0;
    virtual bool HasSearched() const = 0;  // in this run
    // The lesson can come when the player has long found out alone: each event waits its turn to teach.
    bool IsFirstSearchDue() const { return CanPlay() && !HasSearched() && CountTools() > 0; }
    virtual bool HasStarted() const = 0;
    virtual void Start() = 0;  // the player has pressed the start button

    void OpenMainPopup() const;  // the main window, or the start window until they have started
    virtual void OpenPacks(bool isOutOfTools) const;
    // Shows a tool that a tap has brought, in the middle of the screen, and lets it fly to the event's icon.
    void FlyTool() const;

protected:
    explicit Hunt(Face face) : face(std::move(face)) {}

private:
    const Face face;
};

}
