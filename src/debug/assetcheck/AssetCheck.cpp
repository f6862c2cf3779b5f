/*
 * Takes the screen over from the game and tests the bundles in one coroutine: it gets the server's
 * version list, copies the shipped bundles, downloads the listed ones and loads their contents.
 * The order matters, because InitVersion fills the two version lists that later steps read, and
 * loading needs the files that earlier steps put in place. Fail sets a flag and prints a line
 * without ending the coroutine, so one run can gather many failures before Result gives the
 * verdict. The whole log is one string, whose last line Progress can rewrite.
 */
#include "debug/assetcheck/AssetCheck.h"

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/net/Http.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/Settings.h"
#include "services/audio/AudioPlayer.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

// CheckView compares this count before and after a load to notice errors that the load only logs.
size_t LoggedErrorCount() {
    return Log::Entries(Log::Level::Error).size();
}

// Flattens the groups into one list from bundle name to checksum. A name found in two groups gets
// one entry, with the checksum read last.
DownloadManager::Checksums ChecksumsOf(const VersionInfo& version) {
    DownloadManager::Checksums all;
    for (const auto& [groupName, group] : version.ResGroups)
        for (const auto& [name, info] : group.AssetBundles) all[name] = info.Md5;
    return all;
}

}

void AssetCheck::CheckStart() {
    constexpr int aboveEverything = 1'000'000;
    // The prefab is created before anything of the game is cleared, so a platform without it gets
    // a message and the game goes on.
    Node* scene = Views::TryCreate("Prefabs/Android/AssetCheck");
    if (!scene) return EventManager::Trigger(ConfirmWindowEvent{.descString = "Not supported on the current platform"});
    EventManager::Trigger(AssetCheckClearEvent{});
    Assets::Clear();
    AudioPlayer::Instance().OnSceneLoaded();
    UIRoot::Instance().mRootCanvas->SetActive(false);
    // The check needs its own canvas under the root node, since the game's root canvas has just
    // been switched off.
    Node* canvas = Node::Create("AssetCheck", &Node::Root());
    canvas->Attach<ScreenCanvas>()->SetOrder(aboveEverything);
    scene->SetParent(canvas);
    // Attached to the prefab itself, because Print and Bottom find their widgets by paths below
    // it.
    scene->Attach<AssetCheck>();
}

void AssetCheck::OnStart() {
    Start(this, Check());
}

Routine AssetCheck::Check() {
    co_await InitVersion();
    co_await CheckInitPackage();
    co_await DownLoadAllAsset();
    co_await CheckAllAsset();
    Result();
}

Routine AssetCheck::InitVersion() {
    if (!ReadSettings("versionfile/Version", localVersion)) Fail("can not load bundle file : versionfile.ab");
    // The answer comes through callbacks, so the loop below looks once a frame whether
    // remoteVersion has been set.
    AskForVersion();
    while (!remoteVersion) co_await NextFrame();
    Print("init version done");
}

void AssetCheck::AskForVersion() {
    std::string url = Format("{0}/Version.{1}.txt", FilePathTools::AssetBundleDownloadPath(),
                             AssetConfigController::Instance().VersionCode);
    // The callback holds its own copy of the url, as it runs after this function has returned.
    auto onAnswer = [this, url](const HttpAnswer& answer) {
        if (answer.end != HttpEnd::Finished)
            return Fail(Format("Response null. Server unreachable? Try again later. {0}", url));
        VersionInfo offered;
        if (!answer.IsGood() || !ReadJson(answer.body, offered, {.source = url}))
            return Fail(Format("Unexpected response from server: {0}, StatusCode = {1}", url, answer.status));
        // Downloads take their addresses from the version manager, so it needs the same list.
        VersionManager::Instance().EndProtect();
        // remoteVersion is set only in this second callback. It is what InitVersion waits for, so
        // no download starts before the version manager has handled the list.
        VersionManager::Instance().LoadRemoteVersionFile({this, [this, offered](bool) { remoteVersion = offered; }});
    };
    Http::Send({.url = url, .connectTimeout = 5, .timeout = 10}, {this, onAnswer});
}

