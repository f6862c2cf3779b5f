// Tables may be missing, damaged or older than the save: for one start, by a fault of the disk, or for all players, by
// a slip of the server. Whatever the player owns is there again with the next sound start.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>

#include "TestFolder.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "config/global/StoryTables.h"
#include "config/merge/GameConfigManager.h"
#include "debug/player/Belongings.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/DebugEntries.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/BundleFile.h"
#include "platform/assets/BundleWriter.h"
#include "platform/core/Random.h"
#include "platform/time/Durations.h"
#include "program/OldSave.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "sdk/storage/records/Progress.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

enum class Harm { Missing, Damaged, FirstHalf, LastHalf, SomeRowsLess, NoRows };
constexpr const char* harmNames[] = {"missing",       "one bit wrong",    "the first half",
                                     "the last half", "an older version", "without rows"};

JsonValue RowsLeft(const JsonValue& rows, Harm harm) {
    if (!rows.IsList()) return rows;
    JsonValue left(JsonValue::Kind::List);
    if (harm == Harm::NoRows) return left;
    const size_t half = (rows.Count() + 1) / 2;
    for (size_t i = 0; i < rows.Count(); ++i)
        if (harm == Harm::FirstHalf ? i < half : harm == Harm::LastHalf ? i >= rows.Count() - half : i % 5 != 3)
            left.Add(rows[i]);
    return left;
}

// Returns the bundle with the texts that `change` returns; one that becomes empty is left out.
template <class Change>
std::string Rewritten(const std::string& path, Change change) {
    auto file = BundleFile::Open(path, "");
    BundleWriter writer(file->Name());
    for (size_t i = 0; i < file->Entries().size(); ++i) {
        const BundleFormat::Entry& entry = file->Entries()[i];
        std::vector<uint8_t> bytes;
        EXPECT_TRUE(file->Read(static_cast<int>(i), bytes));
        std::string text = change(entry.name, std::string(bytes.begin(), bytes.end()));
        if (!text.empty()) writer.Add(entry.kind, entry.name, std::move(text));
    }
    return writer.Bytes();
}

std::string Thinned(const std::string& path, Harm harm) {
    return Rewritten(path, [harm](const std::string&, const std::string& text) {
        JsonValue table;
        EXPECT_TRUE(ReadJson(text, table));
        if (table.IsList()) return WriteJson(RowsLeft(table, harm));
        for (const auto& [sheet, rows] : JsonValue(table)) table.Set(sheet, RowsLeft(rows, harm));
        return WriteJson(table);
    });
}

// One line for each value in the save. Only on a board does the place in a list matter.
using Lines = std::multiset<std::string>;

void AddLines(const JsonValue& value, const std::string& path, Lines& lines) {
    if (value.IsList() && !path.ends_with("/items")) {
        for (const auto& entry : value) lines.insert(path + " has " + WriteJson(entry.value));
    } else if (value.IsObject() || value.IsList()) {
        for (size_t i = 0; i < value.Count(); ++i) {
            const JsonValue::Member& member = value.begin()[i];
            AddLines(member.value, path + '/' + (value.IsList() ? std::to_string(i) : member.key), lines);
        }
    } else {
        lines.insert(path + " = " + value.As<std::string>());
    }
}

using Bundles = std::map<std::string, std::optional<std::string>>;  // the bytes of each; none if it is missing

std::optional<std::string> Harmed(const std::string& path, Harm harm) {
    if (harm == Harm::Missing) return {};
    if (harm != Harm::Damaged) return Thinned(path, harm);
    std::optional<std::string> bytes = Files::Read(path);
    (*bytes)[bytes->size() * 2 / 3] ^= 4;
    return bytes;
}

std::vector<std::string> AllBundles() {
    std::vector<std::string> bundles = Files::List("assets/configs");
    for (std::string& bundle : bundles) bundle = "configs/" + bundle;
    return bundles;
}

