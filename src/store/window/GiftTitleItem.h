#pragma once
#include <cstdint>
#include <optional>

#include "game/economy/ResData.h"
#include "platform/scene/Component.h"
#include "store/window/ShowArea.h"

namespace Game {

// The heading of a shelf, and the parent of its entries. The energy and flash headings count down to midnight and renew
// their shelf then; the flash heading also sells a new list for gems or a video.
class GiftTitleItem : public Component {
public:
    virtual void Init(ShowArea area);
    Node& NormalContentTransform() const { return Child("NormalContent"); }
    static ResData GetDiamondsRefreshPrice();

protected:
    void SetTitleText(ShowArea area);

private:
    void KeepUpToDate();
    void OnDiamondsRefreshBtn();

    ShowArea showArea = ShowArea::none;
    int64_t shownSince = 0;             // in server milliseconds
    std::optional<double> refreshTime;  // of the last tap on the gem button, in real seconds
    bool isPlayingAni = false;
};

// The heading of the gem packs, with the button that shows them all.
class GemGiftTitleItem : public GiftTitleItem {
public:
    void Init(ShowArea area) override;
};

}
