#include "events/kit/boards/BoardWindow.h"

#include <algorithm>
#include <utility>

#include "common/view/ShieldButtonOnClick.h"
#include "events/kit/views/EventHost.h"
#include "events/kit/views/EventNotice.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Hints.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Log.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

constexpr double LessonsAfter = 0.5, BasketEvery = 0.25, BasketLeaves = 0.5, PlayComes = 0.6;  // seconds
constexpr const char *BasketNode = "Root/NewItem", *PlayNode = "Root/Button";

}

class BoardWindow::View : public MergeBoard {
    BoardWindow& Window() const { return *GetNode().GetInParents<BoardWindow>(); }
    void InitBoardId() override { SetBoardID(Window().BoardInUse().id); }
    void FlyItemToUnSet(int id, Vec3 from, Callback<> landed) override {
        Window().FlyToBasket(id, from, std::move(landed));
    }
};

// --- Coming and going

void BoardWindow::PrivateAwake() {
    CommonUtils::SetShieldButUnEnable(BindClick(BasketNode, [this] { PlaceNextItem(); }));  // fast fingers are welcome
    if (FindObj(PlayNode)) BindClick(PlayNode, [this] { GoToOrders(); });
    MergeEvent::MERGE_BOARD_NEW_ITEM.Listen({this, [this](const CellChange& change) {
                                                 if (board && change.board == board->BoardId()) OnNewItem(change);
                                             }});
    FlyObjectManager::Instance().AddTarget(
        {this, [this](int id) -> Node* { return IsOwnItem(id) ? &Child(BasketNode) : nullptr; }});
    GuideSubSystem::Instance().checksDue.Add({this, [this] {
                                                  if (board) CheckLessons();
                                              }});
    Every(this, "Basket", BasketEvery, BasketEvery, [this] {
        if (!IsBusy()) RefreshBasket();
    });
}

void BoardWindow::OnOpen() {
    ShowBoard();
    shownCount = -1;  // shows the buttons without a motion
    RefreshBasket();
    EventHost::Say(*this, boardNews == HostLine::Gone ? HostLine::Gone : HostLine::Hello);
    After(this, LessonsAfter, [this] {
        if (board) CheckLessons();
    });
}

void BoardWindow::ShowBoard() {
    BoardPlace place = BoardInUse();
    MergeManager::Instance().Refresh(place.id);
    if (board && board->BoardId() != place.id) {
        board->StopAllTweenAnim();
        board->GetNode().SetActive(false);
    }
    Node* node = FindObj(place.node);
    if (!node) return Log::Error("{0} has no {1} for its board", WindowName(), place.node);
    node->SetActive(true);
    board = node->Get<MergeBoard>();
    if (!board) board = node->Attach<View>();
    boardNews = NewsOfBoard();  // how it begins is no news
    OnBusy(IsBusy());
}

void BoardWindow::OnCloseWindow(bool /*destroy*/) {
    if (board) board->StopAllTweenAnim();
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
}

void BoardWindow::OnBusy(bool isBusy) {
    if (board) isBusy ? board->LockBoard() : board->UnLockBoard();
}

// --- The basket, and the button that takes its place

void BoardWindow::RefreshBasket() {
    Basket waiting = Waiting();
    int count = std::max(waiting.Count() - flying, 0), first = waiting.First();
    if (count == shownCount && first == shownItem) return;
    bool isFirstTime = shownCount < 0, wasEmpty = shownCount == 0;
    shownCount = count;
    shownItem = first;

    Node &basket = Child(BasketNode), *play = FindObj(PlayNode);
    if (count > 0) {
        basket.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(first));
        basket.Child<RedDot>("RedPoint").SetCount(count);
        basket.Child("RedPoint/Label").SetActive(count > 1);
    }
    Node* face = play ? play->Find("Root") : nullptr;
    Animator *leaves = basket.Get<Animator>(), *comes = face ? face->Get<Animator>() : nullptr;
    if (isFirstTime || wasEmpty || count > 0 || !leaves || (play && !comes)) {
        basket.SetActive(count > 0);
        if (play) play->SetActive(count == 0);
        if (leaves && count > 0) leaves->Play("normal");
        if (comes && count == 0) comes->Play("normal");
        return;
    }
    leaves->Play("disappear");
    After(this, BasketLeaves, [this] {
        if (shownCount == 0) Child(BasketNode).SetActive(false);
    });
    After(this, PlayComes, [this] {
        if (shownCount != 0) return;
        Node* next = FindObj(PlayNode);
        if (!next) return;
        next->SetActive(true);
        next->Child<Animator>("Root").Play("appear");
    });
}