class MissingTablesTest : public OldSave {
protected:
    enum class Runs { GoOn, AreReplaced };
    struct Session {
        bool wasPlayed = false;
        Lines save;
        Amounts owned;
    };

    ~MissingTablesTest() override { Files::SetFolders(Files::DataFolder()); }

    // A player of level 45 who has joined every event has found every item, and gets a look for each place, neighbours'
    // portraits, stories to hear and something in each bag.
    void MakePlayer(bool livesInRooms) {
        LeaveSave("7b7bdd3a");
        PlayOnce(Runs::GoOn);
        StartGame();
        for (const auto& [id, node] : DecoWorld::NodeLib)
            if (!node->Config().itemList.empty() && node->IsFinish()) {
                DecoItem& look = *node->ItemDic().Find(node->Config().itemList.back());
                look.Buy();
                node->ChangeItemSilence(look.Id());
            }
        StorageHome& save = SavedHome();
        for (const Config::TableAvatar& row : Config::GlobalConfigManager::Avatars()) {
            save.avatarData->avatarIconId = row.id;
            save.avatarData->collectedAvatarList.Add(row.id);
        }
        for (int id = 105'000; id < 106'000; ++id)
            if (Config::GlobalConfigManager::GetTableStory(id)) save.storyData->owedDialog.Add(id);
        for (const Config::TableMergeItem& row : Config::GameConfigManager::MergeItemList)
            MergeManager::Instance().AddUnlockMergeItem(row.id);
        StorageMergeBoard& board = *MergeManager::GetStorageBoard(MergeBoardEnum::Main);
        for (auto* list : {&board.bags, &board.vipBags, &board.buildingBags, &board.rewards})
            for (int id : {11004, 100003, 11203}) {
                auto item = std::make_shared<StorageMergeItem>();
                item->id = id;
                item->state = MergeItemStatus::open;
                list->Add(item);
            }
        if (livesInRooms)
            Play("option rooms", "run 1", "option home", "option room 801", "run 1", "option room-furnish 2");
        QuitGame();
        begin = Clock::DeviceMs();
        KillGame();

        for (Runs runs : {Runs::GoOn, Runs::AreReplaced}) {
            Return();
            before = PlayOnce(runs, /*turns=*/0).save;
            Return();
            PlayOnce(runs);
            sound[runs] = PlayOnce(runs);
        }
        const std::string home = "/StorageHome/";
        for (const auto& [event, run] : left["runs"])
            for (const std::string& line : before)  // /StorageHome/candy/activityId = 6-hand35
                if (line.starts_with(home) && line.find(run["id"].As<std::string>()) != line.npos)
                    recordsOfRuns.insert(line.substr(0, line.find('/', home.size()) + 1));
    }

    void Return() {
        ReturnToKill();
        Clock::UseManual(begin);
        Random::Shared().Seed(1);
    }

    void Announce(Runs runs) const {
        Protocol::SGetResActivities schedule;
        for (const auto& [event, run] : left["runs"])
            AddRow(schedule, event, run["id"].As<std::string>() + (runs == Runs::GoOn ? "" : "-next"));
        if (runs == Runs::AreReplaced)  // by those of the day after tomorrow, in which nothing counts yet
            for (auto& row : *schedule.mutable_activities()) row.set_start_time(row.end_time() - HourMs);
        for (int answers = 0; answers < 2; ++answers) ActivityManager::Instance().ParseActivityServerData(schedule);
    }

    // Starts the game and looks in at home and at the board, unless the game says that it cannot begin.
    Session PlayOnce(Runs runs, int turns = 1) {
        StartGame();
        Session session{.wasPlayed = !IsOpen("Common/UIPopupNotice")};
        for (int turn = 0; session.wasPlayed && turn < turns; ++turn) {
            Announce(runs);
            Play("run 2", "option home", "run 2", "option board", "run 3");
        }
        JsonValue save;
        EXPECT_TRUE(ReadJson(StorageManager::Instance().ToJson(), save));
        AddLines(save, "", session.save);
        session.owned = CountBelongings();
        for (const auto& [id, count] : SavedHome().bag) session.owned[id] += count;
        QuitGame();
        return session;
    }

