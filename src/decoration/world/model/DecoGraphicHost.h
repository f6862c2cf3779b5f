#pragma once
#include "config/decoration/DecorationTables.h"
#include "decoration/world/model/DecoViews.h"
#include "sdk/storage/records/Decoration.h"

namespace Game {

// The rows and the saved records of the world. The room mode and the merge tables use some of the same short names.
namespace DecoTables = ::Decoration;
namespace DecoSave = Sdk::Decoration;

// One object of the world's tree: a table row, the saved record that belongs to it, and the view that shows it.
template <class Row, class Record, class View>
class DecoGraphicHost : public Object {
public:
    int Id() const { return config.id; }
    const Row& Config() const { return config; }
    Record& Storage() const { return *storage; }
    View& Graphic() const { return *graphic; }

    void LoadGraphic(Node* parent) { graphic->Load(parent); }
    void UnloadGraphic() { graphic->Unload(); }
    Node* ViewNode() const { return graphic->ViewNode(); }  // null while the view is not loaded

protected:
    DecoGraphicHost(const Row& config, std::shared_ptr<Record> storage) : config(config), storage(std::move(storage)) {}

    const Row& config;
    std::shared_ptr<Record> storage;  // shared, because a save from the server may replace the one that holds it
    std::unique_ptr<View> graphic;
};

// The children of an object of the tree, in the order of its row. Iterating gives references.
template <class T>
class DecoChildren {
    using List = std::vector<std::unique_ptr<T>>;

public:
    struct Iterator {
        typename List::const_iterator at;
        T& operator*() const { return **at; }
        void operator++() { ++at; }
        bool operator==(const Iterator&) const = default;
    };
    Iterator begin() const { return {list.begin()}; }
    Iterator end() const { return {list.end()}; }
    size_t Count() const { return list.size(); }
    T& operator[](size_t index) const { return *list[index]; }

    T* Find(int id) const {
        for (const auto& child : list)
            if (child->Id() == id) return child.get();
        return nullptr;
    }
    template <class Test>
    bool All(Test test) const {
        return std::ranges::all_of(list, [&](const auto& child) { return std::invoke(test, *child); });
    }
    template <class Test>
    bool Any(Test test) const {
        return std::ranges::any_of(list, [&](const auto& child) { return std::invoke(test, *child); });
    }

    // A child with the same id gives up its place to the new one.
    void Add(std::unique_ptr<T> child) {
        for (auto& known : list)
            if (known->Id() == child->Id()) {
                known = std::move(child);
                return;
            }
        list.push_back(std::move(child));
    }

private:
    List list;
};

}
