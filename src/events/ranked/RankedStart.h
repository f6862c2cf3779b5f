#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

struct RankedEdition;

// Announces a ranked event. However it is closed, it leads on to the main window, unless it brings only news.
class RankedStart : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
    void OnCloseClicked() override;

    const RankedEdition& Edition() const;
};

}
