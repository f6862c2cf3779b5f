#pragma once
// Shows the in-house player page in a full-screen web view, carries statements in and messages out, and hands store
// links to the store's application. At most one page is shown.
//
// A page that cannot send its closing message itself is reported as closed: when it fails to load, stays silent, is
// replaced by a foreign page, or loses its view. Messages of foreign pages are ignored.
#include <memory>
#include <string>

#include "ads/inhouse/UaAdvertisement.h"
#include "framework/Singleton.h"
#include "platform/device/services/WebView.h"
#include "platform/time/Timers.h"

namespace Protocol {
enum Platform : int;
}

namespace Brightwell::Ad::UA {

class IUaSdkWebViewEventCallback {
public:
    static constexpr const char* ClosedMessage = "OnUASdkAdsClosed";

    virtual ~IUaSdkWebViewEventCallback() = default;
    virtual void OnEvent(const std::string& name, const UaProperties& parameters) = 0;
    virtual void OnPageLoaded() = 0;
};

class UaSdkWebViewUtility : public Framework::Singleton<UaSdkWebViewUtility> {
public:
    using Listener = std::shared_ptr<IUaSdkWebViewEventCallback>;

    // The path starts at the data folder. The listener of a page that this one replaces hears nothing more.
    void ShowWebView(const std::string& path, Listener listener);
    void HideWebView();
    void Call(const std::string& statement);  // does nothing without a page

    // Returns whether the view may load the link. A store link is opened elsewhere, in a later step.
    bool FilterNavigation(const std::string& link, Protocol::Platform platform);
    static bool JumpToMarket(const std::string& link);
    static bool JumpToGooglePlay(const std::string& link);

    Platform::Ref<Platform::WebView> CurrentWebView;
    bool CallbackAdded = false;

private:
    void AttachHandlers(Platform::WebView& view, const std::string& pageLink);
    void Notify(const std::string& message, const UaProperties& parameters = {});
    void GiveUp(const char* reason);

    Listener currentListener;
    Platform::TimerHandle silence;
};

}
