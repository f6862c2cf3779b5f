#pragma once
// Arranges the children of its node in a row, a column or a grid. Hidden children take no space. A disabled group
// leaves its children alone. Arranged children are anchored to the node's upper left corner.
#include <vector>

#include "platform/scene/Component.h"
#include "platform/scene/Layout.h"

namespace Platform {

class LayoutGroup : public Component {
public:
    static constexpr auto componentKind = ComponentType::Layout;
    struct Padding {
        int left = 0, right = 0, top = 0, bottom = 0;
        bool operator==(const Padding&) const = default;
    };
    struct Rules {
        Padding padding;
        Vec2 spacing;      // rows use x, columns y, grids both
        Vec2 align{0, 1};  // alignment in spare space: 0 left or bottom, 1 right or top
        // Rows and columns only: resizes the children to their preferred size.
        bool setsWidth = false, setsHeight = false;
        // Grids only. With 0 columns the grid uses as many as fit.
        Vec2 cellSize{100, 100};
        int columns = 0;
        bool centresLastLine = false;  // if it is shorter than the others
        bool operator==(const Rules&) const = default;
    };
    const Rules& GetRules() const { return rules; }
    void SetRules(const Rules& value);

    virtual LayoutSize Measure(Axis axis) const = 0;
    virtual void Place(Axis axis) = 0;
    virtual bool SetsSize(Axis axis) const { return axis == Axis::X ? rules.setsWidth : rules.setsHeight; }

    void OnShow() override;
    void OnHide() override;

protected:
    std::vector<Node*> Members() const;
    float PaddingAlong(Axis axis) const;
    // Puts a child at a distance from the left or upper inner edge.
    void Put(Node& child, Axis axis, float from, float size) const;
    // Returns the offset at which content of that length starts.
    float Start(Axis axis, float length) const;
    Rules rules;
};

// The base of rows and columns.
class LineLayout : public LayoutGroup {
public:
    LayoutSize Measure(Axis axis) const override;
    void Place(Axis axis) override;

protected:
    explicit LineLayout(Axis line) : line(line) {}
    std::vector<LayoutSize> Sizes(const std::vector<Node*>& members, Axis axis) const;

private:
    LayoutSize Together(const std::vector<LayoutSize>& sizes, Axis axis) const;  // without padding
    Axis line;
};

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(Axis::X) {}
};

// A row in which small neighbours stand on one another. They share as few columns as the row's height allows, evenly
// filled, the first on top. Nothing lies between the children of a column.
class StackingRow : public HorizontalLayout {
public:
    float stacksUpTo = 0;  // the height of a child that may share a column
    LayoutSize Measure(Axis axis) const override;
    void Place(Axis axis) override;

private:
    std::vector<std::vector<Node*>> Columns() const;
    float WidthOf(const std::vector<Node*>& column) const;
};

class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(Axis::Y) {}
};

// Arranges equal cells in rows, starting at the upper left.
class GridLayout : public LayoutGroup {
public:
    int Columns() const;  // the current count
    LayoutSize Measure(Axis axis) const override;
    void Place(Axis axis) override;
    bool SetsSize(Axis) const override { return true; }
};

// Resizes its node to the preferred size of its content.
class FitContent : public Component {
public:
    static constexpr auto componentKind = ComponentType::Fit;
    bool Fits(Axis axis) const { return axis == Axis::X ? width : height; }
    void SetFit(bool toWidth, bool toHeight);
    void OnShow() override;

private:
    bool width = true, height = true;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::GridLayout>();
