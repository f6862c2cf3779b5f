// What twenty ad buttons ask of the player groups if all of them check in the same frame. It must allocate nothing.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "config/global/GlobalConfigManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/groups/UserGroupManager.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/data/Files.h"

namespace Game {

void AdGroupQueriesOfTwentyButtons(benchmark::State& state) {
    Files::SetFolders("/tmp");
    Assets::SetFolders({Files::ShippedFolder()});
    Config::GlobalConfigManager::InitTableConfigs();
    AdConfigManager::Instance().InitLocalConfig();
    AdLocalConfigHandle::Instance().SetGroupDebug(AdLocalConfigHandle::FallbackFreeGroup);
    UserGroupManager::Instance().Init();

    AdConfigHandle& queries = AdConfigHandle::Instance();
    std::vector<const Ad::RVAd*> buttons = queries.GetRvAds();
    if (buttons.size() < 20 || !queries.GetCommon() || !PayLevelModel::Instance().GetCurPayLevelConfig())
        return state.SkipWithError("the ad tables are not built");
    buttons.resize(20);

    int64_t allocated = 0;
    for (auto _ : state) {
        int64_t before = AllocationCount();
        for (const Ad::RVAd* button : buttons) {
            benchmark::DoNotOptimize(queries.GetCommon());
            benchmark::DoNotOptimize(queries.GetRvAd(UserGroupManager::Instance().SubUserGroup(), button->PlaceId));
        }
        benchmark::DoNotOptimize(PayLevelModel::Instance().GetCurPayLevelConfig());
        allocated += AllocationCount() - before;
    }
    state.counters["allocations"] = static_cast<double>(allocated);
}
BENCHMARK(AdGroupQueriesOfTwentyButtons)->Unit(benchmark::kMicrosecond);

}
