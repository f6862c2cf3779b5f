#include "events/errands/combo/MergeComboPlay.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "common/time/TimeTexts.h"
#include "common/view/ScrollTo.h"
#include "events/errands/ErrandEvents.h"
#include "events/errands/combo/ComboManager.h"
#include "events/kit/views/DropPanel.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardData.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"
#include "services/localization/LocalizationManager.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

constexpr const char* barName = "ComboGroup";
constexpr const char* stageList = "Middle/ComboTip";
constexpr const char* doubleHint = "Middle/DoublleTip";

ComboPlayModel& Model() {
    return ComboPlayModel::Instance();
}

// Board and buttons make room for the stave, and what the seasons count shows below it.
void MakeRoom(const MergeMainController& screen, bool isThere) {
    constexpr float scale = 0.973f, down = 38, belowStave = 60;
    auto move = [&](const std::string& part, float way) {
        Node& node = screen.Child(part);
        node.SetAnchoredPosition(node.AnchoredPosition() + Vec2{0, isThere ? -way : way});
    };
    screen.Child("Root").SetLocalScale(isThere ? scale : 1);
    for (const char* part : {"Root/Board", "Root/BottomGroup/Bttns"}) move(part, down);
    for (const char* season : {"", "_3", "_4", "_5"})
        move(Format("Root/TaskList/BattlePass{0}/Viewport", season), belowStave);
}

}

void MergeComboPlay::Attend(MergeMainController& screen) {
    Node& root = screen.Child("Root");
    Node* bar = root.Find(barName);
    if (!Model().CanShowMerge()) {
        if (!bar) return;
        MakeRoom(screen, false);
        bar->DestroyNow();
        MergeEvent::MERGE_BORAD_REFRESH_COMBO_DOUBLE.Post();
        return;
    }
    if (bar) return bar->Child<MergeComboPlay>("").Refresh();
    if (!(bar = Views::Create(View, &root))) return;
    bar->SetName(barName);
    bar->Attach<MergeComboPlay>();
    MakeRoom(screen, true);
}

void MergeComboPlay::OnCreate() {
    note = Views::Create("Activity/ComboPlay/ComboIcon", &GetNode());
    if (note) note->SetActive(false);
    Model().gained.Add({this, &MergeComboPlay::OnGained});
    EventEnum::COMBO_PLAY_COMBO_STATE_REFRESH.Listen({this, &MergeComboPlay::Refresh});
    for (auto [panel, button] : {std::pair{stageList, "Middle"}, std::pair{doubleHint, "Middle/DoubleGroup/TipsBtn"}})
        Child(panel).Require<DropPanel>()->Bind({.opener = &Child(button)});
    Child<Button>("Middle").clicked.Add({this, &MergeComboPlay::ShowStages});
    Child<Button>("Middle/DoubleGroup/TipsBtn").clicked.Add({this, &MergeComboPlay::ShowDoubleHint});
}

// What is still flying has been paid. The bar at the top tells it when the prizes are let go.
void MergeComboPlay::OnHide() {
    ++visit;
    flying = 0;
    showsNumber = false;
    filled.clear();
    for (const char* panel : {stageList, doubleHint}) Child(panel).SetActive(false);
}

// --- Notes

void MergeComboPlay::OnGained(const ComboPlayModel::Gain& gain) {
    if (!GetNode().IsActive()) return;
    const MergeBoard* board = MergeBoard::Of(MergeBoardEnum::Main);
    const ComboManager& combo = ComboManager::Instance();
    constexpr int highestNumber = 99;
    if (MergeBoardItem* item = board ? board->GetItem(gain.cell) : nullptr; item && combo.IsDisplayed())
        item->PlayComboEf(std::min(combo.Count(), highestNumber));
    filled.insert(filled.end(), gain.filled.begin(), gain.filled.end());
    FlyNotes(gain);
}

void MergeComboPlay::FlyNotes(const ComboPlayModel::Gain& gain) {
    constexpr int mostNotes = 4;
    constexpr double beforeSound = 1;
    constexpr float numberScale = 0.65f, below = 20;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    After(this, beforeSound, [] { AudioManager::PlaySound(SoundId::Combo); });
    if (Node* number =
            flights.PlayNumEffect(flights.EffectRoot().ToLocal(gain.position) - Vec3{0, below, 0}, gain.points))
        number->SetLocalScale(numberScale);

    flying += gain.points;
    const int share = (gain.points - 1) / std::min(gain.points, mostNotes) + 1;
    for (int left = gain.points, i = 0; left > 0; left -= share, ++i) {
        const Node& target = Child(i % 2 == 0 ? "FlyTarget1" : "FlyTarget2");
        auto land = [this, points = std::min(share, left), from = visit, end = Ref<const Node>(&target)] {
            if (from != visit) return;
            if (end) FlyObjectManager::Instance().PlayHintStarsEffect(end->Position(), {.playAudio = false});
            OnNoteLanded(points);
        };
        flights.FlyObject(note.Get(), gain.position, target.Position(),
                          {.showEffect = true, .time = 1.2f, .delayTime = 0.1f * static_cast<float>(i)}, {this, land});
    }
}

void MergeComboPlay::OnNoteLanded(int points) {
    constexpr double numberStays = 0.5;
    flying -= points;
    score += points;
    showsNumber = true;
    Refresh();
    if (!telling.IsRunning()) telling = Start(this, TellFilledStages());
    CancelEvery(this, "HideNumber");
    if (flying == 0)
        Every(this, "HideNumber", numberStays, numberStays, [this] {
            CancelEvery(this, "HideNumber");
            showsNumber = false;
            Refresh();
        });
}

