#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/input/InputTest.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

// A viewport of 300 x 300 in the middle of the screen, and a hidden cell of 100 x 100.
class ListsTest : public InputTest {
protected:
    ListsTest() {
        window = Add("Window", canvas, {-150, -150, 300, 300});
        scroll = window->Attach<ScrollView>();
        Node* viewport = Node::Create("Viewport", window);
        viewport->SetSize({300, 300});
        content = Node::Create("Content", viewport);
        content->SetPlacement({{0, 1}, {0, 1}, {0, 1}, {}, {300, 300}});
        scroll->SetContent(content);
        scroll->settings.horizontal = false;
        cell = Node::Create("Cell", content);
        cell->SetActive(false);
    }
    static void Run(double seconds) {
        for (int i = 0; i < seconds * 50; ++i) Frame();
    }
    static void Drag(Vec2 by) {
        Press({});
        for (int i = 1; i <= 10; ++i) Move(by * (static_cast<float>(i) / 10));
        for (int i = 0; i < 20; ++i) Frame();
        Release(by);
    }

    Node *window, *content, *cell;
    ScrollView* scroll;
    std::vector<int> heard;
};

}
