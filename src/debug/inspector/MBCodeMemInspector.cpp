#include "debug/inspector/MBCodeMemInspector.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <algorithm>

#include "common/events/EventEnum.h"
#include "config/KnownTables.h"
#include "debug/inspector/InspectedClass.h"
#include "debug/inspector/Inspector.h"
#include "debug/options/OptionGroup.h"
#include "debug/panels/ImGuiPanel.h"
#include "debug/script/ScriptHooks.h"
#include "events/kit/EventTrial.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "platform/core/Clock.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Decoration.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Order.h"
#include "spare/views/InGameMemInspector.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

struct FrameSettings {
    Field<int> frameRate{"frameRate"};
    Field<double> timeScale{"timeScale"};
};

struct NodeSettings {
    Field<bool> active{"active"};
    Field<float> x{"x"}, y{"y"}, width{"width"}, height{"height"}, scale{"scale"};
};

class InspectorPage : public ImGuiPanel {
public:
    static inline Ref<InspectorPage> instance;

private:
    void Build() override {
        BeginFullScreen("Inspector");
        ImGui::SetNextItemWidth(-160);
        ImGui::InputTextWithHint("##type", "Input Type: StorageHome, UserData, Image", &inputType,
                                 ImGuiInputTextFlags_AutoSelectAll);
        NoteControl("Input Type");
        ImGui::SameLine();
        isClosing = ImGui::Button("Close", {-1, 0});
        NoteControl("Close");
        ImGui::BeginChild("Trees");
        ScrollByFinger();
        BuildSection("Inspector Options", &InspectorPage::InspectOptions);
        BuildSection("Save", &InspectorPage::InspectSave);
        BuildSection("Tables", &InspectorPage::InspectTables);
        BuildSection("Managers", &InspectorPage::InspectManagers);
        BuildSection("Events", &InspectorPage::InspectEvents);
        BuildSection("Script Keys", &InspectorPage::ShowScriptKeys);
        BuildSection("QualitySettings", &InspectorPage::InspectFrameSettings);
        BuildSection("UIManager", &InspectorPage::InspectWindows);
        if (!inputType.empty()) InspectComponents();
        ImGui::EndChild();
        ImGui::End();
    }

    void AfterBuild() override {
        for (const Callback<>& write : std::exchange(writes, {})) write();
        if (std::exchange(hasChanged, false)) {
            ++storageChanges.localVersion;
            EventEnum::UserDataUpdate.Post(UserData::None);
        }
        if (isClosing) InGameMemInspector::SetOn(false);
    }

    // A typed name is looked for in all sections.
    void BuildSection(const char* title, void (InspectorPage::*build)()) {
        if (!inputType.empty()) return (this->*build)();
        const Inspector::Line line = inspector.BeginLine(title, /*hasChildren=*/true);
        if (line.isInSight) ImGui::NewLine();
        if (line.isOpen) {
            inspector.BeginChildren();
            (this->*build)();
            inspector.EndChildren();
        }
        inspector.EndLine();
    }
    bool IsWanted(std::string_view name) const { return name.find(inputType) != name.npos; }

    void InspectOptions() {
        if (inputType.empty()) inspector.InspectFields(inspector.options);
    }

    template <class Root>
    void InspectRoot(const char* name) {
        if (IsWanted(name)) hasChanged |= inspector.Inspect(name, StorageManager::GetStorage<Root>());
    }
    void InspectSave() {
        InspectRoot<StorageCommon>("StorageCommon");
        InspectRoot<StorageHome>("StorageHome");
        InspectRoot<StorageGame>("StorageGame");
        InspectRoot<StorageOrder>("StorageOrder");
        InspectRoot<Sdk::Decoration::StorageDecoration>("StorageDecoration");
    }

    void InspectTables() {
        for (const auto& [source, rows] : Config::KnownTables::Instance().bySource)
            if (IsWanted(source) || IsWanted(Inspector::TypeName(*rows.type->element)))
                inspector.Inspect(Inspector::ShortTableName(source).c_str(), rows.list, *rows.type);
    }

    void InspectManagers() {
        for (const InspectedClass& known : Registry<InspectedClass>::All())
            if (known.instance && IsWanted(known.name)) InspectObject(known.name, *known.instance());
    }

