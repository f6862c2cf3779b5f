// The later areas on their way from the local resource server into the running game.
#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "decoration/world/downloads/AreaDownloadOverlay.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoPaths.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/core/Threads.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/VersionManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class AreaDownloadsTest : public GameTest {
protected:
    static constexpr auto OneLook =
        "/resources/android/v1_0_0/decoration/worlds/world1/prefabs/building/102/1021031.ab";

    void SetUp() override {
        GameTest::SetUp();
        StartGame(Network::LocalServers);
        // Nothing comes by itself, since there is no network when the player reaches the orchard.
        Play("server offline on", "run 1", "option deco-mend 10", "option world", "run 1", "server offline off",
             "run 1");
    }

    static AssetCheckManager& Checker() { return AssetCheckManager::Instance(); }
    static size_t Missing(int areaId) { return Checker().GetAreaResNeedToDownload(areaId).Count(); }
    static bool HasLook(int areaId, int itemId) {
        return Assets::Load<ViewTemplate>(
                   Format("{0}/{1}", DecoTables::Utils::PathPrefabBuilding(1, areaId, itemId), itemId)) != nullptr;
    }
    // The overlays of the areas 102 to 105.
    static std::vector<UIAreaLoadingComponent*> Overlays() {
        return UIRoot::Instance().mWorldUIRoot->GetInChildren<UIAreaLoadingComponent>();
    }
    Callback<bool> NoteOutcome() {
        return {&Checker(), [this](bool success) { outcomes.push_back(success); }};
    }
    template <class Condition>
    void RunUntil(Condition condition) {
        // The frames wait for the network and for the checksums, however busy the machine is.
        for (int step = 0; step < 3000 && !condition(); ++step) {
            WaitForWorkers();
            Run(0.02);
        }
        ASSERT_TRUE(condition());
    }

    std::vector<bool> outcomes;
};

TEST_F(AreaDownloadsTest, AFailedDownloadOffersItsButtonAgainAndTheRetryFetchesOnlyWhatIsMissing) {
    EXPECT_EQ(Missing(101), 0u);
    EXPECT_FALSE(HasLook(102, 1021031));
    auto overlays = Overlays();
    ASSERT_EQ(overlays.size(), 4u);
    UIAreaLoadingComponent& orchard = *overlays[0];
    EXPECT_TRUE(overlays[1]->GetNode().IsActiveSelf());
    EXPECT_FALSE(overlays[2]->GetNode().IsActiveSelf());

    LocalServers::Get().Add({.path = OneLook, .times = -1, .status = 503});
    Checker().CheckAreaResourcesAfterUnlock(102, NoteOutcome());
    Run(0.6);
    Tap(UINameConst::UIPopupMapDownload, "Root/BgPopupBoandBig/ButtonClose");
    EXPECT_TRUE(orchard.IsDownloading());
    EXPECT_FALSE(overlays[1]->IsDownloading());
    RunUntil([&] { return !outcomes.empty(); });
    EXPECT_THAT(outcomes, ElementsAre(false));
    EXPECT_EQ(Missing(102), 1u);
    EXPECT_GT(orchard.Child<Slider>("ProgressSlider").Value(), 0.5f);
    EXPECT_TRUE(orchard.Child("DownloadButton").IsActive() && orchard.Child("Failure").IsActive());
    Play("expect texts has arrive");

    LocalServers::Get().ClearFaults();
    orchard.Child<Button>("DownloadButton").clicked.Raise();
    orchard.Hide();  // as when the player leaves for the board
    RunUntil([&] { return outcomes.size() > 1; });
    EXPECT_THAT(outcomes, ElementsAre(false, true));
    EXPECT_EQ(Missing(102), 0u);
    EXPECT_TRUE(HasLook(102, 1021031));

    Checker().CheckAreaResourcesAfterUnlock(102, NoteOutcome());
    EXPECT_THAT(outcomes, ElementsAre(false, true, true));
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupMapDownload));

    Assets::SetPixelsPerUnit(2);
    EXPECT_EQ(Missing(102), 0u) << "the small pictures do in an enlarged window";
    EXPECT_FALSE(Checker().GetNeedDownloadFiles().IsEmpty()) << "the next start fetches the large ones";
}

TEST_F(AreaDownloadsTest, WithoutANetworkTheButtonExplainsAndStartsNothing) {
    Play("server offline on", "run 3");
    Overlays().at(0)->Child<Button>("DownloadButton").clicked.Raise();
    EXPECT_TRUE(IsOpen("Common/UIPopupNotice"));
    EXPECT_FALSE(Overlays().at(0)->IsDownloading());
}

