#include "events/kit/ranks/UICommonLeaderBoardMainController.h"

#include <algorithm>
#include <utility>

#include "common/view/ScrollTo.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/ranks/RankNode.h"
#include "events/kit/views/EventWindow.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"

namespace Game {
namespace {

constexpr int TopRanks = 3;
constexpr std::string_view RankList = "Root/Scroll View", RowTemplate = "Root/Scroll View/Viewport/Content/Rank";

}

void UICommonLeaderBoardMainController::PrivateAwake() {
    BindClick("Root/PlayButton", [this] { AnimCloseWindow(); });
    BindClick("Root/ReceiveButton", [this] { OnClickCollect(); });
    for (std::string_view path : {std::string_view("Root/BuyButton"), RowTemplate}) Child(path).SetActive(false);
    for (int rank = 1; rank <= TopRanks; ++rank)
        rankNodes[rank] = Child(Format("Root/TopRanking/{0}", rank)).Attach<TopRankNode>();
    viewport = &Child(RankList).Child("Viewport");
    if (Node* pinned = FindObj("Root/MyRank")) pinnedRow = pinned->Attach<NormalRankNode>();
}

void UICommonLeaderBoardMainController::OnOpen() {
    if (!args.record) return CloseNow();
    BindStorageWeek(args.record);
    ShowCollectItemIcon();
    RefreshUI();
    run = CurrentRun();
    countdown.Cancel();
    countdown = Every(this, "UpdateTime", 1, 1, [this] { UpdateTime(); });
    UpdateTime();
    KeepAsking();

    const CommonLeaderBoardModel* model = CommonLeaderBoardUtils::GetModelInstance(week);
    const bool hasPlace = CommonLeaderBoardUtils::IsInitFromServer(week);
    if (model && model->Lesson() && hasPlace && !CommonLeaderBoardUtils::IsTimeOut(week))
        TeachAt(GetNode(), *model->Lesson(), /*isLifted=*/false);
}

// Whoever leaves a final ranking takes the prize along. Else it would come back on each way home. The window stays
// until the prize flies. If that fails, it shows its cross, and the next try leaves.
void UICommonLeaderBoardMainController::OnCloseClicked() {
    const bool hasTried = Child("Root/CloseButton").IsActiveSelf();
    const bool isOwed = IsInBind() && CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(week);
    if (isOwed) OnClickCollect();
    if (!isOwed || hasTried) CloseWindowWithinUIMgr(CloseMode::Hide);
}

void UICommonLeaderBoardMainController::ClickUIMask() {
    if (std::exchange(canClickMask, false)) OnCloseClicked();
}

CommonLeaderBoardPlayerSortController& UICommonLeaderBoardMainController::Ranking() const {
    return CommonLeaderBoardUtils::SortController(week);
}

// ---- The rows

void UICommonLeaderBoardMainController::BindStorageWeek(const LeaderBoardRecord& record) {
    if (record == week) {
        ShowPlayers();  // new sheets may promise other rewards
        return RefreshLockView();
    }
    const CommonLeaderBoardPlayerSortController::Listener listener{this,
                                                                   &UICommonLeaderBoardMainController::OnRankChange};
    if (IsInBind()) Ranking().UnBindRankChangeAction(listener);
    week = record;
    RefreshLockView();

    const auto& players = Ranking().Players;
    std::erase_if(rankNodes, [&players](const auto& entry) {
        const auto& [rank, row] = entry;
        if (players.contains(rank)) return false;
        row->GetNode().SetActive(false);
        if (rank > TopRanks) row->GetNode().DestroyNow();
        return rank > TopRanks;
    });
    ShowPlayers();
    Ranking().BindRankChangeAction(listener);
    RefreshUI();
}

void UICommonLeaderBoardMainController::ShowPlayers() {
    for (const auto& [rank, player] : Ranking().Players) RowOf(rank).BindPlayer(player);
    if (pinnedRow) pinnedRow->BindPlayer(Ranking().Me());
}

void UICommonLeaderBoardMainController::OnRankChange(const CommonLeaderBoardPlayer& player) {
    if (player.Rank < 1) return;
    RowOf(player.Rank).BindPlayer(player);
    PromiseOthers();
    if (!player.IsMe()) return;
    // The ranking usually arrives just after the window has opened.
    if (pinnedRow) pinnedRow->BindPlayer(player);
    RefreshLockView();
    if (player.Rank != scrolledToRank) ScrollToMyRow();
}

// After the end, nobody is on their way any more.
void UICommonLeaderBoardMainController::PromiseOthers() const {
    const bool isOver = CommonLeaderBoardUtils::IsTimeOut(week);
    Child("Root/NoList").SetActive(!isOver && Ranking().PlayerCount() <= TopRanks);
}

RankNode& UICommonLeaderBoardMainController::RowOf(int rank) {
    auto [row, isNew] = rankNodes.try_emplace(rank);
    if (!isNew) return *row->second;
    Node& model = Child(RowTemplate);
    Node* node = Node::Copy(model, model.Parent());
    node->SetName(Format("Rank{0}", rank));
    if (auto next = std::next(row); next != rankNodes.end()) node->SetSibling(next->second->GetNode().SiblingIndex());
    row->second = node->Attach<NormalRankNode>();
    return *row->second;
}

std::shared_ptr<const Sprite> UICommonLeaderBoardMainController::GetCollectItemIcon(
    const LeaderBoardRecord& record) const {
    return record ? UserData::GetResourceIcon(record->collectItemResourceId) : nullptr;
}

void UICommonLeaderBoardMainController::ShowCollectItemIcon() {
    const auto icon = GetCollectItemIcon(week);
    if (!icon) return;
    std::vector<Node*> rows{&Child(RowTemplate)};
    if (pinnedRow) rows.push_back(&pinnedRow->GetNode());
    for (const auto& [rank, row] : rankNodes) rows.push_back(&row->GetNode());
    for (Node* row : rows)
        for (std::string_view path : {"Image (3)", "Normal/BGGroup/BG/Icon", "My/BGGroup/BG/Icon"})
            if (row->Find(path)) row->Child<Image>(path).SetSprite(icon);
}

void UICommonLeaderBoardMainController::ScrollToMyRow() {
    constexpr double layoutSeconds = 0.1;
    constexpr float scrollSeconds = 0.3f, skipDistance = 50;
    pendingScroll.Cancel();
    pendingScroll = After(this, layoutSeconds, [this] {
        scrolledToRank = Ranking().MyRank();
        auto row = rankNodes.find(std::max(scrolledToRank, TopRanks + 1));
        if (row != rankNodes.end())
            CommonUtils::ScrollViewMoveTarget(Child<ScrollView>(RankList), row->second->GetNode(), *viewport, {},
                                              scrollSeconds, skipDistance);
    });
}

// Pins the player's row to the edge of the list at which it leaves.
void UICommonLeaderBoardMainController::OnFrame() {
    if (!pinnedRow || !IsInBind()) return;
    Node& pinned = pinnedRow->GetNode();
    auto row = rankNodes.find(Ranking().MyRank());
    if (row == rankNodes.end() || row->first <= TopRanks) return pinned.SetActive(false);

    const Rect view = viewport->LocalRect();
    const float half = pinned.Size().y / 2, y = viewport->ToLocal(row->second->GetNode().Position()).y;
    const float inSight =
        std::clamp(y, view.Center().y - viewport->Size().y / 2 + half, view.Center().y + viewport->Size().y / 2 - half);
    pinned.SetActive(inSight != y);
    if (inSight != y) pinned.SetPosition(viewport->ToWorld({view.Center().x, inSight}));
}

// ---- Time and buttons

void UICommonLeaderBoardMainController::RefreshUI() {
    if (!IsInBind()) return;
    const bool canCollect = CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(week);
    Child("Root/PlayButton").SetActive(!CommonLeaderBoardUtils::IsTimeOut(week));
    Child("Root/CloseButton").SetActive(!canCollect);
    Child("Root/ReceiveButton").SetActive(canCollect);
    PromiseOthers();
    ScrollToMyRow();
}

void UICommonLeaderBoardMainController::RefreshLockView() {
    if (Node* lockView = FindObj("Root/Locked")) lockView->SetActive(!CommonLeaderBoardUtils::IsInitFromServer(week));
    if (Node* lockText = FindObj("Root/Locked/Image (1)/Text"))
        lockText->Child<Text>("").SetText(Localized("ranks_locked", Utils::FormatNumber(week->leastStarCount)));
}

std::string UICommonLeaderBoardMainController::CurrentRun() const {
    const EventWindowRow* row = Registry<EventWindowRow>::Find(&EventWindowRow::path, WindowName());
    return row && row->event->IsOpened() ? row->event->ActivityId : std::string();
}

void UICommonLeaderBoardMainController::UpdateTime() {
    if (!IsInBind()) return;
    const bool isOver = CommonLeaderBoardUtils::IsTimeOut(week);
    // Nobody can climb any more on the board of a run that the server has stopped or replaced before its end.
    if (!isOver && IsWindowOpened() && !run.empty() && run != CurrentRun()) return AnimCloseWindow();
    Child("Root/TimeGroup").SetActive(!isOver);
    Child<Text>("Root/TimeGroup/TimeText").SetText(CommonLeaderBoardUtils::GetLeftTimeText(week));
    if (const std::string& prizes = week->jsonRewardConfig; shownPrizes != prizes) {
        shownPrizes = prizes;
        ShowPlayers();
    }
    // The server may also prolong the run behind the final ranking.
    if (std::exchange(wasOver, isOver) == isOver) return;
    RefreshUI();
    KeepAsking();
}

void UICommonLeaderBoardMainController::KeepAsking() {
    constexpr double firstDelay = 2, period = 10;  // after a night in the background, the schedule comes first
    askingAgain.Cancel();
    askingAgain = Every(this, "AskAgain", firstDelay, period, [this] { AskAgain(); });
}

// The first request may have found no network, while the window promises that the others are on their way. After the
// end, the prize is that of the final ranking, which may be hours younger than the one in sight. Another request would
// make a late answer to the last one worthless.
void UICommonLeaderBoardMainController::AskAgain() const {
    using Board = CommonLeaderBoardUtils;
    const bool isMissing = Board::IsTimeOut(week)
                               ? !Board::HasFinalRanking(week) && ActivityManager::Instance().HasFreshSchedule()
                               : !Board::IsStorageWeekInitFromServer(week);
    if (!IsWindowOpened() || !isMissing || Board::IsRankingOnItsWay(week)) return;
    const CommonLeaderBoardModel* model = Board::GetModelInstance(week);
    if (model && model->Holds(week) && APIManager::Instance().HasNetwork())
        Board::ForceUpdateLeaderBoardFromServer(week);
}

void UICommonLeaderBoardMainController::OnClickCollect() {
    if (!IsInBind()) return OnCloseClicked();
    CommonLeaderBoardModel* model = CommonLeaderBoardUtils::GetModelInstance(week);
    bool isOwed = model && model->Holds(week) && CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(week);
    if (!isOwed) return OnCollected();
    model->CollectReward(week, {this, [this] { OnCollected(); }});
    Child("Root/CloseButton").SetActive(true);  // without a network there is no prize yet, but a way out
}

// ---- The sample

LeaderBoardArgs LeaderBoardArgs::Sample(const CommonLeaderBoardModel& model) {
    constexpr int players = 30, myRank = 12, hourMs = 3'600'000;
    auto record = std::make_shared<StorageCommonLeaderBoard>();
    record->leaderBoardKeyWord = std::string(model.LeadBoardKeyWord());
    record->leaderBoardId = "sample";
    record->endTime = APIManager::Now() + 9 * hourMs;
    record->jsonRewardConfig =
        Format(R"([{{"RankMin":1,"RankMax":{0},"RewardId":[{1},{2},{3}],"RewardNum":[20,150,1200]}}])", players,
               int{UserData::Diamond}, int{UserData::Energy}, int{UserData::Coin});

    Protocol::LeaderboardListItem list;
    for (int rank = 1; rank <= players; ++rank) {
        CommonLeaderBoardPlayer::Card card{
            .PlayerId = ~uint64_t{0}, .PlayerName = "Wilhelmina Wren", .AvatarIconId = rank % 20};
        if (rank == myRank) card = CommonLeaderBoardPlayer::Card::OfLocalPlayer(*record);
        card.StarCount = 188'888 / rank;
        Protocol::LeaderboardEntry& entry = *list.add_leaderboard_entries();
        entry.set_rank(static_cast<uint64_t>(rank));
        entry.set_extra(card.ToJson());
    }
    CommonLeaderBoardUtils::SortController(record).UpdateAllPlayerState(list);
    CommonLeaderBoardUtils::SortController(record).UpdateMe(list.leaderboard_entries(myRank - 1));
    return {record};
}

}
