// Takes every kind of product through the same purchases, using only its PurchaseTrial: what was paid for arrives
// exactly once. To try only what an event sells, or a single kind: EVENT=butterfly ./test kit/packs, or PRODUCT=44.
// tests/play/purchases kills the real process while it buys gems.
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "debug/player/Belongings.h"
#include "debug/script/ScriptWorld.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/EventTrial.h"
#include "events/kit/views/EventWindow.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/first/OneTimePack.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardRow.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/input/Input.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageManager.h"
#include "store/model/PurchaseTrial.h"
#include "store/model/StoreModel.h"
#include "store/packs/PackSeller.h"
#include "store/purchases/IAPManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

const ResList NineRewards = {{101, 7},   {102, 11},  {201, 13},  {11001, 1}, {11002, 2},
                             {11003, 1}, {11004, 1}, {11005, 1}, {11006, 3}};

// Returns the sheets with the nine rewards in every row that has both columns.
JsonValue WithNineRewards(const JsonValue& json, const ContentColumns& columns) {
    if (!json.IsList() && !json.IsObject()) return json;
    JsonValue copy(json.GetKind()), ids, counts;
    for (const auto& [key, value] : json)
        json.IsList() ? copy.Add(WithNineRewards(value, columns)) : copy.Set(key, WithNineRewards(value, columns));
    if (!json.Has(columns.ids) || !json.Has(columns.counts)) return copy;
    for (const ResData& reward : NineRewards) {
        ids.Add(reward.id);
        counts.Add(reward.count);
    }
    copy.Set(columns.ids, ids);
    copy.Set(columns.counts, counts);
    return copy;
}

class EveryProduct : public GameTest {
protected:
    enum class Packs { AsShipped, OfNineRewards };

    void SetUp() override {
        StartGame(Network::LocalServers);
        const bool areThere = !Kinds().empty();
        if (!areThere && std::getenv("EVENT")) GTEST_SKIP() << "the event sells nothing";
        ASSERT_TRUE(areThere);
        GoToBoard();
        AwaitStore();
        for (UIWindow* window : UIManager::Instance().ShownWindows()) screen.insert(window->WindowName());
        Play("option level 30", "option energy 1000");  // so much that none comes back by itself
        CloseWindows();
    }

    // --- The kinds

    static bool IsTried(eProductType kind) {
        const char *event = std::getenv("EVENT"), *number = std::getenv("PRODUCT");
        const auto* trial = Registry<PurchaseTrial>::Find(&PurchaseTrial::type, kind);
        return (!event || (trial && trial->event == event)) &&
               (!number || std::to_string(static_cast<int>(kind)) == number);
    }
    // Returns the kinds that have rows in the shop table.
    static std::vector<eProductType> Kinds() {
        std::vector<eProductType> kinds;
        for (const ProductKind& kind : Registry<ProductKind>::All()) {
            int type = static_cast<int>(kind.type);
            if (!IsTried(kind.type)) continue;
            if (!Registry<PurchaseTrial>::Find(&PurchaseTrial::type, kind.type))
                ADD_FAILURE() << "the product kind " << type << " has no PurchaseTrial";
            else if (!Config::GlobalConfigManager::GetTableShopByType(type).empty())
                kinds.push_back(kind.type);
        }
        return kinds;
    }
    static const PurchaseTrial& TrialOf(eProductType kind) {
        return *Registry<PurchaseTrial>::Find(&PurchaseTrial::type, kind);
    }
    static std::string NameOfKind(eProductType kind) { return Format("product kind {0}", static_cast<int>(kind)); }

