#pragma once
// How features get an entry on the home screen. The screen offers the places; it knows none of the features.
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
}

namespace Game {

class Aux_ItemBase;

// ---- Event icons, which come and go

// The home screen provides the parents of event icons.
class HomeSlots : public Replaceable<HomeSlots> {
public:
    enum class Slot { Left, Right, CardButton };
    virtual Node* Parent(Slot) const { return nullptr; }  // null while there is no home window
};

// The event framework provides the icons. The side bars ask for each of their keys every two seconds.
class HomeEntries : public Replaceable<HomeEntries> {
public:
    virtual Aux_ItemBase* Find(std::string_view /*key*/) { return nullptr; }  // may create the icon
};

// ---- Fixed entries, which are part of the home view. Each stays hidden until its feature answers.

class MailEntrance : public Replaceable<MailEntrance> {
public:
    virtual bool HasNoReadMails() const { return false; }
    virtual int MailCount() const { return 0; }
    virtual void OpenList() {}
    virtual void OpenUnreadMail() {}
};

class DailyRvEntrance : public Replaceable<DailyRvEntrance> {
public:
    virtual void UpdateRVShopState() {}
    virtual bool IsRVShopOpen() const { return false; }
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
