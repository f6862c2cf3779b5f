/*
 * Builds trees of Nodes from XML text. ReadLibrary files styles and templates by name in the
 * ViewLibrary, and Read then parses one view and has a ViewBuilder walk it, so libraries must be
 * read before the views that use them. An XML element is wrapped in a ViewElement, which fills in
 * placeholders through its chain of scopes and remembers which attributes were asked for. Make
 * adds styles, then either expands a template or creates a node, places it, makes its children and
 * finishes it. Mistakes go to one shared problem list, and building carries on with a fallback.
 */
#include "platform/views/ViewReader.h"

#include <cstring>
#include <map>
#include <pugixml.hpp>

#include "platform/core/Number.h"
#include "platform/scene/Node.h"
#include "platform/views/ViewElement.h"

namespace Platform {

namespace {

// Where an anchor word ties a node to its parent, as shares from the lower left.
struct AnchorWord {
    const char* word;
    Vec2 share;
};
constexpr AnchorWord anchorWords[] = {
    {"center", {0.5f, 0.5f}}, {"top", {0.5f, 1}},      {"bottom", {0.5f, 0}},
    {"left", {0, 0.5f}},      {"right", {1, 0.5f}},    {"top-left", {0, 1}},
    {"top-right", {1, 1}},    {"bottom-left", {0, 0}}, {"bottom-right", {1, 0}},
};

// Leaves value untouched when the text is no number. Callers count on this: Number keeps its
// fallback, ReadExtent its 0.
bool ToFloat(std::string_view text, float& value) {
    std::optional<float> number = ParseNumber<float>(text);
    if (number) value = *number;
    return number.has_value();
}

// The result points into the constant table, so it stays valid; null means the word is no anchor
// and may be a number instead.
const AnchorWord* FindAnchor(std::string_view word) {
    for (const AnchorWord& a : anchorWords)
        if (word == a.word) return &a;
    return nullptr;
}

}

// A look or a building block that views use by name.
struct NamedElement {
    // A handle, not a copy: it is good only while its document is held in ViewLibrary::libraries.
    pugi::xml_node xml;
    // Both strings are owned by ViewLibrary::kept and are needed to name file and line in
    // complaints long after the library was read.
    const std::string* file;
    const std::string* source;
};

struct ViewLibrary {
    ViewSources sources;
    std::vector<ViewProblem> problems;
    // std::less<> lets find take a string_view without making a string first.
    std::map<std::string, NamedElement, std::less<>> styles, templates;
    std::vector<std::unique_ptr<pugi::xml_document>> libraries;  // own the nodes above
    // File names and texts, each allocated on its own, so pointers to them survive when the vector
    // grows.
    std::vector<std::unique_ptr<std::string>> kept;
    // How many templates are being expanded inside each other right now; back to 0 between views.
    int depth = 0;
};

ViewReader::ViewReader(ViewSources sources) : work(std::make_unique<ViewLibrary>()) {
    work->sources = std::move(sources);
}
// Defined here because deleting the ViewLibrary needs its full definition.
ViewReader::~ViewReader() = default;
// The live list, not a copy: later reads add to it and ClearProblems empties it.
const std::vector<ViewProblem>& ViewReader::Problems() const {
    return work->problems;
}
// Styles and templates stay; only the messages go.
void ViewReader::ClearProblems() {
    work->problems.clear();
}

// --- Reading one element -----------------------------------------------------------------------------------------

ViewElement::ViewElement(ViewBuild& build, pugi::xml_node xml, const ViewFile& file, const ViewElement* scope)
    : build(build), xml(xml), file(file), scope(scope) {
    // Values are filled once, here, so the parameters of every enclosing scope must be in place
    // before an element is constructed.
    for (pugi::xml_attribute a : xml.attributes()) attributes.push_back({a.name(), Fill(a.value())});
}

// "{title}" in a template stands for what its user gave, "{n}" for the number of a repeated element.
std::string ViewElement::Fill(std::string_view value) const {
    // With title given as "Shop", "{title} {x}" becomes "Shop {x}": a name nobody gave stays as
    // written, braces included. Text put in is not searched again, so a value that contains braces
    // cannot loop.
    std::string filled;
    while (true) {
        size_t open = value.find('{');
        size_t close = open == std::string_view::npos ? open : value.find('}', open);
        // No complete pair of braces is left, so the rest is copied as it is, a lone "{" too.
        if (close == std::string_view::npos) return filled.append(value);
        filled.append(value.substr(0, open));
        std::string_view name = value.substr(open + 1, close - open - 1);
        const std::string* given = nullptr;
        // Goes outwards and stops at the first match, so the {n} of an inner repeat hides that of
        // an outer one.
        for (const ViewElement* s = scope; s && !given; s = s->scope) given = s->Parameter(name);
        if (given)
            filled += *given;
        else
            filled.append(value.substr(open, close - open + 1));
        value.remove_prefix(close + 1);
    }
}

const std::string* ViewElement::Parameter(std::string_view name) const {
    for (const auto& p : parameters)
        if (p.name == name) return &p.value;
    return nullptr;
}

// Marks the attribute as used, which keeps ComplainOfUnused quiet about it. The pointer goes into
// the attributes vector, so it must not be kept while attributes are added.
const std::string* ViewElement::Get(std::string_view name) {
    for (Attribute& a : attributes)
        if (a.name == name) {
            a.used = true;
            return &a.value;
        }
    return nullptr;
}

std::string ViewElement::Text(std::string_view name, std::string_view fallback) {
    const std::string* value = Get(name);
    return value ? *value : std::string(fallback);
}

float ViewElement::Number(std::string_view name, float fallback) {
    const std::string* value = Get(name);
    float number = fallback;
    if (value && !ToFloat(*value, number)) Complain(Format("\"{0}\" is no number for {1}", *value, name));
    return number;
}

// A missing attribute gives an empty vector whatever least says; otherwise the size is between
// least and most, so callers need only test for empty before indexing.
std::vector<float> ViewElement::Numbers(std::string_view name, size_t least, size_t most) {
    std::vector<float> numbers;
    const std::string* value = Get(name);
    if (!value) return numbers;
    for (std::string_view word : Words(*value)) {
        float number = 0;
        // An unreadable word still takes its position as 0, so the numbers after it keep their
        // meaning.
        if (!ToFloat(word, number)) Complain(Format("\"{0}\" is no number for {1}", word, name));
        numbers.push_back(number);
    }
    if (numbers.size() < least || numbers.size() > most) {
        Complain(Format("{0} wants {1} to {2} numbers", name, least, most));
        // Clamps the count: with least and most 2, "5" becomes 5 0 and "5 6 7" becomes 5 6.
        numbers.resize(std::max(least, std::min(numbers.size(), most)));
    }
    return numbers;
}

bool ViewElement::Flag(std::string_view name, bool fallback) {
    const std::string* value = Get(name);
    if (!value) return fallback;
    if (*value == "yes" || *value == "1") return true;
    // A word that is neither yes nor no is reported and counts as no, even where the fallback is
    // true.
    if (*value != "no" && *value != "0") Complain(Format("{0} is yes or no, not \"{1}\"", name, *value));
    return false;
}

// "#RRGGBB" or "#RRGGBBAA", with an optional share of opacity behind: "#4A2C1C 28%".
Color ViewElement::Colour(std::string_view name, Color fallback) {
    const std::string* value = Get(name);
    if (!value) return fallback;
    auto words = Words(*value);
    std::optional<Color> read = words.empty() ? std::nullopt : ParseColor(words[0]);
    if (!read) {
        Complain(Format("\"{0}\" is no colour for {1}", *value, name));
        // Opaque magenta, hard to overlook, rather than the fallback.
        return {1, 0, 1, 1};
    }
    Color color = *read;
    // The share replaces an alpha from the eight-digit form: "28%" gives 0.28. An unreadable share
    // counts as 100, so opaque.
    if (words.size() > 1 && words[1].ends_with('%'))
        color.a = ParseNumber<float>(words[1].substr(0, words[1].size() - 1)).value_or(100) / 100;
    return color;
}

// The offset counts from the start of the parsed text, so file.source must hold the very text this
// node was parsed from.
int ViewElement::Line() const {
    return LineAt(*file.source, xml.offset_debug());
}

// An error in a template is reported once, for the first view that uses it.
void ViewElement::Complain(std::string what) const {
    int line = Line();
    // Compares only the beginning, since the stored message may end in "(used by ...)", which
    // differs from view to view.
    bool isKnown = std::any_of(build.problems.begin(), build.problems.end(), [&](const ViewProblem& other) {
        return other.file == *file.name && other.line == line && other.what.starts_with(what);
    });
    if (isKnown) return;
    const ViewElement* user = nullptr;
    // Runs on to the last match, the outermost use, so with nested templates the message names the
    // place where the whole chain began.
    for (const ViewElement* s = scope; s; s = s->scope)
        if (s->isTemplateUse) user = s;
    if (user) what += Format(" (used by {0}:{1})", *user->file.name, user->Line());
    build.problems.push_back({*file.name, line, std::move(what)});
}

// What is already there wins, so whoever is added first has precedence. The copies are marked as
// coming from a style, which exempts them from ComplainOfUnused.
void ViewElement::AddDefaults(const ViewElement& other) {
    for (const Attribute& a : other.attributes)
        if (!Has(a.name)) attributes.push_back({a.name, a.value, false, true});
}

// --- Placement, the same for every element ---------------------------------------------------------------------------

namespace {

// One side of size="W H": a number, "*" for the parent's whole length, "*-32" for all but 32, "fit" for as much as the
// contents want.
struct Extent {
    float length = 0;
    bool stretches = false, fits = false;
};

// "*-32" gives stretches with length -32, and "*" alone length 0: for a stretched side the length
// is what is added to the parent's. An unreadable number leaves 0.
Extent ReadExtent(ViewElement& element, std::string_view word) {
    Extent extent;
    if (word == "fit") {
        extent.fits = true;
        return extent;
    }
    if (word.starts_with('*')) {
        extent.stretches = true;
        word.remove_prefix(1);
        if (word.empty()) return extent;
    }
    if (!ToFloat(word, extent.length)) element.Complain(Format("\"{0}\" is no size", word));
    return extent;
}

// fill="all", "sides ends" or "left top right bottom": as large as the parent but for these.
void Cover(ViewElement& element, RectPlacement& place, const std::string* inset) {
    // A null inset means the element fills by default, with no margins. Asking for at least 1
    // number keeps n[0] valid even for an empty attribute.
    std::vector<float> n = inset && *inset != "all" ? element.Numbers("fill", 1, 4) : std::vector<float>{0};
    // Missing numbers repeat their opposite side: "10 20" is 10 left and right, 20 top and bottom;
    // "10" is 10 all round.
    float left = n[0], top = n.size() > 1 ? n[1] : n[0], right = n.size() > 2 ? n[2] : left,
          bottom = n.size() > 3 ? n[3] : top;
    place.anchorMin = {0, 0};
    place.anchorMax = {1, 1};
    // For "10 20 30 40" and a pivot of 0.5 the size is the parent's less 40 and 60, and the
    // position -10 and 10. In a parent 200 wide that is 160 wide around 90, from 10 to 170, which
    // leaves 30 on the right.
    place.sizeDelta = {-(left + right), -(top + bottom)};
    place.anchoredPosition = {left * (1 - place.pivot.x) - right * place.pivot.x,
                              bottom * (1 - place.pivot.y) - top * place.pivot.y};
}

// at="top-right -10 -20": an anchor word, then how far away from there.
struct Spot {
    Vec2 anchor{0.5f, 0.5f}, offset;
};
Spot ReadSpot(ViewElement& element) {
    Spot spot;
    const std::string* at = element.Get("at");
    if (!at) return spot;
    auto words = Words(*at);
    size_t next = 0;
    // The anchor word may be left out: at="10 20" counts from the centre.
    if (!words.empty())
        if (const AnchorWord* found = FindAnchor(words[0])) spot.anchor = found->share, next = 1;
    // A word is used up even when it is unreadable, so a bad x is not read again as y.
    for (float* part : {&spot.offset.x, &spot.offset.y})
        if (next < words.size() && !ToFloat(words[next++], *part))
            element.Complain(Format("\"{0}\" is no place: an anchor word, then x and y", *at));
    if (next < words.size()) element.Complain(Format("at=\"{0}\" has too many words", *at));
    return spot;
}

// Precedence: fill beats size and at, which then stay unread here and are reported by
// ComplainOfUnused unless something else asked for them. naturalSize holds where no valid size is
// given.
void Place(ViewElement& element, Node& node, Vec2 naturalSize, bool fillsByDefault) {
    RectPlacement place;
    // Comes first because Cover and the position below both reckon with the pivot.
    if (auto pivot = element.Numbers("pivot", 2, 2); !pivot.empty()) place.pivot = {pivot[0], pivot[1]};
    if (const std::string* inset = element.Get("fill");
        inset || (fillsByDefault && !element.Has("size") && !element.Has("at"))) {
        Cover(element, place, inset);
        node.SetPlacement(place);
        return;
    }

    Extent width{naturalSize.x}, height{naturalSize.y};
    if (const std::string* size = element.Get("size")) {
        auto words = Words(*size);
        if (words.empty() || words.size() > 2)
            element.Complain("size wants a width and a height");
        else {
            width = ReadExtent(element, words[0]);
            // One word serves both sides: size="32" is a square, size="*" the whole parent.
            height = words.size() > 1 ? ReadExtent(element, words[1]) : width;
        }
    }
    auto [anchor, offset] = ReadSpot(element);

    // What grows with its contents grows away from the anchor.
    bool hasPivot = element.Has("pivot");
    // A fitted side has length 0 here, so the position below cannot allow for its final length;
    // with the pivot on the anchor there is nothing to allow for.
    if (width.fits && !hasPivot) place.pivot.x = anchor.x;
    if (height.fits && !hasPivot) place.pivot.y = anchor.y;
    if (width.fits || height.fits) FitToContents(node, width.fits, height.fits);
    // The node's own edge lies at the anchor: "top 0 -20" is 20 below the parent's upper edge, whatever the pivot.
    place.anchorMin = {width.stretches ? 0 : anchor.x, height.stretches ? 0 : anchor.y};
    // A stretched side spans the parent from 0 to 1, and its length is then a difference: "*-32"
    // in a parent 400 wide gives 368.
    place.anchorMax = {width.stretches ? 1 : anchor.x, height.stretches ? 1 : anchor.y};
    place.sizeDelta = {width.length, height.length};
    // For "top 0 -20", height 40 and pivot 0.5, y is -20 + (0.5 - 1) * 40 = -40: the centre lies
    // 40 below the parent's upper edge, the node's own edge 20 below. It holds for stretched sides
    // too: "*-32" at "left" shifts by -16, which puts the left edges together.
    place.anchoredPosition = {offset.x + (place.pivot.x - anchor.x) * width.length,
                              offset.y + (place.pivot.y - anchor.y) * height.length};
    node.SetPlacement(place);
}

void ReadCommon(ViewElement& element, Node& node) {
    // One number scales both axes, since back() is then the same number.
    if (auto scale = element.Numbers("scale", 1, 2); !scale.empty())
        node.SetLocalScale(Vec3{scale[0], scale.back(), 1});
    // Without the attribute the node keeps the angle it has, which kind->make may have set; the
    // layer below likewise.
    if (element.Has("angle")) node.SetLocalAngle(element.Number("angle"));
    if (element.Has("layer")) node.SetLayer(element.Text("layer"));
    if (element.Flag("hidden")) node.SetActive(false);
}

}

// --- The tree ------------------------------------------------------------------------------------------------------

struct ViewBuilder : ViewBuild {
    ViewLibrary& work;
    // Hands on the library's own problem list, so what elements complain of shows up in
    // ViewReader::Problems.
    explicit ViewBuilder(ViewLibrary& work) : ViewBuild{work.sources, work.problems}, work(work) {}

