#pragma once
// The program's views, by path: "Common/UIPopupNotice" is the file views/Common/UIPopupNotice.xml. Each file is read
// once into a template outside the tree; what players see are copies.
//
//   Node* notice = Views::Create("Common/UIPopupNotice", parent);   // none and a log line when there is no such view
//
// Files directly in views/ hold the styles and templates that all views share.
#include <string_view>

#include "platform/assets/Asset.h"
#include "platform/core/Object.h"

namespace Platform {

class Node;

struct ViewTemplate {
    explicit ViewTemplate(Node* root) : root(root) {}
    ~ViewTemplate();
    ViewTemplate(const ViewTemplate&) = delete;
    Ref<Node> root;
};
template <>
inline constexpr AssetKind KindOf<ViewTemplate> = AssetKind::View;

class Views {
public:
    // At start-up, once Assets knows its folders: views come out of bundles from now on.
    static void Begin();
    static Node* Create(std::string_view path, Node* parent = nullptr);
    // By its whole path, "Prefabs/Common/UIPopupNotice"; none without a log line.
    static Node* TryCreate(std::string_view path, Node* parent = nullptr);
};

}
