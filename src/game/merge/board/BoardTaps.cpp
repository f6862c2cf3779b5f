// What a tap on the selected item or on a mine sets off, and how the board shows it.
#include <algorithm>
#include <string>
#include <utility>

#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/board/MergeEffectManager.h"
#include "game/merge/board/MergePromptManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/popups/UIPopupOneOutOfThreeController.h"
#include "game/merge/rules/Hints.h"
#include "game/merge/rules/Selling.h"
#include "game/merge/rules/Tools.h"
#include "game/merge/rules/Using.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/core/Clock.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr float ProductSoundDelay = 0.2f;
constexpr float HoeStrikes = 0.1f;  // seconds from the tap until the outputs come

constexpr std::pair<MergeItemType, SoundId> useSounds[] = {
    {MergeItemType::diamonds, SoundId::CollectGems},  {MergeItemType::energy, SoundId::CollectEnergy},
    {MergeItemType::decoCoin, SoundId::CollectCoins}, {MergeItemType::exp, SoundId::ChestOpen},
    {MergeItemType::dogCookies, SoundId::ChestOpen},  {MergeItemType::choiceChest, SoundId::ChestOpen},
    {MergeItemType::easter, SoundId::ChestOpen},      {MergeItemType::ButterFly, SoundId::ButterflyLeaves},
};

void OnHarvestLanded() {
    if (auto* bar = CurrencyGroupManager::Instance().Bar()) bar->CheckLevelUp({});
    MergeGuideLogic::Instance().ChoseCdProduct();
}

}

// The first tap selects, the next ones use.
Drop MergeBoard::TapHeld(int cell) {
    if (Drop hit = HitMine(cell); hit != Drop::Pass) return hit;
    MergeBoardItem* item = GetItem(cell);
    if (!item || cell != selectIndex || !GuideSubSystem::Instance().CanProduct()) return Drop::Done;
    item->SetTapImageActive(false);
    AudioManager::PlaySound("select", 0.6f);  // at once; what comes out is heard when it lands
    int id = item->Id();
    MergeItemPtr record = Model().GetBoardItem(cell, boardId);
    Tap tap = BoardRules::OperateItem(boardId, cell);
    ShowTap(tap, cell);
    if (tap == Tap::Produced && !MergeConfigManager::IsCanProductItem(id))
        AudioManager::PlaySound(SoundId::EnergyArrives);  // it was a timed output
    if (tap == Tap::Produced || tap == Tap::UsedUp) FinishProduceGuide(id);
    RefreshOneProduct(cell);  // it may have given its last
    // What a used-up producer leaves behind waits for a tap of its own.
    if (Model().GetBoardItem(cell, boardId) == record)
        DoUseItem(cell);
    else
        MergeEffectManager::Instance().PlayBombEffect(IndexToPosition(cell));
    return Drop::Done;
}

// ---- Producers

void MergeBoard::ShowTap(Tap tap, int cell) {
    auto& prompts = MergePromptManager::Instance();
    Vec3 place = IndexToPosition(cell);
    switch (tap) {
        case Tap::None: return;
        case Tap::Opening: return prompts.ShowBoxOpenNow(place, 1);
        case Tap::BoardFull: return TellOfNoRoom(place);
        case Tap::Recharging: AudioManager::PlaySound(SoundId::ProducerEmpty); return prompts.ShowRecharging(place, 1);
        case Tap::NoEnergy: return AskForEnergy();
        case Tap::UsedUp: AudioManager::PlaySound(SoundId::ProducerEmpty); break;
        case Tap::Produced: ShakeManager::ShakeLight(); break;
    }
    After(this, ProductSoundDelay, [] { AudioManager::PlaySound(SoundId::Produce); });
}

