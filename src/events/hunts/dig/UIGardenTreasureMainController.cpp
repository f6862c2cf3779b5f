#include "events/hunts/dig/UIGardenTreasureMainController.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "common/events/EventEnum.h"
#include "events/hunts/dig/DigShelf.h"
#include "events/hunts/dig/LawnView.h"
#include "events/kit/views/EventHost.h"
#include "events/kit/views/PrizeList.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr std::pair<int, const char*> ToolButtons[] = {{UserData::GardenShovel, "Root/ButtonGroup/Big"},
                                                       {UserData::GardenBomb, "Root/ButtonGroup/Small"}};

// Half a stick is no find yet, but it is not only soil either.
std::optional<HostLine> LineFor(const DigResult& result, const Lawn& lawn) {
    if (!result.things.empty()) return HostLine::Found;
    for (const BuriedThing& thing : lawn.things)
        if (std::ranges::find_first_of(thing.cells, result.cells) != thing.cells.end()) return {};
    return HostLine::None;
}

}

// --- Coming and going

void UIGardenTreasureMainController::PrivateAwake() {
    BindClick("Root/ButtonShop", [this] { Dig().OpenPacks(/*isOutOfTools=*/false); });
    BindHelp(UINameConst::UIGardenTreasureHelp, "Root/ButtonHelp");
    for (auto [id, button] : ToolButtons) BindClick(button, [this, id = id] { ChooseTool(id); });
    EventEnum::AddRes.Listen({this, [this] { ShowTools(); }});
    auto findTool = [this](int id) -> Node* {
        for (auto [own, button] : ToolButtons)
            if (own == id) return &Child(button);
        return nullptr;
    };
    FlyObjectManager::Instance().AddTarget({this, findTool});
}

void UIGardenTreasureMainController::OnOpen() {
    isLeaving = false;
    // Here and not at the icon, or a look at the preview would count. The lesson tells that the dig has begun.
    GuideSubSystem::Instance().SaveStorage(GardenTreasureStart);
    ShowTrack();
    ShowLawn();
    ChooseTool(UserData::GardenShovel);
    ShowTools();
    Dig().RecordEnterLevelCount();
    EventHost::Say(*this, Dig().CountTools() > 0 ? HostLine::Hello : HostLine::Gone);
    Teach();
}

LawnView& UIGardenTreasureMainController::GetLawnView() const {
    return *Child("Root/Grid/Lawn").Require<LawnView>();
}

DigShelf& UIGardenTreasureMainController::Shelf() const {
    return *Child("Root/Treasure").Require<DigShelf>();
}

// --- What it shows

void UIGardenTreasureMainController::ShowTrack() {
    auto& prizes = Child<PrizeList>("Root/LevelGroup/Prizes");
    prizes.dress = {this, [](const RewardTrack::Step& lawn, Node& row) {
                        RewardTipController::RegisterTips(row);
                        auto& button = row.Child<Button>("");
                        button.clicked.RemoveAll();
                        button.clicked.Add({&button, [&row, rewards = lawn.rewards] {
                                                const Vec3 toEdge{0, -40};
                                                CommonRewardManager::Instance().ShowNormalBoxReward(
                                                    row.ToWorld(toEdge), rewards, TipDirection::Bottom);
                                            }});
                    }};
    prizes.Show(Dig().Track(), Dig().GetProgress());
}

void UIGardenTreasureMainController::ShowLawn() {
    Child<Text>("Root/LevelGroup/Level/Text").SetText(Utils::FormatNumber(Dig().Storage().showLevelId));
    const std::optional<Lawn> lawn = Dig().CurrentLawn();
    if (!lawn) return;
    aim = -1;  // its marks go with the old lawn
    GetLawnView().Show(*lawn, Dig(), {this, &UIGardenTreasureMainController::OnTurfTapped});
    Shelf().Show(*lawn, Dig());
}

void UIGardenTreasureMainController::ShowTools() {
    for (auto [id, button] : ToolButtons)
        for (const char* state : {"Normal", "Selected"})
            Child(button)
                .Child(state)
                .Child<Text>("Num/NumText")
                .SetText(Utils::FormatNumber(UserData::Instance().GetRes(id)));
}

void UIGardenTreasureMainController::ChooseTool(int chosen) {
    tool = chosen;
    for (auto [id, button] : ToolButtons) {
        Child(button).Child("Normal").SetActive(id != tool);
        Child(button).Child("Selected").SetActive(id == tool);
    }
    AimAt(-1);
}

