/*
 * Turns view files into templates and hands out copies of them. Begin creates one shared reader,
 * feeds it the libraries and registers a maker, which parses a view whenever Assets loads one.
 * TryCreate then copies the template's node tree. PrepareView runs the same maker in a probing
 * mode that collects missing atlases, loads these in the background and asks for the view again.
 * Begin has to come before the first load of a view, since the maker uses the reader created
 * there.
 */
#include "platform/views/Views.h"

#include <algorithm>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Log.h"
#include "platform/effects/Effect.h"
#include "platform/scene/Node.h"
#include "platform/views/PrepareView.h"
#include "platform/views/ViewArgumentReceiver.h"
#include "platform/views/ViewReader.h"

namespace Platform {

namespace {

// While one of these lives, reading a view loads no atlas but notes those that are missing. A view that misses one
// yields no template.
struct MissingAtlases {
    // Scopes may nest. They must end in reverse order, as local variables do, because each
    // restores the one it replaced.
    MissingAtlases() : outer(std::exchange(current, this)) {}
    ~MissingAtlases() { current = outer; }
    MissingAtlases(const MissingAtlases&) = delete;

    static inline MissingAtlases* current = nullptr;
    MissingAtlases* outer;
    // This is a snapshot from the start of the scope, so an atlas that arrives later still counts
    // as missing here.
    const std::vector<std::string> loaded = Assets::GetAllCachedAtlasName();
    std::set<std::string> names;
};

// The last slash ends the atlas name: "MergeIconAtlas/item_11001" belongs to "MergeIconAtlas". A
// name without a slash gives no atlas to wait for and is looked up at once, even while probing.
SpritePtr FindSpriteOfView(const std::string& name) {
    MissingAtlases* missing = MissingAtlases::current;
    const size_t slash = name.rfind('/');
    if (!missing || slash == name.npos) return Assets::FindSprite(name);
    std::string atlas = name.substr(0, slash);
    if (std::ranges::count(missing->loaded, atlas) > 0) return Assets::FindSprite(name);
    missing->names.insert(std::move(atlas));
    return Atlas::StandIn();
}

void LogProblems(ViewReader& reader) {
    for (const ViewProblem& problem : reader.Problems())
        Log::Error("view {0}:{1}: {2}", problem.file, problem.line, problem.what);
    reader.ClearProblems();
}

// The name may end in an argument in brackets.
bool AttachClass(Node& node, const std::string& name) {
    // "Timer(30)" gives bracket 5, the class "Timer" and an argument of 9 - 5 - 2 = 2 characters,
    // "30". Without a closing bracket at the end, the whole name is the class.
    const size_t bracket = name.ends_with(')') ? name.find('(') : name.npos;
    const ComponentType* type = FindComponentType(name.substr(0, bracket));
    if (!type) return false;
    Component* attached = node.AttachUncreated(*type);
    if (bracket == name.npos) return true;
    auto* receiver = dynamic_cast<ViewArgumentReceiver*>(attached);
    if (receiver) receiver->SetViewArgument(name.substr(bracket + 1, name.size() - bracket - 2));
    return receiver != nullptr;
}

ViewSources Sources(Views::Classes classes) {
    ViewSources sources;
    sources.sprite = FindSpriteOfView;
    sources.effect = [](const std::string& name) { return FindEffect(name); };
    sources.hasText = [](const std::string&) { return true; };  // checked when the assets are built
    sources.animate = [](Node& node, const std::string& name) { return AttachAnimator(node, FindController(name)); };
    sources.attach = [classes](Node& node, const std::string& name) {
        // Skip reports success without looking the class up, so even an unknown name causes no
        // problem entry.
        return classes == Views::Classes::Skip || AttachClass(node, name);
    };
    return sources;
}

// The libraries belong together. If a download turns out to be damaged, all of them come from the shipped bundle.
std::vector<std::pair<std::string, std::shared_ptr<TextAsset>>> ReadLibraries() {
    constexpr auto file = "prefabs.ab";
    std::vector<std::pair<std::string, std::shared_ptr<TextAsset>>> libraries;
    BundlePtr source, next = Assets::FindBundle(file);
    // Reading from a bundle can change which one FindBundle returns. The loop starts over with an
    // empty list until the same bundle comes back twice, so entries from two bundles never mix.
    while (next && next != source) {
        source = next;
        libraries.clear();
        for (const std::string& name : source->Names(AssetKind::Text))
            if (auto library = source->Load<TextAsset>(name)) libraries.emplace_back(name, std::move(library));
        next = Assets::FindBundle(file);
    }
    return libraries;
}

std::unique_ptr<ViewReader> reader;

}

ViewTemplate::ViewTemplate(Node* root) : root(root) {}

ViewTemplate::~ViewTemplate() {
    if (root) root->DestroyNow();
}

void Views::Begin(Classes classes) {
    BeginEffects();
    BeginAnimations();
    reader = std::make_unique<ViewReader>(Sources(classes));
    for (const auto& [name, library] : ReadLibraries()) reader->ReadLibrary(library->text, name);
    // Logging now also empties the list. Otherwise a probed view could clear the libraries'
    // problems before they were logged.
    LogProblems(*reader);
    SetAssetMaker(AssetKind::View, [](const std::string& name, std::string xml) -> Asset {
        auto made = std::make_shared<ViewTemplate>(reader->Read(xml, name));
        // Returning an empty asset destroys the template and its tree. Its problems are dropped
        // too, because they come up again when the view is parsed in full.
        if (MissingAtlases::current && !MissingAtlases::current->names.empty()) return reader->ClearProblems(), Asset();
        LogProblems(*reader);
        return made;
    });
}

// Without a slash, npos + 1 wraps to 0 and the whole path becomes the name.
Node* Views::TryCreate(std::string_view path, Node* parent) {
    auto view = Assets::Load<ViewTemplate>(path);
    if (!view) return nullptr;
    Node* copy = Node::Copy(*view->root, parent);
    // Bundles know their assets in lower case only.
    copy->SetName(std::string(path.substr(path.rfind('/') + 1)) + " (Copy)");
    return copy;
}

void Views::LoadInBackground(std::string_view path, std::function<void()> ready) {
    auto atlas = Assets::Load<TextAsset>(std::string(path) + ".atlas");
    atlas ? Assets::LoadAtlasInBackground(atlas->text, std::move(ready)) : ready();
}

void PrepareView(const std::string& path, std::function<void(std::shared_ptr<ViewTemplate>)> ready) {
    std::set<std::string> atlases;
    std::shared_ptr<ViewTemplate> parsed;
    {
        // The inner block ends the probing before `ready` runs, so whatever that loads is read
        // normally.
        MissingAtlases missing;
        parsed = Assets::Load<ViewTemplate>(path);
        atlases = std::move(missing.names);
    }
    // No template and no missing atlas means that waiting would not help, so `ready` gets null at
    // once.
    if (parsed || atlases.empty()) return ready(std::move(parsed));

    // The extra one belongs to the call after the loop. With two atlases the count starts at 3, so
    // `ready` cannot run before both loads have been requested, even if they finish immediately.
    auto left = std::make_shared<size_t>(atlases.size() + 1);
    auto arrive = [left, path, ready = std::move(ready)] {
        if (--*left == 0) ready(Assets::Load<ViewTemplate>(path));
    };
    for (const std::string& atlas : atlases) Assets::LoadAtlasInBackground(atlas, arrive);
    arrive();
}

Node* Views::Create(std::string_view path, Node* parent) {
    Node* copy = TryCreate("Prefabs/" + std::string(path), parent);
    if (!copy) Log::Error("there is no view {0}", path);
    return copy;
}

}
