/*
 * Loads a unit from a prefab and checks that a lookup from one of its bones finds the unit's id,
 * and finds nothing after Dispose.
 */
#include "spare/views/Unit.h"

#include "GameTest.h"
#include "program/StartSubSystems.h"

using namespace Game;

namespace {

TEST_F(GameTest, AUnitIsFoundFromItsPartsUntilItIsDisposed) {
    StartGame();
    Unit unit;
    unit.Load("Prefabs/Common/HeadIconNode");
    Node* face = unit.skeleton.GetBone("Face");
    ASSERT_TRUE(unit.IsLoaded() && face);
    const auto* info = GameplayInfoManager::Instance().QueryByTransform(face, 2);
    // A failed lookup becomes 0 here instead of a read through null.
    EXPECT_EQ(info ? info->id : 0, unit.GetID());
    unit.rendererWrapper.SetVisible(false);
    EXPECT_FALSE(face->Get<Drawable>()->IsEnabled());
    unit.Dispose();
    EXPECT_EQ(GameplayInfoManager::Instance().QueryByTransform(face, 2), nullptr);
}

}