    // An event gets its sheets from the server. Any other kind finds them changed among the shipped tables.
    TrialSale PutOnSale(eProductType kind, Packs packs = Packs::AsShipped) {
        const PurchaseTrial& trial = TrialOf(kind);
        std::string sheets;
        if (packs == Packs::OfNineRewards && !trial.contents.path.empty()) {
            auto shipped = Assets::Load<TextAsset>(trial.contents.path);
            JsonValue json;
            EXPECT_TRUE(shipped && ReadJson(shipped->text, json)) << trial.contents.path;
            sheets = WriteJson(WithNineRewards(json, trial.contents));
            if (shipped && trial.event.empty()) ReplaceTable(shipped, sheets);
        }
        if (!trial.event.empty()) EventTrials::Schedule(*EventTrials::Find(trial.event).model, {.config = sheets});
        TrialSale sale = AskForSale(trial);
        if (!sheets.empty() && !sale.goods.empty()) {
            EXPECT_GT(sale.goods.size(), 8u);
        }
        return sale;
    }
    TrialSale AskForSale(const PurchaseTrial& trial) {
        TrialSale sale = trial.offer();
        for (const ResList& goods : {sale.goods, sale.freeGoods})
            for (const ResData& reward : goods) sold.insert(reward.id);
        EXPECT_NE(sale.shopId, 0) << "nothing is on sale";
        EXPECT_TRUE(!sale.goods.empty() || trial.extras) << "the trial expects nothing";
        EXPECT_TRUE(sale.goods.size() <= 1 || !trial.contents.path.empty()) << "the trial names no contents";
        CloseWindows();
        return sale;
    }
    void ReplaceTable(const std::shared_ptr<TextAsset>& table, const std::string& text) {
        replaced.emplace_back(table, std::exchange(table->text, text));
        Config::GlobalConfigManager::InitTableConfigs();
        AdConfigExtendConfigManager::Instance().InitConfig();
    }
    void TearDown() override {
        for (; !replaced.empty(); replaced.pop_back()) replaced.back().first->text = replaced.back().second;
        GameTest::TearDown();
    }

    // --- The books. The extras of a kind stand under the negative of its number.

    static Amounts CountOwned() {
        constexpr int lastResource = 999;
        Amounts all = CountBelongings();
        for (int id = 1; id <= lastResource; ++id)
            if (UserData::IsResource(id)) all[id] = UserData::Instance().GetRes(id);
        return WithoutBrushes(std::move(all));
    }
    // Brushes that are left when the sketchbook closes turn into energy, so they count as such from the start.
    static Amounts WithoutBrushes(Amounts all) {
        constexpr int energyForBrush = 5;
        if (auto brushes = all.extract(UserData::Brush)) all[UserData::Energy] += energyForBrush * brushes.mapped();
        return all;
    }
    Amounts Count() const {
        Amounts all = CountOwned();
        for (const PurchaseTrial& trial : Registry<PurchaseTrial>::All())
            for (const auto& [id, count] : all)
                EXPECT_FALSE(trial.isOnlyForBoards && trial.isOnlyForBoards(id)) << id << " lies on the main board";
        for (const PurchaseTrial& trial : Registry<PurchaseTrial>::All())
            for (const ResData& item : trial.waiting())
                if (sold.contains(item.id)) all[item.id] += item.count;
        for (const PurchaseTrial& trial : Registry<PurchaseTrial>::All())
            for (const ResData& reward : trial.paidByExtras()) all[reward.id] -= reward.count;
        for (eProductType kind : watched) all[-static_cast<int>(kind)] = TrialOf(kind).extras();
        return all;
    }
    Amounts Due(eProductType kind, const TrialSale& sale) {
        Amounts due;
        for (const ResData& reward : sale.goods) due[reward.id] += reward.count;
        if (TrialOf(kind).extras) {
            watched.insert(kind);
            due[-static_cast<int>(kind)] = 1;
        }
        return WithoutBrushes(std::move(due));
    }
    static Amounts GoodsAmong(Amounts books) {
        std::erase_if(books, [](const auto& entry) { return entry.first < 0; });
        return books;
    }
    void ForgetExtras() { watched.clear(); }
    Amounts GainSince(const Amounts& before) const { return Sum(Count(), before, -1); }

    // --- Buying

