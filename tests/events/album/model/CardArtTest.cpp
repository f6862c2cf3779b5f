#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/kit/EventTrial.h"
#include "local/Services.h"
#include "platform/scene/Node.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

TEST_F(GameTest, AnAlbumWithoutItsPicturesIsClosedUntilTheyCome) {
    StartGame(Network::LocalServers);
    const CardCollectionActivityModel& run = CardCollectionActivityModel::Instance();
    EventTrials::RaiseLevelFor(run);
    LocalServers::Get().Add({.path = "/resources/android/v", .times = -1, .status = 404});
    Play("server event album", "run 30");
    EXPECT_FALSE(run.IsRunning());
    EXPECT_FALSE(Show("entries").Has("Dc_HomeCardCollection"));

    LocalServers::Get().ClearFaults();
    Play("run 70");
    EXPECT_TRUE(run.IsRunning());
}

TEST_F(GameTest, AnAlbumThatCannotBeFetchedGivesItsButtonBack) {
    StartGame(Network::LocalServers);
    EventTrials::RaiseLevelFor(CardCollectionActivityModel::Instance());
    LocalServers::Get().Add({.path = "/resources/android/v", .times = -1, .status = 404});
    Play("server event album", "run 30");
    UIManager::Instance().OpenWindow(UINameConst::UIMainCard);
    constexpr auto download = "Root/Scroll View/Viewport/Content/Card0/DownLoad/DownloadButton";
    Run(1);
    Tap(UINameConst::UIMainCard, download);
    Run(1);
    const Node& button = Find(UINameConst::UIMainCard, download);
    LocalServers::Get().ClearFaults();
    Tap(UINameConst::UIMainCard, download);
    Run(1);
    EXPECT_FALSE(button.IsActive());
}

}
