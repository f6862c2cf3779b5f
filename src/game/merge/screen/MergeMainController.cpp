#include "game/merge/screen/MergeMainController.h"

#include "common/events/EventEnum.h"
#include "framework/SceneFsm.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/BagButton.h"
#include "game/merge/screen/MergeClickTips.h"
#include "game/merge/screen/RewardQueueButton.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

constexpr const char* HomeButton = "Root/BottomGroup/Bttns/BackBtn";
constexpr const char* RewardButton = "Root/TaskList/Viewport/Content/RewardBtn";

Ref<MergeMainController> instance;

}

MergeMainController* MergeMainController::Get() {
    return instance.Get();
}

void MergeMainController::PrivateAwake() {
    instance = this;
    isPlayDefaultAudio = false;
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
    board = Child("Root/Board").Attach<MergeBoard>();
    board->Use();
    bar = Child("Root/BottomGroup/Bttns/TaskBtn").Attach<MergeClickTips>();
    bar->Bind(*board);
    BagButtonNode().Attach<BagButton>()->Bind(*board);
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::MergeBoardGuideBag, &BagButtonNode());
    rewardButton = &Child(RewardButton);
    rewardButton->Attach<RewardQueueButton>()->Bind(*board);
    BindClick(HomeButton, [this] { GoHome(); });
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::UnlockDeco, &Child(HomeButton));
    FlyObjectManager::Instance().AddTarget(
        {this, [this](int id) { return id == UserData::ThemeDeco ? &Child(HomeButton) : nullptr; }});
    EventEnum::ORDER_REFRESH.Listen({this, [this] { UpdateTaskRedPoint(); }});
    BoardHooks::Instance().screenMade.Raise(*this);
}

Node& MergeMainController::BagButtonNode() const {
    return Child("Root/BottomGroup/Bttns/BagBtn");
}

Node& MergeMainController::BackDecoGuideObj() const {
    return Child(HomeButton).Child("Arrow");
}

bool MergeMainController::RewardItemIsShow() const {
    return rewardButton && rewardButton->IsActive();
}

void MergeMainController::OnActivateWindow() {
    Window::OnActivateWindow();
    UpdateTaskRedPoint();
    MergeManager::Instance().RefreshBubbleInfo();
    if (board) board->RefreshOrderMarks();
}

void MergeMainController::PlayAnimation(bool isAppear, Callback<> callBack) {
    XUtility::PlayAnimation(GetNode().Get<Animator>(), isAppear ? "appear" : "disappear", std::move(callBack));
}

void MergeMainController::UpdateTaskRedPoint() {
    int count = ExperenceModel::Instance().GetLevel() > 1 ? AffordableDecorations::Get().Count() : 0;
    Child(HomeButton).Child<RedDot>("RedPoint").SetCount(count);
}

Vec3 MergeMainController::RevealRewardButton() {
    auto& strip = Child<ScrollView>("Root/TaskList");
    strip.Stop();
    strip.SetHorizontalPosition(0);
    const Node& button = Child(RewardButton);
    return button.ToWorld(button.LocalRect().Center());
}

void MergeMainController::GoHome() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.CanBackHome()) return;
    guide.FinishCurrent(GuideTargetType::UnlockDeco);
    if (SceneFsm* scene = SceneFsm::Get()) scene->BackHome();
}

}