    // Buys each kind in turn. The goods must be there before their window is collected, and no more afterwards.
    void BuyEach(const char* billing, Packs packs) {
        Play(billing);
        for (eProductType kind : Kinds()) {
            if (packs == Packs::OfNineRewards && TrialOf(kind).contents.path.empty()) continue;
            SCOPED_TRACE(NameOfKind(kind));
            TrialSale sale = PutOnSale(kind, packs);
            Amounts due = Due(kind, sale), before = Count();
            StoreModel::Instance().Purchase(sale.shopId);
            if (billing == std::string_view("server billing ask"))
                Play("until window Shop/UIPaymentSheet", "run 0.6", "tap Shop/UIPaymentSheet Root/Pay");
            Play("until paying = false 60");
            EXPECT_EQ(GainSince(before), due);
            CloseWindows();
            EXPECT_EQ(GainSince(before), due);
            ForgetExtras();
            if (packs == Packs::OfNineRewards && sale.goods.empty()) ExpectNineFromExtras(TrialOf(kind));
        }
    }
    void ExpectNineFromExtras(const PurchaseTrial& trial) {
        Amounts due, before = CountOwned();
        for (const ResData& reward : NineRewards) due[reward.id] = reward.count;
        EventTrials::Find(trial.event).trial.earn();
        EXPECT_EQ(Sum(CountOwned(), before, -1), due);
        CloseWindows();
    }

    // Buys each kind in turn, and loses all that is not on disk when the purchase has come to that step. The server
    // schedules the events here, so that they are still there afterwards.
    void KillEach(IAPManager::Step last) {
        for (eProductType kind : Kinds()) {
            SCOPED_TRACE(NameOfKind(kind));
            const PurchaseTrial& trial = TrialOf(kind);
            const std::string event(trial.event);
            if (!event.empty()) Play("server event " + event);
            CloseWindows();
            StorageManager::Instance().SaveAndWait();  // so that the next save is seconds away
            TrialSale sale = AskForSale(trial);
            Amounts due = Due(kind, sale), before = Count();
            IAPManager::Instance().stepFinished.Add({&IAPManager::Instance(), [this, last](IAPManager::Step step) {
                                                         if (step == last) KillGame();
                                                     }});
            StoreModel::Instance().Purchase(sale.shopId);
            Play("until paying = false 60");

            RestartKilledGame();
            AwaitStore();
            Play("until unconfirmed = 0 600", "until paying = false 60");
            CloseWindows();
            EXPECT_EQ(GainSince(before), due);
            ForgetExtras();
            if (!event.empty()) Play("server event-stop " + event);
        }
    }

    // Pays for all these kinds while the server cannot verify, does what comes in between, and then lets it verify.
    enum class Verified { InTime, AfterTheEnd };
    void VerifyLate(const std::vector<eProductType>& kinds, Packs packs, Verified when,
                    const std::function<void()>& inBetween) {
        LocalServers::Get().Add({.path = "/api/payment/verify", .times = -1, .status = 503});
        Amounts due;
        std::map<eProductType, Amounts> dueOfKind;
        for (eProductType kind : kinds) {
            SCOPED_TRACE(NameOfKind(kind));
            TrialSale sale = PutOnSale(kind, packs);
            if (when == Verified::AfterTheEnd)
                sale.goods.insert(sale.goods.end(), sale.freeGoods.begin(), sale.freeGoods.end());
            dueOfKind[kind] = Due(kind, sale);
            due = Sum(due, dueOfKind[kind]);
            Play("until paying = false 60");  // The game may be trying to verify an earlier one.
            StoreModel::Instance().Purchase(sale.shopId);
            Play("until paying = false 60");
        }
        CloseWindows();
        ASSERT_EQ(Show("unconfirmed").As<int>(), std::ssize(kinds));

        Amounts before = Count();
        WatchDeliveries();
        inBetween();
        LocalServers::Get().ClearFaults();
        Play("until unconfirmed = 0 600");
        CloseWindows();
        for (eProductType kind : kinds)
            EXPECT_EQ(GoodsAmong(delivered[kind]), GoodsAmong(dueOfKind[kind])) << NameOfKind(kind);
        EXPECT_EQ(GainSince(before), due);
        Restart();
        EXPECT_EQ(GainSince(before), due) << "after another start";
    }

