#include "events/passes/windows/PassPopUps.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "events/passes/windows/BattlePassTaskView.h"
#include "events/passes/windows/PassWindows.h"
#include "events/passes/windows/UIBattlePassMainController.h"
#include "game/economy/RewardExchange.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "game/widgets/CommonRewardItem.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizeText.h"
#include "store/model/StoreModel.h"
#include "ui/popups/OfferTurns.h"
#include "ui/widgets/FitHeight.h"

namespace Game {

namespace {

constexpr double secondsToLook = 0.5;  // before a press goes on

void Report(Protocol::GameEventType event, const std::string& data1 = "", const std::string& data2 = "",
            const std::string& data3 = "") {
    GameBIManager::Instance().SendGameEvent(event, data1, data2, data3);
}

// A short list would stand in an empty window of the usual height.
void FitRows(Node& frame, size_t rows, float rowHeight) {
    constexpr float padding = 12;
    FitHeight(frame, frame.Child("Scroll View"), padding + rowHeight * static_cast<float>(rows), frame.Size().y);
}

}

// --- The start

void UIPopupBattlePassStartController::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { OnCloseClicked(); });
    BindClick("Root/Button", [this] { OnGo(); });
}

void UIPopupBattlePassStartController::OnOpen() {
    Report(Protocol::GAME_EVENT_BP_START);
}

void UIPopupBattlePassStartController::OnCloseClicked() {
    Owner<BattlePassModel>().RecordShowStart();
    EventWindow::OnCloseClicked();
}

bool UIPopupBattlePassStartController::OnBack() {
    Owner<BattlePassModel>().RecordShowStart();
    return EventWindow::OnBack();
}

void UIPopupBattlePassStartController::OnGo() {
    BattlePassModel& season = Owner<BattlePassModel>();
    season.RecordShowStart();
    AnimCloseWindow({&season, [&season] { PassWindows::OpenMain(season); }});
}

// --- The day's tasks

void UIPopupBattlePassRefreshController::PrivateAwake() {
    for (const char* button : {"Root/ButtonClose", "Root/Button"}) BindGoOn(button, [this] { OnDone(); });
}

void UIPopupBattlePassRefreshController::OnOpen() {
    After(this, secondsToLook, [this] { canGoOn = true; });
    BattlePassTaskModel& tasks = Owner<BattlePassModel>().Tasks();
    const bool isNew = args.shows == PassTaskList::NewTask;
    Child("Root/refresh").SetActive(isNew);
    Child("Root/complete").SetActive(!isNew);
    for (const char* sample : {"DailyTask", "ChallengeTask", "FixedTask"})
        Child("Root/Scroll View/Viewport/Content").Child(sample).SetActive(false);

    if (isNew) {
        Greet();
        AddNewTasks();
        std::vector<std::string> ids(3);
        const auto& daily = tasks.Storage().dailyTask->taskInfos;
        for (size_t i = 0; i < ids.size() && i < daily.Count(); ++i) ids[i] = std::to_string(daily[i]->id);
        if (daily.Count() >= ids.size()) Report(Protocol::GAME_EVENT_BP_TASK_REFRASH, ids[0], ids[1], ids[2]);
        return;
    }
    constexpr int mostRows = 100;  // of the task that repeats
    std::vector<const TableBattlePassTask*> done;
    for (const auto& [id, times] : tasks.Storage().completeDatas)
        if (const TableBattlePassTask* task = tasks.GetTaskConfig(id))
            done.insert(done.end(), static_cast<size_t>(std::clamp<int>(times, 0, mostRows)), task);
    std::ranges::stable_sort(done, {}, [](const TableBattlePassTask* task) { return int{task->difficulty}; });
    for (const TableBattlePassTask* task : done) AddRow(task, task->number);
    constexpr float rowHeight = 176;
    FitRows(Child("Root"), (done.size() + 1) / 2, rowHeight);
}

// The list comes every day, so the host has something else to say on the next one, and when the season comes back after
// four weeks.
void UIPopupBattlePassRefreshController::Greet() {
    constexpr int64_t day = 24 * 3600, greetings = 5;
    BattlePassModel& season = Owner<BattlePassModel>();
    const int64_t which = season.Tasks().Storage().refreshTime / day % greetings;
    Child("Root/refresh/Speech/Text")
        .Require<LocalizeText>()
        ->SetTerm(Format("{0}_host_new{1}", season.Edition().event.key, which > 0 ? std::to_string(which + 1) : ""));
}

