#include "liveops/groups/hub/MetaData.h"

#include "liveops/groups/hub/ConfigHubUtil.h"

namespace Game {

MetaData MetaData::Of(int versionIOS, int versionAndroid, int groupId) {
    MetaData made;
    made.VersionIOS = versionIOS;
    made.VersionAndroid = versionAndroid;
    made.GroupId = groupId;
    return made;
}

int MetaData::CurrentVersion() const {
    return ConfigHubUtil::GetCurrentVersion(VersionIOS, VersionAndroid);
}

std::string MetaData::ToString() const {
    return Format("(ios<{0}> android<{1}> group<{2}>)", VersionIOS, VersionAndroid, GroupId);
}

}
