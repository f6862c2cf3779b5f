#include "decoration/world/downloads/AreaDownloadOverlay.h"

#include <algorithm>
#include <cmath>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "home/window/UIHomeMainController.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/api/APIManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

constexpr double ProgressSeconds = 0.1;

}

void AreaDownloadOverlay::OnCreate() {
    Child<Button>("DownloadButton").clicked.Add({this, &AreaDownloadOverlay::OnDownloadClicked});
    EventEnum::LANGUAGE_CHNAGE.Listen({this, [this] { SetTerms(); }});
    FadeWithBubbles();
    SetTerms();
    UpdateProgress(0);
    ShowDownloadButton(true);
}

void AreaDownloadOverlay::SetTerms() {
    for (auto [label, term] : {std::pair("DownloadButton/BtnImage/Part", "UI_common_download_area"),
                               {"DownloadButton/BtnImage/Label", "UI_common_download"},
                               {"ProgressSlider/Part", "UI_common_download_area"},
                               {"Failure/Text", "UI_explain_fail"}})
        Child(label).Require<LocalizeText>()->SetTerm(term);
}

// Near the sides of the screen, and below the counters at its top, it stays whole until its place has left. Then it
// slides out at the side, and shrinks away at the top.
Vec3 AreaDownloadOverlay::KeepClear(Vec3 position) {
    constexpr float margin = 150, gap = 16;  // for the event icons, and below the day's progress
    constexpr double shrinkSeconds = 0.15;
    const Node& layer = *GetNode().Parent();
    const Vec2 size = GetNode().Size();
    const Vec3 place = layer.ToLocal(position);
    Vec3 at = place;
    const float half = size.x / 2 + margin;
    at.x -= std::copysign(std::clamp(std::abs(at.x) + half - layer.Size().x / 2, 0.f, half), at.x);

    const std::optional<float> edge = CountersEdge();
    const float screenTop = layer.LocalRect().Top();
    const bool hasLeft = edge && place.y > screenTop;
    const auto step = float(Clock::FrameTime() / shrinkSeconds);
    shown = std::clamp(shown + (hasLeft ? -step : step), 0.f, 1.f);
    if (hasLeft && shown == 0) {
        at.y = std::max(at.y, screenTop + size.y);
    } else if (edge) {
        const Node& failure = Child("Failure");
        const float top = failure.IsActive() ? failure.LocalPosition().y + failure.Size().y / 2 : size.y / 2;
        at.y = std::min(at.y, *edge - gap - top);
        at.y -= StepBelowCall({at.x - size.x / 2, at.y - size.y / 2, size.x, size.y / 2 + top + gap});
    }
    const float scale = orgScale * (shown > 0 ? shown : 1);
    if (scale != GetNode().LocalScale().x) GetNode().SetLocalScale({scale, scale, 0});
    return at == place ? position : layer.ToWorld(at);
}

// For a while, the postwoman's call for a letter hangs below the counters. Returns how far the sign has made way for it
// from `own`, its place in the parent.
float AreaDownloadOverlay::StepBelowCall(const Rect& own) {
    constexpr float speed = 600;  // layout units a second
    const Node* home = UIHomeMainController::GetRootTransform();
    const Node* call = home ? home->Find("Views/MainGroup/TopGroup/Layout/ButtonMail/Call") : nullptr;
    float needed = 0;
    if (call && call->IsActive()) {
        Vec3 corners[4];
        call->GetWorldCorners(corners);
        const Node& layer = *GetNode().Parent();
        const Vec2 low = layer.ToLocal(corners[0]).XY(), high = layer.ToLocal(corners[2]).XY();
        if (own.Overlaps({low.x, low.y, high.x - low.x, high.y - low.y})) needed = own.Top() - low.y;
    }
    const float step = speed * float(Clock::FrameTime());
    belowCall += std::clamp(needed - belowCall, -step, step);
    return belowCall;
}

void AreaDownloadOverlay::Show() {
    GetNode().SetActive(true);
}

void AreaDownloadOverlay::Hide() {
    GetNode().SetActive(false);
}

void AreaDownloadOverlay::ShowDownloadButton(bool shown) {
    Child("DownloadButton").SetActive(shown);
    Child("ProgressSlider").SetActive(!shown);
}

