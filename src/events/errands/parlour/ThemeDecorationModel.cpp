#include "events/errands/parlour/ThemeDecorationModel.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "decoration/room/windows/UIChooseRoomController.h"
#include "decoration/room/windows/UIPopupDownLoadController.h"
#include "decoration/world/model/DecoManager.h"
#include "events/errands/parlour/ThemeDecorationEvents.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/model/Uncollected.h"
#include "events/kit/views/EventSkins.h"
#include "framework/SceneFsm.h"
#include "game/orders/model/OrderValue.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/input/Input.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/popups/GuideState.h"

namespace Game {

namespace {

const Config::ThemeDecorationConfigManager& ParlourSheets() {
    return Config::ThemeDecorationConfigManager::Instance();
}

void ReportScore(int change, int score, const std::string& reason) {
    EventEnum::ThemeDecorationScoreChange.Raise(change);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_THEME_DECORATION_RADISH_CHANGE, std::to_string(change),
                                            std::to_string(score), reason);
}

// The player finds it in the barn. A later run sells another style of what stands there already.
void Deliver(int furniture) {
    RoomManager::Instance().AddActivityNodes(furniture);
    const auto barn = SavedHome().roomData.Get(ThemeDecorationModel::ActivityRoomId);
    const auto there = barn ? barn->roomNodes.Get(furniture) : nullptr;
    if (there && there->status >= static_cast<int>(RoomItem::Status::Received)) there->isStyleDue = true;
}

}

ThemeDecorationModel::ThemeDecorationModel()
    : EventModel({.key = "parlour",
                  .type = "OPS_EVENT_TYPE_THEME_DECORATION",
                  .unlock = FuncUnlockType::ThemeDecoration,
                  .loadSheets = LoadSheets<Config::ThemeDecorationConfigManager>,
                  .endReason = Protocol::ITEM_CHANGE_REASON_THEME_DECORATION_GET},
                 &StorageHome::themeDecoration) {}

// --- The run

int64_t ThemeDecorationModel::PreviewLength() const {
    return MinutesIn(ParlourSheets().GlobalList.First(), &Config::ThemeDecorationGlobalConfig::PreheatTime);
}

int64_t ThemeDecorationModel::FarewellLength() const {
    if (Storage().isBuyPreEnd) return 0;
    return trialFarewell.value_or(
        MinutesIn(ParlourSheets().GlobalList.First(), &Config::ThemeDecorationGlobalConfig::ExtendBuyTime));
}

void ThemeDecorationModel::OnRunBegins(StorageThemeDecoration& record) {
    const auto& global = *ParlourSheets().GlobalList.First();
    trialFarewell.reset();
    record.score = global.InitCoin;
    record.unLockStoreLevel.Add(ParlourSheets().StoreLevelList[0].Id);
}

// The pictures of the things are in the skin that comes with them.
void ThemeDecorationModel::FollowSheets() {
    Storage().skinName = ParlourSheets().GlobalList[0].SkinName;
}

void ThemeDecorationModel::OnScheduled() {
    EventSkins::Use(*this, SkinName());
    Storage().preEndBuyTime = FarewellStart();  // nothing sells it yet, so there is no time to buy it in
}

ResList ThemeDecorationModel::Settle(StorageThemeDecoration& record) {
    return Uncollected::TakeAll(record.unCollectRewards);
}

std::string ThemeDecorationModel::SkinName() const {
    const std::string& skin = Storage().skinName;
    return skin.empty() ? std::string(EventSkins::Default) : skin;
}

std::vector<std::string> ThemeDecorationModel::SkinsInUse() const {
    std::vector<std::string> skins = {SkinName()};
    for (const auto& [runId, record] : SavedHome().themeDecoration)
        if (record && !record->unCollectRewards.IsEmpty()) skins.push_back(record->skinName);
    return skins;
}

// --- More time

bool ThemeDecorationModel::CanBuyEnd() const {
    return !Storage().isBuyPreEnd && Storage().preEndBuyTime > Now();
}

int64_t ThemeDecorationModel::ShownTimeLeft() const {
    return Phase() == EventPhase::Farewell ? std::max<int64_t>(Storage().preEndBuyTime - Now(), 0) : PhaseTimeLeft();
}

StorageThemeDecoration* ThemeDecorationModel::FindRunToExtend() {
    if (IsAvailable() && !Storage().isBuyPreEnd) return &Storage();
    for (const auto& [runId, record] : SavedHome().themeDecoration)
        if (record && !record->isBuyPreEnd && record->endTime > Now()) return record.get();
    return nullptr;
}

