#include "game/merge/screen/MergeWindows.h"

#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardFullController.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/screen/MergeBoardTheme.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/ToolWindow.h"
#include "platform/core/Format.h"
#include "services/analytics/PlayerFacts.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

struct MainBoardSpace : BoardSpace {
    int BagItems() const override { return Model().GetBagCount(Board); }
    int BagSize() const override { return Model().GetBagCapacity(Board); }
    int FreeCells() const override { return std::max(MergeManager::LeftEmptyGridCount(Board), 0); }
    bool IsResource(int id) const override { return UserData::IsResource(id); }
};

std::string ThemeView(std::string_view theme, MergeBoardTheme::Slot slot) {
    constexpr const char* views[] = {"BG", "TaskListBG", "BoardBG", "BoardMainBG"};
    return Format("Prefabs/Activity/{0}/{0}{1}", theme, views[slot]);
}

}

void AddMergeWindows(Feature& feature) {
    constexpr int apple = 11002, pear = 11003, clover = 30001, shears = 30101, wand = 30201;
    const std::pair<std::string_view, ItemQuestion> questions[] = {
        {UINameConst::UIPopupMergeIncreaseLevel, {.itemId = apple, .resultId = pear, .toolId = clover}},
        {UINameConst::UIPopupMergeCopy, {.itemId = pear, .resultId = pear, .resultCount = 2, .toolId = wand}},
        {UINameConst::UIPopupMergeInSplitLevel,
         {.itemId = pear, .resultId = apple, .resultCount = 2, .toolId = shears}},
        {UINameConst::UIPopupMergeWarning, {.itemId = apple}},
        {UINameConst::UIPopupThumbtack, {.itemId = apple}}};
    feature.Window<MergeMainController>(UINameConst::MergeMain);
    feature.Window<MergeBoardFullController>(UINameConst::MergeBoardFull,
                                             [] { return BoardPrompt{Localized("ui_tips_chest_drop_package")}; });
    for (const auto& [path, question] : questions) feature.Window<UIPopupMergeToolController>(path, question);

    feature.Add(MergeBoardTheme{MergeBoardThemeEnum::Mermaid,
                                [](MergeBoardTheme::Slot slot) { return ThemeView("Mermaid", slot); }});
    feature.Add(MergeBoardTheme{MergeBoardThemeEnum::RecoverCoin, [](MergeBoardTheme::Slot slot) {
                                    return RecoverCoinSkin::Get().GetAssetPathWithSkinName(
                                        ThemeView("RecoverCoin", slot));
                                }});

    feature.Provide<MainBoardSpace>();
    feature.OnLoad(LoadStep::MainBoard, [] { MergeManager::Instance().Refresh(MergeBoardEnum::Main); });
    feature.OnLoad(LoadStep::BoardPool, [] { MergeBoard::InitPool(); });
}

}
