/*
 * Acts as a browser whose page is no more than a link. Load fetches a web link or looks for a
 * local file, and changes the page only on success. Evaluate obeys its statements only on a local
 * page, where PlayVideo opens a spot of DeviceScreens whose callbacks come back as messages. The
 * flag isSpotOpen ties Hide, the closing callback and PlayVideo together.
 */
#include "platform/device/services/WebView.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/core/Number.h"
#include "platform/data/Base64.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/net/Http.h"
#include "platform/scene/Screen.h"
#include "platform/time/Timers.h"

namespace Platform {

namespace {

constexpr std::string_view fileScheme = "file://";

// "f('a', 1)" has the arguments a and 1. None of them may hold a comma or a blank.
std::vector<std::string> StatementArguments(std::string_view statement) {
    // Starts with one empty argument and adds one per comma, so the list is never empty and index
    // 0 is valid even for "f()". "playVideo('a.json', 8)" gives "a.json" and "8".
    std::vector<std::string> arguments(1);
    for (char c : statement.substr(statement.find('(') + 1)) {
        if (c == ')') break;
        if (c == ',')
            arguments.emplace_back();
        else if (c != '\'' && c != ' ')
            arguments.back() += c;
    }
    return arguments;
}

}

// ---- The view

void WebView::OnCreate() {
    Screen::Changed().Add({this, [this] { onOrientationChanged(); }});
}

void WebView::SetOptions(const Options& options) {
    WebViews::Get().Note("options inline={0} auto={1} script={2} console={3}", options.inlinePlay, options.autoPlay,
                         options.javaScript, options.forwardsConsole);
}

void WebView::SetStyle(const Style& style) {
    heedsBackKey = style.heedsBackKey;
    WebViews::Get().Note("style inset={0} drag={1} resize={2} back={3} zoom={4} alpha={5}", style.adjustsContentInset,
                         style.allowsDragging, style.isResizable, style.heedsBackKey, style.allowsZoom, style.alpha);
}

void WebView::SetFrame(int x, int y, int width, int height) {
    WebViews::Get().Note("frame {0} {1} {2}x{3}", x, y, width, height);
}

void WebView::Show() {
    WebViews::Get().Note("show");
}

void WebView::Hide() {
    // The flag is cleared before the spot closes, so onClosed finds it false and sends no message
    // from a view that is hidden or being destroyed.
    if (std::exchange(isSpotOpen, false)) DeviceScreens::Get().closeSpot();
}

void WebView::Later(std::function<void()> answer) {
    After(this, 0, std::move(answer), ClockKind::Real);
}

// ---- Pages

// A link that leads to no page leaves the current one in place.
void WebView::Load(const std::string& link) {
    if (shouldLoad && !shouldLoad(link)) return;
    WebViews::Get().Note("load {0}", link);
    if (link.starts_with(fileScheme)) return Later([this, link] { LoadFile(link); });
    Http::Send({.url = link}, {this, [this, link](const HttpAnswer& answer) {
                                   // A redirect passes through Load again, so shouldLoad is asked
                                   // about every hop.
                                   if (answer.status / 100 == 3) return Load(std::string(answer.Header("Location")));
                                   if (!answer.IsGood() || answer.body.empty()) return;
                                   page = link;
                                   onPageFinished(link);
                               }});
}

void WebView::LoadFile(const std::string& link) {
    try {
        if (!WebViews::Get().Connect() || !Files::Size(link.substr(fileScheme.size()))) return onPageError();
    } catch (const std::exception&) {
        return;  // a crashed browser says nothing
    }
    // Set before the callback, so that its handler can evaluate statements on the new page. The
    // handler may also destroy the view, so nothing may follow the call.
    page = link;
    onPageFinished(link);
}

void WebView::Send(const char* message) {
    // The page's link is copied now; a Load before delivery does not change the sender.
    Later([this, sent = Message{page, message}] { onMessage(sent); });
}

// ---- The player page

void WebView::Evaluate(const std::string& statement) {
    WebViews::Get().Note("evaluate {0}", statement);
    if (!page.starts_with(fileScheme)) return;
    // The open spot asks for isHeld through its callback, so a pause takes effect without a call
    // to it.
    if (statement.starts_with("OnApplicationPause(")) isHeld = StatementArguments(statement)[0] == "true";
    if (statement.starts_with("playVideo(")) PlayVideo(statement);
}

// The ad is complete after the given duration, or at the end of a shorter video.
void WebView::PlayVideo(const std::string& statement) {
    constexpr double longestInterstitialSeconds = 5;
    enum { Path, Duration, Muted, ViewLink, ClickLink, Count };
    std::vector<std::string> arguments = StatementArguments(statement);
    // Missing arguments become empty texts, which keeps every index below valid and makes a
    // missing duration 0.
    arguments.resize(Count);
    const double duration = ParseNumber<double>(arguments[Duration]).value_or(0);

    const std::string folder = page.substr(fileScheme.size(), page.rfind('/') - fileScheme.size());
    const std::string bytes = Files::Read(Files::Join(folder, arguments[Path])).value_or("");
    JsonValue video;
    const bool isVideo = bytes.starts_with('{') && ReadJson(bytes, video, {.source = arguments[Path]});
    // A video without a creative gets -1, which the range check below turns down.
    const int creative = video["creative"].As<int>(-1);

    auto onClicked = [this, link = FromBase64(arguments[ClickLink]).value_or("")] {
        Send("OnUASdkAdsClicked");
        Load(link);
    };
    // The exchange lets the closing message out once at most.
    auto onClosed = [this] {
        if (std::exchange(isSpotOpen, false)) Send("OnUASdkAdsClosed");
    };
    // A duration of 30 with a video of 8 seconds plays for 8 and is rewarded, since the requested
    // duration is what is compared with 5.
    isSpotOpen = isVideo && creative >= 0 && creative < DeviceScreens::creativeCount &&
                 DeviceScreens::Get().openSpot({.creative = creative,
                                                .seconds = std::min(duration, video["seconds"].As<double>()),
                                                .isRewarded = duration > longestInterstitialSeconds,
                                                .heedsBackKey = heedsBackKey,
                                                .onCompleted = {this, [this] { Send("OnUASdkAdsRewarded"); }},
                                                .onClicked = {this, onClicked},
                                                .onClosed = {this, onClosed},
                                                .isHeld = {this, [this] { return isHeld; }}});
    // A spot that cannot open still reports its closing, so the page is not left waiting for an
    // end.
    if (!isSpotOpen) return Send("OnUASdkAdsClosed");
    Send("OnUASdkAdsShown");
    Http::Send({.url = FromBase64(arguments[ViewLink]).value_or("")}, nullptr);
}

}
