#include "debug/panels/MBCodeMemInspector.h"

#include <imgui/imgui.h>

#include <array>

#include "common/tree/InGameMemInspector.h"
#include "debug/panels/ImGuiPanel.h"
#include "platform/core/Clock.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/StorageManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

void InspectValue(const std::string& label, const JsonValue& value) {
    if (!value.IsObject() && !value.IsList())
        return ImGui::BulletText("%s: %s", label.c_str(), value.As<std::string>("null").c_str());
    if (!ImGui::TreeNode(label.c_str(), "%s (%zu)", label.c_str(), value.Count())) return;
    int index = 0;
    for (const auto& [key, member] : value) InspectValue(value.IsList() ? std::to_string(index++) : key, member);
    ImGui::TreePop();
}

void InspectNode(const Node& node) {
    if (!ImGui::TreeNode(&node, "%s%s", node.Name().c_str(), node.IsActive() ? "" : " (hidden)")) return;
    ImGui::TextDisabled("at %g %g, size %g %g", node.AnchoredPosition().x, node.AnchoredPosition().y, node.Size().x,
                        node.Size().y);
    for (const Component* component : node.Components()) ImGui::TextDisabled("%s", component->TypeName().c_str());
    for (const Node* child : node.Children()) InspectNode(*child);
    ImGui::TreePop();
}

class InspectorPage : public ImGuiPanel {
    void Build() override {
        BeginFullScreen("Inspector");
        isClosing = ImGui::Button("Close", {-1, 0});
        ImGui::InputText("Input Type", inputType.data(), inputType.size(), ImGuiInputTextFlags_AutoSelectAll);
        ImGui::BeginChild("Trees");
        ScrollByFinger();
        if (ImGui::CollapsingHeader("Inspector Options")) ImGui::InputFloat("Seconds a read", &readInterval, 0.5f);
        InspectType(inputType.data());
        if (ImGui::CollapsingHeader("QualitySettings")) InspectFrameSettings();
        if (ImGui::CollapsingHeader("UIManager", ImGuiTreeNodeFlags_DefaultOpen))
            for (const UIWindow* window : UIManager::Instance().ShownWindows()) InspectNode(window->GetNode());
        ImGui::EndChild();
        ImGui::End();
    }

    void AfterBuild() override {
        if (isClosing) InGameMemInspector::SetOn(false);
    }

    void InspectType(const std::string& name) {
        if (Clock::RealTime() >= nextRead) {
            if (JsonValue read; ReadJson(StorageManager::Instance().ToJson(), read)) save = std::move(read);
            nextRead = Clock::RealTime() + readInterval;
        }
        if (save.Has(name)) return InspectValue(name, save[name]);
        bool isFound = false;
        for (const Component* component : Node::Root().GetInChildren<Component>())
            if (component->TypeName() == name) {
                InspectNode(component->GetNode());
                isFound = true;
            }
        if (!isFound) ImGui::TextDisabled("none: try StorageGame or Game.MergeBoard");
    }

    static void InspectFrameSettings() {
        int rate = Clock::TargetFrameRate();
        if (ImGui::InputInt("Frame rate", &rate, 10) && rate >= 10) Clock::SetTargetFrameRate(rate);
        double scale = Clock::Scale();
        if (ImGui::InputDouble("Time scale", &scale, 0.25, 0, "%.2f") && scale >= 0) Clock::SetScale(scale);
    }

    std::array<char, 128> inputType{"StorageHome"};
    JsonValue save;
    float readInterval = 1;
    double nextRead = 0;
    bool isClosing = false;
};

}

void MBCodeMemInspector::OnCreate() {
    ImGuiPanel::CreateCanvas("Page", ImGuiPanel::Depth::Inspector, GetNode()).Attach<InspectorPage>()->catchesTouches =
        true;
}

}