    // name="Group/Row/Icon" makes the nodes between, or finds them when an earlier element made them.
    Node* ParentFor(std::string& name, Node* parent) {
        // Shortens name in place to its last step: "Group/Row/Icon" returns the node Row and
        // leaves "Icon". A slash at the very start ends the loop and stays in the name.
        size_t slash;
        while ((slash = name.find('/')) != std::string::npos && slash > 0) {
            std::string step = name.substr(0, slash);
            Node* next = parent ? parent->Find(step) : nullptr;
            if (!next) {
                next = Node::Create(step, parent);
                RectPlacement whole;
                // Nodes made on the way cover their parent exactly, so placement inside them works
                // as it would in the parent.
                whole.anchorMin = {0, 0}, whole.anchorMax = {1, 1}, whole.sizeDelta = {0, 0};
                next->SetPlacement(whole);
            }
            parent = next;
            name.erase(0, slash + 1);
        }
        return parent;
    }

    // Since AddDefaults never replaces, the element's own attributes come first, then the styles
    // in the order they are listed.
    void ApplyStyles(ViewElement& element, int depth = 0) {
        const std::string* list = element.Get("style");
        if (!list) return;
        const std::string names = *list;  // AddDefaults moves the attributes
        for (std::string_view name : Words(names)) {
            auto found = work.styles.find(name);
            if (found == work.styles.end()) {
                element.Complain(Format("there is no style \"{0}\"", name));
                continue;
            }
            ViewFile file{found->second.file, found->second.source};
            // Without a scope, braces in a style are not filled from the element that uses it.
            ViewElement style(*this, found->second.xml, file, nullptr);
            // The name is the key of the style, not a default for its users.
            style.Take("name");
            // Styles named by this style are merged into it first and rank below its own
            // attributes. The limit ends styles that name each other in a circle.
            if (depth < 8) ApplyStyles(style, depth + 1);
            element.AddDefaults(style);
        }
    }