    // Books what each payment brings, until the game ends.
    void WatchDeliveries() {
        StoreModel& store = StoreModel::Instance();
        auto before = std::make_shared<Amounts>();
        store.AddOnGetIPARewardCallback(
            {&store, [this, before](const Config::TableShop&, const std::string&) { *before = Count(); }});
        store.purchaseGranted.Add({&store, [this, before](const Config::TableShop& row) {
                                       Amounts& ofKind = delivered[static_cast<eProductType>(int{row.productType})];
                                       ofKind = Sum(ofKind, GainSince(*before));
                                   }});
    }

    // --- The game

    // Ends at home. The schedule lists the runs that are still open.
    void Restart() {
        std::vector<std::pair<std::string, TrialRun>> running;
        for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
            if (!event.model->IsRunning()) continue;
            const std::string key(event.model->Info().key), id = event.model->ActivityId;
            running.emplace_back(key, id == key + "-next" ? TrialRun{.id = "next"} : TrialRun());
        }
        QuitGame();
        Feature& test = Feature::Create("Test");
        test.OnInit({&test, [this] { WatchDeliveries(); }});
        StartGame(Network::LocalServers);
        Assets::Withhold({});  // A trial run names no files to download.
        for (const auto& [key, run] : running) EventTrials::Schedule(*EventTrials::Find(key).model, run);
        AwaitStore();
        CloseWindows();
    }
    void AwaitStore() {
        Assets::Withhold({});
        Play("option frame-rate 10");
        while (LocalServers::Get().CountRequests("/api/payment/unfulfilled") == 0) Run(0.1);
        Play("server billing accept");
    }
    void CloseWindows() {
        constexpr int patience = 100;
        for (int tries = 0; tries < patience; ++tries) {
            Run(0.3);
            auto shown = UIManager::Instance().ShownWindows();
            auto popUp = std::ranges::find_if(shown, [&](UIWindow* it) { return !screen.contains(it->WindowName()); });
            if (popUp == shown.end()) return;
            (*popUp)->CloseNow();
        }
        ADD_FAILURE() << "windows keep opening";
    }
    // After a long break the game trusts the time only when the server has told it again.
    void PassHours(int hours) {
        const uint64_t then = APIManager::Instance().GetServerTime() + static_cast<uint64_t>(hours) * 3'600'000;
        Play(Format("clock +{0}", hours * 3600));
        for (int second = 0; second < 200 && APIManager::Instance().GetServerTime() < then; ++second) Run(1);
        ASSERT_GE(APIManager::Instance().GetServerTime(), then);
        CloseWindows();
    }

    std::vector<std::pair<std::shared_ptr<TextAsset>, std::string>> replaced;

private:
    std::set<std::string> screen;  // the windows that are open when nothing has popped up
    std::set<eProductType> watched;
    std::map<eProductType, Amounts> delivered;
    std::set<int> sold;  // An event also keeps things of its own waiting; only these ids count.
};

constexpr int HoursToOutliveARun = 60;  // The store refunds a payment after 72.

TEST_F(EveryProduct, ArrivesWhenItIsPaidOnTheSheet) {
    BuyEach("server billing ask", Packs::AsShipped);
}

TEST_F(EveryProduct, ArrivesOnceWhenItIsReportedTwice) {
    BuyEach("server billing twice", Packs::AsShipped);
    Amounts owned = Count();
    Restart();
    EXPECT_EQ(GainSince(owned), Amounts());
}

TEST_F(EveryProduct, ArrivesWholeWithMoreThanEightRewards) {
    BuyEach("server billing accept", Packs::OfNineRewards);
}

