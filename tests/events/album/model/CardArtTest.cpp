#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/kit/EventTrial.h"
#include "local/Services.h"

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

}
