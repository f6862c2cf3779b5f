// Joins the card album to the game.
#include <memory>

#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/kit/EventSetup.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlightTools.h"
#include "platform/core/Log.h"
#include "platform/data/JsonValue.h"

namespace Game {

using namespace CardAlbum;

namespace {

CardCollectionActivityModel& Run() {
    return CardCollectionActivityModel::Instance();
}

// Collects what is missing in the first book that is not full.
ResList FillNextBook() {
    auto theme = CardCollectionModel::ThemeInUse();
    if (!theme) return {};
    for (const CardCollectionCardBookState& book : theme->Books()) {
        if (book.IsCompleted()) continue;
        for (const CardCollectionCardItemState& card : book.Cards())
            if (card.CollectCount() == 0) card.CollectOneCard(GetCardSource::Debug, "Debug");
        auto completed = CardCollectionModel::CollectNextReward();
        return completed ? completed->rewards : ResList{};
    }
    return {};
}

void AddAlbumOptions(Feature& feature) {
    constexpr const char* category = "卡牌";
    struct Typed {
        int CardItemId = 0, GetCardCount = 0, WildCardItemId = 0, CardPackageId = 0;
    };
    auto typed = std::make_shared<Typed>();
    auto number = [&](const char* name, const char* label, int Typed::*value) {
        feature.Option(
            {name, category, label}, [typed, value](int entered) { (*typed).*value = entered; },
            [typed, value] { return (*typed).*value; });
    };
    auto getCard = [typed] {
        auto card = CardCollectionModel::GetCardItemState(typed->CardItemId++);
        if (!card) return Log::Error("卡牌ID错误");
        card->CollectOneCard(GetCardSource::Debug, "Debug");
    };
    feature.Option({"ResetCardCollection", category, "重置卡牌系统"}, [] { Run().DebugReset(); });
    number("CardItemId", "卡牌ID", &Typed::CardItemId);
    feature.Option({"GetCardCollection", category, "获得卡牌"}, getCard);
    number("GetCardCount", "连续获得数量", &Typed::GetCardCount);
    feature.Option({"GetMultiCard", category, "连续获得卡牌"}, [typed, getCard] {
        for (int i = 0; i < typed->GetCardCount; ++i) getCard();
    });
    number("WildCardItemId", "万能牌ID", &Typed::WildCardItemId);
    feature.Option({"GetWildCardCollection", category, "获得万能牌"}, [typed] {
        if (!Sheets().CardWildCard.Find(typed->WildCardItemId)) return Log::Error("万能牌ID错误");
        CardCollectionModel::AddWildCard(typed->WildCardItemId, 1, "Debug");
    });
    number("CardPackageId", "卡包ID", &Typed::CardPackageId);
    feature.Option({"GetPackageCardCollection", category, "获得卡包"}, [typed] {
        if (!Sheets().CardPackage.Find(typed->CardPackageId)) return Log::Error("卡包ID错误");
        CardCollectionModel::AddCardPackage(typed->CardPackageId, 1, "Debug");
    });
    feature.Option(
        {"CardBlueStarCount", category, "蓝星星"}, [](int stars) { Album().starCount = stars; },
        [] { return Album().starCount.Get(); });
}

}

void AddCardAlbum(Feature& feature) {
    feature.OnLoad(LoadStep::CardCollection, [] { LoadSheets<Config::CardCollectionConfigManager>({}); });
    EventSetup event(feature, Run(), {.join = [] { Run().Storage().isStart = true; }, .earn = FillNextBook});
    for (int id = UserData::CardPackageFreeLevel1; id <= UserData::CardPackageBang5; ++id)
        if (FlightTools::IsCard(id))
            feature.Add(ResourceOwner{.ids = {id},
                                      .get = Unowned([id] { return CardCollectionModel::CountOf(id); }),
                                      .add = CardCollectionModel::Receive});
    AddAlbumOptions(feature);
}

}
