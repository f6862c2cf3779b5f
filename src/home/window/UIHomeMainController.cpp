#include "home/window/UIHomeMainController.h"

#include "common/time/Delays.h"
#include "common/view/ScreenShape.h"
#include "config/NewWorld.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "home/entries/Aux_RemoveAds.h"
#include "home/window/HomeHooks.h"
#include "home/window/Main_HomeController.h"
#include "home/window/SideBars.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {
namespace {

constexpr auto PlayButton = "Root/BottomGroup/Middle/Play", DecorateButton = "Root/BottomGroup/Middle/Decration",
               ChangeHouseButton = "Root/BottomGroup/Middle/ChangeHouseBtn",
               ReturnButton = "Root/BottomGroup/Middle/Return", MainGroup = "Root/Views/MainGroup",
               NoAdsEntry = "Root/Views/MainGroup/RightGroup/Viewport/Content/ButtonRemoveAds";

Pace PaceOf(HomeMotion motion) {
    return motion == HomeMotion::Immediate ? Pace::Immediate : Pace::Animated;
}

}

// --- Life cycle ------------------------------------------------------------------------------------------------------

void UIHomeMainController::PrivateAwake() {
    ScreenShape::NotchAdapte(&Child("Root"));
    mainController = this;
    isPlayDefaultAudio = false;

    BindClick(PlayButton, [this] { OnButtonPlay(true); });
    BindClick(DecorateButton, [this] { OnButtonChooseRoom(); });
    BindClick(ChangeHouseButton, [] { UIManager::Instance().OpenWindow(UINameConst::UIPopupChangeRoom); });
    BindClick(ReturnButton, [this] { OnButtonMainRoom(); });
    BindClick("Root/BottomGroup/Middle/Collection");
    Child(ReturnButton).SetActive(false);
    if (!Config::isNewWorld()) NameDecorateAfterRooms();

    AddSubViews();
    auxiliaryControllers[AuxUIType::Right] = GetNode().Attach<MainAux_RightController>();
    auxiliaryControllers[AuxUIType::Left] = GetNode().Attach<MainAux_LeftController>();
    for (auto& [type, bar] : auxiliaryControllers) bar->Init(this);

    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node *play = &Child(PlayButton), *decorate = &Child(DecorateButton);
    guide.RegisterTarget(GuideTargetType::GamePlay, play, {.topLayers = {play}});
    guide.RegisterTarget(GuideTargetType::ThemeDecorationChooseBtn, decorate, {.topLayers = {decorate}});

    Every(this, "RefreshBackBtn", 1, 1, [this] { RefreshBackBtn(); });
    FlyObjectManager::Instance().flyPos = FlyPos();
    FlyObjectManager::Instance().AddTarget({this, [this](int id) { return FindFlightTarget(id); }});
    Screen::Changed().Add({this, [this] { Park(isParked); }});  // fitting the view to the screen centres it again

    // The opening hides these groups in the frame in which the window is created, so they cannot wait for OnStart.
    AnimControlManager::Instance().InitAnimControl(AnimKey::Main_Group, &Child(MainGroup), GroupMotion::Animator);
    AnimControlManager::Instance().InitAnimControl(AnimKey::Main_Bottom, &Child("Root/BottomGroup"));
}

// Whoever lives in rooms chooses furniture in the room itself. Their button leads to the map of the houses.
void UIHomeMainController::NameDecorateAfterRooms() {
    Node& button = Child(DecorateButton);
    button.Child<Image>("Icon").SetSprite(Assets::FindSprite("icon-door"));
    button.Child<Text>("Text").SetText(Localized("UI_home_rooms"));
}

void UIHomeMainController::AddSubViews() {
    auto* home = Child(MainGroup).Attach<Main_HomeController>();
    home->Init(this);
    mainControllers[UIType::Home] = home;

    for (auto [type, name] : {std::pair(UIType::Room, "UIDecorationMain"), {UIType::World, "UIWorldDecoration"}}) {
        const HomeSubView* row = Registry<HomeSubView>::Find(&HomeSubView::type, type);
        Node* view = row ? Views::Create(row->view, &Child("Root/Views")) : nullptr;
        if (!view) continue;
        view->SetName(name);
        view->EnsureCreated();
        auto* subView = static_cast<SuperMainController*>(view->Attach(*row->controller));
        subView->Init(this);
        mainControllers[type] = subView;
    }
    if (SuperMainController* unused = GetMainController(Config::isNewWorld() ? UIType::Room : UIType::World))
        unused->GetNode().SetActive(false);
}

void UIHomeMainController::OnStart() {
    // No side bar owns this entry. It waits for the first ad break: before that, nobody knows what it sells.
    Every(this, "OfferNoAds", 0, 1, [this] {
        if (AdLocalConfigHandle::HasMetAdBreak()) Child<Aux_RemoveAds>(NoAdsEntry).Init(this);
    });
}

void UIHomeMainController::OnDestroy() {
    if (mainController && mainController.Get() != this) return;  // the next window exists already
    mainController = nullptr;
    if (!App::IsQuitting()) AnimControlManager::Instance().Destory();
}

// --- Showing and hiding ----------------------------------------------------------------------------------------------

void UIHomeMainController::ShowUI(HomeMotion motion, Callback<> endCall) {
    if (!mainController) {
        if (!UIManager::Open<UIHomeMainController>()) return;
        mainController->GetMainController(UIType::Home)->Show();
    }
    UIRoot::SetEnableEventSystem(true);
    mainController->Park(false);
    if (motion != HomeMotion::None) mainController->AnimShowMainUI(true, PaceOf(motion), std::move(endCall));
}

