#pragma once
// Parses a view file (XML, see assets/README.md) into a tree of nodes. The result is a template outside the scene;
// windows are copies of it.
//
// An error never stops parsing: it is recorded with its line and a visible placeholder takes its place. The asset
// builder parses every view with this class and fails on any error.
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Platform {

class Material;
class Node;
class Sprite;
struct Effect;

struct ViewProblem {
    std::string file;
    int line = 0;
    std::string what;
};

// Resolves the assets and classes that a view refers to.
struct ViewSources {
    std::function<std::shared_ptr<const Sprite>(const std::string& name)>
        sprite;  // "panel" or "MergeIconAtlas/item_11001"
    std::function<std::shared_ptr<const Effect>(const std::string& name)> effect;
    std::function<bool(const std::string& key)> hasText;
    std::function<bool(Node& node, const std::string& controller)> animate;  // attaches a controller by name
    std::function<bool(Node& node, const std::string& className)> attach;    // attaches a component by its class name
};

struct ViewLibrary;  // styles and templates from earlier files

class ViewReader {
public:
    explicit ViewReader(ViewSources sources);
    ~ViewReader();

    // Reads styles and templates shared by all views. Call it before the first Read.
    void ReadLibrary(std::string_view xml, const std::string& file);
    // Never returns null: an unreadable file gives a view that shows the error.
    Node* Read(std::string_view xml, const std::string& file);

    const std::vector<ViewProblem>& Problems() const;
    void ClearProblems();

private:
    std::unique_ptr<ViewLibrary> work;
};

}
