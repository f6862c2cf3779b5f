#include "program/StartGame.h"

#include "debug/look/LookTour.h"
#include "platform/assets/Assets.h"
#include "platform/data/Files.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"

namespace Game {

void StartGame() {
    Assets::SetFolders({Files::ShippedFolder()});
    Assets::SetPixelsPerUnit(Screen::PixelsPerUnit());
    Views::Begin();
    Node* screen = Node::Create("Screen", &Node::Root());
    screen->Attach<ScreenCanvas>();
    screen->Attach<LookTour>();
}

}