Routine AssetCheck::CheckInitPackage() {
    constexpr auto progress = "copy progress：{00:F1}%";
    // Emptied first, so that files left from earlier runs can't hide a bundle that fails to copy.
    Files::Delete(FilePathTools::GetBundleLoadPath());
    Print("clean initpackage done");
    std::vector<std::string> bundles, sums;
    for (const BundleGroup& group : AssetConfigController::Instance().Groups)
        for (auto origin : {BundleGroup::Origin::Inside, BundleGroup::Origin::Outside})
            for (const std::string& path : group.GetInInitialPacketPaths(origin)) {
                // Both lists run in step: sums[i] belongs to bundles[i]. The extension is added
                // before the lookup, which uses the full file name.
                bundles.push_back(path + ".ab");
                const AssetBundleInfo* info = localVersion.Find(group.GroupName, bundles.back());
                sums.push_back(info ? std::string(info->Md5) : "");
            }
    Print(Format(progress, 0.0));
    for (size_t i = 0, copied = 0; i < bundles.size(); ++i) {
        // Only copied files count, so with ten bundles and one failed copy the loop ends at 90%.
        if (Copy(bundles[i], sums[i])) Progress(progress, ++copied, bundles.size());
        co_await NextFrame();
    }
    // One of one prints 100% whatever was copied, and also works for an empty list, where the
    // list's size couldn't be a divisor.
    Progress(progress, 1, 1);
    Print("copy initpackage done");
    co_await CheckAsset(bundles);
    Print("check initpackage done");
}

// Returns false only if reading or writing fails. A wrong checksum marks the check as failed, but
// the file still counts as copied.
bool AssetCheck::Copy(const std::string& bundle, const std::string& md5) {
    std::string source = FilePathTools::ShippedPath(bundle), target = FilePathTools::GetBundleLoadPath(bundle);
    auto bytes = Files::Read(source);
    if (!bytes || Files::Write(target, *bytes) != Files::Result::Done) {
        Fail(Format("can not copy file : {0}", source));
        return false;
    }
    // The checksum is taken from the written file, so it covers the copying as well as the shipped
    // data.
    if (Hex(Md5OfFile(target).value_or("")) != md5) Fail(Format("{0} md5 not equal version record", source));
    return true;
}

Routine AssetCheck::DownLoadAllAsset() {
    constexpr auto progress = "download progress：{0:F1}%";
    const DownloadManager::Checksums files = ChecksumsOf(*remoteVersion);
    // Set before the first request, because onEnd lowers it with each successful download.
    remainingDownloads = files.Count();
    Callback<const DownloadInfo&> onEnd(this, [this](const DownloadInfo& file) {
        if (file.result != DownloadResult::Success) return Fail(Format("can not download : {0}", file.url));
        --remainingDownloads;
    });
    for (const auto& file : files) DownloadManager::Instance().DownloadInSeconds(file.key, file.value, onEnd);
    Print(Format(progress, 0.0));
    while (remainingDownloads > 0) {
        // With 40 files and 10 remaining, this shows 75%.
        Progress(progress, files.Count() - remainingDownloads, files.Count());
        co_await NextFrame();
    }
    Progress(progress, 1, 1);
    Print("download all asset done");
}

Routine AssetCheck::CheckAllAsset() {
    std::vector<std::string> names;
    // The names come from the server's list, not from the shipped one that CheckInitPackage used.
    for (const auto& file : ChecksumsOf(*remoteVersion)) names.push_back(file.key);
    co_await CheckAsset(names);
    Print("check all asset done");
}

