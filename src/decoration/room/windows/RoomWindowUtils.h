#pragma once
// What the map and the windows about rooms have in common.
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"

namespace Platform {
class Node;
}

namespace Game {

struct RoomArgs {
    int roomId = -1;
};

namespace RoomWindowUtils {

// --- Showing. An unknown room leaves the widget as it is.
SpritePtr Cover(int roomId);
SpritePtr Head(int avatarId);
void ShowCover(Node& image, int roomId);
void ShowName(Node& label, int roomId);
void ShowRate(Node& slider, float rate);  // also in its "Label"
std::string Percent(float rate);          // rounds down

// Changes the room with its bubbles hidden. On success `entered` runs before they return and `done` after.
void Enter(int roomId, Callback<> entered = {}, Callback<> done = {});

// --- Downloading
bool IsOnDevice(int roomId);
bool CanDownload();
bool RequireNetwork();  // tells the player if nothing can be downloaded
void ShowDownloadError();
void CancelDownload(const Object* listener, int roomId);  // goes on if somebody else has asked for the room too

}

}
