// Teaches the simple player June's Sketchbook: it looks in when it has a brush, takes the free one of the day, and
// paints until none is left.
#include <string>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "events/sketchbook/UIMomentsLightDrawingController.h"
#include "framework/Feature.h"
#include "platform/core/Format.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// All brushes that are left at the end are swapped.
ResList SwapOfBrushes() {
    ResData worth = Sketchbook().GetMomentsLightExchangeResConfig();
    worth.count *= Sketchbook().GetBrush();
    return worth.count > 0 ? ResList{worth} : ResList();
}

bool HasSomethingToDo() {
    return Sketchbook().CanPaint() || Sketchbook().IsDailyShopHaveFreeItem();
}

bool VisitSketchbook(SimplePlayer& player) {
    return Sketchbook().IsRunning() && HasSomethingToDo() && OpenEntry(player, "Dc_GameMomentsLight");
}

bool ChoosePicture(SimplePlayer& player) {
    if (!player.IsInFront(UINameConst::UIMomentsLightMain) || !Sketchbook().IsRunning() || !HasSomethingToDo())
        return false;
    player.Wait(1.5);  // the page may have to open, and the list to scroll
    std::string page = Format("Root/Scroll View/Viewport/Content/Page{0}", Sketchbook().PicInPlay()->Id);
    if (!player.CanPress(UINameConst::UIMomentsLightMain, page)) return false;
    player.Press("chose a picture", UINameConst::UIMomentsLightMain, page, {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool PaintPicture(SimplePlayer& player) {
    constexpr const char *paint = "Root/NewItem", *shop = "Root/ButtonBuy";
    if (!player.IsInFront(UINameConst::UIMomentsLightDrawing)) return false;
    player.Wait(SimplePlayer::Patience);
    if (!player.CanPress(UINameConst::UIMomentsLightDrawing, paint)) return false;
    if (!UIManager::Opened<UIMomentsLightDrawingController>()->CanPaint()) return true;
    if (Sketchbook().IsDailyShopHaveFreeItem()) {
        player.Press("went for the free brush", UINameConst::UIMomentsLightDrawing, shop, {});
        player.Wait(SimplePlayer::Patience);
        return true;
    }
    if (!Sketchbook().CanPaint()) return false;

    const MomentsLightPic& pic = *Sketchbook().PicInPlay();
    const int brushes = Sketchbook().GetBrush();
    const bool isLast = Sketchbook().StepsOf(pic.Id) + 1 == pic.Step;
    const ResList prize = isLast ? ResData::FromLists(pic.RewardItem, pic.RewardCount) : ResList();
    player.Press(Format("painted picture {0}", pic.Id), UINameConst::UIMomentsLightDrawing, paint,
                 {.change = CountRewards(prize)});
    if (Sketchbook().GetBrush() != brushes - 1) player.Fail("the stroke has not cost a brush");
    player.Count("strokes painted");
    if (isLast) player.Count("pictures painted");
    return true;
}

bool TakeFreeBrush(SimplePlayer& player) {
    const std::string button = "Root/ThreeLayout/Today1/BuyButton";
    if (!player.IsInFront(UINameConst::UIMomentsLightShop) || !Sketchbook().IsDailyShopHaveFreeItem()) return false;
    player.Wait(SimplePlayer::Patience);
    if (!player.CanPress(UINameConst::UIMomentsLightShop, button)) return false;
    player.Press("took the free brush", UINameConst::UIMomentsLightShop, button, {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddSketchbookHabits(Feature& feature) {
    feature.Add(PossiblePrize{SwapOfBrushes});
    feature.Add(PlayerHabit{"sketchbook visits", UINameConst::MergeMain, 20, VisitSketchbook});
    feature.Add(PlayerDuty{"pictures chosen", ChoosePicture});
    feature.Add(PlayerDuty{"sketchbook moves", PaintPicture});
    feature.Add(PlayerDuty{"free brushes taken", TakeFreeBrush});
}

}
