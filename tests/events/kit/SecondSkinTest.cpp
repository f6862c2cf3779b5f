// Starts each event that has skins in a second one, which a server may send at any time. Its files are those of the
// first skin under other names, and those of the first are not on the device.
#include <algorithm>
#include <cstring>
#include <map>
#include <set>

#include "GameTest.h"
#include "events/kit/EventFace.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/kit/views/EventSkins.h"
#include "framework/Registry.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleFormat.h"
#include "platform/data/Files.h"
#include "sdk/asset/FilePathTools.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

constexpr std::string_view First = "lllllldefault", Second = "llllllorchard";  // of the same length
constexpr std::string_view Skin = "Orchard";

const std::map<std::string_view, int> FirstLessons = {{"parlour", 9310}, {"star_league", 532}};  // of their windows

std::string Renamed(std::string text) {
    for (size_t at = 0; (at = text.find(First, at)) != text.npos; at += First.size())
        if (text.compare(at + First.size(), 12, "atlas.pixels") != 0) text.replace(at, First.size(), Second);
    return text;
}

// Changes only the names in the bundle's index.
std::string RenamedBundle(std::string bytes) {
    BundleFormat::Header header;
    std::memcpy(&header, bytes.data(), sizeof header);
    const std::string index = Renamed(bytes.substr(sizeof header, header.indexSize));
    header.indexSum = BundleFormat::Checksum(index.data(), index.size());
    std::memcpy(bytes.data(), &header, sizeof header);
    return bytes.replace(sizeof header, index.size(), index);
}

// As the schedule lists it.
std::string EntryOf(std::string bundle) {
    std::ranges::replace(bundle, '/', '_');
    return bundle.substr(0, bundle.size() - 3) + "_1_00000000000000000000000000000000.ab";
}

class SecondSkinTest : public GameTest {
protected:
    ~SecondSkinTest() override { Assets::Withhold({}); }

    void MakeSecondSkin() {
        for (const std::string& bundle : Files::List(Files::ShippedFolder())) {
            if (bundle.find(First) == bundle.npos || !bundle.ends_with(".ab")) continue;
            const auto bytes = Files::Read(Files::Join(Files::ShippedFolder(), bundle));
            const std::string copy = Renamed(bundle);
            Files::Write(FilePathTools::GetBundleLoadPath(copy), RenamedBundle(*bytes));
            ActivityResHotUpdate::DownLoadPost(EntryOf(copy));
            files.insert(files.end(), {EntryOf(bundle), EntryOf(copy)});
            if (bundle.starts_with("prefabs/")) firstViews.push_back(bundle);
        }
    }

    std::vector<Ref<Node>> IconsOf(const TimedEvent& event) {
        std::vector<Ref<Node>> icons;
        for (const EventFace& face : Registry<EventFace>::All())
            if (face.event == event.Info().key && face.name.starts_with("Dc_"))
                icons.emplace_back(ActivityDynamicEntryManager::Instance().FindCreatedEntry(face.name));
        return icons;
    }

    std::vector<std::string> files;       // of both skins
    std::vector<std::string> firstViews;  // bundles
};

// Returns the built-in sheets with another skin.
std::string SheetsInSecondSkin(const TimedEvent& event) {
    JsonValue sheets = SheetTexts::LoadBuiltIn(event);
    for (const auto& [source, rows] : JsonValue(sheets)) {
        JsonValue changed(JsonValue::Kind::List);
        for (const auto& row : rows) {
            JsonValue next = row.value;
            if (!next["SkinName"].As<std::string>().empty()) next.Set("SkinName", std::string(Skin));
            changed.Add(std::move(next));
        }
        sheets.Set(source, std::move(changed));
    }
    return SheetTexts::ToText(sheets);
}

TEST_F(SecondSkinTest, IconsWindowsLessonsAndDownloadsFollowTheSkinOfTheRun) {
    StartGame();
    MakeSecondSkin();
    std::set<TimedEvent*> events;
    for (const SkinnedWindowRow& row : Registry<SkinnedWindowRow>::All()) events.insert(row.event);
    ASSERT_FALSE(events.empty());
    for (TimedEvent* event : events) {
        SCOPED_TRACE(event->Info().key);
        Play("clock +1300");  // so that the last event's lesson does not hold this one's back
        Assets::Withhold(firstViews);
        Assets::Clear();
        EventTrials::RaiseLevelFor(*event);
        EventTrials::Schedule(*event, {.config = SheetsInSecondSkin(*event), .files = files});
        EXPECT_EQ(event->SkinName(), Skin);
        ASSERT_TRUE(event->IsRunning()) << "it waits for files of the first skin";

        EventTrials::StartAndJoin(*event);
        Play("option home", "run 2.5", "option board", "run 2.5");
        const std::vector<Ref<Node>> icons = IconsOf(*event);
        ASSERT_FALSE(icons.empty());
        EXPECT_EQ(std::ranges::count(icons, nullptr, &Ref<Node>::Get), 0) << "icons without a view";

        const int lesson = FirstLessons.at(event->Info().key);
        EventTrials::ForgetGuideSteps({lesson});
        bool hasLesson = false;
        for (const SkinnedWindowRow& row : Registry<SkinnedWindowRow>::All()) {
            if (row.event != event) continue;
            const std::string path = EventSkins::PathOf(row.path, Skin);
            Play("option open " + path, "run 0.5");
            EXPECT_TRUE(IsOpen(path)) << path;
            hasLesson |= Show("guide").As<int>() == lesson;
            GuideSubSystem::Instance().CloseCurrent();
            Play("option close " + path, "run 0.5");
        }
        EXPECT_TRUE(hasLesson);

        // The next run looks as always.
        Assets::Withhold({});
        Play("clock +120");
        EventTrials::Schedule(*event, {.id = "next"});
        EventTrials::StartAndJoin(*event);
        Play("run 2.5", "back", "until state BackHome 5", "run 2.5");
        for (const Ref<Node>& icon : icons) EXPECT_FALSE(icon) << "an icon of the last run's skin has stayed";
        for (const Ref<Node>& icon : IconsOf(*event)) EXPECT_TRUE(icon);
    }
}

}