// Whoever hears it again and again is shown what to do: two that merge or, if there are none, something to sell. The
// bar below has the button for that.
void MergeBoard::TellOfNoRoom(Vec3 place) {
    constexpr int untilAdvice = 3;
    constexpr double untilSelected = 0.1;  // The tap itself selects what was tapped.
    const bool isAdviceDue = boardId == MergeBoardEnum::Main && ++tapsWithoutRoom % untilAdvice == 0 &&
                             !GuideSubSystem::Instance().IsShowingGuide();
    if (!isAdviceDue) return MergePromptManager::Instance().ShowTextPrompt(place, 1);
    const auto pairs = BoardRules::CalculateAutoTip(boardId, /*filterTask=*/true);
    if (!pairs.empty()) {
        auto [first, second] = pairs.front();
        ShowTip(first, second, 0);
        return MergePromptManager::Instance().ShowKey("UI_board_pair", IndexToPosition(first), 1);
    }
    const int spare = BoardRules::FindSpare(boardId);
    if (spare < 0) return MergePromptManager::Instance().ShowTextPrompt(place, 1);
    After(this, untilSelected, [this, spare] {
        SelectFocus(spare);
        MergePromptManager::Instance().ShowKey("UI_board_spare", IndexToPosition(spare), 1);
    });
}

void MergeBoard::AskForEnergy() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    bool isFirstTime = EnergyEntrance::Find() && !guide.isFinished(GuideTriggerPosition::FreeEnergy);
    if (isFirstTime && guide.Trigger(GuideTriggerPosition::AddEnergy, "0")) return;
    BuyResourceManager::Instance().TryShowBuyResource(UserData::Energy, "diamond_lack_energy", "", "");
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LACK_ENERGY_POP, "", "", "", {}, "auto");
}

void MergeBoard::FinishProduceGuide(int producerId) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    std::string wanted = guide.IsTargetTypeGuide(GuideTargetType::ProductBuild) ? guide.GetActionParams() : "";
    if (wanted.empty() || wanted == std::to_string(producerId))
        guide.FinishCurrent(GuideTargetType::ProductBuild, wanted);
    MergeGuideLogic::Instance().CheckMergeGuide();
}

// ---- Items that are used up

void MergeBoard::DoUseItem(int cell) {
    ItemUsed used = BoardRules::UseItem(boardId, cell);
    if (!used.row) return;
    for (auto [type, sound] : useSounds)
        if (IsType(used.row, type)) AudioManager::PlaySound(sound);
    if (used.isGone) {
        MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({.board = boardId});  // the bar shows nothing
        ShakeManager::ShakeLight();
    }
    if (used.gain.count > 0)
        FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().Bar(), used.gain,
                                                 IndexToPosition(cell), {.time = 0.8f, .delayTime = 0.15f},
                                                 [] { OnHarvestLanded(); });

    GuideSubSystem& guide = GuideSubSystem::Instance();
    switch (static_cast<MergeItemType>(int(used.row->type))) {
        case MergeItemType::timeBooster: PlayTimeSpeedAnimation(cell); break;
        case MergeItemType::EnergyUnlimited: FlyUnlimitedEnergy(IndexToPosition(cell)); break;
        case MergeItemType::choiceChest:
            UIManager::OpenAt<UIPopupOneOutOfThreeController>(UINameConst::UIPopupOneOutOfThree,
                                                              {used.row->id, boardId, cell});
            break;
        case MergeItemType::GreenMine:
        case MergeItemType::BlueMine:
        case MergeItemType::RedMine:
            if (guide.IsTargetTypeGuide(GuideTargetType::ProductBuild))
                guide.FinishCurrent(GuideTargetType::ProductBuild, guide.GetActionParams());
            break;
        default: break;
    }
}

void MergeBoard::FlyUnlimitedEnergy(Vec3 from) {
    constexpr int icons = 10;
    constexpr float seconds = 0.8f, gap = 0.15f;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    Node* icon = flights.FindTarget(UserData::Infinity_Energy);
    for (int i = 0; icon && i < icons; ++i)
        flights.FlyObject(icon, from, icon->Position(), {.time = seconds, .delayTime = gap * static_cast<float>(i)},
                          {icon, [icon] {
                               CurrencyGroupManager::Instance().PlayShakeAnim(UserData::Energy);
                               FlyObjectManager::Instance().PlayHintStarsEffect(icon->Position());
                               ShakeManager::ShakeLight();
                           }});
}