TEST_F(AreaDownloadsTest, WhatThePlayerNeedsSoonComesByItselfAndFailsInSilence) {
    LocalServers::Get().Add({.path = OneLook, .times = -1, .status = 503});
    Play("option world", "run 0.5");
    UIAreaLoadingComponent& orchard = *Overlays().at(0);
    EXPECT_TRUE(orchard.IsDownloading());
    EXPECT_FALSE(Overlays().at(1)->IsDownloading()) << "nobody has mended anything beside it";
    RunUntil([&] { return !orchard.IsDownloading(); });
    EXPECT_EQ(Missing(102), 1u);
    EXPECT_TRUE(orchard.Child("DownloadButton").IsActive());
    EXPECT_FALSE(orchard.Child("Failure").IsActive()) << "nobody has asked for it";

    LocalServers::Get().ClearFaults();
    RunUntil([&] { return Missing(102) == 0; });
    Play("option deco-mend 5");  // half of the orchard, in one visit
    RunUntil([&] { return Missing(103) == 0; });
}

TEST_F(AreaDownloadsTest, TwoRequestsShareTheirFilesAndAnAbortFailsBoth) {
    auto first = Checker().DownloadAreaFiles(102, NoteOutcome());
    auto second = Checker().DownloadAreaFiles(102, NoteOutcome());
    EXPECT_EQ(first, second);
    EXPECT_TRUE(outcomes.empty());
    DownloadManager::Instance().AbortAllDownloadTask();
    Run(0.1);
    EXPECT_THAT(outcomes, ElementsAre(false, false));
}

TEST_F(AreaDownloadsTest, NewResourcesThatArePublishedMeanwhileTakeNoAreaAway) {
    Checker().DownloadAreaFiles(102, NoteOutcome());
    RunUntil([&] { return !outcomes.empty(); });
    Play("option world", "run 0.5", "expect bubbles has 102101");
    auto& published = const_cast<VersionInfo&>(VersionManager::Instance().GetRemoteVersion());
    for (auto& [name, bundle] : published.ResGroups["Building"].AssetBundles) bundle.HashString = "newer";
    ASSERT_GT(Missing(102), 0u);
    DecoManager::Instance().bubblesExpired.Raise(*DecoManager::Instance().FindNode(102101));
    Play("option world", "run 0.5", "expect bubbles has 102101");
}

TEST_F(AreaDownloadsTest, NewerFilesThatAllAreasShareChangeWithANewAreaWhichOpensWithoutThemToo) {
    constexpr auto brush = "decoration/worlds/world1/brush.ab";
    auto& published = const_cast<VersionInfo&>(VersionManager::Instance().GetRemoteVersion());
    published.ResGroups["Decoration"].AssetBundles[brush].HashString = "newer";
    struct Case {
        std::string lost;
        bool opens, hasNewer;
    };
    for (const Case& one : {Case{OneLook, false, false},
                            {std::string("/resources/android/v1_0_0/") + brush, true, false},
                            {"", true, true}}) {
        SCOPED_TRACE(one.lost);
        if (!one.lost.empty()) LocalServers::Get().Add({.path = one.lost, .times = -1, .status = 404});
        outcomes.clear();
        Checker().DownloadAreaFiles(102, NoteOutcome());
        RunUntil([&] { return !outcomes.empty(); });
        EXPECT_THAT(outcomes, ElementsAre(one.opens));
        EXPECT_EQ(VersionManager::Instance().IsHeld("Decoration", brush, /*checkHash=*/true), one.hasNewer);
        LocalServers::Get().ClearFaults();
    }
}

TEST_F(AreaDownloadsTest, LoadingFetchesTheAreasThatThePlayerHasReached) {
    RestartGame();
    EXPECT_EQ(Missing(102), 0u);
    EXPECT_GT(Missing(103), 0u);
}

TEST(AreaProgressTest, FilesOfUnknownSizeCountAsAverageOnesAndLeaveTheTextEmpty) {
    constexpr int64_t mebibyte = 1 << 20;
    auto report = [](std::vector<std::pair<int64_t, int64_t>> sizes) {
        AssetCheckManager::Tasks tasks;
        for (auto [done, total] : sizes)
            tasks.push_back(
                std::make_shared<DownloadInfo>(DownloadInfo{.downloadSize = total, .downloadedSize = done}));
        Object owner;
        std::string said = "nothing";
        AssetCheckManager::UpdateProgressFromDownloadInfoList(
            tasks, {&owner, [&](float share, const std::string& text) { said = Format("{0} {1}", share, text); }});
        return said;
    };
    EXPECT_EQ(report({{0, 0}}), "nothing");
    EXPECT_EQ(report({{3 * mebibyte / 2, 12 * mebibyte}, {9, 5}}), "0.125 1.5M/12.0M");
    EXPECT_EQ(report({{100, 100}, {0, 0}, {0, 0}, {0, 0}}), "0.25 ");
}

}
