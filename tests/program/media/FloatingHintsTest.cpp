#include "GameTest.h"
#include "ui/hints/CommonHintController.h"
#include "ui/hints/UIPublicTextFlyController.h"

using namespace Game;

namespace {

using FloatingHintsTest = GameTest;

TEST_F(FloatingHintsTest, HintsCloseByThemselvesAndTheEleventhMessageIsDropped) {
    constexpr auto key = "UI_no_internet_tips";
    GoToBoard();
    UIManager::Open<CommonHintController>();
    Ref<UIPublicTextFlyController> window = UIManager::Open<UIPublicTextFlyController>({key});
    ASSERT_TRUE(window);
    Run(1);
    EXPECT_TRUE(IsOpen("Common/CommonHint"));
    Run(3);
    EXPECT_FALSE(IsOpen("Common/CommonHint"));
    ASSERT_TRUE(window);
    for (int message = 2; message <= 10; ++message) window->OnPopup(key);
    Run(4);
    ASSERT_TRUE(IsOpen("Common/UIPublicTextFly"));
    window->OnPopup(key);
    Run(1.5);
    EXPECT_FALSE(IsOpen("Common/UIPublicTextFly"));
}

}
