#include "ads/inhouse/UaSdkWebViewUtility.h"

#include <utility>

#include "ads/inhouse/UaSdkUtility.h"
#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/services/NativeHost.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "protocol/common.pb.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/native/SableNativeBridge.h"

namespace Brightwell::Ad::UA {

using namespace Platform;

namespace {

constexpr std::string_view appStoreAddress = "https://apps.apple.com/", appStoreScheme = "itms-apps://apps.apple.com/",
                           storeAddress = "https://play.google.com/store/apps/details",
                           marketScheme = "market://details", amazonAddress = "http://www.amazon.com/",
                           secureAmazonAddress = "https://www.amazon.com/";
constexpr double longestSilenceSeconds = 10;  // until the page's first message; the background does not count

void FillScreen(WebView& view) {
    view.SetFrame(0, 0, Screen::Width(), Screen::Height());
}

}

// ---- The view

void UaSdkWebViewUtility::ShowWebView(const std::string& path, Listener listener) {
    if (!std::exchange(CallbackAdded, true))
        UaSdkUtility::AddApplicationPauseCallback(
            {this, [this](bool paused) { Call(paused ? "OnApplicationPause(true);" : "OnApplicationPause(false);"); }});
    WebView::SetOptions({.inlinePlay = true, .autoPlay = true, .javaScript = true, .forwardsConsole = true});
    HideWebView();

    WebView& view = *Node::Create("[WebViewObject]", &Node::Root())->Attach<WebView>();
    CurrentWebView = &view;
    currentListener = std::move(listener);
    view.SetStyle({.adjustsContentInset = false,
                   .allowsDragging = false,
                   .isResizable = false,
                   .heedsBackKey = false,
                   .allowsZoom = false,
                   .background = {0, 0, 0, 1},
                   .alpha = 1});
    FillScreen(view);
    const std::string pageLink = "file://" + Files::Join(Files::DataFolder(), path);
    AttachHandlers(view, pageLink);
    silence = After(&view, longestSilenceSeconds, [this] { GiveUp("stays silent"); });
    view.Load(pageLink);
    view.Show();
    Log::Debug("[UASdk] WebView size: {0}x{1}", Screen::Width(), Screen::Height());
}

void UaSdkWebViewUtility::AttachHandlers(WebView& view, const std::string& pageLink) {
    view.onMessage = {this, [this, pageLink](const WebView::Message& message) {
                          Log::Debug("[UASdk] Message from WebView: {0}, {1}", message.name,
                                     message.parameters.Count());
                          if (message.page != pageLink) return;
                          silence.Cancel();
                          Notify(message.name, message.parameters);
                      }};
    view.onPageFinished = {this, [this, pageLink](const std::string& link) {
                               if (link != pageLink) return GiveUp("was replaced by a foreign page");
                               if (const Listener listener = currentListener) listener->OnPageLoaded();
                           }};
    view.onPageError = {this, [this] { GiveUp("failed to load"); }};
    view.onCloseRequest = {this, [this] { GiveUp("lost its view"); }};
    view.onOrientationChanged = {&view, [&view] { FillScreen(view); }};
    view.shouldLoad = {
        this, [this](const std::string& link) { return FilterNavigation(link, Sdk::DeviceHelper::GetPlatform()); }};
}

// The listener may hide the view, which lets go of the listener.
void UaSdkWebViewUtility::Notify(const std::string& message, const UaProperties& parameters) {
    if (const Listener listener = currentListener) listener->OnEvent(message, parameters);
}

void UaSdkWebViewUtility::GiveUp(const char* reason) {
    Log::Warning("[UASdk] The player page {0}.", reason);
    const Listener listener = currentListener;
    HideWebView();
    if (listener) listener->OnEvent(IUaSdkWebViewEventCallback::ClosedMessage, {});
}

void UaSdkWebViewUtility::HideWebView() {
    currentListener.reset();
    WebView* view = std::exchange(CurrentWebView, nullptr).Get();
    if (!view) return;
    view->Hide();
    view->GetNode().DestroyNow();
}

void UaSdkWebViewUtility::Call(const std::string& statement) {
    if (CurrentWebView) CurrentWebView->Evaluate(statement);
}

// ---- Store links

bool UaSdkWebViewUtility::FilterNavigation(const std::string& link, Protocol::Platform platform) {
    const bool isAndroid = platform == Protocol::PLATFORM_GOOGLE || platform == Protocol::PLATFORM_AMAZON;
    bool (*jump)(const std::string&) = nullptr;
    if (platform == Protocol::PLATFORM_IOS && link.starts_with(appStoreAddress))
        jump = [](const std::string& address) {
            Sdk::SableNativeBridge::OpenAppStoreRate(std::string(appStoreScheme) +
                                                     address.substr(appStoreAddress.size()));
            return true;
        };
    else if (isAndroid && link.starts_with(marketScheme))
        jump = JumpToMarket;
    else if (isAndroid && link.starts_with(storeAddress))
        jump = JumpToGooglePlay;
    else if (isAndroid && (link.starts_with(amazonAddress) || link.starts_with(secureAmazonAddress)))
        jump = [](const std::string&) { return false; };
    else
        return true;

    UaSdkUtility::EnqueueMainThreadTask({this, [jump, link] {
                                             if (!jump(link)) DeviceSystem::OpenAddress(link);
                                         }});
    return false;
}

bool UaSdkWebViewUtility::JumpToMarket(const std::string& link) {
    try {
        NativeHost::Get().StartActivity("android.intent.action.VIEW", link, "com.android.vending");
        return true;
    } catch (const std::exception& error) {
        Log::Error("JumpToGooglePlay failed: {0}", error.what());
        return false;
    }
}

bool UaSdkWebViewUtility::JumpToGooglePlay(const std::string& link) {
    std::string market = link;
    for (size_t at = 0; (at = market.find(storeAddress, at)) != market.npos; at += marketScheme.size())
        market.replace(at, storeAddress.size(), marketScheme);
    if (market != link) return JumpToMarket(market);
    Log::Debug("[UaSdk] Url is not Google Play: {0}", link);
    return false;
}

}
