#include "debug/panels/ImGuiPanel.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <algorithm>

#include "common/view/ScreenShape.h"
#include "framework/DebugEntries.h"
#include "framework/Registry.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/data/Files.h"
#include "platform/draw/DrawList.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Control.h"

namespace Game {

namespace {

// A press on the panel selects this, so that it hears what is typed.
class ImGuiKeyboard : public Control {
public:
    void OnTyped(const std::string& utf8) override { GetNode().Get<ImGuiPanel>()->Type(utf8); }
};

Color ToColor(ImU32 packed) {
    const ImVec4 color = ImGui::ColorConvertU32ToFloat4(packed);
    return {color.x, color.y, color.z, color.w};
}

void SizeForFingers(ImGuiStyle& style) {
    style.WindowPadding = {16, 12};
    style.FramePadding = {14, 10};
    style.ItemSpacing = {10, 6};
    style.CellPadding = {8, 6};
    style.ScrollbarSize = 26;
    style.ScrollbarRounding = style.WindowBorderSize = 0;
    style.AntiAliasedFill = style.AntiAliasedLines = false;  // The painters smooth edges themselves.
    style.Colors[ImGuiCol_WindowBg].w = 0.97f;
    style.Colors[ImGuiCol_TextDisabled] = {0.62f, 0.66f, 0.7f, 1};
}

}

// The font that all panels share. Of the Chinese signs it holds only those that are shown.
struct ImGuiPanel::Glyphs {
    Glyphs() {
        constexpr int simplifiedChinese = 2;
        ImFontGlyphRangesBuilder signs;
        signs.AddRanges(atlas.GetGlyphRangesDefault());
        for (const OptionEntry& option : Registry<OptionEntry>::All())
            signs.AddText((option.category + option.label).c_str());
        // Read-outs show these besides.
        signs.AddText(
            "泡产生的随机概率今日已经气，剩余时间失败原因未命中到达最大数量单个上限两次拥有商品奖励视频插屏广告情况位曝"
            "光");
        ImVector<ImWchar> ranges;
        signs.BuildRanges(&ranges);

        ImFontConfig config;
        config.SizePixels = 34;
        config.OversampleH = 1;
        config.PixelSnapH = true;
        config.FontNo = simplifiedChinese;
        atlas.AddFontFromFileTTF(Files::Join(Files::ProgramFolder(), "fonts/NotoSansCJK-Bold.ttc").c_str(),
                                 config.SizePixels, &config, ranges.Data);

        unsigned char* coverage = nullptr;
        int width = 0, height = 0;
        atlas.GetTexDataAsAlpha8(&coverage, &width, &height);
        std::vector<uint8_t> pixels(size_t(4) * width * height);
        for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = coverage[i / 4];
        sprite.texture = std::make_shared<Texture>("debug font", width, height, std::move(pixels));
        sprite.pixels = {0, 0, static_cast<float>(width), static_cast<float>(height)};
        atlas.ClearInputData();
    }

    static std::shared_ptr<Glyphs> Shared() {
        struct Kept : Singleton<Kept> {
            std::shared_ptr<Glyphs> glyphs = std::make_shared<Glyphs>();
        };
        return Kept::Instance().glyphs;
    }

