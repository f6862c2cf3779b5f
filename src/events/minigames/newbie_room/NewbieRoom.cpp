#include "events/minigames/newbie_room/NewbieRoom.h"

#include <string>
#include <utility>

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSubSystem.h"
#include "events/minigames/newbie_room/NewbieRoomDragItem.h"
#include "events/minigames/newbie_room/NewbieRoomWindows.h"
#include "events/minigames/newbie_room/UINewbieRoomMainController.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergePromptManager.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr std::string_view LooseGroup = "Room/Box/OpenBoxIcon", LooseTip = "Room/Box/OpenBoxIcon/Tip",
                           Crate = "Room/Box/SkeletonView", VideoButton = "Room/RoomBtn/NoToolsGroup/DVButton",
                           placement = ADConstDefine::RV_ROOM_SPECIAL;

}

// --- Setting up

void NewbieRoom::Init(UINewbieRoomMainController& mainWindow) {
    window = &mainWindow;
    loosePiece = GetNode().Child("Room/Box/OpenBoxIcon/Mask/Icon").Attach<NewbieRoomDragItem>();
    loosePiece->Init(GetNode().Child("Room/Box/OpenBoxIcon/Mask"), GetNode().Child(LooseGroup));
    loosePiece->lifted = {this, &NewbieRoom::OnPieceLifted};
    loosePiece->moved = {this, &NewbieRoom::OnPieceMoved};
    loosePiece->returned = {this, &NewbieRoom::OnPieceReturned};
    loosePiece->placed = {this, [this] { Start(this, PlacePiece()); }};
    window->BindClick(
        "Room/RoomBtn", [this] { OnRoomBtn(); }, &GetNode());

    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* crate = &RoomButton();
    for (GuideTargetType step : {NewbieRoomInfo, NewbieRoomKnife}) guide.RegisterTarget(step, crate);
    // A tap on what a hint points at does it; a tap elsewhere only closes the hint.
    guide.RegisterTarget(NewbieRoomKnife2, crate, {.topLayers = {crate}});
    guide.RegisterTarget(NewbieRoomMove, &loosePiece->GetNode(),
                         {.moveTo = CurrentViews(), .topLayers = {&GetNode().Child(LooseGroup)}});

    InitPieces();
    InitVideoButton();
    RefreshRoomBtnStatus();
    InitBoxStatus();
}

void NewbieRoom::InitPieces() {
    const Config::NewbieRoomConfig* room = NewbieRoomModel::GetNewbieRoomConfig();
    if (!room) return;
    for (int id : room->NodeChapter)
        if (const Config::NewbieRoomNode* piece = NewbieRoomModel::GetNewbieRoomNode(id))
            for (Node* view : ViewsOf(*piece)) view->Child("Finish").SetActive(Attic().IsOwnNode(id));
}

// The ad pays the saw.
void NewbieRoom::InitVideoButton() {
    auto showText = [this] {
        GetNode().Child(VideoButton).Child<Text>("Num").SetText(AdSubSystem::Instance().GetRvText(placement));
    };
    auto onWatched = [this, showText](bool isWatched) {
        if (isWatched) {
            showText();
            GuideSubSystem::Instance().FinishCurrent(NewbieRoomEnterGame2);  // there is a saw now
            if (AdSubSystem::Instance().GetCurrentPlayCount(placement) == 0)
                GameBIManager::Instance().SendItemChangeEvent(UserData::NewbieRoomKnife, 1, Attic().GetKnifeCount(),
                                                              {Protocol::ITEM_CHANGE_REASON_NEWBIEROOM_CUTTER_AD_GET});
        }
        RefreshRoomBtnStatus();
        InitBoxStatus();
    };
    showText();
    UIAdRewardButton::Create(GetNode().Child(VideoButton),
                             {.placement = placement,
                              .style = UIAdRewardButton::ButtonStyle::Hide,
                              .done = {this, onWatched},
                              .check = {this, [] { return Attic().IsEarningSaws() && Attic().GetKnifeCount() < 1; }},
                              .paysBonus = true});
}

// --- The state of the room

Node& NewbieRoom::RoomButton() const {
    return GetNode().Child("Room/RoomBtn");
}

std::vector<Node*> NewbieRoom::ViewsOf(const Config::NewbieRoomNode& piece) const {
    std::vector<Node*> views;
    for (int name : piece.ItemArr)
        if (Node* view = GetNode().Find("Room/" + std::to_string(name))) views.push_back(view);
    return views;
}

std::vector<Node*> NewbieRoom::CurrentViews() const {
    const Config::NewbieRoomNode* piece = Attic().GetCurrentNewbieRoomNode();
    return piece ? ViewsOf(*piece) : std::vector<Node*>();
}

void NewbieRoom::RefreshRoomBtnStatus() {
    GetNode()
        .Child<Text>("Room/RoomBtn/NoToolsGroup/RedPoint/Label")
        .SetText(Utils::FormatNumber(Attic().GetKnifeCount()));
}

