// Joins June's Sketchbook to the game.
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/sketchbook/MomentsLightModel.h"
#include "events/sketchbook/SketchbookPopups.h"
#include "events/sketchbook/UIMomentsLightDrawingController.h"
#include "events/sketchbook/UIMomentsLightMainController.h"
#include "events/sketchbook/UIMomentsLightShopController.h"
#include "framework/SceneHooks.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

// Counts the brushes. A free one in the shop is a dot without a number.
class SketchbookIcon : public EventIcon {
    void OnRefresh() override {
        if (const Node* dot = GetNode().FindDeep("RedPoint")) dot->Child("Label").SetActive(Sketchbook().CanPaint());
    }
};

void OpenSketchbook() {
    UIManager::Instance().OpenHomeWindow(UINameConst::UIMomentsLightMain);
}

// Spends the free brush, which would otherwise be swapped at the end.
void PaintFirstStep() {
    if (Sketchbook().CanPaint()) Sketchbook().Paint(Sketchbook().PicInPlay()->Id);
}

ResList FinishPicture() {
    const MomentsLightPic* pic = Sketchbook().PicInPlay();
    if (!pic) return {};
    for (bool isFinished = false; !isFinished;) {
        if (Sketchbook().GetBrush() < 1) Sketchbook().AddBrush(1);
        std::optional<BrushStroke> stroke = Sketchbook().Paint(pic->Id);
        if (!stroke) return {};
        isFinished = stroke->isLast;
    }
    return pic->Prize();
}

int PaintedPictures() {
    int painted = 0;
    for (const MomentsLightPic* pic : Sketchbook().GetMomentsLightPics())
        painted += Sketchbook().GetPicStatus(pic->Id) == MomentsLightModel::MomentsLightPicStatus::Completed;
    return painted;
}

void ChangeBrushes(int count) {
    UserData& player = UserData::Instance();
    count < 0 ? player.ConsumeRes(UserData::Brush, -count, {}) : player.AddRes(UserData::Brush, count, {});
}

void AddOptions(Feature& feature) {
    feature.ScriptKey("brushes", [] { return Sketchbook().GetBrush(); });
    feature.ScriptKey("pictures-painted", PaintedPictures);
    constexpr const char* category = "拾光绘本 ";
    feature.Option({"ResetMomentsLight", category, "重置"}, [] {
        Sketchbook().RestartRun();
        EventTrials::ForgetGuideSteps({2401, 2402, 2403, 2404});
    });
    feature.Option({"OpenMain", category, "打开主界面"}, OpenSketchbook);
    feature.Option({"brushCount", category, "修改画笔"}, ChangeBrushes, [] { return Sketchbook().GetBrush(); });
    feature.Option({"OpenFailWindow", category, "打开失败窗口"},
                   [] { UIManager::Instance().OpenSample(UINameConst::UIPopupMomentsLightFail); });
}

}

void AddSketchbook(Feature& feature) {
    EventSetup event(feature, Sketchbook(), {.join = PaintFirstStep, .earn = FinishPicture});
    event.Window<UIMomentsLightMainController>(UINameConst::UIMomentsLightMain);
    event.Window<UIMomentsLightDrawingController>(UINameConst::UIMomentsLightDrawing, {.picId = 1});
    event.Window<UIMomentsLightShopController>(UINameConst::UIMomentsLightShop);
    event.Window<UIPopupMomentsLightFailController>(UINameConst::UIPopupMomentsLightFail,
                                                    {.paid = {UserData::Energy, 15}});
    event.Window<UIPopupMomentsLightNoticeController>(UINameConst::UIPopupMomentsLightNotice, [] {
        return NoticeUIData{.DescString = Localized("sketchbook_empty"),
                            .OKButtonText = Localized("sketchbook_to_shop"),
                            .HasCancelButton = true,
                            .CancelButtonText = Localized("sketchbook_to_board")};
    });
    feature.OnLoad(LoadStep::OtherModels, {&Sketchbook(), &MomentsLightModel::BagSpareBrushes});
    event.EndPopUp("MomentsLightModel.CanShowUI");

    EventEntry entry{.key = "Dc_HomeMomentsLight",
                     .view = "Prefabs/Activity/MomentsLight/DynamicHome_MomentsLight",
                     .open = OpenSketchbook,
                     .redDot =
                         [] {
                             if (Sketchbook().CanPaint()) return Sketchbook().GetBrush();
                             return int{Sketchbook().IsDailyShopHaveFreeItem()};
                         },
                     .tokens = {UserData::Brush},
                     .introduction = MomentsLightEntrance};
    event.Entry<SketchbookIcon>(entry);
    entry.key = "Dc_GameMomentsLight";
    entry.view = "Prefabs/Activity/MomentsLight/DynamicGame_UIMomentsLight";
    entry.isShown = [] { return !Sketchbook().IsAllPicsCompleted(); };
    entry.progress = [] { return Sketchbook().ToNextBrush(); };
    event.Entry<SketchbookIcon>(entry);
    feature.Add(HomeGuideStep{
        [] { return Sketchbook().IsRunning() && IntroduceEntry("Dc_HomeMomentsLight", MomentsLightEntrance); }});

    feature.Add(ResourceOwner{.ids = {UserData::Brush},
                              .get = [] { return Sketchbook().GetAllBrushes(); },
                              .add = [](int, int count, const ItemChangeReasonArgs&) { Sketchbook().AddBrush(count); },
                              .grants = ResourceOwner::Grants::HubTellsBefore});
    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::MomentsOfLight,
                                            {&Sketchbook(), &MomentsLightModel::OnProduct});
    AddPacks(feature, Sketchbook(),
             {.contents = {MomentsLightConfigManager::path, "BundleItemList", "BundleItemCountList"}});
    AddOptions(feature);
}

}
