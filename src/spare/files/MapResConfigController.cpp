#include "spare/files/MapResConfigController.h"

namespace Sdk {

MapResFakeInfo::MapResFakeInfo(bool inInitialPacket, const std::string& localPath, const std::string& remotePath) {
    Place(inInitialPacket, localPath, remotePath);
}

}
