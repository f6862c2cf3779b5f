#pragma once
// An XML element of a view file during parsing, and the table of element kinds. This is internal to the view reader.
#include <algorithm>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Format.h"
#include "platform/core/Math.h"
#include "platform/core/Words.h"
#include "platform/views/ViewReader.h"

namespace Platform {

class Node;
class ViewElement;

struct ViewFile {
    const std::string* name;
    const std::string* source;
};

struct ViewBuild {
    ViewSources& sources;
    std::vector<ViewProblem>& problems;
    virtual void MakeChildren(ViewElement& element, Node& node) = 0;

protected:
    ViewBuild(ViewSources& sources, std::vector<ViewProblem>& problems) : sources(sources), problems(problems) {}
    ~ViewBuild() = default;
};

class ViewElement {
public:
    struct Attribute {
        std::string name, value;
        bool used = false;
        bool isFromStyle = false;  // a style may set attributes that the element does not use
    };

    ViewElement(ViewBuild& build, pugi::xml_node xml, const ViewFile& file, const ViewElement* scope);

    // Attributes. Reading one marks it as used; unused attributes are reported as errors.
    const std::string* Get(std::string_view name);
    bool Has(std::string_view name) const {
        return std::any_of(attributes.begin(), attributes.end(), [&](const Attribute& a) { return a.name == name; });
    }
    void Take(std::string_view name) { Get(name); }
    std::string Text(std::string_view name, std::string_view fallback = {});
    float Number(std::string_view name, float fallback = 0);
    std::vector<float> Numbers(std::string_view name, size_t least, size_t most);
    bool Flag(std::string_view name, bool fallback = false);
    Color Colour(std::string_view name, Color fallback = {});
    void Override(std::string_view name, std::string value, bool isFromStyle = false) {
        std::erase_if(attributes, [&](const Attribute& a) { return a.name == name; });
        attributes.push_back({std::string(name), std::move(value), false, isFromStyle});
    }
    void Default(std::string_view name, std::string_view value) {
        if (!Has(name)) attributes.push_back({std::string(name), std::string(value)});
    }
    void AddDefaults(const ViewElement& other);

    void Complain(std::string what) const;
    void ComplainOfUnused() const;
    const ViewElement* ChildScope() const { return scope; }

    ViewBuild& build;
    pugi::xml_node xml;
    ViewFile file;
    const ViewElement* scope;  // the enclosing template use or repeated element
    std::vector<Attribute> attributes, parameters;
    bool isTemplateUse = false;

private:
    std::string Fill(std::string_view value) const;
    const std::string* Parameter(std::string_view name) const;
    int Line() const;
};

// Describes how a tag such as <image>, <text> or <button> builds its node.
struct ViewKind {
    const char* tag;
    Vec2 (*make)(ViewElement& element, Node& node);              // attaches components and returns the natural size
    bool fills = false;                                          // without size and place it fills its parent
    void (*finish)(ViewElement& element, Node& node) = nullptr;  // runs after the children are built
};
const ViewKind* FindViewKind(std::string_view tag);

Vec2 MakeWorldSprite(ViewElement& element, Node& node);
Vec2 MakeWorldSprites(ViewElement& element, Node& node);
void SetFoot(Node& node, Vec2 layoutUnits);  // places a node of the world and gives it the depth of that spot

void FitToContents(Node& node, bool width, bool height);

// Applies the attributes common to all elements: order, group, masks, classes, controller.
void FinishElement(ViewElement& element, Node& node);

}
