#pragma once
#include "decoration/world/views/DecoGraphic.h"

namespace Game {

// The spot of a node in its area's view. The looks are loaded below it. It swaps one look for another, and with the
// first look the weeds around the place give way to flowers and animals.
class DecoNodeGraphic : public DecoGraphic, public NodeView {
public:
    explicit DecoNodeGraphic(DecoNode& node) : node(node) {}

    void Show(bool playNormalAnim) override;
    Routine ChangeItem(int itemId, SwapAnimations animations) override;
    Routine ReplaceItem(int itemId, SwapAnimations animations) override;
    void PlayAction(DecoNodeAction action) override;
    void PlayTapAnimation() override;
    Node* TipTransform() const override;
    Node* CameraTipTransform() const override;

private:
    void OnLoad() override { view = parentNode; }
    Routine Swap(int itemId, SwapAnimations animations);
    Node* Anchor(Node* ofItem, std::string_view name) const;
    void ShowDressing(std::string_view when, bool shown, Animate animate);

    DecoNode& node;
};

}
