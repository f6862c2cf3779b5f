// Saving and loading a player of long standing: 2 MB of document, most of it cells of event boards.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "platform/core/Threads.h"
#include "platform/data/Json.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Game.h"

using namespace Sdk;

namespace {

StorageManager& OldPlayer() {
    static StorageManager& storage = []() -> StorageManager& {
        auto& settings = ConfigurationController::Instance();
        settings.RijndaelKey = "a key of thirty-two letters long";
        settings.RijndaelIV = "sixteen letters!";
        static const std::string folder =
            std::filesystem::temp_directory_path() / ("save-bench-" + std::to_string(getpid()));
        std::atexit([] { std::filesystem::remove_all(folder); });
        std::filesystem::create_directories(folder);
        StorageManager::Instance().Init(folder);
        auto& boards = SavedGame().mergeBoards;
        for (int board = 0; board < 17; ++board) {
            boards.GetOrAdd(board)->width = 12;
            boards.GetOrAdd(board)->height = 22;
            for (int cell = 0; cell < 264; ++cell) {
                auto item = std::make_shared<StorageMergeItem>();
                item->id = cell % 3 ? 100000 + cell : -1;
                item->productTime = 1'700'000'000u + static_cast<uint64_t>(cell);
                if (cell % 5 == 0) item->dropIntervalDic.Set(cell, board);
                boards.GetOrAdd(board)->items.Add(item);
            }
        }
        return StorageManager::Instance();
    }();
    return storage;
}

void SaveOnMainThread(benchmark::State& state) {
    StorageManager& storage = OldPlayer();
    state.counters["bytes"] = static_cast<double>(Platform::WriteJson(SavedGame()).size());
    for (auto _ : state) {
        auto start = std::chrono::steady_clock::now();
        storage.SaveToLocal();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        Platform::WaitForWorkers();
    }
}
BENCHMARK(SaveOnMainThread)->UseManualTime()->Unit(benchmark::kMillisecond);

// The whole save, until it is on disk: the CPU time of all threads.
void SaveToDisk(benchmark::State& state) {
    StorageManager& storage = OldPlayer();
    for (auto _ : state) storage.SaveAndWait();
}
BENCHMARK(SaveToDisk)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

void LoadSave(benchmark::State& state) {
    StorageManager& storage = OldPlayer();
    for (auto _ : state) {
        state.PauseTiming();
        storage.Release();
        state.ResumeTiming();
        storage.Reload();
    }
}
BENCHMARK(LoadSave)->Unit(benchmark::kMillisecond);

}
