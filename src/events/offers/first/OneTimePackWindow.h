#pragma once
// The base of the windows of one-time packs. It counts the pack's time down and closes at once when the pack ends.
#include <cstdint>
#include <string>

#include "events/offers/first/OneTimePack.h"
#include "ui/windows/Window.h"

namespace Game {

class OneTimePackItem;

struct OneTimePackArgs {
    std::string source = "auto_main";  // tells analytics what opened the window
};

class OneTimePackWindow : public Window<OneTimePackArgs> {
protected:
    virtual OneTimePack& Pack() const = 0;
    virtual OneTimePackItem& ItemOn(Node& node) const = 0;
    virtual const char* AnalyticsName() const = 0;
    virtual void OnPackFinished() { CloseNow(); }

    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override;

private:
    int64_t SecondsLeft();

    int64_t askedAt = -1;  // device seconds
    int64_t secondsLeft = 0;
};

}
