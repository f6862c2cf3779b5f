// Preloaded into g++ by Compiling.cmake; it is no part of the game, and the objects stay the same.
// g++ walks over hundreds of megabytes that it maps by itself. In small pages, a third of its time goes into page faults
// and address translation, so this asks for huge pages.
#define _GNU_SOURCE
#include <errno.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <unistd.h>

enum { HugePage = 2 << 20 };

void* mmap(void* wanted, size_t size, int protection, int flags, int file, off_t offset) {
    int isAnonymous = flags & MAP_ANONYMOUS;
    // Only the precompiled header is a large file at a chosen address. When g++ cannot map it, it reads it into
    // anonymous memory instead, which is quicker than copying its pages one by one as they are changed.
    if (!isAnonymous && wanted && size >= 8 * HugePage) {
        errno = ENODEV;
        return MAP_FAILED;
    }
    void* memory = (void*)syscall(SYS_mmap, wanted, size, protection, flags, file, offset);
    if (memory != MAP_FAILED && isAnonymous && size >= HugePage) madvise(memory, size, MADV_HUGEPAGE);
    return memory;
}
