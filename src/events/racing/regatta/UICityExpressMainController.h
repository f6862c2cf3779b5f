#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/racing/regatta/CityExpressBoat.h"
#include "platform/time/Routine.h"

namespace Config {
struct TableGuide;
}

namespace Game {

// The course round ten buoys to the piers. The boats move on when their scores have, also those of the time since the
// player last looked. When the player has arrived, the window leads on to the prize.
class UICityExpressMainController : public EventWindow<> {
public:
    using EventWindow::IsBusy;

private:
    using Boats = std::vector<CityExpressPlayerSortController::Boat>;

    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;

    void AddBoats();
    CityExpressBoat& BoatOf(const CityExpressPlayerSortController::Boat& racer) const;
    // Where the racer of that rank belongs.
    CityExpressBoat::Berth GetPlayerAnchorPosition(const Boats& players, size_t rank) const;
    Vec2 PlaceAtBuoy(int point, int ahead) const;  // beside the boats that are ahead there
    Vec2 PlaceOf(const std::string& node) const;
    std::vector<Vec2> Between(int from, int to) const;  // the buoys that lie in between

    Routine PerformJumpPoint();
    void UpdateSibling(const Boats& players);
    void OnLessonFinished(const Config::TableGuide& step);
    void ShowControls();  // the buttons and Walter
    void ShowGuide(bool isShown);
    void ShowPrize(int rank, bool closesByItself = true);

    std::vector<Ref<CityExpressBoat>> boats;  // by seat; the player's is the last one
    RoutineHandle jumping;
    bool isGuideShown = false;
};

}