TEST_F(EveryProduct, BringsNothingAndStaysOnSaleWhenCancelled) {
    Play("server billing cancel");
    for (eProductType kind : Kinds()) {
        SCOPED_TRACE(NameOfKind(kind));
        TrialSale sale = PutOnSale(kind);
        Due(kind, sale);
        Amounts before = Count();
        StoreModel::Instance().Purchase(sale.shopId);
        EXPECT_TRUE(StoreModel::Instance().IsPaying());
        Play("until paying = false 60");
        CloseWindows();
        EXPECT_EQ(GainSince(before), Amounts());
        EXPECT_EQ(TrialOf(kind).offer().shopId, sale.shopId);
        ForgetExtras();
    }
    EXPECT_EQ(Show("charges").Count(), 0u);
}

TEST_F(EveryProduct, ArrivesWhenTheGameIsKilledAfterTheCharge) {
    KillEach(IAPManager::Step::Charged);
}

// Each kill takes a start of the game, so the later steps are long tests.
class EveryProductLong : public EveryProduct {};

TEST_F(EveryProductLong, ArrivesWhenTheGameIsKilledBeforeTheGoodsAreSaved) {
    KillEach(IAPManager::Step::Granted);
}

TEST_F(EveryProductLong, ArrivesOnceWhenTheGameIsKilledBeforeTheStoreIsTold) {
    KillEach(IAPManager::Step::Saved);
}

TEST_F(EveryProduct, ArrivesWhenItIsVerifiedAfterARestart) {
    VerifyLate(Kinds(), Packs::AsShipped, Verified::InTime, [this] { Restart(); });
}

TEST_F(EveryProduct, ArrivesWhenItIsVerifiedAfterMidnight) {
    VerifyLate(Kinds(), Packs::AsShipped, Verified::InTime, [this] { PassHours(24); });
}

TEST_F(EveryProduct, ArrivesWhenItIsVerifiedAfterTheOfferHasEnded) {
    VerifyLate(Kinds(), Packs::AsShipped, Verified::AfterTheEnd, [this] { PassHours(HoursToOutliveARun); });
}

// The books on a spin or a week are kept in its run, so their own tests take them into the next one.
std::vector<eProductType> EventsAmong(std::vector<eProductType> kinds) {
    std::erase_if(kinds, [](eProductType kind) {
        const PurchaseTrial& trial = *Registry<PurchaseTrial>::Find(&PurchaseTrial::type, kind);
        return trial.event.empty() || trial.paidByExtras;
    });
    return kinds;
}

TEST_F(EveryProduct, ArrivesAfterARestartWhenOnlyTheEndedRunListedIt) {
    VerifyLate(EventsAmong(Kinds()), Packs::OfNineRewards, Verified::AfterTheEnd, [this] {
        PassHours(HoursToOutliveARun);
        Restart();
    });
}

TEST_F(EveryProduct, ArrivesAsPromisedWhenTheNextRunSellsOtherPacks) {
    const std::vector<eProductType> kinds = EventsAmong(Kinds());
    VerifyLate(kinds, Packs::OfNineRewards, Verified::AfterTheEnd, [&] {
        for (eProductType kind : kinds)
            EventTrials::Schedule(*EventTrials::Find(TrialOf(kind).event).model, {.id = "next"});
        // The next sketchbook comes with a free brush, which no payment has brought.
        if (UserData::Instance().GetRes(UserData::Brush) > 0) UserData::Instance().ConsumeRes(UserData::Brush, 1, {});
    });
}