    void MakeChildren(ViewElement& element, Node& node) override {
        for (pugi::xml_node child : element.xml.children()) MakeAll(child, element.file, element.ChildScope(), &node);
    }

    // One element, or as many as repeat="..." says; {n} counts them.
    void MakeAll(pugi::xml_node xml, const ViewFile& file, const ViewElement* scope, Node* parent) {
        // Text and comments between the tags make no nodes.
        if (xml.type() != pugi::node_element) return;
        if (std::strcmp(xml.name(), "slot") == 0) {
            // What the user of a template wrote between its tags.
            for (const ViewElement* s = scope; s; s = s->scope)
                if (s->isTemplateUse) {
                    // Built with the file and scope of the use, not of the template: placeholders
                    // take their values from where the content was written, a <slot/> in it means
                    // the next template outwards, and complaints give the right line.
                    for (pugi::xml_node child : s->xml.children()) MakeAll(child, s->file, s->scope, parent);
                    return;
                }
            return;
        }
        pugi::xml_attribute repeat = xml.attribute("repeat");
        if (!repeat) {
            ViewElement element(*this, xml, file, scope);
            Make(element, parent);
            return;
        }
        // Only reads the two numbers; going through an element lets repeat="{count}" take a
        // template's parameter.
        ViewElement counter(*this, xml, file, scope);
        int first = static_cast<int>(counter.Number("first", 1)), count = static_cast<int>(counter.Number("repeat", 0));
        // first="3" repeat="2" makes 3 and 4. Zero, a negative or an unreadable count makes none,
        // and a single repeat stops at 1000.
        for (int n = first; n < first + std::min(count, 1000); ++n) {
            // A scope without XML that only carries n. It must have its parameter before the
            // element below is constructed, as that fills its attributes at once.
            ViewElement number(*this, pugi::xml_node(), file, scope);
            number.parameters.push_back({"n", std::to_string(n)});
            ViewElement element(*this, xml, file, &number);
            // Already dealt with by the counter, so they must not reach the node or count as
            // unused.
            element.Take("repeat"), element.Take("first");
            // <each repeat="..."> is no node of its own: its children follow each other.
            if (std::strcmp(xml.name(), "each") == 0)
                for (pugi::xml_node child : xml.children()) MakeAll(child, file, &number, parent);
            else
                Make(element, parent);
        }
    }