void BoardWindow::FlyToBasket(int itemId, Vec3 from, Callback<> landed, float delay) {
    const IconFlight flight{.delay = delay, .time = 0.7f, .showEffect = true, .destScale = 0.6f};
    ++flying;
    Node* basket = &Child(BasketNode);
    FlyObjectManager::Instance().FlyObject(itemId, from, basket->Position(), flight,
                                           {this, [this, basket, landed = std::move(landed)] {
                                                --flying;
                                                RefreshBasket();
                                                FlyObjectManager::Instance().PlayArrival(basket);
                                                landed();
                                            }});
}

// Fast fingers need not wait for what the window tells: only the board is locked meanwhile.
void BoardWindow::PlaceNextItem() {
    constexpr float promptScale = 1.5f;
    lastPlaced = NowMs();
    Basket waiting = Waiting();
    if (waiting.IsEmpty() || TimeLeft() == 0) return;  // the end pays for what waits, not for what comes to the board
    Vec3 from = Child(BasketNode).Child("Icon").Position();
    MergeBoardEnum id = board->BoardId();
    int itemId = waiting.First(), cell = waiting.PlaceFirst(id, FirstCell());
    if (cell < 0) return MergePromptManager::Instance().ShowTextPrompt(from, promptScale);
    RefreshBasket();
    AudioManager::PlaySound(SoundId::Produce);
    auto land = [this, id, cell, itemId] {
        ShakeManager::ShakeLight();
        MergeEvent::MERGE_BOARD_REFRESH.Raise({id, cell, -1, RefreshItemSource::rewards, itemId});
        CheckLessons();
    };
    FlyObjectManager::Instance().FlyObject(itemId, from, board->IndexToPosition(cell), {this, land}, &board->GetNode());
}

// The button appears under the finger that has just emptied the basket.
void BoardWindow::GoToOrders() {
    constexpr int64_t guardMilliseconds = 500;
    if (IsBusy() || NowMs() - lastPlaced < guardMilliseconds) return;
    OnPlay();
    AnimCloseWindow([] {
        // A change of screens looks for lessons by itself.
        if (SceneFsm::Current() == StatusType::Game)
            MergeGuideLogic::Instance().CheckMergeGuide();
        else
            EventNotice::GoToBoard();
    });
}

// --- Lessons

void BoardWindow::CheckLessons() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!board || IsBusy() || (guide.IsShowingGuide() && !guide.IsTargetTypeGuide(GuideTargetType::MergeItem))) return;
    // Without a pair, the merge lesson would start and have nothing to point at.
    const HostLine news = NewsOfBoard();
    if (news == HostLine::Hello) MergeGuideLogic::Instance().CheckMergeFinish();
    if (!guide.IsShowingGuide()) MergeGuideLogic::Instance().CheckProductFinish();
    if (std::exchange(boardNews, news) != news && news != HostLine::Hello) EventHost::Say(*this, news);
}

HostLine BoardWindow::NewsOfBoard() const {
    if (!BoardRules::CalculateAutoTip(BoardInUse().id, /*filterTask=*/false, /*targetId=*/-1).empty())
        return HostLine::Hello;
    return Waiting().IsEmpty() ? HostLine::Gone : HostLine::None;
}

}