void UIHomeMainController::HideUI(HomeMotion motion, Callback<> endCall) {
    if (!mainController) return;
    if (motion == HomeMotion::None) mainController->Park(true);
    for (auto& [type, bar] : mainController->auxiliaryControllers) bar->Hide();
    HideBubbles();
    if (motion != HomeMotion::None) mainController->AnimShowMainUI(false, PaceOf(motion), std::move(endCall));
}

void UIHomeMainController::Park(bool parked) {
    isParked = parked;
    GetNode().SetLocalPosition(parked ? hidePosition : showPosition);
}

void UIHomeMainController::AnimShowMainUI(bool isShow, Pace pace, Callback<> endCall) {
    AnimControlManager& groups = AnimControlManager::Instance();
    groups.AnimShow(AnimKey::Main_Group, isShow, pace);
    groups.AnimShow(AnimKey::Main_ResBar, isShow, pace);
    groups.AnimShow(AnimKey::Main_Bottom, isShow, pace, std::move(endCall));
}

// --- Sub-views and side bars -----------------------------------------------------------------------------------------

SuperMainController* UIHomeMainController::GetMainController(UIType type) const {
    auto found = mainControllers.find(type);
    return found == mainControllers.end() ? nullptr : found->second.Get();
}

Node* UIHomeMainController::GetMainTransform(UIType type) {
    return mainController && mainController->GetMainController(type) ? &mainController->GetNode() : nullptr;
}

SuperMainController* UIHomeMainController::GetAuxController(AuxUIType type) {
    const Ref<SuperMainController>* bar = mainController ? mainController->auxiliaryControllers.Find(type) : nullptr;
    return bar ? bar->Get() : nullptr;
}

void UIHomeMainController::UpdateAuixControllers() {
    if (!mainController) return;
    for (auto& [type, bar] : mainController->auxiliaryControllers) bar->Show();
}

void UIHomeMainController::UpdateBubbles() {
    if (!mainController) return;
    for (auto& [type, bubbles] : mainController->bubbleDatas) bubbles.update(mainController->curUIType);
}

void UIHomeMainController::UpdateRoomBubbles() {
    if (!mainController) return;
    for (auto& [type, bubbles] : mainController->bubbleDatas) bubbles.update(UIType::Room);
}

void UIHomeMainController::HideBubbles() {
    if (!mainController) return;
    for (auto& [type, bubbles] : mainController->bubbleDatas) bubbles.hide();
}

// --- Places ----------------------------------------------------------------------------------------------------------

Node* UIHomeMainController::GetRootTransform() {
    return mainController ? &mainController->Child("Root") : nullptr;
}

Vec3 UIHomeMainController::FlyPos() const {
    return Child("Root/FlyPos").LocalPosition();
}

Node* UIHomeMainController::MainPlayTransform() const {
    return &Child(PlayButton);
}

Node* UIHomeMainController::MainCardBtnParentTransform() const {
    return &Child("Root/BottomGroup/Middle/CardHome");
}

// At home, whatever has no counter on the currency bar flies to the Play button.
Node* UIHomeMainController::FindFlightTarget(int id) const {
    if (isParked || SceneFsm::Current() == StatusType::Game) return nullptr;
    return UserData::IsResource(id) ? nullptr : MainPlayTransform();
}

// --- Buttons and effects ---------------------------------------------------------------------------------------------

void UIHomeMainController::OnButtonPlay(bool isMain) {
    ShakeManager::ShakeSelection();
    SceneFsm::Get()->TransitionGame(isMain);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::GamePlay);
}

void UIHomeMainController::OnButtonChooseRoom() {
    if (Config::isNewWorld()) {
        if (!HomeRooms::Get().ChooseNextPiece()) HomeWorld::Get().OnDecorate();
        return;
    }
    UIManager::Instance().OpenWindow(UINameConst::UIRoomMap);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ThemeDecorationChooseBtn);
}

void UIHomeMainController::OnButtonMainRoom() {
    if (Config::isNewWorld()) return HomeWorld::Get().OnDecorate();  // from the barn back to the lane
    HomeRooms& rooms = HomeRooms::Get();
    int lastRoom = rooms.GetLastRoomId();
    if (lastRoom == rooms.CurrentRoomId()) return;
    rooms.EnterRoom(lastRoom, {this, [this](bool entered) {
                                   RefreshBackBtn();
                                   HomeRooms::Get().ShowBubbles();
                                   // The map fetches a room that is not on the device, and leads to the others.
                                   if (!entered && HomeRooms::Get().IsAwayFromHome()) OnButtonChooseRoom();
                               }});
}

bool UIHomeMainController::GoBack() {
    if (HomeRooms::Get().LeaveCloseUp()) return true;
    if (!HomeRooms::Get().IsAwayFromHome()) return false;
    if (!Input::IsLocked() && AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom)) OnButtonMainRoom();
    return true;
}

void UIHomeMainController::RefreshBackBtn() {
    Child(ReturnButton).SetActive(HomeRooms::Get().IsAwayFromHome());
    ShowOrHideChangeHouseBtn(HomeRooms::Get().HasSisterRooms());
}

void UIHomeMainController::ShowOrHideChangeHouseBtn(bool isShow) {
    Child(ChangeHouseButton).SetActive(isShow);
}

void UIHomeMainController::PlayUnLockRoomEffect(float delay) {
    StartShared(CommonUtils::DelayWork(delay, [] {
        Node* root = GetRootTransform();
        Node* effect = root ? Views::TryCreate("Prefabs/Effects/vfx_Unlock_001", root) : nullptr;
        if (!effect) return;
        effect->SetFirstSibling();
        effect->SetActive(true);
        effect->DestroyAfter(5);
    }));
}

}
