#include <benchmark/benchmark.h>

#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"

using namespace Platform;

namespace {

// What a save of 2 MB costs on its way to the disk.
void SealSave(benchmark::State& state) {
    const std::string save(2000000, 'x'), key(32, 'k'), vector(16, 'v');
    for (auto _ : state) benchmark::DoNotOptimize(ToBase64(*EncryptAesCbc(save, key, vector)));
}
BENCHMARK(SealSave)->Unit(benchmark::kMillisecond);

void OpenSave(benchmark::State& state) {
    const std::string key(32, 'k'), vector(16, 'v'),
        save = ToBase64(*EncryptAesCbc(std::string(2000000, 'x'), key, vector));
    for (auto _ : state) benchmark::DoNotOptimize(DecryptAesCbc(*FromBase64(save), key, vector));
}
BENCHMARK(OpenSave)->Unit(benchmark::kMillisecond);

}
