#pragma once
// The server's announcement for this player: the first of its list whose conditions fit, and its picture. Loading asks
// for it, again and again while the network is lost, and the home screen shows it once the picture has arrived. Nothing
// of it is saved.
#include <cstdint>
#include <memory>
#include <string>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"
#include "platform/draw/Texture.h"
#include "platform/time/Timers.h"

namespace Protocol {
class Announcement;
class SListAnnouncements;
}

namespace Game {

class NewEventModel : public Singleton<NewEventModel> {
public:
    void GetUpdateInfo();
    bool GetOpenState() const;            // whether the announcement may be shown now
    std::string GetCustomizeMsg() const;  // in the player's language, else in English, else the default text
    void LoadImage();

    std::shared_ptr<const Protocol::Announcement> Data;  // null if there is none
    OfPlayer<int64_t> LastPopWindowTime;                 // server milliseconds when the pop-up was last closed
    TexturePtr webImage;

private:
    void Choose(const Protocol::SListAnnouncements& response);
    void TryLater();

    std::string imageUrl;  // of the picture that is here or on its way
    bool isLoadingImage = false;
    TimerHandle nextTry;
};

}
