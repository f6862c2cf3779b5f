#pragma once
// A web view above the game. It does not pause the game, and answers late, as a phone's does.
//
// The desktop has no browser inside. For any local page it acts the part of the video ad player: it understands the
// statements playVideo and OnApplicationPause, sends that page's four messages, and requests its tracking links. Its
// "videos" are JSON texts that name a spot of DeviceScreens: {"creative": 1, "seconds": 8}.
#include <string>

#include "platform/core/Math.h"
#include "platform/data/OrderedMap.h"
#include "platform/device/services/DeviceService.h"

namespace Platform {

// Keeps the journal and the health of all web views. Pages fail to load while it fails, and hang while it throws.
class WebViews : public DeviceService<WebViews> {
public:
    static constexpr const char* name = "web-view";

private:
    friend class WebView;
};

class WebView : public Component {
public:
    struct Options {
        bool inlinePlay = false, autoPlay = false, javaScript = false, forwardsConsole = false;
    };
    struct Style {
        bool adjustsContentInset = true, allowsDragging = true, isResizable = true, heedsBackKey = true,
             allowsZoom = true;
        Color background;
        float alpha = 1;
    };
    struct Message {
        std::string page;  // the link of the page that sent it
        std::string name;
        OrderedMap<std::string, std::string> parameters;
    };

    static void SetOptions(const Options& options);  // for all views
    void SetStyle(const Style& style);
    void SetFrame(int x, int y, int width, int height);  // pixels
    void Load(const std::string& link);
    void Evaluate(const std::string& statement);
    void Show();
    void Hide();

    // A handler may destroy the view.
    Callback<const Message&> onMessage;
    Callback<const std::string& /*link*/> onPageFinished;
    Callback<> onPageError, onOrientationChanged;
    Callback<> onCloseRequest;  // the system takes the view away
    Query<bool, const std::string&> shouldLoad;

    void OnCreate() override;
    void OnDestroy() override { Hide(); }

private:
    void Later(std::function<void()> answer);
    void LoadFile(const std::string& link);
    void PlayVideo(const std::string& statement);
    void Send(const char* message);

    std::string page;
    bool isHeld = false, isSpotOpen = false, heedsBackKey = true;
};

}
