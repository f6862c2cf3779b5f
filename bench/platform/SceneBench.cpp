// What a full merge screen costs a frame, without its pixels.
#include <benchmark/benchmark.h>

#include "platform/App.h"
#include "platform/core/Clock.h"
#include "platform/draw/DrawList.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/RectMask.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

using namespace Platform;

namespace {

// The pictures of one atlas.
SpritePtr GetSprite(int number) {
    static const std::vector<SpritePtr> sprites = [] {
        auto texture = std::make_shared<Texture>("bench", 256, 256, std::vector<uint8_t>(256 * 256 * 4, 255));
        std::vector<SpritePtr> all;
        for (int i = 0; i < 16; ++i) {
            auto sprite = std::make_shared<Sprite>();
            sprite->name = "icon" + std::to_string(i);
            sprite->texture = texture;
            sprite->pixels = {static_cast<float>(i % 4 * 64), static_cast<float>(i / 4 * 64), 64, 64};
            sprite->size = {64, 64};
            if (i == 0) sprite->border = {12, 12, 12, 12};
            all.push_back(sprite);
        }
        return all;
    }();
    return sprites[static_cast<size_t>(number) % sprites.size()];
}

template <class T>
T* Add(const char* name, Node* parent, Vec2 at, Vec2 size) {
    Node* node = Node::Create(name, parent);
    node->SetAnchoredPosition(at);
    node->SetSizeDelta(size);
    return static_cast<T*>(node->AttachUncreated(TypeOf<T>()));
}

Node* AddImage(const char* name, Node* parent, Vec2 at, Vec2 size, int sprite) {
    Image* image = Add<Image>(name, parent, at, size);
    image->SetSprite(GetSprite(sprite));
    return &image->GetNode();
}

// 83 nodes as the board's cells have them: icon, ground and level show, the states of boxes, webs and bubbles are
// hidden.
Node* MakeCell() {
    Node* cell = Node::Create("Item1");
    cell->SetSizeDelta({96, 96});
    AddImage("Ground", cell, {}, {96, 96}, 0);
    AddImage("Icon", cell, {}, {74, 74}, 5);
    AddImage("Glow", cell, {0, -20}, {30, 30}, 7);
    Add<Text>("Level", cell, {30, -30}, {30, 20})->SetText("7");
    for (int state = 0; state < 13; ++state) {
        Node* group = AddImage("State", cell, {}, {96, 96}, state);
        for (int i = 0; i < 4; ++i) AddImage("Part", group, {10.f * static_cast<float>(i), 0}, {20, 20}, i);
        Add<Text>("Time", group, {}, {90, 20})->SetText("12:30");
        group->SetActive(false);
    }
    return cell;
}

class Screenful {
public:
    Screenful() {
        Clock::UseManual(0);
        Node* sheet = Node::Create("Interface");
        sheet->Attach<ScreenCanvas>();
        AddImage("Back", sheet, {}, {768, 1366}, 3);
        Node* board = AddImage("Board", sheet, {0, -150}, {728, 940}, 0);
        Node* cell = MakeCell();
        for (int i = 0; i < 63; ++i) {
            Node* copy = Node::Copy(*cell, board);
            copy->SetAnchoredPosition({static_cast<float>(i % 7 - 3) * 100, static_cast<float>(i / 7 - 4) * 100});
            cells.push_back(copy);
        }
        cell->DestroyNow();

        Node* strip = Node::Create("Orders", sheet);
        strip->SetAnchoredPosition({0, 480});
        strip->SetSizeDelta({768, 200});
        strip->Attach<RectMask>();
        orders = Node::Create("Content", strip);
        orders->SetSizeDelta({2500, 200});
        orders->Attach<HorizontalLayout>();
        for (int i = 0; i < 12; ++i) {
            Node* card = AddImage("Card", orders, {}, {200, 200}, 0);
            AddImage("Person", card, {-50, 30}, {90, 90}, i);
            Add<Text>("Reward", card, {50, -80}, {60, 24})->SetText("120");
            for (int badge = 0; badge < 20; ++badge) {
                Node* node =
                    AddImage("Badge", card, {static_cast<float>(badge % 5) * 30, static_cast<float>(badge / 5) * 30},
                             {28, 28}, badge);
                AddImage("Tick", node, {}, {14, 14}, 2)->SetActive(badge % 3 == 0);
            }
        }
        for (int i = 0; i < 5; ++i) {
            Node* bar = AddImage("Bar", sheet, {-300 + 150.f * static_cast<float>(i), 640}, {140, 40}, 0);
            AddImage("Symbol", bar, {-60, 0}, {40, 40}, i);
            amounts.push_back(Add<Text>("Amount", bar, {10, 0}, {90, 30}));
            amounts.back()->SetText("1250");
        }
        sheet->SetParent(&Node::Root());
        App::Frame(0.016);
        App::Frame(0.016);
    }
    ~Screenful() {
        Node::Root().DestroyChildren();
        App::Frame(0);
        Clock::UseSystem();
    }
    std::vector<Node*> cells;
    std::vector<Text*> amounts;
    Node* orders;
};

}

// Ten icons fly, an amount counts up, the orders scroll.
static void SceneInPlay(benchmark::State& state) {
    Screenful screen;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (size_t i = 0; i < 10; ++i)
            screen.cells[i * 6]->SetLocalPosition({static_cast<float>(frame % 500), static_cast<float>(i) * 50});
        screen.amounts[0]->SetText(std::to_string(frame));
        screen.orders->SetAnchoredPosition({static_cast<float>(frame % 1000), 0});
        App::Frame(0.016);
    }
    state.counters["corners"] = static_cast<double>(App::LastFrame().Vertices().size());
    state.counters["calls"] = static_cast<double>(App::LastFrame().Calls().size());
}
BENCHMARK(SceneInPlay)->Unit(benchmark::kMicrosecond);

static void Copy120Cells(benchmark::State& state) {
    Node* cell = MakeCell();
    for (auto _ : state) {
        Node* pool = Node::Create("Pool", &Node::Root());
        for (int i = 0; i < 120; ++i) Node::Copy(*cell, pool);
        state.PauseTiming();
        pool->DestroyNow();
        App::Frame(0);
        state.ResumeTiming();
    }
    cell->DestroyNow();
}
BENCHMARK(Copy120Cells)->Unit(benchmark::kMillisecond);