    ImFontAtlas atlas;
    Sprite sprite;
};

Node& ImGuiPanel::CreateCanvas(std::string name, Depth depth, Node& parent) {
    Node& node = *Node::Create(std::move(name), &parent);
    node.Attach<ScreenCanvas>()->SetOrder(static_cast<int>(depth));
    return node;
}

void ImGuiPanel::OnCreate() {
    glyphs = Glyphs::Shared();
    context = {ImGui::CreateContext(&glyphs->atlas), ImGui::DestroyContext};
    ImGui::SetCurrentContext(context.get());
    ImGuiIO& io = ImGui::GetIO();
    io.IniFilename = nullptr;
    io.KeyMap[ImGuiKey_Backspace] = '\b';
    io.KeyMap[ImGuiKey_Enter] = '\n';
    SizeForFingers(ImGui::GetStyle());
    GetNode().Attach<ImGuiKeyboard>();
}

void ImGuiPanel::OnFrame() {
    ImGui::SetCurrentContext(context.get());
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {Screen::CanvasSize().x, Screen::CanvasSize().y};
    io.DeltaTime = std::max(static_cast<float>(Clock::UnscaledFrameTime()), 0.001f);
    FeedInput();
    controls.clear();
    ImGui::NewFrame();
    try {
        Build();
    } catch (...) {
        ImGui::ErrorCheckEndFrameRecover(nullptr);
        LogFailure("a debug panel");
    }
    ImGui::Render();
    MarkDirty();
    AfterBuild();
}

void ImGuiPanel::Draw(DrawList& list) {
    ImGui::SetCurrentContext(context.get());
    const ImDrawData* data = ImGui::GetDrawData();
    if (!data) return;
    const Rect area = GetNode().LocalRect();
    std::vector<Vec2> points, texels;
    std::vector<Color> tints;
    std::vector<uint16_t> corners;
    for (int i = 0; i < data->CmdListsCount; ++i)
        for (const ImDrawList* window = data->CmdLists[i]; const ImDrawCmd& command : window->CmdBuffer) {
            const std::span indices(window->IdxBuffer.Data + command.IdxOffset, command.ElemCount);
            if (indices.empty()) continue;
            const auto [lowest, highest] = std::ranges::minmax(indices);
            points.clear(), texels.clear(), tints.clear(), corners.clear();
            for (const ImDrawVert& vertex : std::span(window->VtxBuffer.Data + lowest, highest - lowest + 1)) {
                points.push_back({area.x + vertex.pos.x, area.Top() - vertex.pos.y});
                texels.push_back({vertex.uv.x, vertex.uv.y});
                tints.push_back(ToColor(vertex.col));
            }
            for (ImDrawIdx index : indices) corners.push_back(static_cast<uint16_t>(index - lowest));
            const ImVec4& clip = command.ClipRect;
            list.PushClip(
                list.Placement().Bounds({area.x + clip.x, area.Top() - clip.w, clip.z - clip.x, clip.w - clip.y}));
            list.AddMesh(glyphs->sprite, points, texels, corners, {}, Blend::Normal, tints);
            list.PopClip();
        }
}

void ImGuiPanel::BeginFullScreen(const char* name) {
    const float notch = ScreenShape::BelowNotch();
    const ImVec2 size = ImGui::GetIO().DisplaySize;
    ImGui::SetNextWindowPos({0, notch});
    ImGui::SetNextWindowSize({size.x, size.y - notch});
    ImGui::Begin(name, nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove);
}

void ImGuiPanel::ScrollByFinger() {
    const ImGuiIO& io = ImGui::GetIO();
    if (!ImGui::IsMouseDragging(0) || !ImGui::GetCurrentWindow()->InnerRect.Contains(io.MouseClickedPos[0])) return;
    ImGui::ClearActiveID();  // The drag presses no button.
    ImGui::SetScrollY(ImGui::GetScrollY() - io.MouseDelta.y);
}

void ImGuiPanel::NoteControl(std::string name, float width) {
    if (!ImGui::IsItemVisible()) return;
    const ImVec2 low = ImGui::GetItemRectMin(), high = ImGui::GetItemRectMax();
    const float right = width > 0 ? low.x + width : high.x;
    const Vec2 middle{(low.x + right) / 2, Screen::CanvasSize().y - (low.y + high.y) / 2};
    controls.push_back({std::move(name), middle * Screen::PixelsPerUnit()});
}

void ImGuiPanel::OnPointerDown(PointerEvent& event) {
    Queue(event.position, /*isDown=*/false);  // A finger arrives without hovering first.
    Queue(event.position, /*isDown=*/true);
}

void ImGuiPanel::OnPointerUp(PointerEvent& event) {
    Queue(event.position, /*isDown=*/false);
}

void ImGuiPanel::OnDrag(PointerEvent& event) {
    Queue(event.position, /*isDown=*/true);
}

void ImGuiPanel::OnWheel(PointerEvent& event) {
    Queue(event.position, last.isDown, event.wheel.y);
}

void ImGuiPanel::Queue(Vec2 screenPoint, bool isDown, float wheel) {
    last.pointer = Vec2{screenPoint.x, Screen::Height() - screenPoint.y} / Screen::PixelsPerUnit();
    last.isDown = isDown;
    queue.push_back(last);
    queue.back().wheel = wheel;
}

void ImGuiPanel::Type(const std::string& utf8) {
    // Backspace and enter are keys: each takes a frame to go down and one to come up.
    for (size_t start = 0; start < utf8.size();) {
        const size_t end = std::max(std::min(utf8.find_first_of("\b\n", start), utf8.size()), start + 1);
        queue.push_back(last);
        queue.back().typed = utf8.substr(start, end - start);
        queue.push_back(last);
        start = end;
    }
}

void ImGuiPanel::FeedInput() {
    if (queue.empty()) return;
    const InputState next = std::move(queue.front());
    queue.pop_front();
    ImGuiIO& io = ImGui::GetIO();
    io.MousePos = {next.pointer.x, next.pointer.y};
    io.MouseDown[0] = next.isDown;
    io.MouseWheel = next.wheel;
    io.KeysDown[int('\b')] = next.typed == "\b";
    io.KeysDown[int('\n')] = next.typed == "\n";
    io.AddInputCharactersUTF8(next.typed.c_str());
}

}