    Node* Make(ViewElement& element, Node* parent) {
        // Before anything else, so that a style can supply a template's parameters and the name as
        // well.
        ApplyStyles(element);
        std::string tag = element.xml.name();
        // Templates are looked up first, so one with the tag of a built-in kind takes its place.
        if (auto found = work.templates.find(tag); found != work.templates.end())
            return MakeFromTemplate(element, found->second, parent);

        const ViewKind* kind = FindViewKind(tag);
        if (!kind) {
            element.Complain(Format("there is no element <{0}>", tag));
            // Keeps the view whole with a visible node. This kind has to exist, since the pointer
            // is used unchecked from here on.
            kind = FindViewKind("missing");
        }
        std::string name = element.Text("name", tag);
        // Must come before Create, as it cuts the path off the name.
        parent = ParentFor(name, parent);
        Node* node = Node::Create(name, parent);
        // The order matters: Place needs the size that make returns, finish sees the children
        // already made, and ComplainOfUnused comes last because each step before it may still read
        // attributes.
        Vec2 natural = kind->make(element, *node);
        Place(element, *node, natural, kind->fills);
        ReadCommon(element, *node);
        MakeChildren(element, *node);
        if (kind->finish) kind->finish(element, *node);
        FinishElement(element, *node);
        element.ComplainOfUnused();
        return node;
    }

