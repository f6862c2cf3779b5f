#include "sdk/storage/StorageDictionary.h"

namespace Sdk {

template StorageDictionary<int, int>::StorageDictionary(const char*, bool, bool);
template StorageDictionary<int, bool>::StorageDictionary(const char*, bool, bool);
template StorageDictionary<std::string, int>::StorageDictionary(const char*, bool, bool);
template StorageDictionary<std::string, int64_t>::StorageDictionary(const char*, bool, bool);
template StorageDictionary<std::string, uint32_t>::StorageDictionary(const char*, bool, bool);
template StorageDictionary<std::string, bool>::StorageDictionary(const char*, bool, bool);
template StorageDictionary<std::string, std::string>::StorageDictionary(const char*, bool, bool);

}
