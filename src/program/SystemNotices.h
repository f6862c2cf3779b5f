#pragma once
#include <string>
#include <vector>

namespace Platform {

// Shows messages in the notifications of the desktop, by its own program `notify-send`.
class SystemNotices {
public:
    ~SystemNotices() { Clear(); }
    // Returns false if the desktop has no notifications.
    bool Show(const std::string& title, const std::string& text);
    bool TakeClick();  // returns whether the player has clicked one since the last call
    void Clear();

private:
    struct Notice {
        int process = 0;  // runs until the player has seen or clicked it
        int answer = 0;   // a pipe from its output
    };
    std::vector<Notice> shown;
};

}
