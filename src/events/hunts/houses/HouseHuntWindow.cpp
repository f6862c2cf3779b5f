#include "events/hunts/houses/HouseHuntWindow.h"

#include <algorithm>
#include <string>
#include <utility>

#include "common/events/EventEnum.h"
#include "events/hunts/houses/HouseView.h"
#include "events/kit/views/EventHost.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

constexpr const char *KeyIcon = "Root/TopGroup/Icon", *PrizeButton = "Root/TopGroup/RewardItem/TipsBtn";

}

// --- Coming and going

void HouseHuntWindow::PrivateAwake() {
    BindClick("Root/Hammer/Add", [this] { GetHunt().OpenPacks(/*isOutOfTools=*/false); });
    BindClick("Root/HelpButton", [this] { UIManager::Instance().OpenHomeWindow(GetHunt().Edition().help); });
    BindClick(PrizeButton, [this] { ShowLastPrizes(); });
    RewardTipController::RegisterTips(Child(PrizeButton));
    EventEnum::AddRes.Listen({this, [this] { ShowTools(); }});
    auto findTool = [this](int id) {
        return id == GetHunt().GetFace().tools.front() ? &Child("Root/Hammer") : nullptr;
    };
    FlyObjectManager::Instance().AddTarget({this, findTool});
}

void HouseHuntWindow::OnOpen() {
    isSearching = false;
    ShowTools();
    ShowProgress();
    BuildHouse();
    EventHost::Say(*this, GetHunt().GetTools() > 0 ? HostLine::Hello : HostLine::Gone);
    Teach();
}

// --- What it shows

void HouseHuntWindow::ShowTools() {
    Child<Text>("Root/Hammer/NumText").SetText(Utils::FormatNumber(GetHunt().GetTools()));
}

void HouseHuntWindow::ShowProgress() {
    int done = GetHunt().HousesDone(), all = static_cast<int>(GetHunt().Houses().size());
    auto& bar = Child<Slider>("Root/TopGroup/Slider");
    bar.SetRange(0, static_cast<float>(std::max(all, 1)));
    bar.SetValue(static_cast<float>(done));
    Child<Text>("Root/TopGroup/Slider/Text").SetText(Format("{0:N0}/{1:N0}", done, all));
}

void HouseHuntWindow::ShowLastPrizes() {
    const Vec3 toEdge{0, -45};
    CommonRewardManager::Instance().ShowNormalBoxReward(Child(PrizeButton).ToWorld(toEdge), GetHunt().LastPrizes(),
                                                        TipDirection::Bottom);
}

void HouseHuntWindow::BuildHouse() {
    const HouseHunt& hunt = GetHunt();
    if (house) house->GetNode().DestroyNow();
    Child<RewardRow>("Root/RewardGroup").Show(hunt.CurrentHouse()->Prizes());
    if (hunt.HousesDone() >= std::ssize(hunt.Houses())) return;

    std::string view = Format("{0}/Level{1}", hunt.Edition().folder, hunt.HousesDone() + 1);
    Node* node = Views::Create(view, &Child("Root/Content"));
    if (!node) return;
    node->SetName("House");
    house = static_cast<HouseView*>(node->Attach(hunt.Edition().houseClass()));
    house->Show(hunt, {this, &HouseHuntWindow::OnPlaceTapped});
}

void HouseHuntWindow::Teach() {
    const HouseHuntEdition& edition = GetHunt().Edition();
    if (!house || !GetHunt().IsFirstSearchDue()) return;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node *place = &house->Place(0), *help = &Child("Root/HelpButton");
    guide.RegisterTarget(edition.searchLesson, place, {.topLayers = {place}});
    if (edition.teachesAtHelp)
        guide.RegisterTarget(edition.descLesson, help, {.topLayers = {help}});
    else
        guide.RegisterTarget(edition.descLesson, place);
    guide.Trigger(edition.searchLesson);
}

// --- One search

void HouseHuntWindow::OnPlaceTapped(int place) {
    if (isSearching) return;
    if (GetHunt().GetTools() > 0) return Search(place);
    UIManager::Instance().OpenHomeWindow(GetHunt().Edition().outOfTools);
}

void HouseHuntWindow::Search(int place) {
    constexpr double strikeSeconds = 0.5;
    std::optional<HouseFind> find = GetHunt().BreakItem(place);
    if (!find) return;
    isSearching = true;
    if (find->hasKey) busy = StayOpen();
    ShowTools();
    Node& tool = Child("Root/HammerAnim");
    tool.SetPosition(house->Cover(place).Position());
    Replay(tool);
    if (auto sound = GetHunt().Edition().searchSound) AudioManager::PlaySound(*sound);
    After(
        this, strikeSeconds, [this, find = *find] { Uncover(find); }, ClockKind::Real);
}

void HouseHuntWindow::Uncover(const HouseFind& find) {
    AudioManager::PlaySound(GetHunt().Edition().openSound);
    Vec3 place = house->Cover(find.place).Position();
    house->Uncover(find.place);
    EventHost::SayOfSearch(*this, find.prizes ? HostLine::Found : HostLine::None, GetHunt().GetTools());
    if (find.hasKey) return FlyKey(find);
    isSearching = false;
    find.prizes ? find.prizes->FlyFrom(place) : house->ShowEmpty(find.place);
}

void HouseHuntWindow::FlyKey(const HouseFind& find) {
    const Node& icon = Child(KeyIcon);
    auto land = [this, find, to = icon.Position()] {
        FlyObjectManager::Instance().PlayHintStarsEffect(to);
        ShakeManager::ShakeLight();
        ShowProgress();
        ShowPrizes(find);
    };
    FlyObjectManager::Instance().FlyObject(&icon, house->Place(find.place).Position(), icon.Position(),
                                           {.showEffect = true, .time = 1, .delayTime = 0.3f}, {this, land});
}

void HouseHuntWindow::ShowPrizes(const HouseFind& find) {
    auto goOn = [this, last = find.lastPrizes] {
        if (last)
            last->Show({this, &HouseHuntWindow::CelebrateEnd});
        else
            Start(this, GoToNextHouse());
    };
    find.prizes->Show({this, goOn});
}

void HouseHuntWindow::CelebrateEnd() {
    constexpr double seconds = 2;
    Replay(Child("Root/Finish"));
    After(
        this, seconds, [this] { AnimCloseWindow(); }, ClockKind::Real);
}

Routine HouseHuntWindow::GoToNextHouse() {
    const Busy last = busy ? std::exchange(busy, nullptr) : StayOpen();
    isSearching = true;
    co_await house->Leave();
    BuildHouse();
    ShowProgress();
    if (house) co_await house->Arrive();
    isSearching = false;
}

}
