#include "ads/groups/AdConfigHandle.h"
#include "ads/groups/AdTables.h"
#include "events/kit/model/TimedEvent.h"

namespace Game {

int TimedEvent::PlayerGroup(int withoutSegment) const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment && info.group ? int{segment->*info.group} : withoutSegment;
}

}
