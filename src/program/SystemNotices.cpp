#include "program/SystemNotices.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

extern char** environ;

namespace Platform {

bool SystemNotices::Show(const std::string& title, const std::string& text) {
    int ends[2];
    if (pipe2(&ends[0], O_CLOEXEC | O_NONBLOCK) != 0) return false;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, "/dev/null", O_WRONLY, 0);

    // A click on the message itself is the action "default", which is then printed.
    std::string words[] = {"notify-send", "--action=default=" + title, "--", title, text};
    char* arguments[std::size(words) + 1] = {};
    for (size_t i = 0; i < std::size(words); ++i) arguments[i] = words[i].data();
    Notice notice{.answer = ends[0]};
    const bool runs = posix_spawnp(&notice.process, arguments[0], &actions, nullptr, &arguments[0], environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (runs)
        shown.push_back(notice);
    else
        close(ends[0]);
    return runs;
}

bool SystemNotices::TakeClick() {
    for (const Notice& notice : shown) {
        char letter = 0;
        if (read(notice.answer, &letter, 1) == 1) return Clear(), true;
    }
    return false;
}

void SystemNotices::Clear() {
    for (const Notice& notice : shown) {
        kill(notice.process, SIGINT);  // takes the message back
        waitpid(notice.process, nullptr, WNOHANG);
        close(notice.answer);
    }
    shown.clear();
}

}