    Node* MakeFromTemplate(ViewElement& use, const NamedElement& named, Node* parent) {
        // Ends a template that contains itself, directly or through others, before the stack runs
        // out. The null result means no node was made.
        if (work.depth > 32) {
            use.Complain("templates that use each other without end");
            return nullptr;
        }
        // The template's own attributes are its parameters with their defaults; all others of the user go to its root.
        use.isTemplateUse = true;
        ViewFile file{named.file, named.source};
        for (pugi::xml_attribute parameter : named.xml.attributes()) {
            if (std::strcmp(parameter.name(), "name") == 0) continue;
            // Get marks the attribute as used, which keeps a parameter from also being handed to
            // the root below. An empty value counts as given.
            const std::string* given = use.Get(parameter.name());
            use.parameters.push_back({parameter.name(), given ? *given : parameter.value()});
        }
        pugi::xml_node rootXml = named.xml.first_child();
        while (rootXml && rootXml.type() != pugi::node_element) rootXml = rootXml.next_sibling();
        // Constructed only now that the parameters are complete, with the use as its scope, so
        // placeholders find them.
        ViewElement root(*this, rootXml, file, &use);
        for (ViewElement::Attribute& a : use.attributes)
            if (!a.used) {
                // Replaces what the template wrote on its root: at="top" on the use wins over the
                // root's own. Keeping the style mark spares leftovers of a style from complaints.
                root.Override(a.name, a.value, a.isFromStyle);
                a.used = true;
            }
        // The name comes from the use, else from the template's root, else it is the template's
        // own.
        if (!root.Has("name")) root.Override("name", named.xml.attribute("name").value());
        // Held during Make only, as that is where nested templates are expanded.
        ++work.depth;
        Node* node = Make(root, parent);
        --work.depth;
        // Without a <slot/> the user's children simply follow the template's own.
        if (node && !HasSlot(named.xml))
            for (pugi::xml_node child : use.xml.children()) MakeAll(child, use.file, use.scope, node);
        return node;
    }

