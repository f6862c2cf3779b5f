// Joins The Lost Key and The Hen House to the game.
#include "events/hunts/HuntWindows.h"
#include "events/hunts/houses/HouseHuntWindow.h"
#include "events/hunts/houses/HouseHunts.h"
#include "events/kit/EventSetup.h"
#include "events/kit/packs/PackWindow.h"
#include "events/kit/views/EventViewCache.h"
#include "framework/DebugPanel.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/core/Format.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

struct HouseHuntJoints {
    std::string_view popUp, endPopUp;  // their names in the queue
    std::string homeIcon, boardIcon;
    EnergyTapOrder turn;
    const char* sheetsPath;
};

// Searches one place after another until something turns up.
ResList FindNextPrize(HouseHunt& hunt) {
    while (hunt.CanPlay()) {
        const HouseLevel house = *hunt.CurrentHouse();
        int place = 0;
        while (hunt.IsBreak(place)) ++place;
        if (hunt.GetTools() < 1) hunt.AddTools(1);
        std::optional<HouseFind> find = hunt.BreakItem(place);
        if (!find) return {};
        if (!find->hasKey && !find->prizes) continue;
        ResList won =
            find->hasKey ? ResData::FromLists(house.FinishReward, house.FinishRewardCount) : ResList{find->prize};
        if (find->lastPrizes)
            for (const ResData& prize : hunt.LastPrizes()) won.push_back(prize);
        return won;
    }
    return {};
}

template <class Model>
void AddHouseHunt(Feature& feature, const HouseHuntJoints& joints) {
    Model& model = Model::Instance();
    HouseHunt* hunt = &model;
    const HouseHuntEdition& edition = model.Edition();
    EventSetup event(
        feature, model,
        {.join = {&model, [hunt] { hunt->Start(); }}, .earn = {&model, [hunt] { return FindNextPrize(*hunt); }}});
    event.template Window<HuntStart>(edition.face.start);
    event.template Window<HouseHuntWindow>(edition.face.main);
    event.template Window<PackWindow>(edition.face.packs);
    event.template Window<HuntOutOfTools>(edition.outOfTools);
    event.template Window<EventNotice>(edition.help);
    event.template Window<EventNotice>(edition.goodbye);
    for (int i = 1; i <= HouseHunt::MostHouses; ++i)
        feature.Add(EventViewRow{Format("{0}/Level{1}", edition.folder, i), &model});
    event.PopUp(joints.popUp, {&model, [hunt] { return hunt->CanShowUI(); }});
    event.EndPopUp(joints.endPopUp, {&model, [hunt] { return hunt->SayGoodbye(); }});

    EventEntry entry{.key = edition.face.homeIcon,
                     .view = joints.homeIcon,
                     .open = {&model, [hunt] { hunt->OpenMainPopup(); }},
                     .redDot = {&model, [hunt] { return hunt->CanPlay() ? hunt->GetTools() : 0; }},
                     .tokens = edition.face.tools};
    event.Entry(entry);
    entry.key = edition.face.boardIcon;
    entry.view = joints.boardIcon;
    entry.isShown = {&model, [hunt] { return hunt->CanPlay(); }};
    entry.progress = {&model, [hunt] { return hunt->ToNextTools(); }};
    event.Entry(entry);

    feature.Add(
        ResourceOwner{.ids = edition.face.tools,
                      .get = {&model, [hunt] { return hunt->GetAllTools(); }},
                      .add = {&model, [hunt](int, int count, const ItemChangeReasonArgs&) { hunt->AddTools(count); }}});
    BoardHooks::Instance().energyTapped.Add(joints.turn,
                                            {&model, [hunt](const EnergyTap& tap) { hunt->TryProduct(tap); }});
    AddPacks(feature, model, {.contents = {joints.sheetsPath, "RewardId", "RewardCount"}});
}

int Describe(const std::string& words) {
    size_t gap = words.find(' ');
    std::string key = words.substr(0, gap), what = gap == std::string::npos ? "" : words.substr(gap + 1);
    const auto& hunt = dynamic_cast<const HouseHunt&>(*EventTrials::Find(key).model);
    if (what == "tools") return hunt.GetTools();
    if (what == "houses") return hunt.HousesDone();
    if (what == "searches") return static_cast<int>(hunt.Searched().Count());
    throw ScriptFailure("ask for tools, houses or searches");
}

void AddOptions(Feature& feature) {
    feature.ScriptKey("hunt", Describe);
    TreasureHuntModel& keys = TreasureHuntModel::Instance();
    LuckyGoldenEggModel& hens = LuckyGoldenEggModel::Instance();
    auto restart = [](auto& model, const std::vector<int>& lessons) {
        model.RestartRun();
        model.ForgetPopUps();
        EventTrials::ForgetGuideSteps(lessons);
    };
    constexpr const char *keyCategory = "砸罐子活动", *henCategory = "幸运金蛋";
    feature.Option({"ClearTreasureHuntStorage", keyCategory, "清除数据"}, DebugPanel::HideThen([&keys, restart] {
                       restart(keys, {6001, 6002, 6003});
                   }));
    feature.Option(
        {"SetHammer", keyCategory, "添加锤子"},
        [](int count) { UserData::Instance().AddRes(UserData::Hammer, count, {}); },
        [&keys] { return keys.GetTools(); });

    feature.Option({"ClearLuckyGoldenEggStorage", henCategory, "清除数据"}, [&hens, restart] {
        restart(hens, {3900, 3901, 3902});
    });
    feature.Option(
        {"SetEgg", henCategory, "设置蛋数量"},
        [](int count) { UserData::Instance().AddRes(UserData::GoldenEgg, count, {}); },
        [&hens] { return hens.GetTools(); });
    feature.Option(
        {"LuckyGoldenEggGroupId", henCategory, "幸运金蛋分组"}, [&hens](int group) { hens.Storage().payLevel = group; },
        [&hens] { return int{hens.Storage().payLevel}; });
    feature.Option({"ClearLuckyGoldenEggPreTime", henCategory, "设置预热时间为0"}, [&hens] { hens.SetPreviewLeft(0); });
}

}

void AddHouseHunts(Feature& feature) {
    AddHouseHunt<TreasureHuntModel>(feature, {.popUp = "TreasureHuntModel.CanShowUI",
                                              .endPopUp = "TreasureHuntModel.SayGoodbye",
                                              .homeIcon = "Prefabs/Activity/TreasureHunt/DynamicHome_TreasureHunt",
                                              .boardIcon = "Prefabs/Activity/TreasureHunt/DynamicGame_TreasureHunt",
                                              .turn = EnergyTapOrder::TreasureHunt,
                                              .sheetsPath = TreasureHuntConfigManager::path});
    AddHouseHunt<LuckyGoldenEggModel>(feature,
                                      {.popUp = "LuckyGoldenEggModel.CanShowUI",
                                       .endPopUp = "LuckyGoldenEggModel.SayGoodbye",
                                       .homeIcon = "Prefabs/Activity/LuckyGoldenEgg/DynamicHome_LuckyGoldenEgg",
                                       .boardIcon = "Prefabs/Activity/LuckyGoldenEgg/DynamicGame_LuckyGoldenEgg",
                                       .turn = EnergyTapOrder::GoldenEgg,
                                       .sheetsPath = LuckyGoldenEggConfigManager::path});
    AddOptions(feature);
}

}