// Makes three passes over the list, so every bundle that opens stays open until the objects of all
// have been checked. The names are passed by value, which keeps them alive while the coroutine is
// suspended.
Routine AssetCheck::CheckAsset(std::vector<std::string> bundleNames) {
    constexpr const char* phases[] = {"load bundle progress：{00:F1}%", "Object progress：{00:F1}% ",
                                      "unload bundle progress：{00:F1}%"};
    enum Phase { Load, Objects, Unload };
    std::vector<BundlePtr> bundles(bundleNames.size());
    for (int phase = Load; phase <= Unload; ++phase) {
        Print(Format(phases[phase], 0.0));
        for (size_t i = 0; i < bundles.size(); ++i) {
            if (phase == Load) bundles[i] = Bundle::Open(FilePathTools::GetBundleLoadPath(bundleNames[i]));
            // A bundle that fails to open stays null and is skipped in the object pass, so it is
            // reported once.
            if (phase == Load && !bundles[i]) Fail(Format("can not load bundle file : {0}", bundleNames[i]));
            if (phase == Objects && bundles[i]) CheckObjects(*bundles[i], bundleNames[i]);
            if (phase == Unload) bundles[i] = nullptr;
            Progress(phases[phase], i + 1, bundles.size());
            co_await NextFrame();
        }
        Progress(phases[phase], 1, 1);
    }
}

void AssetCheck::CheckObjects(Bundle& bundle, const std::string& bundleName) {
    bool isWhole = true;
    // Walks the kinds by their numbers, so a kind is covered only if its value lies from Sprite to
    // Effect.
    for (int number = static_cast<int>(AssetKind::Sprite); number <= static_cast<int>(AssetKind::Effect); ++number) {
        auto kind = static_cast<AssetKind>(number);
        for (const std::string& name : bundle.Names(kind))
            if (kind == AssetKind::View)
                CheckView(bundle, name, bundleName);
            else if (!bundle.Load(name, kind))
                isWhole = false;
    }
    // A damaged picture loads as a placeholder, so the bundle is asked too.
    if (!isWhole || bundle.IsDamaged()) Fail(Format("null in bundle load : {0}", bundleName));
}

// A view has no empty slots: what it names in vain is left out and logged as an error.
void AssetCheck::CheckView(Bundle& bundle, const std::string& name, const std::string& bundleName) {
    auto report = [&](std::string_view pattern) { Fail(Format(pattern, name, bundleName)); };
    // Taken before the load, so that only errors logged since then count against this view.
    size_t errors = LoggedErrorCount();
    auto view = bundle.Load<ViewTemplate>(name);
    if (!view || !view->root) return report("{0} convert Prefab fail in bundle ：{1}");
    if (LoggedErrorCount() > errors) report("{0} prefab exist null component in bundle ：{1}");
    Node* copy = Node::Copy(*view->root);
    if (!copy) return report("{0} instance is null inbundle ：{1}");
    // A copy with fewer components than its template has lost some on the way.
    if (copy->GetInChildren<Component>().size() < view->root->GetInChildren<Component>().size())
        report("{0} instance exist null component in bundle ：{1}");
    copy->DestroyNow();
}

// lastIndex is where the newest line begins. After "a" and its line break, a refreshing "10%"
// begins at 2, and a refreshing "20%" cuts the log back to 2 before it is added. A staying line
// cuts nothing, so the last percentage before it remains.
void AssetCheck::Print(const std::string& value, Line line) {
    if (line == Line::Refreshes && lastRefreshEndLine) logValue.resize(lastIndex);
    lastRefreshEndLine = line == Line::Refreshes;
    lastIndex = logValue.size();
    logValue += value + "\n";
    Child<Text>("Scroll View/Viewport/Content/Text").SetText(logValue);
    Start(this, Bottom());
}

Routine AssetCheck::Bottom() {
    // Waits for the end of the frame, so that the text just set is in place before the view
    // scrolls to the bottom.
    co_await EndOfFrame();
    Child<ScrollView>("Scroll View").SetVerticalPosition(0);
}

// The total must be above 0. Three of eight gives 37.5.
void AssetCheck::Progress(std::string_view pattern, size_t done, size_t total) {
    Print(Format(pattern, 100.0 * static_cast<double>(done) / static_cast<double>(total)), Line::Refreshes);
}

void AssetCheck::Fail(const std::string& value) {
    // Never reset, so a single failure decides what Result prints.
    fail = true;
    Print(Format("<color=#880000FF>{0}</color>", value));
}

void AssetCheck::Warning(const std::string& value) {
    Print(Format("<color=#CCCC00FF>{0}</color>", value));
}

void AssetCheck::Result() {
    Print(fail ? "<color=#880000FF>fail!!!</color>" : "<color=#00FF00FF>success!!!</color>");
}

}