// ---- Mines

// Returns Pass if the tap goes on as one on any other item.
Drop MergeBoard::HitMine(int cell) {
    MergeItemPtr mine = Model().GetBoardItem(cell, boardId);
    const TableMergeItem* row = RowOf(mine);
    bool isLayered = IsType(row, MergeItemType::Mine);
    if (!MergeConfigManager::IsMine(row)) return Drop::Pass;
    if (dig) return Drop::Done;

    dig = Dig{cell};
    BoardRules::MineHit hit = BoardRules::HitMine(boardId, cell);
    if (hit.result != Tap::Produced) {
        dig.reset();
        if (hit.result != Tap::NoEnergy) {
            ShowTap(hit.result, cell);
            return Drop::Pass;
        }
        MergePromptManager::Instance().ShowKey("UI_MergeEventRelics_NoItem", IndexToPosition(cell), 1);
        // The lesson that asks for this tap waits for the next hoe.
        GuideSubSystem& guide = GuideSubSystem::Instance();
        if (guide.IsTargetTypeGuide(GuideTargetType::ProductBuild)) guide.CloseCurrent(GuideLimits::Lift);
        return isLayered ? Drop::Pass : Drop::Done;
    }
    if (!dig) return Drop::Done;  // the event has closed its window meanwhile
    dig->isRecording = false;
    dig->queued = std::move(hit.queued);

    // Cells that do not show what they hold cannot be touched until they do.
    const BoardKind* kind = BoardKind::Find(boardId);
    float seconds = std::max(kind ? kind->hoeSeconds : 0, HoeStrikes);
    for (const CellChange& change : dig->outputs)
        grids[static_cast<size_t>(change.cell)].cd = Clock::GameTime() + HoeStrikes;
    for (const CellChange& change : dig->rest) grids[static_cast<size_t>(change.cell)].cd = Clock::GameTime() + seconds;
    if (MergeBoardItem* view = GetItem(cell)) view->PlayHoeAnimator({});
    digging = Start(this, ShowDig(seconds));
    if (isLayered) AudioManager::PlaySound(SoundId::MineProduce);
    return kind && kind->hitAlsoTaps && IdAt(cell) == row->id ? Drop::Pass : Drop::Done;
}

Routine MergeBoard::ShowDig(float seconds) {
    co_await Seconds(HoeStrikes);
    ShowDigOutputs();
    co_await Seconds(seconds - HoeStrikes);
    digging = {};
    FinishDig();
}

void MergeBoard::ShowDigOutputs() {
    int cell = dig->cell, id = GetGridByIndex(cell)->id;
    std::vector<int> queued = std::exchange(dig->queued, {});
    std::vector<CellChange> outputs = std::exchange(dig->outputs, {});
    for (const CellChange& change : outputs) RefreshGrid(change);
    if (!IsActiveAndEnabled() || outputs.empty()) return;
    if (MergeBoardItem* mine = GetItem(cell)) mine->PlayAnimator("click");
    for (size_t i = 0; i < queued.size(); ++i) {
        Callback<> landed;
        if (i + 1 == queued.size()) landed = [] { AudioManager::PlaySound(SoundId::LandBesideBoard); };
        FlyItemToUnSet(queued[i], IndexToPosition(cell), std::move(landed));
    }
    FinishProduceGuide(id);
}

void MergeBoard::FinishDig() {
    if (!dig) return;
    std::exchange(digging, {}).Stop();
    ShowDigOutputs();
    Dig done = *std::exchange(dig, std::nullopt);
    for (const CellChange& change : done.rest) RefreshGrid(change);
    if (MergeBoardItem* mine = GetItem(done.cell)) mine->UpdateHoeSlider();
}

}