void NewbieRoom::InitBoxStatus() {
    const bool isFinished = Attic().IsFinishAllNode(), isReleased = Attic().GetOpeningBox() > 0;
    GetNode().Child("Room/Box").SetActive(!isFinished);
    RoomButton().SetActive(!isFinished && !isReleased);
    if (isFinished) return;
    GetNode().Child("Room/Box/OpenBox").SetActive(!isReleased && Attic().GetKnifeCount() > 0);
    GetNode().Child(LooseGroup).SetActive(isReleased);
    GetNode().Child<SkeletonView>(Crate).Set(0, isReleased ? "open_idle" : "idle", /*loop=*/true);
    GetNode().Child<SkeletonView>(Crate).Advance(0);
    GetNode().Child<Animator>(LooseGroup).Play(isReleased ? "appear" : "normal");
    const std::vector<Node*> places = CurrentViews();
    for (Node* place : places) place->Child("Chalk").SetActive(isReleased);
    if (isReleased && !places.empty())
        loosePiece->Show(*Attic().GetCurrentNewbieRoomNode(), places.front()->Child("Finish"));
    GetNode().Child(LooseTip).SetActive(isReleased);
}

// --- Opening the crate

void NewbieRoom::OnRoomBtn() {
    const Vec3 aboveCrate{0, 1};
    GuideSubSystem::Instance().FinishCurrent(NewbieRoomKnife2);
    if (window->IsBusy()) return;
    if (Attic().OpenBox()) return void(Start(this, OpenBox()));
    // The time may be up behind the open window.
    const char* tip = Attic().IsEarningSaws() ? "Tip_NewbieRoom_NoCutter" : "june_room_no_saw";
    MergePromptManager::Instance().ShowCommonTip(RoomButton().Position() + aboveCrate, Localized(tip), 1);
}

Routine NewbieRoom::OpenBox() {
    constexpr double sawing = 3.33;
    InputLock lock(this, "a crate is sawn open");
    Busy busy = window->StayOpen();
    AudioManager::PlaySound(SoundId::NewbieRoomBox);
    RefreshRoomBtnStatus();
    RoomButton().SetActive(false);
    GetNode().Child("Room/Box/OpenBox").SetActive(false);
    GetNode().Child<SkeletonView>(Crate).Set(0, "open", /*loop=*/false);
    GetNode().Child<SkeletonView>(Crate).Advance(0);
    co_await Seconds(sawing);
    InitBoxStatus();
    busy.reset();
    // The lesson says what the tip says.
    if (GuideSubSystem::Instance().Trigger(NewbieRoomMove)) GetNode().Child(LooseTip).SetActive(false);
}

// --- Carrying the piece

void NewbieRoom::OnPieceLifted() {
    carrying = window->StayOpen();
    window->ShowOrHideUI(false);
    GetNode().Child(LooseTip).SetActive(false);
}

void NewbieRoom::OnPieceMoved(bool isInPlace) {
    for (Node* view : CurrentViews()) view->Child("Position").SetActive(isInPlace);
}

void NewbieRoom::OnPieceReturned() {
    carrying.reset();
    window->ShowOrHideUI(true);
    GetNode().Child(LooseTip).SetActive(!GuideSubSystem::Instance().IsTargetTypeGuide(NewbieRoomMove));
}

Routine NewbieRoom::PlacePiece() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const std::vector<Node*> views = CurrentViews();
    const std::optional<PaidBox> paid = Attic().BuyNode(*Attic().GetCurrentNewbieRoomNode());
    InputLock lock;
    if (paid || !guide.isFinished(NewbieRoomEnterGame)) lock = InputLock(this, "a piece drops into its place");
    if (!lock.IsHeld()) carrying.reset();  // the next crate may be opened at once
    InitBoxStatus();
    RefreshRoomBtnStatus();

    float dropTime = 0;
    for (Node* view : views) {
        AudioManager::PlaySound(SoundId::NewbieRoomPiece);
        for (const char* mark : {"Chalk", "Position"}) view->Child(mark).SetActive(false);
        view->Child("Finish").SetActive(true);
        view->Child<Animator>("Finish").Play("appear");
        dropTime = view->Child<Animator>("Finish").CurrentLength();
    }
    guide.FinishCurrent(NewbieRoomMove);
    co_await Seconds(dropTime);
    window->ShowOrHideUI(true);
    window->PlaySliderAni();
    co_await Seconds(UINewbieRoomMainController::barSeconds);

    if (Attic().GetKnifeCount() < 1 && Attic().IsEarningSaws()) guide.Trigger(NewbieRoomEnterGame);
    if (paid)
        NewbieRoomModel::ClaimBox(*paid, {this, &NewbieRoom::CheckEnd});
    else if (lock.IsHeld())
        carrying.reset();
}

// --- The end

void NewbieRoom::CheckEnd() {
    const Busy last = std::exchange(carrying, nullptr);
    if (Attic().IsFinishAllNode()) Start(this, ShowFinishAni());
}

Routine NewbieRoom::ShowFinishAni() {
    Busy busy = window->StayOpen();
    AudioManager::PlaySound(SoundId::NewbieRoomDone);
    const Config::NewbieRoomConfig* room = NewbieRoomModel::GetNewbieRoomConfig();
    for (int id : room->NodeChapter)
        for (Node* view : ViewsOf(*NewbieRoomModel::GetNewbieRoomNode(id))) view->Child("Finish").SetActive(false);
    window->ShowOrHideUI(false);
    co_await Seconds(UINewbieRoomMainController::panelSeconds);
    GetNode().Child("Room/Show").SetActive(true);
    GetNode().Child<Animator>("Room/Show").Play("appear");
    co_await Seconds(GetNode().Child<Animator>("Room/Show").CurrentLength());
    window->ShowOrHideUI(true);
    busy.reset();
    UIManager::Open<UIPopupNewbieRoomEndController>();
}

}
