#include "program/SystemNotices.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <utility>

extern char** environ;

namespace Platform {

void SystemNotices::Show(const std::string& title, const std::string& text) {
    int ends[2];
    if (pipe2(&ends[0], O_CLOEXEC | O_NONBLOCK) != 0) return NoteUnseen(text);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, "/dev/null", O_WRONLY, 0);

    // A click on the message itself is the action "default", which is then printed.
    std::string words[] = {"notify-send", "--action=default=" + title, "--", title, text};
    char* arguments[std::size(words) + 1] = {};
    for (size_t i = 0; i < std::size(words); ++i) arguments[i] = words[i].data();
    Notice notice{.text = text, .answer = ends[0]};
    const bool runs = posix_spawnp(&notice.process, arguments[0], &actions, nullptr, &arguments[0], environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (runs) return shown.push_back(std::move(notice));
    close(ends[0]);
    NoteUnseen(text);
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
        int result = 0;
        if (waitpid(notice.process, &result, WNOHANG) == 0) {
            kill(notice.process, SIGINT);  // takes the message back
            waitpid(notice.process, nullptr, WNOHANG);
        } else if (result != 0) {
            NoteUnseen(notice.text);
        }
        close(notice.answer);
    }
    shown.clear();
}

std::vector<std::string> SystemNotices::TakeUnseen() {
    return std::exchange(unseen, {});
}

void SystemNotices::NoteUnseen(const std::string& text) {
    std::erase(unseen, text);  // one of them comes every day
    unseen.push_back(text);
}

}
