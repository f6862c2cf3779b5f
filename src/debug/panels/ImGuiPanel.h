#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/draw/Drawable.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Node.h"

struct ImGuiContext;

namespace Game {

// A Dear ImGui display in front of the game, measured in layout units. Its triangles go into the frame's draw list and
// its input is the game's, so it works with either painter, in shots and under a script's finger.
class ImGuiPanel : public Drawable,
                   public PointerDownReceiver,
                   public PointerUpReceiver,
                   public DragReceiver,
                   public WheelReceiver {
public:
    enum class Depth { Inspector = 30000, Trigger, Console, Overlay };
    // Creates a node that covers the screen, in front of everything that the game shows.
    static Node& CreateCanvas(std::string name, Depth depth, Node& parent = Node::Root());

    // For scripts: the controls in sight, from the top.
    struct Control {
        std::string name;
        Vec2 middle;  // in screen pixels
        bool operator==(const Control&) const = default;
    };
    const std::vector<Control>& Controls() const { return controls; }
    // Adds the last item, or its left part of that width.
    void NoteControl(std::string name = {}, float width = 0);

    void Type(const std::string& utf8);

    void OnCreate() override;
    void OnFrame() override;
    void Draw(DrawList& list) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}
    void OnWheel(PointerEvent& event) override;

protected:
    virtual void Build() = 0;     // makes the ImGui calls of one frame
    virtual void AfterBuild() {}  // runs outside ImGui's frame, where anything may happen

    static void BeginFullScreen(const char* name);  // ImGui::End ends it
    static void ScrollByFinger();                   // lets a drag scroll the current window

private:
    struct Glyphs;
    // ImGui polls its input, so it gets one change in each frame.
    struct InputState {
        Vec2 pointer{-1, -1};
        bool isDown = false;
        float wheel = 0;
        std::string typed;
    };

    void Queue(Vec2 screenPoint, bool isDown, float wheel = 0);
    void FeedInput();

    std::vector<Control> controls;
    std::shared_ptr<Glyphs> glyphs;
    std::shared_ptr<ImGuiContext> context;
    InputState last;  // of the queue
    std::deque<InputState> queue;
};

}