    // Searches at any depth below the template, not just its direct children.
    static bool HasSlot(pugi::xml_node xml) {
        return static_cast<bool>(xml.find_node([](pugi::xml_node n) { return std::strcmp(n.name(), "slot") == 0; }));
    }
};

void ViewElement::ComplainOfUnused() const {
    // Anything from a style is exempt, since one style may serve elements that read different
    // attributes.
    for (const Attribute& a : attributes)
        if (!a.used && !a.isFromStyle) Complain(Format("<{0}> has no \"{1}\"", xml.name(), a.name));
}

void ViewReader::ReadLibrary(std::string_view xml, const std::string& file) {
    auto document = std::make_unique<pugi::xml_document>();
    // Name and text are kept before parsing, because the entries made below point to them.
    work->kept.push_back(std::make_unique<std::string>(file));
    const std::string* name = work->kept.back().get();
    work->kept.push_back(std::make_unique<std::string>(xml));
    const std::string* source = work->kept.back().get();
    pugi::xml_parse_result result = document->load_buffer(source->data(), source->size());
    if (!result) {
        work->problems.push_back({file, LineAt(xml, result.offset), result.description()});
        return;
    }
    for (pugi::xml_node node : document->document_element().children()) {
        if (node.type() != pugi::node_element) continue;
        bool isStyle = std::strcmp(node.name(), "style") == 0, isTemplate = std::strcmp(node.name(), "template") == 0;
        auto& group = isStyle ? work->styles : work->templates;
        std::string key = node.attribute("name").value();
        // emplace does not overwrite, so of two entries with the same name the first one read
        // stays, across libraries too. Styles and templates have separate names.
        if ((!isStyle && !isTemplate) || key.empty() || !group.emplace(key, NamedElement{node, name, source}).second) {
            int line = LineAt(*source, node.offset_debug());
            work->problems.push_back(
                {file, line,
                 key.empty() ? "a style or template with a name belongs here" : "\"" + key + "\" is here twice"});
        }
    }
    // Moves only the pointer, not the document, so the node handles stored in the maps stay valid.
    work->libraries.push_back(std::move(document));
}

Node* ViewReader::Read(std::string_view xml, const std::string& file) {
    // The document, its text and the ViewElements last only for this call; nodes must not hold on
    // to them.
    pugi::xml_document document;
    pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    std::string source(xml);
    ViewFile here{&file, &source};
    ViewBuilder builder(*work);

    // "views/Cell.big.xml" gives "Cell": what follows the last slash, up to the first dot. Without
    // a slash, npos + 1 is 0 and the whole text is taken.
    std::string name = file.substr(file.find_last_of('/') + 1);
    name = name.substr(0, name.find('.'));
    Node* root = Node::Create(name);
    if (!result) {
        work->problems.push_back({file, LineAt(source, result.offset), result.description()});
        pugi::xml_document standIn;
        standIn.load_string("<missing/>");
        // Text that cannot be parsed still gives the caller a root, with a placeholder in it.
        builder.MakeAll(standIn.document_element(), here, nullptr, root);
        return root;
    }
    ViewElement view(builder, document.document_element(), here, nullptr);
    if (std::strcmp(document.document_element().name(), "view") != 0) {
        // Any other element may be the whole view: a cell, a pop-up's panel.
        root->DestroyNow();
        // Named after the file unless the element has a name of its own.
        view.Default("name", name);
        return builder.Make(view, nullptr);
    }
    // <view> is a full screen, or what its attributes say.
    builder.ApplyStyles(view);
    // The root was made before its attributes could be read, so it gets its final name here.
    root->SetName(view.Text("name", name));
    // Covers its parent unless size or at is given; with at alone it is 100 by 100.
    Place(view, *root, {100, 100}, true);
    ReadCommon(view, *root);
    builder.MakeChildren(view, *root);
    FinishElement(view, *root);
    view.ComplainOfUnused();
    return root;
}

}