// By the phone's clock, which is ahead, all runs are over. When the network is back, the store answers first.
TEST_F(EveryProduct, ArrivesAsPromisedWhenThePaymentIsQuickerThanTheSchedule) {
    VerifyLate(EventsAmong(Kinds()), Packs::AsShipped, Verified::InTime, [this] {
        QuitGame();
        Feature& test = Feature::Create("Test");
        test.OnInit({&test, [this] { WatchDeliveries(); }});
        Launch(Network::LocalServers);
        ExpectError("no list of bundles");
        Play("allow error no list of bundles", "server offline on", "set-clock 172800", "server clock -172800",
             "until state Home", "run 6");
        LocalServers::Get().Add({.path = "/api/activity/", .times = -1, .status = 503});
        Assets::Withhold({});
        Play("server billing accept", "server offline off", "run 90", "set-clock -172800", "server clock 0");
    });
}

// What is more than goods, such as a pass or pieces for a board of its own, waits for its sheets.
TEST_F(EveryProduct, ArrivesAsPromisedWhenItsSheetsAreRefused) {
    std::vector<eProductType> kinds = EventsAmong(Kinds());
    std::erase_if(kinds, [](eProductType kind) {
        const PurchaseTrial& trial = TrialOf(kind);
        return trial.extras || trial.isOnlyForBoards || trial.contents.path.empty() || trial.event.starts_with("pass");
    });
    if (kinds.empty()) GTEST_SKIP() << "the event sells nothing else";
    VerifyLate(kinds, Packs::OfNineRewards, Verified::AfterTheEnd, [&] {
        ExpectError("");
        std::filesystem::remove_all(Files::Join(Files::DataFolder(), "events"));  // those that the device has kept
        for (eProductType kind : kinds) {
            auto shipped = Assets::Load<TextAsset>(TrialOf(kind).contents.path);
            replaced.emplace_back(shipped, std::exchange(shipped->text, "{}"));
            TimedEvent& event = *EventTrials::Find(TrialOf(kind).event).model;
            EventTrials::Schedule(event, {.id = "next"});
            EXPECT_FALSE(event.CanBePlayed()) << event.Info().key;
        }
    });
}

// --- What a window shows is what it sells

// One window of one seller.
struct Shop {
    TimedEvent* event;
    eProductType kind;
    std::string window;
};

// A pack as the player sees it: its price, and the rewards that stand beside its button.
struct ShownPack {
    Ref<Node> button;
    std::string price;
    Amounts goods;

    bool operator==(const ShownPack& other) const { return price == other.price && goods == other.goods; }
    friend void PrintTo(const ShownPack& pack, std::ostream* out) {
        *out << pack.price << ": " << testing::PrintToString(pack.goods);
    }
};

class ShownPacks : public EveryProduct {
protected:
    static std::vector<Shop> Shops() {
        std::vector<Shop> shops;
        for (const EventWindowRow& row : Registry<EventWindowRow>::All())
            if (const auto* seller = dynamic_cast<const PackSeller*>(row.event);
                seller && IsTried(seller->Product()) &&
                TrialOf(seller->Product()).event == row.event->Info().key)  // payments reach it
                shops.push_back({row.event, seller->Product(), row.path});
        return shops;
    }

    static Amounts GoodsBeside(const Node& button, const Node& window) {
        Amounts goods;
        for (const Node* card = &button; goods.empty() && card != &window; card = card->Parent())
            for (RewardRow* row : card->GetInChildren<RewardRow>(false))
                for (const RewardData& slot : row->Slots()) goods[slot.type] += slot.num;
        return goods;
    }
    static double Dollars(const std::string& price) { return std::stod(price.substr(1)); }
    static std::vector<ShownPack> PacksIn(const UIWindow& window) {
        std::vector<ShownPack> packs;
        for (Text* price : window.GetNode().GetInChildren<Text>(false)) {
            Node* button = &price->GetNode();
            while (button != &window.GetNode() && !button->Get<Button>()) button = button->Parent();
            const Button* pressed = button->Get<Button>();
            if (!price->GetText().starts_with("$") || !pressed || !pressed->Interactable()) continue;
            const bool hasTwoPrices = !packs.empty() && packs.back().button == button;  // the former one is higher
            if (hasTwoPrices && Dollars(packs.back().price) < Dollars(price->GetText())) continue;
            if (hasTwoPrices) packs.pop_back();
            packs.push_back({Ref(button), price->GetText(), GoodsBeside(*button, window.GetNode())});
        }
        return packs;
    }