Routine MergeComboPlay::TellFilledStages() {
    constexpr double beforeSound = 0.2, beforePrize = 0.3;
    while (stage && !filled.empty() && score >= stage->ScoreNum) {
        Replay(Child("FX_Finish"));
        co_await Seconds(beforeSound);
        AudioManager::PlaySound(SoundId::ComboPrize);
        co_await Seconds(beforePrize);
        if (filled.front().prize) filled.front().prize->FlyFrom(Child("Middle/RewardGroup").Position());
        filled.pop_front();
        score -= stage->ScoreNum;
        stage = Model().GetNextConfig(*stage);
        Refresh();
    }
}

// --- The stave

void MergeComboPlay::ShowModel() {
    stage = Model().CurStageConfig();
    score = Model().Storage().scoreNum;
    Refresh();
}

void MergeComboPlay::Refresh() {
    const bool isIdle = flying == 0 && filled.empty() && !telling.IsRunning();
    if (isIdle && (stage != Model().CurStageConfig() || score != Model().Storage().scoreNum)) return ShowModel();
    if (!stage) return;
    ShowScore();
    ShowDoubleProduction();
    if (Child(stageList).IsActive()) DressStages();
    for (const char* side : {"LeftSlider", "RightSlider"}) {
        const bool isLit = ComboManager::Instance().IsComboState();
        Child(side).Child("BG1").SetActive(isLit);
        Child(side).Child("LightBG1").SetActive(!isLit);
    }
}

void MergeComboPlay::ShowScore() {
    constexpr float seconds = 0.2f;
    const bool isDouble = Model().IsDoubleProductTime();
    const float share = isDouble ? Model().GetDoubleProgress()
                                 : std::min(static_cast<float>(score) / static_cast<float>(stage->ScoreNum), 1.f);
    for (const char* side : {"LeftSlider", "RightSlider"}) {
        auto& slider = Child<Slider>(side);
        Tween::KillOf(&slider);
        Tween::Value(slider, std::floor(share * slider.Max()), seconds).SetTarget(&slider);  // whole notes
        Child(side).Child("Handle Slide Area").SetActive(share > 0);
    }
    Child<Text>("Middle/NumberGroup/Text").SetText(Format("{0:N0}/{1:N0}", score, int{stage->ScoreNum}));
    Child<Text>("Middle/ComboTimeGroup/TimeText")
        .SetText(CommonUtils::FormatLongToTimeStr(isDouble ? Model().GetDoubleTime() : Model().PhaseTimeLeft()));

    const bool isNumber = showsNumber && !isDouble;
    const bool showsDouble = isDouble || stage->RewardId == StageRow::DoubleProduction;
    Child("Middle/NumberGroup").SetActive(isNumber);
    Child("Middle/DoubleGroup").SetActive(!isNumber && showsDouble);
    Child("Middle/RewardGroup").SetActive(!isNumber && !showsDouble);
    if (!showsDouble) RewardData::FromSlot(Child("Middle/RewardGroup")).UpdateReward(stage->RewardId, stage->RewardNum);
}

void MergeComboPlay::ShowDoubleProduction() {
    if (std::exchange(wasDouble, Model().IsDoubleProductTime()) == Model().IsDoubleProductTime()) return;
    MergeEvent::MERGE_BORAD_REFRESH_COMBO_DOUBLE.Post();
    Child("Middle/FX_Slider_Double").SetActive(wasDouble);
    if (!wasDouble) Child(doubleHint).SetActive(false);
    Child<Animator>("Middle/DoubleGroup").Play(wasDouble ? "Appear" : "Normal");
}

// It stands where the list opens.
void MergeComboPlay::ShowDoubleHint() {
    const StageRow* row = Model().DoubleStage();
    Child(stageList).SetActive(false);
    Child(doubleHint).SetActive(true);
    Child(doubleHint).Child<Text>("Text").SetText(Localized("combo_double", row ? int{row->RewardNum} : 0));
}

// --- The lines of the tune

void MergeComboPlay::ShowStages() {
    Child(stageList).SetActive(true);
    DressStages();
    After(this, 0, [this] {
        auto current = std::ranges::find_if(rows, [](const Ref<Node>& row) { return row->Child("OnBG").IsActive(); });
        auto& list = Child<ScrollView>(std::string(stageList) + "/Scroll View");
        RebuildNow(*list.Content());  // it takes its length from its rows
        if (current != rows.end()) CommonUtils::ScrollViewMoveTarget(list, **current, *list.Viewport(), {}, 0.3f, 50);
    });
}

void MergeComboPlay::DressStages() {
    Node& pattern = Child(stageList).Child("Scroll View/Viewport/Content/Item");
    const std::vector<const StageRow*> stages = Model().CurGroupList();
    pattern.SetActive(false);
    for (size_t i = 0; i < stages.size(); ++i) {
        if (i == rows.size()) rows.emplace_back(Node::Copy(pattern, pattern.Parent()));
        rows[i]->SetActive(true);
        ShowStageRow(*stages[i], *rows[i]);
    }
    for (size_t i = stages.size(); i < rows.size(); ++i) rows[i]->SetActive(false);
}

void MergeComboPlay::ShowStageRow(const StageRow& shown, Node& row) const {
    const bool isDouble = shown.RewardId == StageRow::DoubleProduction;
    row.Child("OnBG").SetActive(&shown == stage);
    row.Child("FinishIcon").SetActive(stage && shown.Order < stage->Order);
    row.Child("DoubleIcon").SetActive(isDouble);
    row.Child("Group").SetActive(!isDouble);
    if (!isDouble) RewardData::FromSlot(row.Child("Group")).UpdateReward(shown.RewardId, shown.RewardNum);
}

}
