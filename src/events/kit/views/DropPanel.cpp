#include "events/kit/views/DropPanel.h"

#include <utility>

#include "platform/scene/Node.h"

namespace Game {

void DropPanel::Bind(Setup setup) {
    area = setup.area ? setup.area : &GetNode();
    if (setup.opener) openers.Add(*setup.opener);
    close = std::move(setup.close);
}

void DropPanel::OnFrame() {
    if (!area || !openers.IsDismissed(*area)) return;
    if (close)
        close();
    else
        GetNode().SetActive(false);
}

}
