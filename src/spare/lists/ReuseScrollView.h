#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Recycler.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

enum class ScrollType { Vertical, Horizontal };
enum class VerticalType { TopToBottom, BottomToTop };
enum class HorizontalType { LeftToRight, RigthToLeft };

// A list of equal items that moves a fixed number of views along as it scrolls. It sits on the scroll view's node.
class ReuseScrollView : public Component {
public:
    Ref<Node> itemTemplate, content;  // the content defaults to the scroll view's
    Ref<ScrollView> scrollView;
    ScrollType type = ScrollType::Vertical;
    VerticalType verticalType = VerticalType::TopToBottom;
    HorizontalType horizontalType = HorizontalType::LeftToRight;
    float itemSize = 68;
    int itemGenerate = 10, totalNumberItem = 100;

    void Setup(int numberItem, Node* pattern);
    void Setup();
    void InternalReload() { FixFastReload(CurrentIndex()); }
    // Places all views anew if those after the index are out of order, and returns whether it did.
    bool FixFastReload(int index);
    void OnScrollChange(Vec2 position);
    virtual void Reload(Node& view, int indexReload);

    void OnCreate() override;

private:
    int CurrentIndex() const;
    bool IsHorizontal() const { return type == ScrollType::Horizontal; }
    Vec3 GetLocationAppear(int index, float x, float y) const;
    Node* MakeView();
    void Show(Ref<Node> view, int index);
    void PlaceAll(int index);

    std::vector<Ref<Node>> loopItemList;
    Recycler<Ref<Node>> arrayCurrent;
    int cacheOld = -1;
};

}
