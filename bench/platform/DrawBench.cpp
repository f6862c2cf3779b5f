#include <benchmark/benchmark.h>

#include "platform/draw/DrawList.h"
#include "platform/draw/software/SoftwareScreen.h"

using namespace Platform;

namespace {

Sprite MakeSprite(int size) {
    std::vector<uint8_t> pixels(size_t(4) * size * size);
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = i % 4 == 3 ? 255 : static_cast<uint8_t>(i * 7);
    Sprite sprite;
    sprite.texture = std::make_shared<Texture>("bench", size, size, std::move(pixels));
    sprite.pixels = {0, 0, float(size), float(size)};
    sprite.size = {float(size), float(size)};
    return sprite;
}

}

static void DrawWholeScreenSprite(benchmark::State& state) {
    Sprite sprite = MakeSprite(1024);
    DrawList list;
    list.AddSprite(sprite, {0, 0, 768, 1366}, state.range(0) ? Color{0.9f, 0.8f, 0.7f, 0.9f} : Color{});
    SoftwareScreen screen(768, 1366);
    for (auto _ : state) screen.Draw(list);
}
BENCHMARK(DrawWholeScreenSprite)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// About what the merge board shows: a background, 63 cells with two pictures each, some of them turned.
static void DrawBoard(benchmark::State& state) {
    Sprite ground = MakeSprite(512), icon = MakeSprite(136);
    DrawList list;
    list.AddSprite(ground, {0, 0, 768, 1366});
    list.AddSprite(ground, {20, 150, 728, 940});
    for (int i = 0; i < 63; ++i) {
        list.SetPlacement({1, i % 4 ? 0 : 0.1f, i % 4 ? 0 : -0.1f, 1, 84.f + i % 7 * 100, 200.f + i / 7 * 100});
        list.AddSprite(icon, {-48, -48, 96, 96});
        list.AddSprite(icon, {-37, -37, 74, 74});
    }
    SoftwareScreen screen(768, 1366);
    for (auto _ : state) screen.Draw(list);
}
BENCHMARK(DrawBoard)->Unit(benchmark::kMillisecond);
