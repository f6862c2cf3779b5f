#pragma once
#include <vector>

#include "config/room/RoomTables.h"
#include "decoration/room/map/UIRoomMapBubble.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"

namespace Game {

class RoomMapNode;
class UIRoomMapController;

struct HouseElements {
    bool showBubble = false, showNodes = false, playAnimation = false;
};

// One house on the map, attached to its spot while the map is open. It shows its state in a bubble, has a marker for
// each of several rooms, and downloads its rooms one after the other. Closing the map cancels the download.
class RoomMapItem : public Component {
public:
    void Init(const Config::TableRoomMap& row, int unlockRoom, UIRoomMapController* map, int finishRoom);
    BubbleState State() const { return bubbleState; }
    bool Holds(int roomId) const;
    void HandleClick();

    // --- Downloading
    void CheckDownload();
    void CheckAutoDownload();  // only for the house that is being unlocked
    void OnClickDownLoad();

    // --- Showing
    void PlayFinishEffect(Callback<> onComplete);  // calls back at once unless the house has just been finished
    void SetNodeItemVisible(bool isVisible);
    void SetUIElementsVisible(bool isVisible, HouseElements elements);

    void OnCreate() override;
    void OnHide() override { ClearDownloadTasks(); }
    void OnDestroy() override;

private:
    Node* AddPart(const char* view, Vec2 offset);
    void CreateBubble();
    void CreateNodes();
    bool WaitsForResources() const;
    BubbleState ComputeState() const;
    void UpdateBubbleState();
    void SetType();
    void SetBoardedUp(bool isBoardedUp);

    void DownloadNextRoom();
    void OnDownloading(float rate);
    void OnRoomDownloaded();
    void OnDownloadFailed();
    void OnDownloadFinished();
    void ClearDownloadTasks();

    Routine Celebrate(Callback<> onComplete);
    Routine Unlock();
    void OnUnlockTold(bool played);

    Config::TableRoomMap config;
    BubbleState bubbleState = BubbleState::None;
    Ref<UIRoomMapBubble> bubble;
    std::vector<Ref<RoomMapNode>> nodeList;
    Ref<UIRoomMapController> controller;
    int unlockRoomId = -1, finishRoomId = -1;
    size_t currentDownloadIndex = 0;
    bool isDownloading = false, hasDownloadFailed = false;
    bool hasPlayerAsked = false;  // for the download; the map also begins some by itself, and says nothing if they fail
    RoutineHandle unlocking;
};

}
