#include "assetbuilder/Release.h"

#include <fnmatch.h>

#include <algorithm>

#include "assetbuilder/Source.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"

using Platform::JsonValue;

namespace {

constexpr const char* SettingsFile = "settings/AssetConfigController.json";
constexpr const char* GroupsFile = "settings/groups.tsv";
constexpr const char* MoreGroups = "settings/groups.rows/";  // of events, each in a file of its own
constexpr const char* EngineVersion =
    "4.0.0b1";  // of the bundle format: another first number makes old downloads useless

bool IsUnbuiltEvent(const std::string& group, const JsonValue& bundles) {
    return group.starts_with("Event-") && bundles.Count() == 0;
}

}

Release::Release(Source& source) {
    if (!Platform::ReadJson(source.files[SettingsFile], settings, {.source = SettingsFile}))
        source.problems.Add(SettingsFile, 1, "is no proper JSON");
    version = settings["RootVersion"].As<std::string>();
    code = settings["VersionCode"].As<std::string>();
    if (version.empty() || code.empty()) source.problems.Add(SettingsFile, 1, "lacks RootVersion or VersionCode");

    ReadGroups(source, GroupsFile);
    ForFiles(source, MoreGroups, ".tsv",
             [&](const std::string& file, const std::string&) { ReadGroups(source, file); });
    if (!RuleFor("")) source.problems.Add(GroupsFile, 1, "needs a group for every other folder");
}

void Release::ReadGroups(Source& source, const std::string& file) {
    const Sheet* sheet = source.FindSheet(file);
    if (!sheet || sheet->columns != std::vector<std::string>{"folder", "group", "initial", "whole"})
        return source.problems.Add(file, 1, "needs the columns folder, group, initial, whole");
    for (const Sheet::Row& row : sheet->rows) {
        rules.push_back({row.cells[0], row.cells[1], row.cells[2] == "1"});
        if (std::ranges::none_of(groups, [&](const Group& group) { return group.name == row.cells[1]; }))
            groups.push_back({row.cells[1], row.cells[3] == "1"});
    }
}

// Returns the longest rule that fits.
const Release::Rule* Release::RuleFor(const std::string& bundle) const {
    const auto [known, isNew] = chosen.try_emplace(bundle);
    const Rule*& best = known->second;
    if (!isNew) return best;
    for (const Rule& rule : rules)
        if (fnmatch((rule.folder + "*").c_str(), bundle.c_str(), 0) == 0 &&
            (!best || rule.folder.size() > best->folder.size()))
            best = &rule;
    return best;
}

std::string Release::Settings(const std::vector<std::string>& bundles) const {
    JsonValue list(JsonValue::Kind::List);
    for (const Group& group : groups) {
        JsonValue entry(JsonValue::Kind::Object), paths(JsonValue::Kind::List);
        for (const std::string& bundle : bundles) {
            const Rule* rule = RuleFor(bundle);
            if (!rule || rule->group != group.name) continue;
            JsonValue path(JsonValue::Kind::Object);
            path.Set("Path", bundle.substr(0, bundle.size() - 3));
            path.Set("InInitialPacket", rule->initial);
            paths.Add(std::move(path));
        }
        if (IsUnbuiltEvent(group.name, paths)) continue;
        entry.Set("GroupName", group.name);
        entry.Set("Version", version);
        entry.Set("GroupIndex", list.Count());
        entry.Set("Paths", std::move(paths));
        entry.Set("UpdateWholeAB", group.whole);
        list.Add(std::move(entry));
    }
    JsonValue all = settings;
    all.Set("Groups", std::move(list));
    return Platform::WriteJson(all);
}

std::string Release::List(const std::map<std::string, std::string>& digests) const {
    JsonValue table(JsonValue::Kind::Object), root(JsonValue::Kind::Object);
    std::string everything;
    for (const Group& group : groups) {
        JsonValue bundles(JsonValue::Kind::Object), entry(JsonValue::Kind::Object);
        for (const auto& [name, digest] : digests) {
            if (RuleFor(name)->group != group.name) continue;
            everything += digest;
            JsonValue bundle(JsonValue::Kind::Object);
            bundle.Set("AssetBundleName", name);
            bundle.Set("DependenciesBundleNames", JsonValue(JsonValue::Kind::List));
            bundle.Set("HashString", digest);
            bundle.Set("Md5", digest);
            bundle.Set("Crc", std::stoul(digest.substr(0, 8), nullptr, 16));
            bundle.Set("State", 0);
            bundle.Set("FromOutside", false);
            for (const char* key : {"AssetBundleNameOutside", "AssetBundleGroupOutside", "AssetBundlePathOutside"})
                bundle.Set(key, {});
            bundles.Set(name, std::move(bundle));
        }
        if (IsUnbuiltEvent(group.name, bundles)) continue;
        entry.Set("AssetBundles", std::move(bundles));
        entry.Set("Version", version);
        entry.Set("UpdateWholeGroup", group.whole);
        table.Set(group.name, std::move(entry));
    }
    root.Set("Version", version);
    root.Set("ResGroups", std::move(table));
    root.Set("UniqueID", Platform::Hex(Platform::Md5(everything)));
    root.Set("EngineVersion", EngineVersion);
    root.Set("ResPublicLibraryCommits", JsonValue(JsonValue::Kind::List));
    return Platform::WriteJson(root) + '\n';
}
