#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

struct BrushStroke;
struct MomentsLightPic;
class UIMomentsLightPicItem;

struct PictureToPaint {
    int picId = 0;
};

// One picture. Each press on the button spends a brush and paints the next step.
class UIMomentsLightDrawingController : public EventWindow<PictureToPaint> {
public:
    bool CanPaint() const { return picture && !isPainting; }

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;

    void OnPictureLoaded(UIMomentsLightPicItem& loaded);
    void ShowBrushes();
    void ShowProgress();
    void ShowButtons();  // none are left on a finished picture
    void ShowRewards();
    void OnBuy();

    void OnNewItem();
    Routine ShowStroke(BrushStroke stroke);
    void OfferNextPage();
    void OfferBrushes();

    const MomentsLightPic* pic = nullptr;
    Ref<UIMomentsLightPicItem> picture;
    bool isPainting = false;
};

}
