#pragma once
// The fixed entries of the home screen, which are part of its view. Each stays hidden until its feature answers. The
// icons of events, which come and go, are in liveops/entries.
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Game {

class MailEntrance : public Replaceable<MailEntrance> {
public:
    virtual bool HasNoReadMails() const { return false; }  // true if there is unread mail
    virtual int MailCount() const { return 0; }
    struct Letter {
        std::string id, title;
    };
    virtual Letter GiftLetter() const { return {}; }  // the latest one that brings something; it may have no id
    virtual void OpenGiftLetter() {}
    virtual void OpenList() {}
    virtual void OpenUnreadMail() {}
};

class DailyRvEntrance : public Replaceable<DailyRvEntrance> {
public:
    virtual void UpdateRVShopState() {}
    virtual bool IsRVShopOpen() const { return false; }
    virtual bool IsNextFree() const { return true; }  // a video costs nothing either
};

// A pack with a countdown: feature.Add(HomePack{.kind = HomePack::NewbieGift, .isOpen = ..., ...}).
struct HomePack {
    enum Kind { IceBreak, IceBreakRemoveAds, NewbieGift, NewDaily, Energy };
    Kind kind;
    Query<bool> isOpen;
    Query<int64_t> secondsLeft;
    Query<std::string> timeText;                 // Energy only, in place of secondsLeft
    Callback<> refreshPack;                      // NewDaily only
    Callback<std::string_view /*source*/> open;  // opens the pack's window
};

}