void ThemeDecorationModel::PurchaseSuccess(const Config::TableShop& /*row*/) {
    StorageThemeDecoration* run = FindRunToExtend();
    if (run) run->isBuyPreEnd = true;
    if (IsInitFromServer()) {
        const auto& global = *ParlourSheets().GlobalList.First();
        CommonRewardManager::Instance().PopCommonReward(
            ResData::FromLists(global.ExtendBuyRewardId, global.ExtendBuyRewardNum), Grant::Now, Info().endReason);
    }
    if (run) EventEnum::ThemeDecorationBuySuccess.Raise(run->activityId);
}

void ThemeDecorationModel::SetPreEndLeft(int seconds) {
    trialFarewell = std::max<int64_t>(static_cast<int64_t>(EndTime) - Now() - seconds * SecondMs, 0);
    InitServerDataFinish();
}

void ThemeDecorationModel::SetPreEndBuyLeft(int seconds) {
    Storage().preEndBuyTime = Now() + seconds * SecondMs;
}

// --- Ribbons

void ThemeDecorationModel::AddScore(int count, const std::string& reason) {
    if (count < 1 || !IsRunning()) return;
    Storage().score += count;
    Storage().totalScore += count;
    ReportScore(count, Storage().score, reason);
}

bool ThemeDecorationModel::ReduceScore(int count, const std::string& reason) {
    if (!IsRunning() || Storage().score < count) return false;
    Storage().score -= count;
    ReportScore(-count, Storage().score, reason);
    return true;
}

int ThemeDecorationModel::GetTaskValue(const StorageOrderItem& order) {
    constexpr int valueOfOne = 20, most = 8;
    const int value = CommonUtils::GetTaskValue(&order);
    const auto& rows = ParlourSheets().TaskRewardList;
    if (rows.IsEmpty()) return std::min(value / valueOfOne + 1, most);
    const auto* row = std::ranges::find_if(rows, [value](const auto& each) { return each.Max_value >= value; });
    return row == rows.end() ? 0 : int{row->Output};
}

// The sheets may put more on the shelves while the run lasts.
bool ThemeDecorationModel::WantsRibbons() const {
    return IsRunning() &&
           !std::ranges::all_of(GetCurStoreLevel().StoreItemList, [this](int id) { return IsBought(id); });
}

// --- The shelves

const ThemeDecorationModel::Shelf& ThemeDecorationModel::GetCurStoreLevel() const {
    const auto& shelves = ParlourSheets().StoreLevelList;
    for (const Shelf& shelf : shelves)
        if (!std::ranges::all_of(shelf.StoreItemList, [this](int id) { return IsBought(id); })) return shelf;
    return shelves[shelves.Count() - 1];
}

int ThemeDecorationModel::CountAffordable() const {
    if (!IsRunning()) return 0;
    return static_cast<int>(std::ranges::count_if(GetCurStoreLevel().StoreItemList, [this](int id) {
        return !IsBought(id) && ParlourSheets().StoreItemList.Find(id)->Price <= GetScore();
    }));
}

bool ThemeDecorationModel::BuyStoreItem(const Thing& thing) {
    const Shelf& shelf = GetCurStoreLevel();
    if (IsBought(thing.Id) || std::ranges::count(shelf.StoreItemList, thing.Id) == 0) return false;
    if (!ReduceScore(thing.Price, "BuyItem")) return false;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_THEME_DECORATION_RADISH_EXCHANGE,
                                            std::to_string(thing.Id), std::to_string(shelf.Id),
                                            std::to_string(GetScore()));
    Storage().finishStoreItemList.Add(thing.Id);
    if (std::ranges::all_of(shelf.StoreItemList, [this](int id) { return IsBought(id); })) {
        Storage().collectStoreLevel.Add(shelf.Id);
        Storage().collectStoreCompleteLevel.Add(shelf.Id);
    }
    if (thing.Type == Config::ThemeDecorationStoreItemType::BuildItem)
        Deliver(thing.RewardId.front());
    else
        CommonRewardManager::Instance().PopCommonReward(
            ResData::FromLists(thing.RewardId, thing.RewardNum), Grant::Now, Info().endReason,
            {this, [id = int{thing.Id}] { EventEnum::ThemeDecorationBuyStoreItem.Raise(id); }});
    EventEnum::ThemeDecorationBuyStoreItem.Raise(thing.Id);
    return true;
}

// --- The barn

void ThemeDecorationModel::Install(const Thing& thing) {
    GoToBarn({this, [node = thing.RewardId.front()] { EventEnum::BuildingInstall.Post(node); }});
}

void ThemeDecorationModel::GoToBarn(Callback<> arrived) {
    RoomManager& rooms = RoomManager::Instance();
    if (rooms.GetRoomId() == ActivityRoomId && !DecoManager::Instance().IsInWorld) return arrived();
    if (!RoomWindowUtils::IsOnDevice(ActivityRoomId)) {
        Callback<> enter(this, [this, arrived] {
            if (IsRunning()) GoToBarn(arrived);
        });
        // The player may say no. The shelves begin their lesson anew.
        DropGuideStepAt({ThemeDecorationExchange});
        UIManager::Open<UIPopupDownLoadController>({.roomId = ActivityRoomId, .enter = std::move(enter)});
        return;
    }
    RoomWindowUtils::Enter(ActivityRoomId, &UIManager::Close<UIChooseRoomController>, std::move(arrived));
}