// Tasks that ask for the same are steps of one way. The next step of each comes first, and so all of them are in sight.
void UIPopupBattlePassRefreshController::AddNewTasks() {
    struct Card {
        std::ptrdiff_t step;
        const TableBattlePassTask* task;
        int progress;
    };
    std::vector<Card> cards;
    const BattlePassTaskModel& tasks = Owner<BattlePassModel>().Tasks();
    for (const auto& info : tasks.Storage().dailyTask->taskInfos) {
        const TableBattlePassTask* task = tasks.GetTaskConfig(info->id);
        if (!task) continue;
        auto isStepBefore = [task](const Card& card) { return task->AsksFor(card.task->type, card.task->mergeid); };
        cards.push_back({std::ranges::count_if(cards, isStepBefore), task, info->totalNum});
    }
    std::ranges::stable_sort(cards, {}, &Card::step);
    for (const Card& card : cards) AddRow(card.task, card.progress);
}

void UIPopupBattlePassRefreshController::AddRow(const TableBattlePassTask* task, int progress) {
    constexpr int hardestDaily = 3, hardestChallenge = 9;
    Node& list = Child("Root/Scroll View/Viewport/Content");
    const char* sample = task->difficulty <= hardestDaily       ? "DailyTask"
                         : task->difficulty <= hardestChallenge ? "ChallengeTask"
                                                                : "FixedTask";
    if (!list.Find(sample)) return;
    Node* row = Node::Copy(list.Child(sample));
    row->SetParent(&list);
    row->SetActive(true);
    BattlePassTaskView(*row, Owner<BattlePassModel>()).UpdateView(task, progress);
}

void UIPopupBattlePassRefreshController::OnDone() {
    BattlePassModel& season = Owner<BattlePassModel>();
    const bool isNewDay = args.isNewDay;
    const int points = args.shows == PassTaskList::Complete ? season.Tasks().Collect() : 0;
    CloseNow();
    if (points > 0)
        UIManager::OpenAt<UIBattlePassRewardController>(season.Edition().names.reward,
                                                        {.points = points, .isNewDay = isNewDay});
}

// --- What they brought

void UIBattlePassRewardController::PrivateAwake() {
    BindGoOn("Root/ButtonClose", [this] { OnDone(); });
}

void UIBattlePassRewardController::OnOpen() {
    After(this, secondsToLook, [this] { canGoOn = true; });
    Child<Text>("Root/Reward/Text").SetText(Utils::FormatNumber(args.points));
    Report(Protocol::GAME_EVENT_BP_SCORE_POP, std::to_string(args.points));
}

void UIBattlePassRewardController::OnDone() {
    BattlePassModel& season = Owner<BattlePassModel>();
    const PassGainArgs gain = args;
    CloseNow();
    auto* main = UIManager::Instance().GetOpenedWindowByPath<UIBattlePassMainController>(season.Edition().names.main);
    if (main)
        main->UpdateTaskUI();
    else if (gain.isNewDay && season.IsRunning())
        UIManager::OpenAt<UIPopupBattlePassRefreshController>(season.Edition().names.refresh,
                                                              {.shows = PassTaskList::NewTask});
    season.Edition().bus.storeRefresh.Raise(gain.points, season.Edition().number);
}

// --- The end

void UIPopupBattlePassEndController::PrivateAwake() {
    for (const char* button : {"Root/ButtonClose", "Root/Button"}) BindClick(button, [this] { OnButton(); });
}

bool UIPopupBattlePassEndController::OnBack() {
    OnButton();
    return true;
}

void UIPopupBattlePassEndController::OnButton() {
    BattlePassModel& model = Owner<BattlePassModel>();
    auto goOn = [&model, season = args.season] {
        if (!season) return;
        using enum BattlePassModel::AfterEnd;
        const auto next = model.ConfirmEnd(season);
        if (next == OfferGoldenSide &&
            UIManager::OpenAt<UIPopupBattlePassEndBuyController>(
                model.Edition().names.endBuy, {.season = season, .mode = PassEndBuyArgs::Mode::EndBuy}))
            OfferTurns::Note(model.Edition().names.endBuy);
        if (next == ShowPrizes && season->isPurchase)
            UIManager::OpenAt<UIPopupBattlePassEndBuyController>(
                model.Edition().names.endBuy, {.season = season, .mode = PassEndBuyArgs::Mode::Receive});
        if (next == ShowPrizes && !season->isPurchase) model.ShowSettledPrizes(season);
    };
    AnimCloseWindow({&model, goOn});
}

