#include "game/merge/screen/MergeMainController.h"

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "framework/SceneFsm.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/BagButton.h"
#include "game/merge/screen/MergeClickTips.h"
#include "game/merge/screen/RewardQueueButton.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

constexpr const char* HomeButton = "Root/BottomGroup/Bttns/BackBtn";
constexpr const char* RewardButton = "Root/TaskList/Viewport/Content/RewardBtn";
constexpr const char* Backgrounds[] = {"BG/Normal", "Root/TaskList/BG/Normal", "Root/Board/BG/Normal",
                                       "Root/Board/Main/BG/Normal"};

Ref<MergeMainController> instance;

}

MergeMainController* MergeMainController::Get() {
    return instance.Get();
}

void MergeMainController::PrivateAwake() {
    instance = this;
    isPlayDefaultAudio = false;
    for (const char* path : {"BG", "Root"}) ScreenShape::NotchAdapte(&Child(path));
    for (size_t slot = 0; slot < std::size(Backgrounds); ++slot) themes[curTheme][slot] = &Child(Backgrounds[slot]);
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
    EventEnum::UserDataUpdate.Listen({this, [this](int id) {
                                          if (id == UserData::Coin) UpdateTaskRedPoint();
                                      }});
    BoardHooks::Instance().screenMade.Raise(*this);
    Every(this, "RefreshDynamicEntry", 1, 1, [this] { RefreshDynamicEntry(); });
}

Node& MergeMainController::BagButtonNode() const {
    return Child("Root/BottomGroup/Bttns/BagBtn");
}

Node& MergeMainController::BackDecoGuideObj() const {
    return Child(HomeButton).Child("Arrow");
}

Node& MergeMainController::backTrans() const {
    return Child(HomeButton);
}

Node& MergeMainController::rewardBtnTrans() const {
    return Child(RewardButton);
}

Vec3 MergeMainController::rewardBtnPos() const {
    return rewardBtnTrans().Position();
}

float MergeMainController::RootScale() const {
    return Child("Root").LocalScale().x;
}

void MergeMainController::OnClickRewardBtn() {
    Child<RewardQueueButton>(RewardButton).OnClickRewardBtn();
}

void MergeMainController::SetGuideMaskActive(bool active) {
    constexpr int withoutBar = 100;
    UICurrencyGroupController* currencies = CurrencyGroupManager::Instance().Bar();
    Node& mask = Child("Root/GuideMask");
    mask.Require<Canvas>()->SetOrder(currencies ? currencies->GetCanvas()->Order() + 1 : withoutBar);
    mask.SetActive(active);
}

bool MergeMainController::RewardItemIsShow() const {
    return rewardButton && rewardButton->IsActive() && Child<RewardQueueButton>(RewardButton).First();
}

void MergeMainController::OnActivateWindow() {
    Window::OnActivateWindow();
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
    UpdateTaskRedPoint();
    MergeManager::Instance().RefreshBubbleInfo();
    if (!board) return;
    board->RefreshBaseOrder();
    BagButtonNode().Child<BagButton>("").Refresh();  // a hidden button hears of no showing
    Child<RewardQueueButton>(RewardButton).Refresh();
    UpdateBgGroup();
    BoardHooks::Instance().screenShown.Raise(*this);
    RefreshDynamicEntry();
}

void MergeMainController::RefreshDynamicEntry() {
    if (GetNode().IsActive()) BoardHooks::Instance().screenTicked.Raise(*this);
}

const MergeMainController::ThemeNodes* MergeMainController::GetMergeBoardTheme(MergeBoardThemeEnum theme) {
    static constexpr const char* names[] = {"Default", "Mermaid", "RecoverCoin", "CoinLeaderBoard", "ThemeDecoration"};
    const MergeBoardTheme* row = Registry<MergeBoardTheme>::Find(&MergeBoardTheme::id, theme);
    const std::string look = row ? row->path(MergeBoardTheme::Top) : "";
    if (auto made = themes.find(theme); made != themes.end()) {
        if (themePaths[theme] == look) return &made->second;
        for (size_t slot = 0; slot < made->second.size(); ++slot)
            if (Node* old = made->second[slot].Get(); old && old != &Child(Backgrounds[slot])) old->Destroy();
    }
    themePaths[theme] = look;
    if (!row) {
        Log::Error("未找到对应的主题{0}", names[static_cast<size_t>(theme)]);
        return nullptr;
    }
    ThemeNodes& nodes = themes[theme];
    for (size_t slot = 0; slot < nodes.size(); ++slot) {
        Node& usual = Child(Backgrounds[slot]);
        std::string path = row->path(static_cast<MergeBoardTheme::Slot>(slot));
        bool triesPad = slot == MergeBoardTheme::Top && ScreenShape::IsLE_16_10();
        Node* view = triesPad ? Views::TryCreate(path + "_Pad", usual.Parent()) : nullptr;
        if (!view) view = Views::TryCreate(path, usual.Parent());
        if (view) view->SetSibling(usual.SiblingIndex() + 1);
        nodes[slot] = view ? view : &usual;  // a slot without a view keeps its usual background
    }
    return &nodes;
}

void MergeMainController::UpdateBgGroupByTheme(MergeBoardThemeEnum theme) {
    const ThemeNodes* next = theme == curTheme ? nullptr : GetMergeBoardTheme(theme);
    if (!next) return;
    for (const Ref<Node>& node : themes[curTheme]) node->SetActive(false);
    for (const Ref<Node>& node : *next) node->SetActive(true);
    curTheme = theme;
}

void MergeMainController::PlayAnimation(bool isAppear, Callback<> callBack) {
    XUtility::PlayAnimation(GetNode().Get<Animator>(), isAppear ? "appear" : "disappear", std::move(callBack));
}

void MergeMainController::UpdateTaskRedPoint() {
    int count = ExperenceModel::Instance().GetLevel() > 1 ? AffordableDecorations::Get().Count() : 0;
    Child(HomeButton).Child<RedDot>("RedPoint").SetCount(count);
    Child<Animator>("Root/BottomGroup").Play(count > 0 ? "appear01" : "normal");
}

Node& MergeMainController::RevealRewardButton() {
    Child<BaseOrderController>("Root/TaskList").ScrollBackTo(rewardBtnTrans());
    return rewardBtnTrans();
}

void MergeMainController::GoHome() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.CanBackHome()) return;
    guide.FinishCurrent(GuideTargetType::UnlockDeco);
    if (SceneFsm* scene = SceneFsm::Get()) scene->BackHome();
}

}