void ThemeDecorationModel::OnPhaseBegins(EventPhase phase) {
    CheckOrDownloadOtherRes();
    if (phase == EventPhase::Running) return;
    CanShowBuyPreEndUIEachDay();
    auto* download = UIManager::Opened<RoomDownloadWindow>();
    if (download && download->RoomId() == ActivityRoomId) download->CloseNow();  // the way into the barn is closed
}

// The barn does not ship. It comes while the preview lasts, so that nobody has to wait for it.
void ThemeDecorationModel::CheckOrDownloadOtherRes() {
    if (IsAvailable() && !RoomWindowUtils::IsOnDevice(ActivityRoomId) && RoomWindowUtils::CanDownload() &&
        !DownloadUtils::HasDownloadTask(ActivityRoomId))
        DownloadUtils::DownloadRes({.owner = this}, ActivityRoomId);
}

// --- Windows

bool ThemeDecorationModel::CanShowStartPopup() {
    return IsRunning() && PopUpOnce(Storage().isStart, [this] {
               return UIManager::Instance().OpenHomeWindow(
                          EventSkins::PathOf(UINameConst::UIPopupThemeDecorationStart, SkinName())) != nullptr;
           });
}

bool ThemeDecorationModel::CanShowPreheatPopup() {
    return Phase() == EventPhase::Preview && UIManager::Instance().OpenHomeWindow(EventSkins::PathOf(
                                                 UINameConst::UIPopupThemeDecorationPreview, SkinName()));
}

bool ThemeDecorationModel::CanShowPreheatPopupEachDay() {
    return PopUpDaily("ThemeDecoration", EventSkins::PathOf(UINameConst::UIPopupThemeDecorationPreview, SkinName()),
                      [this] { return CanShowPreheatPopup(); });
}

bool ThemeDecorationModel::CanShowBuyPreEndUI() const {
    return Phase() == EventPhase::Farewell && !Storage().isBuyPreEnd;
}

bool ThemeDecorationModel::CanShowBuyPreEndUIEachDay() {
    return PopUpDaily("ThemeDecorationBuyPreEndUI", [this] { return CanShowBuyPreEndUI(); });
}

void ThemeDecorationModel::OpenShop() {
    if (IsRunning())
        UIManager::Instance().OpenHomeWindow(EventSkins::PathOf(UINameConst::UIThemeDecorationShop, SkinName()));
}

const ThemeDecorationModel::Thing* ThemeDecorationModel::FindWaitingFurniture() const {
    RoomManager& rooms = RoomManager::Instance();
    Room* barn = rooms.CurrentInRoom();
    if (!barn || barn->Id() != ActivityRoomId) return nullptr;
    const RoomData& data = barn->Data();
    const auto& things = ParlourSheets().StoreItemList;
    const Thing* waiting = std::ranges::find_if(things, [&](const Thing& thing) {
        const int node = thing.RewardId.front();
        if (thing.Type != Config::ThemeDecorationStoreItemType::BuildItem || !rooms.CanGetActivityNodes(node) ||
            !data.GetRoomNode(node))
            return false;
        return data.GetNodeStatus(node) < RoomItem::Status::Received || data.GetNodeStorage(node)->isStyleDue;
    });
    return waiting == things.end() ? nullptr : waiting;
}

// The barn tells its story first when the player comes for the first time.
void ThemeDecorationModel::OpenShopWhenQuiet() {
    constexpr double nextFrame = 0;
    if (SceneFsm::Current() == StatusType::Game) return;  // that pop-up has led to the board
    if (!Input::IsLocked() && !StoryState::Get().IsShowingStory()) {
        if (const Thing* waiting = FindWaitingFurniture()) return Install(*waiting);
        // The player has asked for the shop, so no further pop-up comes before it.
        if (AutoPopUpUIQueue::Instance().IsMovingOn() || UIManager::Instance().CanShowOtherWindows()) return OpenShop();
    }
    After(Presence::Owner(), nextFrame, [] { Parlour().OpenShopWhenQuiet(); });
}

void ThemeDecorationModel::OpenEntry() {
    if (!IsRunning()) return void(CanShowPreheatPopup());
    // Whoever knows the way needs no invitation any more. The first one teaches it.
    if (GuideSubSystem::Instance().HasLearned(ThemeDecorationStart)) Storage().isStart = true;
    GoToBarn({this, &ThemeDecorationModel::OpenShopWhenQuiet});
}

}
