#include "home/entries/PackEntries.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/time/TimeTexts.h"
#include "framework/Registry.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"

namespace Game {
namespace {

struct PackRules {
    const Event<>* begins;
    std::string_view source;  // tells the pack's window how it was opened
};

// In the order of HomePack::Kind.
constexpr PackRules packRules[] = {
    {.begins = &EventEnum::IceBreak_Pack_Begin, .source = "Click"},
    {.begins = &EventEnum::IceBreak_Pack_Begin, .source = "Click"},
    {.begins = &EventEnum::Newbie_Pack_Begin, .source = "Click"},
    {.begins = &EventEnum::NewDaily_Pack_Begin, .source = "pack"},
    {.begins = nullptr, .source = ""},
};

}

const HomePack* PackEntry::Pack() const {
    return Registry<HomePack>::Find(&HomePack::kind, kind);
}

void PackEntry::OnCreate() {
    Aux_ItemBase::OnCreate();
    if (Node* redPoint = GetNode().Find("RedPoint")) redPoint->SetActive(false);
    if (!Pack()) return;
    Pack()->refreshPack();
    if (const Event<>* begins = packRules[kind].begins) begins->Listen({this, &PackEntry::UpdateUI});
    Every(this, "UpdateUI", 0, 1, [this] { UpdateUI(); });
}

void PackEntry::UpdateUI() {
    const HomePack* pack = Pack();
    const bool isOpen = pack && pack->isOpen();
    GetNode().SetActive(isOpen);
    if (!isOpen) return;
    int64_t seconds = pack->secondsLeft();
    Child<Text>("FreeTag/Text").SetText(pack->timeText ? pack->timeText() : CommonUtils::IconTimeStr(seconds * 1000));
    if (seconds <= 0) pack->refreshPack();
}

void PackEntry::OnButtonClick() {
    const HomePack* pack = Pack();
    if (!pack) return;
    pack->refreshPack();
    if (!pack->isOpen()) return UpdateUI();  // the sale has ended since the last look
    pack->open(packRules[kind].source);
}

}