void UIGardenTreasureMainController::Teach() {
    if (!Dig().IsFirstSearchDue() || GetLawnView().GetLawn().side == 0) return;
    Node* turf = &GetLawnView().Turf(0);
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(GardenTreasureOpenGrid, turf, {.topLayers = {turf}});
    guide.Trigger(GardenTreasureOpenGrid);
}

// --- A tap on the lawn

void UIGardenTreasureMainController::OnTurfTapped(int cell) {
    const bool isOfAnotherRun = Dig().CurrentLawn() != GetLawnView().GetLawn();  // the window closes in a moment
    if (isLeaving || isOfAnotherRun || Dig().IsOpen(cell)) return;
    if (!UserData::Instance().CanAfford(tool, 1))
        UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupGardenTreasureNoItem);
    else if (tool == UserData::GardenBomb && aim != cell)
        AimAt(cell);
    else
        UseTool(cell);
}

void UIGardenTreasureMainController::AimAt(int cell) {
    aim = cell;
    std::vector<int> hit;
    if (cell >= 0) hit = GetLawnView().GetLawn().BlastAt(cell);
    std::erase_if(hit, [this](int each) { return Dig().IsOpen(each); });  // a turf takes a moment to leave
    GetLawnView().Mark(hit);
}

void UIGardenTreasureMainController::UseTool(int cell) {
    std::optional<DigResult> result = Dig().Dig(tool, cell);
    if (!result) return;
    bool isBlast = tool == UserData::GardenBomb;
    AudioManager::PlaySound(isBlast ? SoundId::TreasureBomb : SoundId::TreasureDig);
    AimAt(-1);
    ShowTools();
    for (int opened : result->cells) GetLawnView().Dig(opened, isBlast);
    for (int thing : result->things) flights.push_back(Start(this, CarryToShelf(thing)));
    if (!result->things.empty()) Child<PrizeList>("Root/LevelGroup/Prizes").MoveTo(result->progress);
    EventHost::SayOfSearch(*this, LineFor(*result, GetLawnView().GetLawn()), Dig().CountTools());
    if (result->prizes) Start(this, LeaveLawn(*result->prizes));
}

Routine UIGardenTreasureMainController::CarryToShelf(int thing) {
    constexpr double turfLeaves = 0.3, atRest = 0.2;
    constexpr float lifted = 1.3f, rattle = 12;
    constexpr float liftSeconds = 0.3f, pause = 0.1f, rattleSeconds = 0.06f, flySeconds = 0.8f;
    co_await Seconds(turfLeaves);
    const BuriedThing buried = GetLawnView().GetLawn().things[static_cast<size_t>(thing)];
    Node& place = Shelf().Place(thing);
    if (Node* picture = GetLawnView().TakeThing(thing)) {
        picture->SetParent(&Child("Root"), Keep::World);
        picture->SetLastSibling();
        float size = picture->LocalScale().x, turned = static_cast<float>(buried.turn);
        float onShelf = place.Size().x / picture->Size().x;
        Sequence flight;
        flight.Append(Tween::Scale(*picture, size * lifted, liftSeconds));
        flight.Join(Tween::Rotate(*picture, {0, 0, turned}, liftSeconds)).Interval(pause);
        for (float angle : {rattle, -rattle, rattle, -rattle, 0.f})
            flight.Append(Tween::Rotate(*picture, {0, 0, turned + angle}, rattleSeconds));
        flight.Append(Tween::Move(*picture, place.Position(), flySeconds).SetEase(Ease::InOutQuad));
        flight.Join(Tween::Scale(*picture, onShelf, flySeconds).SetEase(Ease::InQuad));
        while (flight.IsRunning()) co_await NextFrame();
        picture->Destroy();
    }
    Shelf().PutDown(thing);
    AudioManager::PlaySound(SoundId::TreasureFound);
    FlyObjectManager::Instance().PlayHintStarsEffect(place.Position(), {.playAudio = false});
    co_await Seconds(atRest);
}

Routine UIGardenTreasureMainController::LeaveLawn(PaidPrize prizes) {
    const Busy busy = StayOpen();
    isLeaving = true;
    for (const RoutineHandle& flight : std::exchange(flights, {})) co_await Finished(flight);
    co_await Shelf().CarryOff();
    Task<> collected;
    prizes.Show(Completing(collected));
    co_await collected;
    GoToNextLawn();
}

void UIGardenTreasureMainController::GoToNextLawn() {
    if (Dig().IsFinished()) return AnimCloseWindow();
    ShowLawn();
    ShowTools();
    AudioManager::PlaySound(SoundId::TreasureSeaTurn);
    Start(this, Shelf().BringEmpty());
    isLeaving = false;
}

}
