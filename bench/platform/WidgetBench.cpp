// What views do all the time: setting what is already there, and laying out texts.
#include <benchmark/benchmark.h>

#include "platform/draw/DrawList.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

using namespace Platform;

static void SetEqualText(benchmark::State& state) {
    Node* node = Node::Create("text");
    Text* text = node->Attach<Text>();
    std::string value = "Ends in 02:14:36";
    text->SetText(value);
    for (auto _ : state) text->SetText(value);
    node->DestroyNow();
}
BENCHMARK(SetEqualText);

static void SetEqualSprite(benchmark::State& state) {
    Node* node = Node::Create("image");
    Image* image = node->Attach<Image>();
    auto sprite = std::make_shared<Sprite>();
    image->SetSprite(sprite);
    for (auto _ : state) image->SetSprite(sprite);
    node->DestroyNow();
}
BENCHMARK(SetEqualSprite);

static void SetAndDrawText(benchmark::State& state) {
    Node* node = Node::Create("text");
    node->SetSize({300, 40});
    Text* text = node->Attach<Text>();
    DrawList list;
    const char* values[] = {"Ends in 02:14:36", "Ends in 02:14:35"};
    int count = 0;
    for (auto _ : state) {
        list.Clear();
        text->SetText(values[++count % 2]);
        text->Draw(list);
    }
    node->DestroyNow();
}
BENCHMARK(SetAndDrawText);
