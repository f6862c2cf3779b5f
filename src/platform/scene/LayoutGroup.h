#pragma once
// Places the children of its node in a row, a column or a grid. Hidden children take no room. A group that is switched
// off leaves its children where they are, free to move.
// Children are tied to the upper left corner of the node meanwhile: their anchored position counts from there.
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
        Vec2 align{0, 1};  // where the children lie in spare room: 0 left or bottom, 1 right or top
        // Rows and columns: whether children get the size they wish for, or keep the one they have.
        bool setsWidth = false, setsHeight = false;
        // Grids. 0 columns: as many as there is room for.
        Vec2 cellSize{100, 100};
        int columns = 0;
        bool operator==(const Rules&) const = default;
    };
    const Rules& GetRules() const { return rules; }
    void SetRules(const Rules& value);

    virtual RoomWish Wish(Axis axis) const = 0;
    virtual void Place(Axis axis) = 0;
    virtual bool SetsSize(Axis axis) const { return axis == Axis::X ? rules.setsWidth : rules.setsHeight; }

    void OnShow() override;
    void OnHide() override;

protected:
    std::vector<Node*> Members() const;
    float PaddingAlong(Axis axis) const;
    // Puts a child at a distance from the left or upper inner edge.
    void Put(Node& child, Axis axis, float from, float size) const;
    // Where contents of that length begin.
    float Start(Axis axis, float length) const;
    Rules rules;
};

// In a line, one after the other.
class LineLayout : public LayoutGroup {
public:
    RoomWish Wish(Axis axis) const override;
    void Place(Axis axis) override;

protected:
    explicit LineLayout(Axis line) : line(line) {}

private:
    std::vector<RoomWish> Wishes(const std::vector<Node*>& members, Axis axis) const;
    RoomWish Together(const std::vector<RoomWish>& wishes, Axis axis) const;  // without padding
    Axis line;
};

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(Axis::X) {}
};

class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(Axis::Y) {}
};

// In rows of cells of one size, from the upper left.
class GridLayout : public LayoutGroup {
public:
    int Columns() const;  // as many as there are now
    RoomWish Wish(Axis axis) const override;
    void Place(Axis axis) override;
    bool SetsSize(Axis) const override { return true; }
};

// Gives its node the size that its contents wish for.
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