void AreaDownloadOverlay::ShowFailure(bool shown) {
    Child("Failure").SetActive(shown);
}

void AreaDownloadOverlay::OnDownloadClicked() {
    if (APIManager::Instance().HasNetwork())
        DownloadAsked();
    else
        OnNoNetwork();
}

void AreaDownloadOverlay::OnNoNetwork() {
    ShowFailure(true);
}

void AreaDownloadOverlay::DownloadAsked() {
    hasPlayerAsked = true;
    DownloadAreaRes();
}

void AreaDownloadOverlay::DownloadAreaRes() {
    if (IsDownloading()) return;
    ShowDownloadButton(false);
    ShowFailure(false);
    UpdateProgress(0);
    auto tasks = AssetCheckManager::Instance().DownloadAreaFiles(areaId, {this, &AreaDownloadOverlay::EndDownload});
    if (tasks.empty()) return;
    // The total is an estimate at first, and the bar must not move back when it grows.
    Callback<float, const std::string&> advance(
        this, [this](float progress, const std::string&) { UpdateProgress(std::max(progress, shownProgress)); });
    progressTimer = Every(
        this, "progress", 0, ProgressSeconds,
        [tasks, advance] { AssetCheckManager::UpdateProgressFromDownloadInfoList(tasks, advance); }, ClockKind::Real);
}

void AreaDownloadOverlay::UpdateProgress(float progress) {
    shownProgress = progress;
    Child<Slider>("ProgressSlider").SetValue(progress);
    Child<Text>("ProgressSlider/ProgressText").SetText(Format("<mspace=mspace=32>{0:#0}%</mspace>", progress * 100));
}

void AreaDownloadOverlay::EndDownload(bool success) {
    progressTimer.Cancel();
    ShowDownloadButton(true);
    ShowFailure(!success && std::exchange(hasPlayerAsked, false));
    if (success) {
        Hide();
        if (DecoArea* area = DecoManager::Instance().FindArea(areaId)) area->SetResReady();
    }
    OnDownloadEnded(success);
}

// --- UIAreaLoadingComponent

UIAreaLoadingComponent* UIAreaLoadingComponent::Create(int areaId, Node* parent) {
    Node* view = Views::Create("Home/UIWorldAreaLoading", parent);
    if (!view) return nullptr;
    view->SetLocalPosition({10000, 10000, 0});
    auto* overlay = view->Require<UIAreaLoadingComponent>();
    overlay->SetData(areaId);
    overlay->OnShow();
    return overlay;
}

void UIAreaLoadingComponent::OnCreate() {
    AreaDownloadOverlay::OnCreate();
    EventEnum::START_AREA_DOWNLOAD.Listen({this, &UIAreaLoadingComponent::OnStartAreaDownload});
}

void UIAreaLoadingComponent::OnShow() {
    // The player may mend half of the part before it without ever leaving the lane.
    AssetCheckManager::IsNeededSoon(areaId) && APIManager::Instance().HasNetwork() ? DownloadAreaRes() : TryLater();
}

void UIAreaLoadingComponent::TryLater() {
    constexpr double seconds = 30;
    nextTry.Cancel();
    nextTry = After(this, seconds, [this] { OnShow(); });
}

void UIAreaLoadingComponent::OnStartAreaDownload(int askedAreaId, Callback<bool> callback) {
    if (askedAreaId != areaId) return;
    if (callback) downloadCompleteCallback = callback;
    Show();
    DownloadAsked();
}

void UIAreaLoadingComponent::OnNoNetwork() {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_DownloadFailed_text"), .HasCloseButton = false});
}

// The callback stays after a failure, so that what waits for the area goes on when a retry succeeds.
void UIAreaLoadingComponent::OnDownloadEnded(bool success) {
    Callback<bool> callback = success ? std::exchange(downloadCompleteCallback, nullptr) : downloadCompleteCallback;
    if (success) {
        nextTry.Cancel();
        DecoViews::Get().ForceLoadCurrentChunk();
        NodeBubbleManager::Instance().LoadSuggested();
    } else {
        TryLater();
    }
    callback(success);
}

// --- UIAreaLockComponent

void UIAreaLockComponent::OnDownloadEnded(bool success) {
    if (success) NodeBubbleManager::Instance().LoadSuggested();
}

}
