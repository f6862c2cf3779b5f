#pragma once
#include <map>
#include <string>
#include <vector>

#include "decoration/world/model/DecoViews.h"

namespace Platform {
class Animator;
class SkeletonView;
class WorldBatch;
class WorldMesh;
class WorldSprite;
}

namespace Game {

// The base of the world's views. It copies the view's template below a parent, at once or in the background, collects
// its renderers, and destroys it again. An unload that arrives during a background load happens when that load ends.
class DecoGraphic : public virtual DecoView {
public:
    ~DecoGraphic() override;

    void Load(Node* parent) override;
    Routine LoadInBackground(Ref<Node> parent, Callback<> onFinished, bool isPreview);  // a preview arrives hidden
    void Unload() override;
    Node* ViewNode() const override { return view.Get(); }
    bool IsAsync() const { return isAsync; }

    const std::vector<Ref<WorldSprite>>& Renders() const { return sprites; }
    void ShowGraphic(bool show);  // leaves tile maps alone
    enum class Skeletons : bool { Too, Ignored };
    void EnableAnimator(bool enable, Skeletons skeletons);
    void MarkColor(Color, Animate) {}  // closed areas lie under fog and need no tint

protected:
    virtual std::string PrefabPath() const { return {}; }  // empty: the view has no template
    virtual Node* Instantiate(Node* parent);
    virtual void OnLoad() {}  // the view node is null when the template is missing
    virtual void OnUnload() {}

    Ref<Node> view, parentNode;
    std::vector<Ref<WorldBatch>> tilemaps;
    std::vector<Ref<WorldSprite>> sprites;
    std::vector<Ref<WorldMesh>> meshes;
    std::vector<Ref<SkeletonView>> skeletons;
    std::map<int, std::vector<Ref<Animator>>> stepAnimators;

private:
    void LoadInit();
    void InitRenders();

    bool isAsync = false, isMarkUnLoad = false;
};

}