// --- The golden side after the end

void UIPopupBattlePassEndBuyController::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { OnClose(); });
    BindClick("Root/ReceiveButton", [this] { OnClose(); });
    BindClick("Root/BuyButton", [this] { Owner<BattlePassModel>().BuyBack(args.season); });
}

void UIPopupBattlePassEndBuyController::OnOpen() {
    const BattlePassModel& model = Owner<BattlePassModel>();
    const bool isOffer = args.mode == PassEndBuyArgs::Mode::EndBuy;
    model.Edition().bus.purchase.Listen({this, &UIPopupBattlePassEndBuyController::OnPurchase});
    Report(Protocol::GAME_EVENT_BP_END_BUY_POP);
    Child("Root/BuyButton").SetActive(isOffer);
    Child("Root/ReceiveButton").SetActive(!isOffer);
    Child<Text>("Root/BuyButton/Text1").SetText(StoreModel::Instance().GetPrice(model.GetBuyBackShopId()));
    Child("Root/Text")
        .Require<LocalizeText>()
        ->SetTerm(isOffer ? "ui_battlepass_end_desc" : "ui_battlepass_end_reward");
    ShowPrizes(!args.season ? ResList{}
               : isOffer    ? model.GetBuyBack(args.season).goods
                            : model.GetSettledPrizes(args.season));
}

// Each kind stands there once, with all that comes of it. The first three are large.
void UIPopupBattlePassEndBuyController::ShowPrizes(const ResList& rewards) {
    constexpr size_t large = 3, columns = 5;
    constexpr float rowHeight = 128;
    Node& best = Child("Root/Best/Item");
    Node& other = Child("Root/Scroll View/Viewport/Content/Item");
    for (Node* sample : {&best, &other}) sample->SetActive(false);
    const ResList prizes = AddUp(rewards);
    for (size_t i = 0; i < prizes.size(); ++i) {
        const Node& sample = i < large ? best : other;
        Node* tile = Node::Copy(sample);
        tile->SetParent(sample.Parent());
        tile->SetActive(true);
        tile->Require<CommonRewardItem>()->Init(prizes[i]);
        tile->Child<Text>("Num").SetText(AmountText(prizes[i]));
        tiles.push_back({.node = tile, .type = prizes[i].id, .num = prizes[i].count});
    }
    const size_t small = prizes.size() - std::min(prizes.size(), large);
    FitRows(Child("Root"), (small + columns - 1) / columns, rowHeight);
}

bool UIPopupBattlePassEndBuyController::OnBack() {
    OnClose();
    return true;
}

// Declining the offer leads on to what the season has paid anyway.
void UIPopupBattlePassEndBuyController::OnClose() {
    BattlePassModel& model = Owner<BattlePassModel>();
    if (args.mode == PassEndBuyArgs::Mode::Receive) {
        model.NoteSettledPrizesSeen(args.season);
        FlyObjectManager::Instance().FlyObject(std::exchange(tiles, {}), nullptr);
        return AnimCloseWindow();
    }
    auto goOn = [&model, season = args.season] {
        if (!season || season->isPurchase) return;  // the payment came while the window was closing
        model.DeclineBuyBack(season);
        if (!model.GetSettledPrizes(season).empty())
            UIManager::OpenAt<UIPopupBattlePassEndBuyController>(
                model.Edition().names.endBuy, {.season = season, .mode = PassEndBuyArgs::Mode::Receive});
    };
    AnimCloseWindow({&model, goOn});
}

// Another season's purchase is none of its business.
void UIPopupBattlePassEndBuyController::OnPurchase(int season) {
    if (season != Owner<BattlePassModel>().Edition().number || !args.season || !args.season->isPurchase) return;
    if (args.mode != PassEndBuyArgs::Mode::EndBuy) return;
    Report(Protocol::GAME_EVENT_BP_END_BUY_BUY_SUCCESS);
    AnimCloseWindow();
}

}
