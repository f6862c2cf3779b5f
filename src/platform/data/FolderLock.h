#pragma once
#include <string>

namespace Platform {

// Reserves a folder for one running program. The reservation ends with this object or with the process, however that
// ends. A folder that cannot be locked at all counts as ours: the writes to it report what is wrong.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    bool IsHeldByAnother() const { return isHeldByAnother; }

private:
    int handle = -1;
    bool isHeldByAnother = false;
};

}
