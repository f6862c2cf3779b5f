#include "debug/script/ScriptWorld.h"

#include <malloc.h>

#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "platform/App.h"
#include "platform/core/Log.h"
#include "platform/draw/DrawList.h"
#include "platform/input/Input.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/scene/Stage.h"
#include "platform/widgets/Control.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioPlayer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIRoot.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

JsonValue List() {
    return JsonValue(JsonValue::Kind::List);
}

Rect OnScreen(const Node& node) {
    Vec3 corners[4];
    node.GetWorldCorners(corners);
    Vec2 low = WorldToScreen(corners[0]), high = WorldToScreen(corners[2]);
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

std::string PathBelow(const Node& top, const Node* node) {
    std::string path;
    for (; node && node != &top; node = node->Parent()) path = path.empty() ? node->Name() : node->Name() + "/" + path;
    return path;
}

JsonValue ReadState() {
    static constexpr const char* names[] = {"None",       "Loading",  "Login",     "Game",      "Home",     "BackHome",
                                            "Transition", "LoadRoom", "BackLogin", "LoadWorld", "FlushGame"};
    return names[static_cast<int>(SceneFsm::Current())];
}

JsonValue ReadWindows() {
    JsonValue all = List();
    for (const auto& [path, node] : ScriptWorld::Windows()) all.Add(path);
    return all;
}

// What can be pressed or read in a window.
JsonValue ReadNodes(const std::string& window) {
    Node& top = ScriptWorld::FindNode(window, "");
    JsonValue all = List();
    for (const Node* node : [&] {
             std::vector<Node*> n;
             top.CollectDescendants(n);
             return n;
         }()) {
        if (!node->IsActive()) continue;
        auto* text = node->Get<Text>();
        auto* control = node->Get<Control>();
        if (!control && (!text || text->GetText().empty())) continue;
        JsonValue entry(JsonValue::Kind::Object);
        entry.Set("path", PathBelow(top, node));
        entry.Set("kind", control ? control->TypeName() : text->TypeName());
        if (text) entry.Set("text", text->GetText());
        if (control && !control->Interactable()) entry.Set("disabled", true);
        Rect box = OnScreen(*node);
        JsonValue rectangle = List();
        for (float side : {box.x, Screen::Height() - box.Top(), box.width, box.height})
            rectangle.Add(static_cast<int>(std::lround(side)));
        entry.Set("rect", std::move(rectangle));
        all.Add(std::move(entry));
    }
    return all;
}

JsonValue ReadTexts() {
    JsonValue all = List();
    for (const DrawItem& shown : Stage::All())
        if (auto* text = dynamic_cast<const Text*>(shown.drawable); text && !text->GetText().empty())
            all.Add(text->GetText());
    return all;
}

JsonValue ReadMusic() {
    const SoundPtr clip = AudioPlayer::Instance().CurrentMusic();
    return clip ? clip->Name() : "";
}

JsonValue ReadInput() {
    if (!Input::IsLocked()) return "free";
    JsonValue reasons = List();
    for (const std::string& reason : Input::LockReasons()) reasons.Add(reason);
    return reasons;
}

// Reads "frame", or one of its numbers as in "frame ms".
JsonValue ReadFrame(const std::string& number) {
    JsonValue frame(JsonValue::Kind::Object);
    frame.Set("ms", ScriptWorld::frameMs);
    frame.Set("calls", App::LastFrame().Calls().size());
    return number.empty() ? frame : frame[number];
}

// Returns the megabytes that are allocated now.
JsonValue ReadMemory() {
    return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20);
}

JsonValue ReadLog() {
    JsonValue all = List();
    for (const Log::Entry& entry : Log::Entries()) all.Add(entry.text);
    return all;
}

JsonValue ReadOptions() {
    JsonValue all = List();
    for (const OptionEntry& option : Registry<OptionEntry>::All()) all.Add(option.name);
    return all;
}

JsonValue ReadOption(const std::string& name) {
    const OptionEntry* option = Registry<OptionEntry>::Find(&OptionEntry::name, name);
    if (!option || !option->get) throw ScriptFailure("there is no option " + name + " that can be read");
    return option->get();
}

}

void AddScreenKeys(Feature& feature) {
    feature.ScriptKey("state", ReadState);
    feature.ScriptKey("windows", ReadWindows);
    feature.ScriptKey("nodes", ReadNodes);
    feature.ScriptKey("texts", ReadTexts);
    feature.ScriptKey("music", ReadMusic);
    feature.ScriptKey("input", ReadInput);
    feature.ScriptKey("memory", ReadMemory);
    feature.ScriptKey("frame", ReadFrame);
    feature.ScriptKey("log", ReadLog);
    feature.ScriptKey("options", ReadOptions);
    feature.ScriptKey("option", ReadOption);
}

JsonValue ScriptWorld::Read(const std::string& key, const std::string& argument) {
    const ScriptKeyEntry* entry = Registry<ScriptKeyEntry>::Find(&ScriptKeyEntry::name, key);
    if (!entry) throw ScriptFailure("there is no " + key + " to show");
    return entry->read(argument);
}

std::vector<std::pair<std::string, Node*>> ScriptWorld::Windows() {
    std::vector<std::pair<std::string, Node*>> all;
    for (Node* view : UIRoot::Instance().mUIRoot->Children())  // model screens are no windows of the manager
        if (view->IsActive() && !view->Get<UIWindow>()) all.emplace_back(view->Name(), view);
    for (UIWindow* window : UIManager::Instance().ShownWindows())
        all.emplace_back(window->WindowName(), &window->GetNode());
    return all;
}

Node& ScriptWorld::FindNode(const std::string& window, const std::string& path) {
    auto all = Windows();
    for (auto found = all.rbegin(); found != all.rend(); ++found) {
        if (found->first != window) continue;
        Node* node = found->second->Find(path);
        if (!node) throw ScriptFailure("there is no node " + path + " in " + window);
        if (!node->IsActive()) throw ScriptFailure("the node " + path + " is hidden");
        return *node;
    }
    std::string open;
    for (const auto& [name, view] : all) open += (open.empty() ? "" : ", ") + name;
    throw ScriptFailure("the window " + window + " is not open, but these are, the front one last: " + open);
}

Vec2 ScriptWorld::Middle(const Node& node) {
    return OnScreen(node).Center();
}

bool ScriptWorld::IsFree(const Node& node) {
    if (!node.IsActive()) return false;
    const Node* hit = HitTop(Middle(node)).node;
    return hit && (hit->IsDescendantOf(&node) || node.IsDescendantOf(hit));
}

}
