#include "events/melon/MelonWindow.h"

#include <algorithm>

#include "common/time/TimeTexts.h"
#include "events/melon/MelonEvents.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/widgets/RedDot.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr const char* AlbumButton = "Root/PictorialButton";

}

void MelonWindow::PrivateAwake() {
    BoardWindow::PrivateAwake();
    hasAlbum = FindObj(AlbumButton) != nullptr;
    if (!hasAlbum) return;
    BindClick("Root/ButtonDelete", [this] { ThrowAway(); });
    BindClick(AlbumButton, [this] { UIManager::Instance().OpenHomeWindow(Event().Edition().windows.album); });
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Listen({this, [this](const CellSelection& selection) {
                                                      if (Board() && selection.board == Board()->BoardId())
                                                          CheckCompost(/*hasJustChosen=*/true);
                                                  }});
    Every(this, "Gift", 0, 1, [this] { ShowGiftButton(); });
    EventEnum::SUMMER_WATERMELON_ILLUSTRATED_UPDATE.Listen({this, &MelonWindow::ShowAlbumButton});
}

void MelonWindow::OnOpen() {
    BoardWindow::OnOpen();
    BindHelp(Event().Edition().windows.help);
    if (!hasAlbum) return;
    BindClick(Event().Edition().giftButton, [this] { Event().OpenGiftPopup(); });
    ShowAlbumButton();
    ShowGiftButton();
    CheckCompost();
}

void MelonWindow::OnReloadWindow() {
    if (hasAlbum) ShowAlbumButton();  // the album has closed
}

void MelonWindow::OnFirstFrame() {
    if (!hasAlbum) return;
    Node* compost = &Child("Root/ButtonDelete");
    GuideSubSystem::Instance().RegisterTarget(Event().Edition().compost, compost, {.topLayers = {compost}});
    if (const auto* itemCame = Event().Edition().itemCame) itemCame->Listen({this, [this] { CheckCompost(); }});
}

void MelonWindow::OnNewItem(const CellChange&) {
    if (!Event().Edition().itemCame) CheckCompost();
}

void MelonWindow::CheckLessons() {
    BoardWindow::CheckLessons();
    CheckCompost();
}

void MelonWindow::ShowAlbumButton() {
    MelonEvent::Finds finds = Event().GetIllustratedProgress();
    Child<Text>("Root/PictorialButton/Text").SetText(Format("{0:N0}/{1:N0}", AlbumCount(finds), finds.all));
    Child<RedDot>("Root/PictorialButton/RedPoint").SetOn(finds.isAwardDue);
}

void MelonWindow::ShowGiftButton() {
    if (!Board()) return;  // the window does not know its event yet
    Node& gift = Child(Event().Edition().giftButton);
    gift.SetActive(Event().GetCurrentPackage() != nullptr);
    if (gift.IsActiveSelf())
        gift.Child<Text>("FreeTag/Text")
            .SetText(CommonUtils::FormatLongToTimeStr(Event().GetPackageLeftTime(Event().GetCurrentPackage())));
}

int MelonWindow::CellForCompost() const {
    const MergeManager& merge = MergeManager::Instance();
    const MergeBoardEnum board = Board()->BoardId();
    if (!merge.MergeBoardIsFullAndCantMerge(board)) return -1;
    auto mayGo = [&](int cell) {
        const MergeBoard::Grid* seen = Board()->GetGridByIndex(cell);
        MergeItemPtr item = merge.GetBoardItem(cell, board);
        return seen && item && seen->id == item->id &&  // it may still fly to its cell, and its landing looks again
               Is(item, MergeItemStatus::open) && Event().CanDeleteItem(item->id);
    };
    if (mayGo(Board()->SelectIndex())) return Board()->SelectIndex();
    const std::vector<int> cells = CompostOrder();
    const auto found = std::ranges::find_if(cells, mayGo);
    return found == cells.end() ? -1 : *found;
}

void MelonWindow::CheckCompost(bool hasJustChosen) {
    if (!hasAlbum || !Board() || Board()->IsDigging() || IsBusy() || GuideSubSystem::Instance().IsShowingGuide())
        return;
    const int cell = CellForCompost();
    Child("Root/ButtonDelete").SetActive(cell >= 0);
    if (cell < 0) return;
    if (cell != Board()->SelectIndex() && !hasJustChosen) return Board()->SelectFocus(cell);  // which comes back here
    GuideSubSystem::Instance().Trigger(Event().Edition().compost);
}

void MelonWindow::ThrowAway() {
    const int cell = CellForCompost();
    if (cell < 0) return;
    Board()->SelectFocus(cell);
    MergeItemPtr item = MergeManager::Instance().GetBoardItem(cell, Board()->BoardId());
    auto discard = [this, cell, id = int{item->id}] {
        Event().DeleteItem(cell, id);
        CheckCompost();
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_MergeEvent_Delete_Desc"),
                                          .OKCallback = {this, discard},
                                          .OKButtonText = Localized("question_compost"),
                                          .HasCancelButton = true,
                                          .CancelButtonText = Localized("question_keep"),
                                          .ToolPicture = UserData::GetResourceIcon(item->id),
                                          .TargetPicture = Child<Image>("Root/ButtonDelete/Icon").GetSprite(),
                                          .IsNoGreen = true});
}

}
