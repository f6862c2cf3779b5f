#pragma once
#include <string>

#include "config/room/RoomTables.h"
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

enum class BubbleState : int { None, Normal, NeedDownload, Waiting, Finished, Decorating, Coming, WaitUnLock, Locked };

// The owner's head with a padlock or a tick.
class UIRoomMapBubbleGroup : public Component {
public:
    void SetLockState(bool isLocked);
    void SetFinishState(bool isFinished) { SetLockState(!isFinished); }
    void SetAvatar(SpritePtr head);
    Routine PlayAnimation(std::string stateName);
};

// The player's own head in a ring that shows how far the house has come.
class UIRoomMapProgress : public Component {
public:
    void SetProgressImmediate(float progress);
    void SetAvatar();
    Routine PlayAnimation(std::string stateName);
};

// The bubble over a house of the map. It has one group for each look and shows one at a time.
class UIRoomMapBubble : public Component {
public:
    void InitData(const Config::TableRoomMap& row) { houseRooms = row.roomIds; }
    void SetBubbleState(BubbleState state);
    void SetDecorationProgress(const Config::Ints& roomIds);
    void SetLockState(bool isLocked) { bubbleGroup->SetLockState(isLocked); }
    void SetFinishState(bool isFinished) { bubbleGroup->SetFinishState(isFinished); }
    void SetAvatar(SpritePtr head);

    void SetDownloadHeadIcon(SpritePtr head);
    void ShowDownloadText();
    void SetDownloadText(const std::string& text);

    // Breaks the padlock, calls back, and brings in the progress ring.
    Routine PlayUnlockAnimation(Callback<> onOpened);

    void OnCreate() override;

private:
    Ref<UIRoomMapBubbleGroup> bubbleGroup;
    Ref<UIRoomMapProgress> progressBar;
    Config::Ints houseRooms;
};

}
