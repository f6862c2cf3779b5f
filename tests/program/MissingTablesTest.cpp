// Tables may be missing, damaged or older than the save: for one start, by a fault of the disk, or for all players, by
// a slip of the server. Whatever the player owns is there again with the next sound start.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "TestFolder.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ProfileTables.h"
#include "config/global/StoryTables.h"
#include "debug/player/Belongings.h"
#include "decoration/world/model/DecoManager.h"
#include "game/merge/model/MergeManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/BundleFile.h"
#include "platform/assets/BundleWriter.h"
#include "platform/core/Random.h"
#include "program/OldSave.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "sdk/storage/records/Progress.h"

using namespace Game;

namespace {

enum class Harm { Missing, Damaged, FirstHalf, LastHalf, SomeRowsLess };
constexpr const char* harmNames[] = {"missing", "one bit wrong", "the first half", "the last half", "an older version"};

JsonValue RowsLeft(const JsonValue& rows, Harm harm) {
    if (!rows.IsList()) return rows;
    JsonValue left(JsonValue::Kind::List);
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

// Counters of what is only on offer, and the faces of customers.
bool IsOwned(const std::string& line) {
    constexpr const char* others[] = {"/flashSale/", "/dailyFree/", "/orderRefreshTime/", "/onlyId", "headId"};
    return std::ranges::none_of(others, [&](const char* part) { return line.find(part) != line.npos; });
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

    // A player of level 45 who has joined every event gets a look for each place, neighbours' portraits, stories to
    // hear and something in each bag.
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
        StorageHome& home = StorageManager::GetStorage<StorageHome>();
        for (const Config::TableAvatar& row : Config::GlobalConfigManager::Avatars()) {
            home.avatarData->avatarIconId = row.id;
            home.avatarData->collectedAvatarList.Add(row.id);
        }
        for (int id = 105'000; id < 106'000; ++id)
            if (Config::GlobalConfigManager::GetTableStory(id)) home.storyData->owedDialog.Add(id);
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
            // A start that has less to tell gets to what only the next one would have told.
            sound[runs].save = PlayOnce(runs).save;
        }
    }

    void Return() {
        ReturnToKill();
        Clock::UseManual(begin);
        Random::Shared().Seed(1);
    }

    // Starts the game and looks in at home and at the board, unless the game says that it cannot begin.
    Session PlayOnce(Runs runs, int turns = 1) {
        StartGame();
        Session session{.wasPlayed = !IsOpen("Common/UIPopupNotice")};
        for (int turn = 0; session.wasPlayed && turn < turns; ++turn) {
            Protocol::SGetResActivities schedule;
            for (const auto& [event, run] : left["runs"])
                AddRow(schedule, event, run["id"].As<std::string>() + (runs == Runs::GoOn ? "" : "-next"));
            for (int answers = 0; answers < 2; ++answers) ActivityManager::Instance().ParseActivityServerData(schedule);
            Play("run 2", "option home", "run 2", "option board", "run 3");
        }
        JsonValue save;
        EXPECT_TRUE(ReadJson(StorageManager::Instance().ToJson(), save));
        AddLines(save, "", session.save);
        session.owned = CountBelongings();
        QuitGame();
        return session;
    }

    // Plays once with that bundle in the place of the shipped one, or as a download, and once with sound ones.
    void Try(const std::string& bundle, const std::optional<std::string>& bytes, bool isDownload, Runs runs) {
        Return();
        const std::string download = FilePathTools::GetBundleLoadPath(bundle);
        if (isDownload)
            Files::Write(download, *bytes);
        else
            Ship(bundle, bytes);
        const bool wasPlayed = PlayOnce(runs).wasPlayed;
        Log::TakeErrors();  // there are many to tell
        EXPECT_TRUE(wasPlayed || !isDownload) << "the shipped file could have served";
        Files::Delete(download);
        Files::SetFolders(Files::DataFolder());

        // What two sound starts would have left alone is as it was.
        const Session later = PlayOnce(runs);
        const Session& usual = sound[runs];
        std::string lost;
        for (auto line = before.begin(); line != before.end(); line = before.upper_bound(*line))
            if (IsOwned(*line) && later.save.count(*line) < std::min(before.count(*line), usual.save.count(*line)))
                lost += "\n  " + *line;
        EXPECT_EQ(lost, "");
        if (runs == Runs::GoOn) return;
        for (const auto& [id, count] : usual.owned)
            EXPECT_GE(later.owned.contains(id) ? later.owned.at(id) : 0, count) << id << ", which was owed";
    }

    void Try(const std::string& name, Harm harm, Runs runs = Runs::GoOn) {
        SCOPED_TRACE(name + ": " + harmNames[static_cast<int>(harm)]);
        const std::string bundle = "configs/" + name + ".ab", path = "assets/" + bundle;
        std::optional<std::string> bytes;
        if (harm == Harm::Damaged) {
            bytes = Files::Read(path);
            (*bytes)[bytes->size() * 2 / 3] ^= 4;
        } else if (harm != Harm::Missing) {
            bytes = Thinned(path, harm);
        }
        Try(bundle, bytes, /*isDownload=*/false, runs);
    }

private:
    // All other bundles are links to the real ones.
    void Ship(const std::string& changed, const std::optional<std::string>& bytes) const {
        namespace fs = std::filesystem;
        fs::remove_all(shipped.path);
        const fs::path assets = fs::canonical("assets");
        auto link = [&](const fs::path& file) {
            fs::create_directories((shipped.path / file).parent_path());
            fs::create_symlink(assets / file, shipped.path / file);
        };
        for (const auto& entry : fs::directory_iterator(assets))
            if (entry.path().filename() != "configs") link(entry.path().filename());
        for (const std::string& file : Files::List(assets / "configs"))
            if (fs::path path = "configs/" + file; path != changed) link(path);
        if (bytes) shipped.Write(changed, *bytes);
        Files::SetFolders(Files::DataFolder(), shipped.path);
    }

    const TestFolder shipped{"shipped"};
    int64_t begin = 0;
    Lines before;
    std::map<Runs, Session> sound;
};

TEST_F(MissingTablesTest, TakeNothingAway) {
    MakePlayer(/*livesInRooms=*/false);
    for (const char* bundle : {"merge", "global", "decoration", "order"})
        for (Harm harm : {Harm::Damaged, Harm::FirstHalf, Harm::SomeRowsLess}) Try(bundle, harm);
    for (const char* bundle : {"summerwatermelontwo", "soloracing", "cardcollection"})
        Try(bundle, Harm::Missing, Runs::AreReplaced);
}

TEST_F(MissingTablesTest, ADownloadWithoutATableGivesWayToTheShippedOne) {
    MakePlayer(/*livesInRooms=*/false);
    const std::string bundle = "configs/merge.ab";
    const std::string without = Rewritten("assets/" + bundle, [](const std::string& name, const std::string& text) {
        return name == "mergeitem" ? "" : text;
    });
    Try(bundle, without, /*isDownload=*/true, Runs::GoOn);
    const std::string cut = Rewritten("assets/" + bundle, [](const std::string&, const std::string& text) {
        return text.substr(0, text.size() / 2);
    });
    Try(bundle, cut, /*isDownload=*/true, Runs::GoOn);
}

}
