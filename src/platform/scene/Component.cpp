/*
 * Switches and removes components, and keeps the table by which component classes are found by
 * name. Flags on the component let repeated calls return early, while the tree does the hiding and
 * destroying, at once or later. A type's name is made readable when its record is built, and
 * registration files the record under that name.
 */
#include "platform/scene/Component.h"

#include <cxxabi.h>

#include <cstdlib>
#include <map>
#include <memory>

#include "platform/scene/Node.h"
#include "platform/scene/Tree.h"

namespace Platform {

ComponentType::ComponentType(const std::type_info& info, uint8_t steps, Kind kind, Component* (*make)(),
                             Component* (*copy)(const Component&))
    : name(Detail::ReadableTypeName(info.name())), steps(steps), kind(kind), make(make), copy(copy) {}

ComponentType::~ComponentType() = default;

Component::~Component() = default;

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    if (!created) return;  // it is shown later, with its node
    Tree::Settle(*this);
    node->MarkDirty();
}

bool Component::IsActiveAndEnabled() const {
    return enabled && !ended && node->IsActive();
}

void Component::Remove() {
    if (removed) return;
    removed = true;
    Tree::RemoveLater(*this);
}

void Component::RemoveNow() {
    // This checks ended and not removed, so a component already scheduled by Remove can still be
    // ended at once.
    if (ended) return;
    Tree::End(*this);
    Tree::Bury(*this);
    node->MarkDirty();
}

// Classes.

std::string Detail::ReadableTypeName(const char* mangled) {
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> plain(abi::__cxa_demangle(mangled, nullptr, nullptr, &status),
                                                      &std::free);
    std::string name = plain ? plain.get() : mangled;
    auto replace = [&](std::string_view from, std::string_view to) {
        for (size_t at; (at = name.find(from)) != std::string::npos;) name.replace(at, from.size(), to);
    };
    // This must happen before the dots come in, or the pattern would no longer match:
    // A::(anonymous namespace)::B becomes A::B, then A.B.
    replace("(anonymous namespace)::", "");
    replace("::", ".");
    return name;
}

namespace {

using TypeMap = std::map<std::string, const ComponentType*, std::less<>>;
TypeMap& Types() {
    static TypeMap types;
    return types;
}

}

// Registers the qualified and the short name. If two classes share a short name, the first keeps it.
void RegisterComponent(const ComponentType& type) {
    Types()[type.name] = &type;
    // Without a dot, rfind gives npos and adding 1 wraps to 0. The short name is then the whole
    // name, which is already in the table.
    Types().try_emplace(type.name.substr(type.name.rfind('.') + 1), &type);
}

const ComponentType* FindComponentType(std::string_view name) {
    auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}

}
