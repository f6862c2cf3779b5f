#pragma once
#include <memory>
#include <string>
#include <vector>

#include "decoration/room/model/RoomData.h"
#include "decoration/room/model/RoomNode.h"

namespace Platform {
class Camera;
}

namespace Game {

class HomeViewConfig;
class RoomGraphic;

// One room as a scene: its background, its nodes, and the main camera, which it fits to the room and moves to a node.
// RoomManager keeps the object, but the scene and the nodes exist only while the room is entered: hold nodes and items
// by Ref.
class Room : public Object {
public:
    static constexpr float DESIGN_WIDTH = 864, DESIGN_HEIGHT = 1720;
    static constexpr int QUEUE_BASE_BG = 0, QUEUE_BASE_ITEM = 10;
    static constexpr float GRAPHIC_BASE_Z = 10, CAMERA_BASE_Z = -50;
    static constexpr std::string_view ANI_FIRST_CONFIRM = "first_confirm", ANI_TAP = "Tap",
                                      ANI_ONETIME = "oneTimeClean", ANI_CHOICE = "choice", ANI_CONFIRM = "confirm",
                                      ANI_TRANSPORT = "transport", ANI_NORMAL = "Normal", ANI_CLEAN = "clean";
    static inline const Vec3 hidePosition{10000, 10000, 0};

    Room(int roomId, int resId);
    ~Room() override;

    int Id() const { return data.RoomId(); }
    int ResId() const { return resId; }
    RoomData& Data() { return data; }
    bool IsDetailRoom() const { return isDetailRoom; }
    Node* Transform() const;  // null while the room is not entered
    static Camera& GetCamera();

    // --- The scene
    enum class Furniture { Saved, Old };
    bool CanBuild() const;  // false, with a logged error, if its files are broken or not on the device
    void InitGraphic(Furniture furniture);
    bool IsCurrentRoomReady() const;
    void ClearGraphic();
    void Show();
    void Hide();

    // --- Nodes and items
    const std::vector<std::unique_ptr<RoomNode>>& AllNodes() const { return nodes; }
    int NodeCount() const { return static_cast<int>(nodes.size()); }
    RoomNode* GetNode(int64_t nodeId) const;  // null if there is none
    void SetItem(int64_t nodeId, const std::string& itemId, ItemEntrance entrance = {});
    void GetItem(int64_t nodeId, ItemEntrance entrance = {});  // shows the node's saved choice
    void UpdateNodeIfParentIs(int64_t nodeId);
    void SetNodeActive(int64_t nodeId, bool active);
    void PlayAnim(int nodeId);
    Vec2 GetRoomNodeScreenPos(int64_t nodeId) const;
    RoomNode* TapNode(Vec2 screenPos);  // the foremost node there, which plays its tap animation
    void ClearAllGraphic();
    void ShowAllOldItem();
    void PlayCleanRoomAnim(const Config::TableRoomNode* row, Callback<> animEnd);
    void PlayEffect();
    void StopEffect();

    // --- Saved states
    void BuyNode(int64_t nodeId);  // opens the node; RoomData::UnLockNextNode decorates it
    void UpdateNodeSelect(int64_t nodeId, const std::string& selectId);

    // --- The camera
    void FocusOn(int64_t nodeId) { FocusOn(GetNode(nodeId)); }
    void FocusOn(const RoomNode* node);
    void FocusOff();
    static float CalculateOrthographicSize(float width, float height);  // at which that area fills the screen
    // The part of the room that the camera shows or is moving to, in design units from the room's centre.
    Vec2 CenterPosition() const { return designCenter; }
    float DesignWidth() const { return designSize.x; }
    float DesignHeight() const { return designSize.y; }

    // --- The close-up
    void UpdateDetailNodesStatus(bool isShow);
    void UpdateChildNodesStatus(bool isShow);  // gives child nodes the style of their parents
    void ReceiveDetailNodes();

private:
    void InitCamera();
    void ResetCamera();
    void MoveCamera(Vec3 position, float size);
    void OnScreenChanged();
    void InitNodeStorage();
    void UpdateNodeStorage();
    void InitNodes();
    void InitItemFromStorage();
    Config::Ints DetailNodes() const;

    RoomData data;
    int resId;
    bool isDetailRoom = false;
    Ref<const RoomNode> focused;
    Vec2 designCenter, designSize{DESIGN_WIDTH, DESIGN_HEIGHT};
    std::shared_ptr<const HomeViewConfig> viewConfig;
    std::unique_ptr<RoomGraphic> graphic;
    std::vector<std::unique_ptr<RoomNode>> nodes;  // in the order of the view configuration
};

}
