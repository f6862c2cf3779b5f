#pragma once
// Creates views by path: "Common/UIPopupNotice" is the file views/Common/UIPopupNotice.xml. Each file is parsed once
// into a template, and Create returns a copy.
//
//   Node* notice = Views::Create("Common/UIPopupNotice", parent);  // logs and returns null if it is missing
//
// Files directly in views/ hold the styles and templates that all views share.
#include <functional>
#include <string_view>

#include "platform/assets/Asset.h"
#include "platform/core/Object.h"

namespace Platform {

class Node;

struct ViewTemplate {
    explicit ViewTemplate(Node* root);
    ~ViewTemplate();
    ViewTemplate(const ViewTemplate&) = delete;
    Ref<Node> root;
};
template <>
inline constexpr AssetKind KindOf<ViewTemplate> = AssetKind::View;

class Views {
public:
    // Registers the loader for views. Call it at start-up, after Assets::SetFolders.
    // Tools that show views without the game's code skip the classes that views name.
    enum class Classes { Attach, Skip };
    static void Begin(Classes classes = Classes::Attach);
    static Node* Create(std::string_view path, Node* parent = nullptr);
    // Takes a full path such as "Prefabs/Common/UIPopupNotice" and returns null without logging if it is missing.
    static Node* TryCreate(std::string_view path, Node* parent = nullptr);
    // Reads the pictures of a view on a worker, so that TryCreate is quick afterwards. It applies to views whose bundle
    // names their atlas in the text "<view>.atlas". `ready` runs in any case, perhaps inside this call.
    static void LoadInBackground(std::string_view path, std::function<void()> ready);
};

}
