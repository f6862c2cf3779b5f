// All tables of the game, from their bundles into typed rows. Once: what has not changed is not read again.
#include <benchmark/benchmark.h>

#include "config/decoration/DecorationConfigManager.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "platform/assets/Assets.h"
#include "platform/data/Files.h"

namespace {

void LoadTables(benchmark::State& state) {
    Platform::Files::SetFolders("/tmp");
    for (auto _ : state) {
        Platform::Assets::SetFolders({Platform::Files::ShippedFolder()});
        Config::TableConfigManage::InitTableConfigs();
        Config::GlobalConfigManager::InitTableConfigs();
        Config::GameConfigManager::InitConfigs();
        Config::OrderConfigManager::Instance().InitConfig();
        Decoration::DecorationConfigManager::InitConfigs();
    }
}
BENCHMARK(LoadTables)->Iterations(1)->Unit(benchmark::kMillisecond);

}
