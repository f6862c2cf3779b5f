#pragma once
// Turns a view file (XML, taught in assets/README.md) into a tree of nodes. The tree is a template: it lies outside the
// scene, and windows are copies of it.
//
// A fault never stops the reading: it is noted with its line, and something visible stands in its place. The asset
// builder reads every view through the same door and refuses to build when anything was noted.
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

// Where a reader finds what a view names.
struct ViewSources {
    std::function<std::shared_ptr<const Sprite>(const std::string& name)>
        sprite;  // "panel" or "MergeIconAtlas/item_11001"
    std::function<std::shared_ptr<const Effect>(const std::string& name)> effect;
    std::function<bool(const std::string& key)> hasText;
    std::function<bool(Node& node, const std::string& controller)> animate;  // attaches a controller by name
    std::function<bool(Node& node, const std::string& className)> attach;    // attaches a component by its class name
};

struct ViewLibrary;  // what the reader knows from earlier files

class ViewReader {
public:
    explicit ViewReader(ViewSources sources);
    ~ViewReader();

    // Styles and templates that all views may use; read before the first view.
    void ReadLibrary(std::string_view xml, const std::string& file);
    // Never none: an unreadable file gives a view that says so.
    Node* Read(std::string_view xml, const std::string& file);

    const std::vector<ViewProblem>& Problems() const;
    void ClearProblems();

private:
    std::unique_ptr<ViewLibrary> work;
};

}
