#include "events/passes/windows/PassStrip.h"

#include <algorithm>
#include <string>

#include "events/kit/views/CounterNames.h"
#include "events/passes/windows/BattlePassTaskView.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Canvas.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

void Game_BattlePassAnim::Bind(BattlePassModel& owner) {
    if (season) return;
    season = &owner;
    restY = GetNode().AnchoredPosition().y;
    constexpr const char* views[] = {"DailyTask", "ChallengeTask", "FixedTask"};
    for (size_t i = 0; i < notes.size(); ++i) {
        notes[i].node = Views::Create(owner.Edition().names.folder + views[i], &Child("Viewport/Content"));
        Hide(i);
    }
    owner.Edition().bus.taskComplete.Listen({this, &Game_BattlePassAnim::BattlePassTaskComplete});
}

void Game_BattlePassAnim::BattlePassTaskComplete(int taskId, int total, int, int, int ofSeason) {
    constexpr int hardestDaily = 6, challenge = 9, repeated = 100;
    constexpr float seconds = 3;
    const TableBattlePassTask* task = season ? season->Tasks().GetTaskConfig(taskId) : nullptr;
    if (!task || ofSeason != season->Edition().number) return;
    const size_t place = task->difficulty <= hardestDaily ? 0
                         : task->difficulty == challenge  ? 1
                         : task->difficulty == repeated   ? 2
                                                          : notes.size();
    if (place == notes.size() || !notes[place].node) return;
    MergeBattlePassItem& note = notes[place];
    const bool isDone = total >= task->number;
    if (note.taskId != 0 && note.taskId != taskId && !isDone) return;
    note.taskId = isDone ? 0 : taskId;
    GetNode().SetAnchoredPosition({GetNode().AnchoredPosition().x, PlaceBelowOthers()});
    ShowProgress(note, *task, total);
    note.fading.Cancel();
    note.fading = After(this, seconds, [this, place] { Fade(place); });
}

// Seasons that run together count the same deeds, so each has a line of its own.
float Game_BattlePassAnim::PlaceBelowOthers() const {
    constexpr float height = 84;  // with the name that hangs below a counter at first
    float place = restY;
    for (const Node* node : GetNode().Parent()->Children()) {
        const auto* strip = node->Get<Game_BattlePassAnim>();
        if (strip == this) break;
        if (strip && strip->season && strip->season->IsRunning()) place -= height;
    }
    return place;
}

void Game_BattlePassAnim::ShowProgress(MergeBattlePassItem& note, const TableBattlePassTask& task, int total) {
    // In front of whatever else stands between the orders and the board.
    if (const auto* screen = GetNode().GetInParents<UIWindow>())
        GetNode().Require<Canvas>()->SetOrder(screen->GetCanvas()->Order() + 1);
    note.node->SetActive(true);
    const int shown = std::min(total, int{task.number});  // a last deed may bring more than was missing
    note.node->Child<Text>("Text").SetText(Utils::FormatNumber(shown) + "/" + Utils::FormatNumber(task.number));
    note.node->Child("Finish").SetActive(total >= task.number);
    note.node->Child<Image>("Icon").SetSprite(BattlePassTaskView::IconOf(*season, task));
    note.node->Child<Animator>("").Play("hint");
    CounterNames::Instance().Tell(*note.node, *season);
}

void Game_BattlePassAnim::Fade(size_t place) {
    if (!notes[place].node) return;
    auto& animator = notes[place].node->Child<Animator>("");
    animator.Play("disappear");
    notes[place].fading = After(this, animator.ClipLength("disappear"), [this, place] { Hide(place); });
}

void Game_BattlePassAnim::Hide(size_t place) {
    if (notes[place].node) notes[place].node->SetActive(false);
    notes[place].taskId = 0;
}

void Game_BattlePass::OnBound() {
    auto& owner = Owner<BattlePassModel>();
    if (const UIWindow* screen = UIManager::Instance().GetWindowByPath(UINameConst::MergeMain))
        screen->Child(owner.Edition().names.taskStrip).Require<Game_BattlePassAnim>()->Bind(owner);
}

}
