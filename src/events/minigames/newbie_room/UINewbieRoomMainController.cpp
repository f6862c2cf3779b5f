#include "events/minigames/newbie_room/UINewbieRoomMainController.h"

#include "events/kit/views/EventNotice.h"
#include "events/minigames/newbie_room/NewbieRoom.h"
#include "events/minigames/newbie_room/NewbieRoomRewardItem.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr std::string_view Bar = "Root/Top/RewardGroup/Slider/Fill", PlayButton = "Root/Middle/Play",
                           HomeButton = "Root/Middle/Decration";

std::string BoxPath(int index) {
    return Format("Root/Top/RewardGroup/Slider/IconItem{0}", index + 1);
}

}

// --- Coming and going

void UINewbieRoomMainController::PrivateAwake() {
    topY = Child("Root/Top").AnchoredPosition().y;
    middleY = Child("Root/Middle").AnchoredPosition().y;
    BindHelp(UINameConst::UINewbieRoomHelp, "Root/Top/RewardGroup/HelpButton");
    BindClick(HomeButton, [this] { OnBtnClose(); });
    Node* play = BindClick(PlayButton, [this] { OnBtnPlay(); });

    room = Child("Root/Room1").Attach<NewbieRoom>();
    room->Init(*this);
    const auto& boxes = Config::NewbieRoomConfigManager::Instance().NewbieRoomReawrdList;
    for (int i = 0; i < Config::NewbieRoomConfigManager::Boxes; ++i)
        if (const Config::NewbieRoomReawrd* box = boxes.At(static_cast<size_t>(i)))
            Child(BoxPath(i)).Attach<NewbieRoomRewardItem>()->Init(*box);
        else
            Child(BoxPath(i)).SetActive(false);

    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(NewbieRoomEnterGame, play, {.topLayers = {play, &room->RoomButton()}});
    guide.RegisterTarget(NewbieRoomEnterGame2, play, {.topLayers = {play}});
    // Saws fly to the crate, and what the boxes hold to the play button.
    FlyObjectManager::Instance().AddTarget({this, [this](int id) -> Node* {
                                                return id == UserData::NewbieRoomKnife ? &room->RoomButton()
                                                                                       : &Child(PlayButton);
                                            }});
}

void UINewbieRoomMainController::OnOpen() {
    ShowBar(Attic().GetSliderValue());
    timeSinceLastInteraction = Clock::GameTime();
    if (Attic().IsFinishAllNode() && !Attic().IsGoodbyeDue()) ShowOnlyWayHome();
    // Whoever has begun alone, while another lesson had its turn, has used the first saw.
    if (Attic().GetSliderValue() == 0) GuideSubSystem::Instance().Trigger(NewbieRoomInfo);
}

// In the finished room, no energy brings anything any more.
void UINewbieRoomMainController::ShowOnlyWayHome() {
    Child(PlayButton).SetActive(false);
    Node& home = Child(HomeButton);
    home.SetAnchoredPosition({Child("Root/Middle").Size().x / 2, home.AnchoredPosition().y});
}

// The game may have ended before the end could be shown.
void UINewbieRoomMainController::OnFirstFrame() {
    if (Attic().IsGoodbyeDue()) room->CheckEnd();
}

void UINewbieRoomMainController::OnCloseWindow(bool /*destroy*/) {
    GuideSubSystem::Instance().FinishCurrent(NewbieRoomKnife2);
    GuideSubSystem::Instance().FinishCurrent(NewbieRoomEnterGame2);
}

void UINewbieRoomMainController::OnBtnPlay() {
    GuideSubSystem::Instance().FinishCurrent(NewbieRoomEnterGame2);
    AnimCloseWindow([] { EventNotice::GoToBoard(); });
}

void UINewbieRoomMainController::OnBtnClose() {
    AnimCloseWindow([] {
        if (SceneFsm::Current() == StatusType::Game) SceneFsm::Get()->BackHome();
    });
}

// --- The panels

void UINewbieRoomMainController::ShowOrHideUI(bool isShow) {
    constexpr float outOfSight = 3000;
    for (auto [path, rest, away] : {std::tuple("Root/Top", topY, outOfSight), {"Root/Middle", middleY, -outOfSight}}) {
        Tween::KillOf(&Child(path));
        Tween::MoveAnchoredY(Child(path), isShow ? rest : away, panelSeconds);
    }
}

// --- The bar

void UINewbieRoomMainController::ShowBar(float share) {
    constexpr float length = 532;
    Child<Image>(Bar).SetFillAmount(share);
    Child(Bar).Child("FX_Slider").SetLocalPosition({share * length - length / 2, 0});
}

void UINewbieRoomMainController::PlaySliderAni() {
    Node& sparkles = Child(Bar).Child("FX_Slider");
    sparkles.SetActive(true);
    barTween.Kill();
    barTween = Tween::Float(Child<Image>(Bar).FillAmount(), Attic().GetSliderValue(), barSeconds,
                            {this, &UINewbieRoomMainController::ShowBar});
    barTween.OnEnd({this, [this, &sparkles] {
                        sparkles.SetActive(false);
                        RefreshBoxes();
                    }});
}

void UINewbieRoomMainController::RefreshBoxes() {
    for (int i = 0; i < Config::NewbieRoomConfigManager::Boxes; ++i)
        if (auto* box = Child(BoxPath(i)).Get<NewbieRoomRewardItem>()) box->RefreshStatus();
}

// --- Hints

void UINewbieRoomMainController::OnFrame() {
    constexpr double inactivityThreshold = 10;
    if (!Input::Touches().empty()) timeSinceLastInteraction = Clock::GameTime();
    if (Clock::GameTime() - timeSinceLastInteraction < inactivityThreshold) return;
    timeSinceLastInteraction = Clock::GameTime();
    HandleInactivity();
}

void UINewbieRoomMainController::HandleInactivity() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (Attic().IsFinishAllNode() || Attic().GetOpeningBox() > 0 || IsBusy()) return;
    // Whoever looks at a prize, or reads the help, is not idle.
    if (!IsInFront() || guide.IsShowingGuide() || !guide.isFinished(NewbieRoomEnterGame)) return;
    if (Attic().GetKnifeCount() > 0)
        guide.Trigger(NewbieRoomKnife2);
    else if (Attic().IsEarningSaws())  // the time may be up behind the open window
        guide.Trigger(NewbieRoomEnterGame2);
}

}
