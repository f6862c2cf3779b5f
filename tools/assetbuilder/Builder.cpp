#include "assetbuilder/Builder.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include "assetbuilder/CheckViews.h"
#include "platform/core/Letters.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace fs = std::filesystem;
using Platform::AssetKind;
using Platform::BundleWriter;
using Platform::JsonValue;

namespace {

constexpr const char* RecordFile = "bundles.tsv";
constexpr const char* SettingsFile = "settings/AssetConfigController.json";
constexpr const char* GroupsFile = "settings/groups.tsv";
constexpr const char* EngineVersion = "4.0.0b1";  // of the bundle format: another first number makes old downloads useless

void WriteFile(const fs::path& path, const std::string& bytes) {
    fs::create_directories(path.parent_path());
    fs::path beside = path.string() + ".new";
    std::ofstream file(beside, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    if (!file) throw std::runtime_error("cannot write " + beside.string());
    fs::rename(beside, path);
}

std::string Digest(const std::string& bytes) { return Platform::Hex(Platform::Md5(bytes)); }
uint64_t Hash(const std::string& bytes) { return std::stoull(Digest(bytes).substr(0, 16), nullptr, 16); }

std::string BundleOf(const std::string& path) { return Platform::ToLower(FolderOf(path)) + ".ab"; }

}

Builder::Builder(std::string folder, std::string target, std::string key)
    : target(std::move(target)), key(std::move(key)), source(folder), art(source), texts(source) {
    toolStamp = ReadFile(STAMP_FILE) + std::to_string(fs::file_size(EmojiFont::File())) + this->key;
}

bool Builder::Run() {
    CheckViews(source, art, texts);
    ReadGroups();
    PlanAtlases();
    PlanFiles();
    PlanTables();
    PlanSettings();
    PlanFolders();
    if (!source.problems.Any()) BuildChanged();
    return !source.problems.Any();
}

void Builder::PlanAtlases() {
    for (const auto& [name, plan] : art.Atlases())
        for (int pixels : {1, 2}) {
            if (pixels == 2 && !plan.HasTwoSizes()) continue;
            std::string bundle = BundleOf(plan.Path(pixels));
            AddJob(bundle, plan.Recipe(), [this, &plan = plan, bundle, pixels] { return plan.Build(bundle, pixels, source.problems); });
        }
}

// Files that are packed as they are.
void Builder::PlanFiles() {
    struct Rule {
        const char *folder, *suffix, *path;
        AssetKind kind;
    };
    static const Rule rules[] = {
        {"views/", ".xml", "prefabs/", AssetKind::View},
        {"animations/", ".xml", "animations/", AssetKind::Controller},
    };
    for (const Rule& rule : rules)
        ForFiles(source, rule.folder, rule.suffix, [&](const std::string& file, const std::string& content) {
            std::string inside = file.substr(std::string_view(rule.folder).size());
            // Views in no folder are what all others build on: read as texts, before them.
            bool isShared = rule.kind == AssetKind::View && inside.find('/') == inside.npos;
            Add(rule.path + inside.substr(0, inside.size() - std::string_view(rule.suffix).size()),
                isShared ? AssetKind::Text : rule.kind, file, content);
        });
}

void Builder::PlanTables() {
    // Sheets of one folder become members of one object.
    std::map<std::string, std::string> groups;
    ForFiles(source, "configs/", ".tsv", [&](const std::string& file, const std::string& content) {
        // "same as story3": some tables are asked for under several names.
        std::string other = content.starts_with("same as ") ? content.substr(8, content.find_last_not_of(" \r\n") - 7) : "";
        const Sheet* sheet = source.FindSheet(other.empty() ? file : FolderOf(file) + "/" + other + ".tsv");
        if (!sheet) return source.problems.Add(file, 1, "there is no table '" + other + "' beside this one");
        std::string json = TableAsJson(*sheet, source, art, texts), folder = FolderOf(file), name = PlainNameOf(file);
        if (!folder.ends_with(".sheets")) return Add(folder + "/" + name, AssetKind::Text, file, std::move(json));
        std::string& group = groups[folder.substr(0, folder.size() - 7)];
        group += (group.empty() ? "{\"" : ",\"") + Platform::ToLower(name) + "\":" + json;
    });
    for (auto& [path, json] : groups) Add(path, AssetKind::Text, path + ".sheets", json + "}");
    texts.ForEachFile([&](const std::string& path, std::string json) { Add(path, AssetKind::Text, "texts", std::move(json)); });
}

void Builder::PlanSettings() {
    JsonValue nodes(JsonValue::Kind::List), atlasSettings(JsonValue::Kind::Object);
    for (const auto& [name, plan] : art.Atlases()) {
        JsonValue node(JsonValue::Kind::Object);
        node.Set("AtlasName", name);
        node.Set("HdPath", plan.Path(plan.HasTwoSizes() ? 2 : 1));
        node.Set("SdPath", plan.Path(1));
        nodes.Add(std::move(node));
    }
    atlasSettings.Set("AtlasPathNodeList", std::move(nodes));
    Add("settings/AtlasConfigController", AssetKind::Text, "art", Platform::WriteJson(atlasSettings));

    JsonValue settings;
    ForFiles(source, "settings/", ".json", [&](const std::string& file, const std::string& content) {
        JsonValue value;
        if (!Platform::ReadJson(content, value, {.source = file})) source.problems.Add(file, 1, "is no proper JSON");
        if (file == SettingsFile) settings = std::move(value);
        else Add(file.substr(0, file.size() - 5), AssetKind::Text, file, Platform::WriteJson(value));
    });
    version = settings["RootVersion"].As<std::string>();
    versionCode = settings["VersionCode"].As<std::string>();
    JsonValue groupList(JsonValue::Kind::List);
    std::vector<std::string> bundles;
    for (const Job& job : jobs) bundles.push_back(job.bundle);
    for (const auto& [bundle, ingredients] : folders) bundles.push_back(bundle);
    for (const Group& group : groups) {
        JsonValue entry(JsonValue::Kind::Object), paths(JsonValue::Kind::List);
        for (const std::string& bundle : bundles) {
            if (&GroupOf(bundle) != &group) continue;
            JsonValue path(JsonValue::Kind::Object);
            path.Set("Path", bundle.substr(0, bundle.size() - 3));
            path.Set("InInitialPacket", group.initial);
            paths.Add(std::move(path));
        }
        entry.Set("GroupName", group.name);
        entry.Set("Version", version);
        entry.Set("GroupIndex", groupList.Count());
        entry.Set("Paths", std::move(paths));
        entry.Set("UpdateWholeAB", group.whole);
        groupList.Add(std::move(entry));
    }
    settings.Set("Groups", std::move(groupList));
    Add("settings/AssetConfigController", AssetKind::Text, SettingsFile, Platform::WriteJson(settings));
}

void Builder::ReadGroups() {
    const Sheet* sheet = source.FindSheet(GroupsFile);
    if (!sheet || sheet->columns != std::vector<std::string>{"folder", "group", "initial", "whole"} || sheet->rows.empty())
        throw std::runtime_error(std::string(GroupsFile) + " needs the columns folder, group, initial, whole");
    for (const Sheet::Row& row : sheet->rows) groups.push_back({row.cells[0], row.cells[1], row.cells[2] == "1", row.cells[3] == "1"});
}

const Builder::Group& Builder::GroupOf(const std::string& bundle) const {
    for (const Group& group : groups)
        if (bundle.starts_with(group.folder)) return group;
    return groups.back();
}

void Builder::Add(const std::string& path, AssetKind kind, const std::string& file, std::string content) {
    std::vector<Ingredient>& folder = folders[BundleOf(path)];
    std::string name = Platform::ToLower(PlainNameOf(path));
    for (const Ingredient& other : folder)
        if (other.name == name && other.kind == kind)
            return source.problems.Add(file, 1, "the program cannot tell this from " + other.file);
    folder.push_back({std::move(name), file, std::move(content), kind});
}

void Builder::PlanFolders() {
    for (const auto& [bundle, ingredients] : folders) {
        std::string recipe;
        for (const Ingredient& ingredient : ingredients) recipe += ingredient.name + '\n' + ingredient.content;
        AddJob(bundle, recipe, [bundle = bundle, &ingredients = ingredients] {
            BundleWriter writer(bundle);
            for (const Ingredient& ingredient : ingredients) writer.Add(ingredient.kind, ingredient.name, ingredient.content);
            return writer;
        });
    }
}

void Builder::AddJob(std::string bundle, const std::string& recipe, std::function<BundleWriter()> build) {
    jobs.push_back({std::move(bundle), Hash(toolStamp + recipe), std::move(build)});
}

void Builder::BuildChanged() {
    // What the bundles there were made from.
    std::map<std::string, Job> old;
    std::istringstream record(ReadFile(target + "/" + RecordFile));
    for (Job job; record >> job.bundle >> job.size >> job.md5 >> std::hex >> job.recipe >> std::dec;) old[job.bundle] = job;

    std::vector<Job*> changed;
    for (Job& job : jobs) {
        auto known = old.find(job.bundle);
        std::error_code missing;
        if (known != old.end() && known->second.recipe == job.recipe &&
            fs::file_size(fs::path(target) / job.bundle, missing) == known->second.size && !missing) {
            job.size = known->second.size;
            job.md5 = known->second.md5;
        } else {
            changed.push_back(&job);
        }
        if (known != old.end()) old.erase(known);
    }
    if (changed.empty() && old.empty()) return;

    std::atomic<size_t> next = 0;
    std::vector<std::thread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back([&] {
            for (size_t job; (job = next++) < changed.size();) {
                std::string bytes = changed[job]->build().Bytes(key);
                changed[job]->size = bytes.size();
                changed[job]->md5 = Digest(bytes);
                if (!source.problems.Any()) WriteFile(fs::path(target) / changed[job]->bundle, bytes);
            }
        });
    for (std::thread& worker : workers) worker.join();
    if (source.problems.Any()) return;

    for (const auto& [bundle, job] : old) fs::remove(fs::path(target) / bundle);
    WriteVersion();
    std::ostringstream out;
    for (const Job& job : jobs) out << job.bundle << '\t' << job.size << '\t' << job.md5 << '\t' << std::hex << job.recipe << std::dec << '\n';
    WriteFile(fs::path(target) / RecordFile, out.str());
    std::printf("%zu of %zu asset bundles built\n", changed.size(), jobs.size());
}

void Builder::WriteVersion() {
    JsonValue groupTable(JsonValue::Kind::Object), root(JsonValue::Kind::Object);
    std::string digests;
    for (const Group& group : groups) {
        JsonValue bundles(JsonValue::Kind::Object), entry(JsonValue::Kind::Object);
        for (const Job& job : jobs) {
            if (&GroupOf(job.bundle) != &group) continue;
            digests += job.md5;
            JsonValue bundle(JsonValue::Kind::Object);
            bundle.Set("AssetBundleName", job.bundle);
            bundle.Set("DependenciesBundleNames", JsonValue(JsonValue::Kind::List));
            bundle.Set("HashString", job.md5);
            bundle.Set("Md5", job.md5);
            bundle.Set("Crc", std::stoul(job.md5.substr(0, 8), nullptr, 16));
            bundle.Set("State", 0);
            bundle.Set("FromOutside", false);
            for (const char* key : {"AssetBundleNameOutside", "AssetBundleGroupOutside", "AssetBundlePathOutside"}) bundle.Set(key, {});
            bundles.Set(job.bundle, std::move(bundle));
        }
        entry.Set("AssetBundles", std::move(bundles));
        entry.Set("Version", version);
        entry.Set("UpdateWholeGroup", group.whole);
        groupTable.Set(group.name, std::move(entry));
    }
    root.Set("Version", version);
    root.Set("ResGroups", std::move(groupTable));
    root.Set("UniqueID", Digest(digests));
    root.Set("EngineVersion", EngineVersion);
    root.Set("ResPublicLibraryCommits", JsonValue(JsonValue::Kind::List));

    std::string text = Platform::WriteJson(root) + '\n';
    // The folder is laid out for the resource server too, which looks for the bundles below their version.
    fs::path served = fs::path(target) / "android";
    fs::remove_all(served);
    WriteFile(served / ("Version." + versionCode + ".txt"), text);
    fs::create_directory_symlink("..", served / version);
    BundleWriter writer("versionfile.ab");
    writer.Add(AssetKind::Text, "version", std::move(text));
    WriteFile(fs::path(target) / "versionfile.ab", writer.Bytes(key));
}
