#pragma once
#include <string>
#include <vector>

namespace Platform {

// Shows messages in the notifications of the desktop, by its own program `notify-send`.
class SystemNotices {
public:
    ~SystemNotices() { Clear(); }
    void Show(const std::string& title, const std::string& text);
    bool TakeClick();  // returns whether the player has clicked one since the last call
    void Clear();
    // Returns the texts that were cleared without having been shown, since the desktop has no notifications.
    std::vector<std::string> TakeUnseen();

private:
    struct Notice {
        std::string text;
        int process = 0;  // runs until the player has seen or clicked it
        int answer = 0;   // a pipe from its output
    };
    void NoteUnseen(const std::string& text);

    std::vector<Notice> shown;
    std::vector<std::string> unseen;
};

}