    void InspectEvents() {
        for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
            const std::string type = Inspector::TypeName(typeid(*event.model)), key(event.model->Info().key);
            if (IsWanted(type) || IsWanted(key)) InspectObject(type, *event.model, key);
        }
    }

    // Except for keys that need an argument. Only lines in sight are read, once a second.
    void ShowScriptKeys() {
        for (const ScriptKeyEntry& key : Registry<ScriptKeyEntry>::All()) {
            if (!IsWanted(key.name)) continue;
            ReadOut& known = readOuts[key.name];
            if (inspector.IsNextInSight() && Clock::RealTime() >= known.readAt + 1) known = Read(key);
            if (!known.hasFailed) inspector.ShowJson(key.name.c_str(), known.value);
        }
    }
    struct ReadOut {
        JsonValue value;
        double readAt = -1;
        bool hasFailed = false;
    };
    static ReadOut Read(const ScriptKeyEntry& key) {
        try {
            return {key.read(""), Clock::RealTime()};
        } catch (const std::exception&) {
            return {{}, Clock::RealTime(), /*hasFailed=*/true};
        }
    }

    void InspectFrameSettings() {
        FrameSettings settings;
        settings.frameRate = Clock::TargetFrameRate();
        settings.timeScale = Clock::Scale();
        if (!inputType.empty() || !inspector.InspectFields(settings)) return;
        Clock::SetTargetFrameRate(std::max<int>(settings.frameRate, 10));
        Clock::SetScale(std::max<double>(settings.timeScale, 0));
    }

    void InspectWindows() {
        for (UIWindow* window : UIManager::Instance().ShownWindows())
            if (IsWanted(window->WindowName())) InspectNode(window->GetNode());
    }

    // A base class finds the derived ones if it names its members.
    void InspectComponents() {
        const InspectedClass* known = Registry<InspectedClass>::Find(&InspectedClass::name, inputType);
        if (known && known->instance) return;  // it stands among the managers
        auto isNamed = [&](Component& component) {
            const std::string& type = component.TypeName();
            return type == inputType || type.ends_with('.' + inputType) || (known && known->cast(component));
        };
        for (Component* component : Node::Root().GetInChildren<Component>())
            if (isNamed(*component)) InspectNode(component->GetNode());
    }

    // Shows what the classes of an object say about it, from the base to its own.
    void InspectObject(const std::string& name, Object& object, const std::string& note = {}) {
        ImGui::PushID(&object);
        const Inspector::Line line = inspector.BeginLine(name.c_str(), /*hasChildren=*/true);
        if (line.isInSight) ImGui::TextUnformatted(note.c_str());
        if (line.isOpen) {
            inspector.BeginChildren();
            for (const InspectedClass& known : Registry<InspectedClass>::All())
                if (void* self = known.cast(object))
                    for (const InspectedField& field : known.fields) InspectField(field, object, self);
            inspector.EndChildren();
        }
        inspector.EndLine();
        ImGui::PopID();
    }

    void InspectField(const InspectedField& field, const Object& object, void* self) {
        try {
            InspectedField::Write write = field.inspect(inspector, self);
            if (!write) return;
            writes.push_back({&object, std::move(write)});
            hasChanged = true;
        } catch (const std::exception&) {
            inspector.ShowJson(field.name, "read failed");
        }
    }

    void InspectNode(Node& node) {
        ImGui::PushID(&node);  // siblings may share a name
        const Inspector::Line line = inspector.BeginLine(node.Name().c_str(), /*hasChildren=*/true);
        if (line.isInSight) {
            std::string types = node.IsActive() ? "" : "(hidden) ";
            for (const Component* component : node.Components()) types += Inspector::TypeName(typeid(*component)) + ' ';
            ImGui::TextUnformatted(types.c_str());
        }
        if (line.isOpen) {
            inspector.BeginChildren();
            for (Component* component : std::vector(node.Components()))
                InspectObject(Inspector::TypeName(typeid(*component)), *component);
            InspectPlacement(node);
            for (Node* child : std::vector(node.Children())) InspectNode(*child);
            inspector.EndChildren();
        }
        inspector.EndLine();
        ImGui::PopID();
    }

    void InspectPlacement(Node& node) {
        NodeSettings shown;
        shown.active = node.IsActiveSelf();
        shown.x = node.AnchoredPosition().x, shown.y = node.AnchoredPosition().y;
        shown.width = node.Size().x, shown.height = node.Size().y;
        shown.scale = node.LocalScale().x;
        if (!inspector.InspectFields(shown)) return;
        node.SetActive(shown.active);
        node.SetAnchoredPosition({shown.x, shown.y});
        if (Vec2 size{shown.width, shown.height}; size != node.Size()) node.SetSize(size);
        if (shown.scale != node.LocalScale().x) node.SetLocalScale(shown.scale);
    }

    // A board has exactly the cells that its size says. No other save can be read.
    static bool IsSizeOfBoard(const void* place) {
        auto isIn = [place](const auto& member) {
            const char* start = reinterpret_cast<const char*>(&member);
            return place >= start && place < start + sizeof member;
        };
        return std::ranges::any_of(SavedGame().mergeBoards, [isIn](const auto& board) {
            return isIn(board.value->width) || isIn(board.value->height) || isIn(board.value->items);
        });
    }

    Inspector inspector{*this, IsSizeOfBoard};
    std::string inputType;
    std::map<std::string, ReadOut> readOuts;
    std::vector<Callback<>> writes;  // what was typed for objects
    bool hasChanged = false;
    bool isClosing = false;
};

// Scripts name a control as the inspector does, with "=" for the field beside it: `tap inspector level=`.
int NumberOfControl(const std::string& name) {
    if (!InspectorPage::instance) throw ScriptFailure("the inspector is closed");
    const auto& controls = InspectorPage::instance->Controls();
    auto found = std::ranges::find(controls, name, &ImGuiPanel::Control::name);
    if (found == controls.end()) throw ScriptFailure("the inspector does not show " + name);
    return static_cast<int>(found - controls.begin());
}

Vec2 LocateControl(int number) {
    return InspectorPage::instance->Controls()[static_cast<size_t>(number)].middle;
}

JsonValue ListControls() {
    JsonValue names(JsonValue::Kind::List);
    if (InspectorPage::instance)
        for (const ImGuiPanel::Control& control : InspectorPage::instance->Controls()) names.Add(control.name);
    return names;
}

}

void MBCodeMemInspector::OnCreate() {
    auto* page = ImGuiPanel::CreateCanvas("Page", ImGuiPanel::Depth::Inspector, GetNode()).Attach<InspectorPage>();
    page->catchesTouches = true;
    InspectorPage::instance = page;
}

void AddInspector(Feature& feature) {
    RegisterComponents<MBCodeMemInspector>();
    feature.Add(TouchTarget{"inspector", LocateControl, NumberOfControl});
    feature.ScriptKey("inspector", ListControls);
    AddInspectedClasses(feature);
    OptionGroup{feature, "Tools"}.Value<bool>(
        {"inspector", "Inspect the save, the tables, the managers and the windows"}, InGameMemInspector::On,
        [](bool isOn) {
            if (isOn) DebugOptions::HideDebugPanel();
            InGameMemInspector::SetOn(isOn);
        });
}

}