    void BeginRun(const Shop& shop) {
        // The trial begins any other offer anew.
        if (shop.event) EventTrials::Schedule(*shop.event, {.id = "run" + std::to_string(++runs)});
    }
    std::vector<ShownPack> Look(const Shop& shop) {
        CloseWindows();
        Play("option open " + shop.window, "run 1");
        const UIWindow* window = UIManager::Instance().GetOpenedWindowByPath(shop.window);
        return window ? PacksIn(*window) : std::vector<ShownPack>();
    }
    void Tap(const Node& button) {
        const Vec2 at = ScriptWorld::Middle(button);
        Input::Feed(0, TouchPhase::Began, at);
        Run(0.1);
        Input::Feed(0, TouchPhase::Ended, at);
        Run(0.1);
    }
    void Press(const Node& button) {
        Tap(button);
        Run(1);
    }
    // Makes the device remember that somebody else went to pay for what is being bought.
    static void BeginAsAnotherPlayer(eProductType kind) {
        for (const Config::TableShop* row : Config::GlobalConfigManager::GetTableShopByType(static_cast<int>(kind))) {
            const std::string key = "offer_pack_" + std::to_string(row->id);
            JsonValue note;
            if (!Preferences::Has(key) || !ReadJson(Preferences::GetText(key), note)) continue;
            note.Set("player", 1);
            Preferences::SetText(key, WriteJson(note));
        }
    }

    // Taps every button with a price, in a fresh run for each. The sheet must ask for that price, and the payment must
    // bring what stood beside the button.
    enum class Verified { AtOnce, InTheNextRun, ForAnotherPlayer };
    void BuyWhatIsShown(Verified when) {
        std::set<eProductType> unsold;
        for (const Shop& shop : Shops()) unsold.insert(shop.kind);
        Play("server billing ask");
        for (const Shop& shop : Shops()) {
            SCOPED_TRACE(shop.window);
            for (size_t i = 0, count = 1; i < count; ++i) {
                BeginRun(shop);
                const TrialSale sale = AskForSale(TrialOf(shop.kind));
                const std::vector<ShownPack> packs = Look(shop);
                count = packs.size();
                if (i >= count) break;
                Press(*packs[i].button);
                if (!IsOpen("Shop/UIPaymentSheet")) continue;  // its turn has not come
                unsold.erase(shop.kind);
                if (when == Verified::ForAnotherPlayer) BeginAsAnotherPlayer(shop.kind);
                EXPECT_EQ(Find("Shop/UIPaymentSheet", "Root/Product/Price").Get<Text>()->GetText(), packs[i].price);

                if (when != Verified::AtOnce)
                    LocalServers::Get().Add({.path = "/api/payment/verify", .times = -1, .status = 503});
                Amounts due = packs[i].goods, before = Count();
                Play("tap Shop/UIPaymentSheet Root/Pay", "until paying = false 60");
                std::vector<ShownPack> offer;
                if (when != Verified::AtOnce) {
                    if (when == Verified::InTheNextRun) BeginRun(shop);
                    offer = Look(shop);
                    for (const ResData& gift : sale.freeGoods)
                        if (!due.empty()) due[gift.id] += gift.count;
                    before = Count();
                    LocalServers::Get().ClearFaults();
                    Play("until unconfirmed = 0 600");
                }
                if (!due.empty() && !TrialOf(shop.kind).paidByExtras) {
                    EXPECT_EQ(GainSince(before), WithoutBrushes(due));
                }
                if (when != Verified::AtOnce && !OutlastsItsRun(shop.kind, when)) {
                    EXPECT_EQ(Look(shop), offer) << "the offer of now has changed";
                }
                CloseWindows();
            }
        }
        EXPECT_THAT(unsold, testing::IsEmpty());
    }
    struct Sale {
        Amounts gain;
        std::vector<ShownPack> nextOffer;

