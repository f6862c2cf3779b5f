#include "decoration/room/view_config/MeshEditor.h"
#include "platform/SceneTest.h"
#include "platform/draw/WorldMesh.h"

using namespace Game;

TEST_F(SceneTest, AMeshFollowsItsHandlesOnlyInTheEditor) {
    Node& view = *Node::Create("Pond", &Node::Root());
    MeshEditor& editor = *view.Attach<MeshEditor>();
    editor.mesh = std::make_shared<Mesh>(Mesh{.points = {{}, {}}, .texels = {}, .corners = {}});
    for (float x : {1.f, 4.f}) editor.handleList.emplace_back(Node::Create("Handle", &view))->SetPosition({x, 0});
    EXPECT_EQ(editor.NearVertex({3, 0}, 5), view.Child(1));
    EXPECT_EQ(editor.NearVertex({3, 0}, 1), nullptr);
    Frame();
    EXPECT_EQ(editor.mesh->points[1].x, 0);
    editor.inEditor = true;
    Frame();
    EXPECT_EQ(editor.mesh->points[1].x, 4);
    editor.SetEnabled(false);
    EXPECT_EQ(view.ChildCount(), 0);
}
