#pragma once
#include <string_view>

#include "events/ranked/RankedModel.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIDetectiveStart = "Activity/Detective/UIDetectiveStart";
inline constexpr std::string_view UIDetectiveMain = "Activity/Detective/UIDetectiveMain";
inline constexpr std::string_view UIDetectiveStartPreview = "Activity/Detective/UIDetectiveStartPreview";
inline constexpr std::string_view UIDetectiveLeaderBoardMain = "Activity/Detective/UIDetectiveLeaderBoardMain";
}

namespace Game {

// Button Investigates: orders pay dog biscuits, and each one that the player taps on the board helps a dog on the trail
// of a pie. A biscuit is a board item, worth more after merges.
class DetectiveModel : public RankedModel, public OneActivity<DetectiveModel> {
public:
    static constexpr int Biscuit = 20101;

    DetectiveModel();

    static ResList BiscuitsFor(int points);               // the fewest that are worth so many, the largest first
    void PayBiscuits(const ScoreGain& gain);              // as items; they score when they are used
    bool UseBiscuit(int biscuit, int worth, Vec3 place);  // returns whether the dog took it

    bool CanShowUI();  // the announcement once, and then the main window once a day
    void OpenMain() override;

private:
    void ShowPie();
    void ReportLevel(int level) const override;
};

}
