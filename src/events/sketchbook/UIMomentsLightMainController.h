#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"

namespace Platform {
class ScrollView;
}

namespace Game {

struct MomentsLightPic;
class UIMomentsLightPicItem;

// A page of the sketchbook with a picture, its number and a few words. The page after the one in play is closed.
class UIMomentsLightMainItem : public Component {
public:
    void Show(const MomentsLightPic& pic);
    void UpdateItemStatus();  // also lets a picture open that has just become due
    void LoadPicture();       // once, when the page comes near

private:
    void OnGoDraw();
    void ShowSteps();
    Routine PlayUnlockAnimation();

    const MomentsLightPic* pic = nullptr;
    Ref<UIMomentsLightPicItem> picture;
    bool isLoading = false, isUnlocking = false;
};

// All pages, scrolled to the picture in play. Only the pictures of pages in sight are built.
class UIMomentsLightMainController : public EventWindow<> {
public:
    void RefreshItems();  // also after a picture has been closed

private:
    void PrivateAwake() override;
    void OnOpen() override { RefreshItems(); }
    void OnFirstFrame() override;

    void InitMainItem();
    void ScrollToTarget(int picId);
    void LoadNearPictures();

    std::vector<Ref<UIMomentsLightMainItem>> pages;
    int shownPic = 0;  // the list has been scrolled to it
};

}