    // Plays once with those files in the place of the shipped ones, or as downloads, and once with sound ones.
    void Try(const Bundles& bundles, Runs runs = Runs::GoOn, bool areDownloads = false) {
        Return();
        if (areDownloads)
            for (const auto& [bundle, bytes] : bundles) Files::Write(FilePathTools::GetBundleLoadPath(bundle), *bytes);
        else
            Ship(bundles);
        const bool wasPlayed = PlayOnce(runs).wasPlayed;
        Log::TakeErrors();  // there are many to tell
        EXPECT_TRUE(wasPlayed || !areDownloads) << "the shipped files could have served";
        for (const auto& [bundle, bytes] : bundles) Files::Delete(FilePathTools::GetBundleLoadPath(bundle));
        Files::SetFolders(Files::DataFolder());

        // What two sound starts would have left alone is as it was.
        const Session later = PlayOnce(runs);
        const Session& usual = sound[runs];
        std::string lost;
        for (auto line = before.begin(); line != before.end(); line = before.upper_bound(*line))
            if (IsOwned(*line, runs) &&
                later.save.count(*line) < std::min(before.count(*line), usual.save.count(*line)))
                lost += "\n  " + *line;
        EXPECT_EQ(lost, "");
        if (runs == Runs::GoOn) return;
        // What nobody could turn into something else at the end of its run is still there: melon seeds and packs of
        // cards.
        Amounts unpaid = Sum(usual.owned, later.owned, -1);
        constexpr int seed = 380001, seedCoins = 24, packEnergy = 10;
        unpaid[UserData::Coin] += unpaid[seed] * seedCoins;
        for (int pack = UserData::CardPackageFreeLevel1; pack < UserData::CardPackageFreeLevel1 + 5; ++pack)
            unpaid[UserData::Energy] += unpaid[pack] * packEnergy;
        std::erase_if(unpaid, [](const auto& each) { return each.second <= 0; });
        EXPECT_EQ(unpaid, Amounts()) << "were owed";
    }

    // Opens the windows of a player whose runs go on, and the board. If this crashes, the last line names the window.
    void LookEverywhere(const std::vector<std::string>& bundles, Harm harm) {
        Return();
        Bundles harmed;
        for (const std::string& bundle : bundles) harmed[bundle] = Harmed("assets/" + bundle, harm);
        Ship(harmed);
        StartGame();
        Announce(Runs::GoOn);
        Run(2);
        for (const std::string& path : UIManager::Instance().RegisteredPaths()) {
            if (path.starts_with("Samples/")) continue;  // pages for authors
            std::cout << harmNames[static_cast<int>(harm)] << ": " << path << std::endl;
            Ref<UIWindow> window;
            try {
                window = UIManager::Instance().OpenSample(path);
            } catch (const ScriptFailure&) {  // without its tables an event is closed
            }
            Run(1.5);
            if (window) window->CloseNow();
        }
        Play("option board", "run 3");
        QuitGame();
        Log::TakeErrors();  // there are many to tell
        Files::SetFolders(Files::DataFolder());
    }

    void Try(const std::vector<std::string>& bundles, Harm harm, Runs runs = Runs::GoOn) {
        SCOPED_TRACE(bundles.front() + ": " + harmNames[static_cast<int>(harm)]);
        Bundles harmed;
        for (const std::string& bundle : bundles) harmed[bundle] = Harmed("assets/" + bundle, harm);
        Try(harmed, runs);
    }

