#include "events/passes/windows/BattlePassTaskView.h"

#include <algorithm>
#include <string>

#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "platform/assets/Assets.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

bool IsItemTask(const TableBattlePassTask& task) {
    return task.type == TaskType::MergerItem;
}

std::string WordsOf(const TableBattlePassTask& task) {
    const TableMergeItem* item = IsItemTask(task) ? RowOf(task.mergeid) : nullptr;
    return Localized(task.contentKey, int{task.number}, item ? Localized(item->name_key) : "");
}

}

SpritePtr BattlePassTaskView::IconOf(const BattlePassModel& season, const TableBattlePassTask& task) {
    return IsItemTask(task) ? UserData::GetResourceIcon(task.mergeid)
                            : Assets::FindSprite(season.Edition().names.atlas, task.image);
}

void BattlePassTaskView::UpdateView(const TableBattlePassTask* task, int progress) {
    if (!row || !season) return;
    if (!task) return Show(Face::Hidden);
    Show(Face::Normal);
    progress = std::min(progress, int{task->number});  // a last deed may bring more than was missing
    Node& normal = row->Child("Normal");
    normal.Child<Text>("Slider/Text").SetText(Utils::FormatNumber(progress) + "/" + Utils::FormatNumber(task->number));
    normal.Child<Slider>("Slider").SetValue(static_cast<float>(progress) / static_cast<float>(task->number));
    normal.Child<Text>("Num").SetText(Utils::FormatNumber(task->reward));
    normal.Child<Text>("Text").SetText(WordsOf(*task));
    normal.Child("Finish").SetActive(progress >= task->number);
    const char* icon = season->Edition().isEarly ? "Icon" : "IconGroup/Icon";
    normal.Child<Image>(icon).SetSprite(IconOf(*season, *task));
    UpdateActivityTime();
}

void BattlePassTaskView::Show(Face face) const {
    if (!row) return;
    row->SetActive(face != Face::Hidden);
    row->Child("Normal").SetActive(face == Face::Normal);
    row->Child("Lock").SetActive(face == Face::Locked);
    row->Child("Below").SetActive(face == Face::Below);
}

void BattlePassTaskView::UpdateActivityTime() const {
    if (!row || !season) return;
    const BattlePassTaskModel& tasks = season->Tasks();
    const float alpha = tasks.IsRefreshDue() ? 0 : 1;  // tasks that outlive their day have no time to count down
    for (const char* path : {"Normal/TimeGroup", "Lock/TimeGroup"}) {
        Node& group = row->Child(path);
        group.Child<Text>("TimeText").SetText(tasks.GetActiveTime());
        group.Require<CanvasGroup>()->SetAlpha(alpha);
    }
}

}