        bool operator==(const Sale&) const = default;
        friend void PrintTo(const Sale& sale, std::ostream* out) {
            *out << testing::PrintToString(sale.gain) << ", then " << testing::PrintToString(sale.nextOffer);
        }
    };
    // What can come in between: the game's clock is ahead until the next answer, the player taps twice, leaves the
    // game while the sheet is open, and the window while the payment is verified.
    enum class Buyer { Calm, Restless };
    // Buys that pack in a fresh run. Returns nothing if there is none, or its turn has not come.
    std::optional<Sale> Buy(const Shop& shop, size_t place, Buyer buyer) {
        const bool isRestless = buyer == Buyer::Restless;
        BeginRun(shop);
        constexpr uint64_t ahead = 600'000;
        if (isRestless) APIManager::Instance().SaveServerTime(APIManager::Instance().GetServerTime() + ahead);
        AskForSale(TrialOf(shop.kind));
        const std::vector<ShownPack> packs = Look(shop);
        const Amounts before = Count();
        if (place < packs.size()) {
            const Ref<Node> button = packs[place].button;
            for (int taps = isRestless ? 2 : 1; taps > 0 && button; --taps) Tap(*button);
            Run(1);
        }
        std::optional<Sale> sale;
        if (IsOpen("Shop/UIPaymentSheet")) {
            if (isRestless) Play("pause", "clock +120", "resume", "run 1");
            LocalServers::Get().Add({.path = "/api/payment/verify", .delayMs = 3000});
            Play("tap Shop/UIPaymentSheet Root/Pay", "run 1");
            if (isRestless) Play("back", "run 0.5", "back");
            Play("until paying = false 60", "until unconfirmed = 0 600");
            CloseWindows();
            sale = Sale{GainSince(before), Look(shop)};
        }
        CloseWindows();
        return sale;
    }

    // A week runs on in the next run, and the cards are sold to each player only once.
    static bool OutlastsItsRun(eProductType kind, Verified when) {
        return kind == eProductType::WeekReward || (kind == eProductType::CardPack && when == Verified::InTheNextRun);
    }

private:
    int runs = 0;
};

TEST_F(ShownPacks, AskForTheirPriceAndBringTheirGoods) {
    BuyWhatIsShown(Verified::AtOnce);
}

TEST_F(ShownPacks, AreSoldInTheSameWayToARestlessPlayer) {
    constexpr size_t mostTried = 3;
    std::vector<Shop> shops = Shops();
    for (auto [kind, window] : {std::pair(eProductType::NewDailyPack, UINameConst::UINewDailyGift),
                                std::pair(eProductType::IceBreakPack, UINameConst::UIPopupIcebreakingPack),
                                std::pair(eProductType::NewbieGift, UINameConst::UIPopupNewbieGift),
                                std::pair(eProductType::EnergyPack, UINameConst::UIPopupEnergyBuy)})
        if (IsTried(kind)) shops.push_back({nullptr, kind, std::string(window)});
    Play("server billing ask", "option pay-level 2");  // What they spend must not change the prices.
    for (const Shop& shop : shops)
        for (size_t place = 0; place < mostTried; ++place) {
            SCOPED_TRACE(Format("{0}, pack {1}", shop.window, place + 1));
            const std::optional<Sale> usual = Buy(shop, place, Buyer::Calm);
            if (!usual) break;
            EXPECT_EQ(Buy(shop, place, Buyer::Restless), usual);
        }
}

TEST_F(ShownPacks, LeaveTheNextRunsOfferAloneWhenTheyAreVerifiedInIt) {
    BuyWhatIsShown(Verified::InTheNextRun);
}

TEST_F(ShownPacks, LeaveTheOfferAloneWhenAnotherPlayerHasBegunToPay) {
    BuyWhatIsShown(Verified::ForAnotherPlayer);
}

}
