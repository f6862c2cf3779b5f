#include "sdk/storage/StorageList.h"

namespace Sdk {

template StorageList<int>::StorageList(const char*);
template StorageList<std::string>::StorageList(const char*);

}