    // The records of a run go with it.
    bool IsOwned(const std::string& line, Runs runs) const {
        // Counters of what is only on offer, the faces of customers, and a prize that is drawn anew with other orders.
        constexpr const char* others[] = {"/flashSale/", "/dailyFree/", "/orderRefreshTime/",
                                          "/onlyId",     "headId",      "/starJourney/rewardId"};
        auto has = [&](std::string_view part) { return line.find(part) != line.npos; };
        return std::ranges::none_of(others, has) && (runs == Runs::GoOn || std::ranges::none_of(recordsOfRuns, has));
    }

private:
    // All other bundles are links to the real ones.
    void Ship(const Bundles& changed) const {
        namespace fs = std::filesystem;
        fs::remove_all(shipped.path);
        const fs::path assets = fs::canonical("assets");
        auto link = [&](const fs::path& file) {
            fs::create_directories((shipped.path / file).parent_path());
            fs::create_symlink(assets / file, shipped.path / file);
        };
        for (const auto& entry : fs::directory_iterator(assets))
            if (entry.path().filename() != "configs") link(entry.path().filename());
        for (const std::string& bundle : AllBundles())
            if (!changed.contains(bundle)) link(bundle);
        for (const auto& [bundle, bytes] : changed)
            if (bytes) shipped.Write(bundle, *bytes);
        Files::SetFolders(Files::DataFolder(), shipped.path);
    }

    const TestFolder shipped{"shipped"};
    int64_t begin = 0;
    Lines before;
    std::set<std::string> recordsOfRuns;
    std::map<Runs, Session> sound;
};

const std::set<std::string> shared = {"configs/adextend.ab", "configs/decoration.ab", "configs/global.ab",
                                      "configs/merge.ab",    "configs/order.ab",      "configs/room.ab",
                                      "configs/usergroup.ab"};

std::vector<std::string> BundlesOfEvents() {
    std::vector<std::string> bundles = AllBundles();
    std::erase_if(bundles, [](const std::string& bundle) { return shared.contains(bundle); });
    return bundles;
}

TEST_F(MissingTablesTest, LeaveEveryWindowAndTheBoardInOrder) {
    MakePlayer(/*livesInRooms=*/false);
    for (Harm harm : {Harm::NoRows, Harm::Missing}) LookEverywhere(BundlesOfEvents(), harm);
}

TEST_F(MissingTablesTest, TakeNothingAway) {
    const std::vector<std::string> ofEvents = BundlesOfEvents();
    MakePlayer(/*livesInRooms=*/false);
    for (Harm harm : {Harm::Missing, Harm::Damaged, Harm::FirstHalf, Harm::LastHalf, Harm::SomeRowsLess})
        for (Runs runs : {Runs::GoOn, Runs::AreReplaced}) {
            Try(ofEvents, harm, runs);
            for (const std::string& bundle : shared) Try({bundle}, harm, runs);
        }
}

TEST_F(MissingTablesTest, ADownloadWithoutATableGivesWayToTheShippedOne) {
    MakePlayer(/*livesInRooms=*/false);
    const std::string bundle = "configs/merge.ab";
    const std::string without = Rewritten("assets/" + bundle, [](const std::string& name, const std::string& text) {
        return name == "mergeitem" ? "" : text;
    });
    Try({{bundle, without}}, Runs::GoOn, /*areDownloads=*/true);
    const std::string cut = Rewritten("assets/" + bundle, [](const std::string&, const std::string& text) {
        return text.substr(0, text.size() / 2);
    });
    Try({{bundle, cut}}, Runs::GoOn, /*areDownloads=*/true);
}

TEST_F(MissingTablesTest, AnOfferThatHasLostItsRowsEndsAndTheRestOfItsDownloadHolds) {
    StartGame();
    QuitGame();
    const std::string bundle = "configs/global.ab";
    Files::Write(FilePathTools::GetBundleLoadPath(bundle),
                 Rewritten("assets/" + bundle, [](const std::string& name, const std::string& text) {
                     return name == "newbiegift" || name == "pushnotification" ? "[]" : text;
                 }));
    StartGame();
    EXPECT_TRUE(Config::GlobalConfigManager::NewbieGifts().IsEmpty());
}

}
