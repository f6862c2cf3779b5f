#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

struct MomentsLightPic;

// A picture of the sketchbook. Its first step is the pencil drawing, each further one a colour. Colours that are not
// painted yet shine through faintly.
class UIMomentsLightPicItem : public Component {
public:
    // Builds the picture when its files are read, and leaves `place` empty if there are none.
    static void Load(const MomentsLightPic& pic, Node& place, Callback<UIMomentsLightPicItem&> ready);

    void ShowPencil();                      // also before it is drawn, as on the pages of the main window
    void UpdateDrawingProgress(int steps);  // shows them as painted
    Routine PlayDrawingAnimation(int step);
    Routine PlayCompletedAnimation();

private:
    Node& StepNode(int step) const;
    void FadeOutLine(int step);
};

}
