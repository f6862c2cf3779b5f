#include "assetbuilder/Builder.h"

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <set>
#include <sstream>
#include <system_error>
#include <thread>

#include "assetbuilder/CheckViews.h"
#include "assetbuilder/Rooms.h"
#include "platform/core/Letters.h"
#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/core/ConfigurationController.h"

namespace fs = std::filesystem;
using Platform::AssetKind;
using Platform::BundleWriter;
using Platform::JsonValue;

namespace {

constexpr const char* RecordFile = "bundles.tsv";
constexpr const char* SettingsFile = "settings/ConfigurationController.json";

void WriteFile(const fs::path& path, const std::string& bytes) {
    fs::create_directories(path.parent_path());
    fs::path beside = path.string() + ".new";
    std::ofstream file(beside, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    if (!file) throw std::system_error(errno, std::generic_category(), "cannot write " + beside.string());
    fs::rename(beside, path);
}

std::string Digest(const std::string& bytes) {
    return Platform::Hex(Platform::Md5(bytes));
}
uint64_t Hash(const std::string& bytes) {
    return std::stoull(Digest(bytes).substr(0, 16), nullptr, 16);
}

// Returns red, green, blue and alpha of each pixel.
std::string BytesOf(const Surface& surface) {
    std::string bytes;
    for (int y = 0; y < surface.Height(); ++y)
        for (int x = 0; x < surface.Width(); ++x)
            for (int shift : {16, 8, 0, 24}) bytes += static_cast<char>(surface.Row(y)[x] >> shift);
    return bytes;
}

std::string BundleOf(const std::string& path) {
    return Platform::ToLower(FolderOf(path)) + ".ab";
}

// The program would take a misspelt name for one left out, and a key of another length for none. Players would look for
// a server that is left out on their own device.
void CheckReleaseSettings(const std::string& file, const JsonValue& settings, Source& source, Audience audience) {
    static const std::set<std::string> ofTheBuild{"AppVersionCode", "BundleKey", "Ciphered"};
    static const std::map<std::string, size_t> lengths{
        {"RijndaelKey", 32}, {"RijndaelIV", 16}, {"TextKey", 16}, {"PatchPublicKey", 44}};
    JsonValue usual;
    if (!Platform::ReadJson(source.files[SettingsFile], usual, {.source = SettingsFile})) return;
    for (const auto& [name, value] : settings) {
        if (!usual.Has(name) && !ofTheBuild.contains(name) &&
            !Platform::FieldsOf<Sdk::ConfigurationController>().Find(name))
            throw std::runtime_error(file + ": the program knows no setting '" + name + "'");
        const auto length = lengths.find(name);
        const size_t size = value.As<std::string>().size();
        const bool meansNoPatches = name == "PatchPublicKey" && size == 0;
        if (length != lengths.end() && size != length->second && !meansNoPatches)
            throw std::runtime_error(file + ": " + name + " needs " + std::to_string(length->second) + " characters");
    }
    if (audience == Audience::Developers) return;
    const std::string servers = settings["version"].As<int>() == 0 ? "_Release" : "_Beta";
    for (const std::string& name : {std::string("version"), "API_Server_URL" + servers, "API_Server_Secret" + servers,
                                    "Res_Server_URL" + servers})
        if (settings[name].As<std::string>().empty()) throw std::runtime_error(file + " does not say " + name);
    // The program puts its paths behind them as they are.
    if (settings["API_Server_URL" + servers].As<std::string>().ends_with('/'))
        throw std::runtime_error(file + ": API_Server_URL" + servers + " ends in a slash");
    if (!settings["Res_Server_URL" + servers].As<std::string>().ends_with('/'))
        throw std::runtime_error(file + ": Res_Server_URL" + servers + " ends without a slash");
}

}

Builder::Builder(std::string folder, std::string target, const std::string& settings, BundleCache cache,
                 Audience audience)
    : target(std::move(target)),
      cache(std::move(cache)),
      source(folder, audience),
      art(source),
      sounds(source),
      texts(source),
      release(source) {
    if (!settings.empty() && !Platform::ReadJson(ReadFile(settings), releaseSettings, {.source = settings}))
        throw std::runtime_error(settings + " is missing or no proper JSON");
    if (!settings.empty()) CheckReleaseSettings(settings, releaseSettings, source, audience);
    key = releaseSettings["BundleKey"].As<std::string>();
    toolStamp = ReadFile(STAMP_FILE) + std::to_string(fs::file_size(EmojiFont::File())) + key;
    soundToolStamp = ReadFile(STAMP_FILE ".sound") + key;
}

bool Builder::Run() {
    PlanWorlds();
    for (const GeneratedFile& file : Rooms(source, art).files) Add(file.path, file.kind, "rooms", file.content);
    CheckViews(source, art, texts);
    PlanAtlases();
    for (const auto& [bundle, folder] : sounds.Folders())
        jobs.push_back({bundle, Hash(soundToolStamp + bundle + folder.text),
                        [bundle = bundle, &folder = folder] { return folder.Build(bundle); }});
    PlanPictures();
    PlanFiles();
    PlanTables();
    PlanSettings();
    PlanFolders();
    if (!source.problems.Any()) BuildChanged();
    return !source.problems.Any();
}

void Builder::PlanWorlds() {
    for (int id = 1; source.files.contains(World::FolderFor(id) + "/marks.tsv"); ++id) {
        const World& world = worlds.emplace_back(source, art, id);
        for (const GeneratedFile& file : world.files) Add(file.path, file.kind, World::FolderFor(id), file.content);
        for (const World::Look& look : world.looks) {
            std::string bundle = Platform::ToLower(look.folder) + ".ab";
            AddJob(bundle, look.view + look.steps.Recipe(), [this, bundle, &look] {
                BundleWriter writer(bundle);
                writer.Add(AssetKind::View, look.name, look.view);
                writer.Add(AssetKind::Text, look.name + ".atlas", look.atlas);
                if (look.steps.entries.empty()) return writer;
                look.steps.WriteTo(writer, "sd", 1, source.problems);
                look.steps.WriteTo(writer, "hd", 2, source.problems);
                return writer;
            });
        }
    }
}

// Atlases of one folder share a bundle for each size.
void Builder::PlanAtlases() {
    for (int pixels : {1, 2}) {
        std::map<std::string, std::vector<const AtlasPlan*>> bundles;
        for (const auto& [name, plan] : art.Atlases())
            if (pixels == 1 || plan.HasTwoSizes()) bundles[BundleOf(plan.Path(pixels))].push_back(&plan);
        for (const auto& [bundle, plans] : bundles) {
            std::string recipe;
            for (const AtlasPlan* plan : plans) recipe += plan->name + '\n' + plan->Recipe();
            AddJob(bundle, recipe, [this, plans = plans, bundle = bundle, pixels] {
                BundleWriter writer(bundle);
                for (const AtlasPlan* plan : plans) plan->WriteTo(writer, plan->name, pixels, source.problems);
                return writer;
            });
        }
    }
}

// Parts that the program loads by a path, as textures of their own.
void Builder::PlanPictures() {
    const Sheet* sheet = source.FindSheet("art/pictures.tsv");
    if (!sheet) return;
    const int path = sheet->Column("path"), partName = sheet->Column("part");
    if (path < 0 || partName < 0) return source.problems.Add(sheet->file, 1, "this table has the columns path, part");
    std::map<std::string, std::map<std::string, const Part*>> bundles;
    for (const Sheet::Row& row : sheet->rows) {
        if (const Part* part = art.FindPart(row.cells[partName]))
            bundles[BundleOf(row.cells[path])][Platform::ToLower(PlainNameOf(row.cells[path]))] = part;
        else
            source.problems.Add(sheet->file, row.line, "there is no part '" + row.cells[partName] + "'");
    }
    for (const auto& [bundle, parts] : bundles) {
        std::string recipe;
        for (const auto& [name, part] : parts) recipe += name + '\n' + part->svg;
        AddJob(bundle, recipe, [bundle = bundle, parts = parts] {
            BundleWriter writer(bundle);
            for (const auto& [name, part] : parts) {
                Surface surface = part->Draw(/*pixelsPerUnit=*/1, Part::NoColor);
                writer.AddTexture(name, surface.Width(), surface.Height(), BytesOf(surface));
            }
            return writer;
        });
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
        {"videos/", ".mjpeg", "video/", AssetKind::Text},
        {"effects/", ".xml", "effects/", AssetKind::Effect},
        {"animations/", ".xml", "animations/", AssetKind::Controller},
        {"worlds/animations/", ".xml", "decoration/animations/", AssetKind::Controller},
        {"rooms/animations/", ".xml", "roomres/common/animations/common/", AssetKind::Controller},
        {"rooms/effects/", ".xml", "roomres/common/effect/", AssetKind::View},
    };
    for (const Rule& rule : rules)
        ForFiles(source, rule.folder, rule.suffix, [&](const std::string& file, const std::string& content) {
            std::string inside = file.substr(std::string_view(rule.folder).size());
            // Views in no folder are what all others build on: read as texts, before them.
            bool isShared = file.starts_with("views/") && inside.find('/') == inside.npos;
            Add(rule.path + inside.substr(0, inside.size() - std::string_view(rule.suffix).size()),
                isShared ? AssetKind::Text : rule.kind, file, content);
        });
    // The page of the in-house ad player loses its suffix; its script and style sheet differ by theirs.
    ForFiles(source, "ua/", "", [&](const std::string& file, const std::string& content) {
        Add(file.ends_with(".html") ? file : file + ".bytes", AssetKind::Text, file, content);
    });
    // Patches keep their suffix as a part of their name, and Add drops the last one. Players keep the list that they
    // have until another takes its place, so there is one also without patches.
    bool hasPatchList = false;
    ForFiles(source, "patches/", "", [&](const std::string& file, const std::string& content) {
        Add(file + ".bytes", AssetKind::Text, file, content);
        hasPatchList |= file == "patches/patchlist";
    });
    if (!hasPatchList) Add("patches/patchlist.bytes", AssetKind::Text, "patches/patchlist", "");
}

void Builder::PlanTables() {
    // Sheets of one folder become members of one object.
    std::map<std::string, std::string> groups;
    ForFiles(source, "configs/", ".tsv", [&](const std::string& file, const std::string& content) {
        if (FolderOf(file).ends_with(".rows")) {
            std::string table = FolderOf(file).substr(0, FolderOf(file).size() - 5) + ".tsv";
            if (!source.FindSheet(table)) source.problems.Add(file, 1, "there is no table " + table + " to add to");
            return;
        }
        // "same as story3": some tables are asked for under several names.
        std::string other =
            content.starts_with("same as ") ? content.substr(8, content.find_last_not_of(" \r\n") - 7) : "";
        const Sheet* sheet = source.FindSheet(other.empty() ? file : FolderOf(file) + "/" + other + ".tsv");
        if (!sheet) return source.problems.Add(file, 1, "there is no table '" + other + "' beside this one");
        std::string json = TableAsJson(*sheet, source, art, sounds, texts), folder = FolderOf(file),
                    name = PlainNameOf(file);
        if (!folder.ends_with(".sheets")) return Add(folder + "/" + name, AssetKind::Text, file, std::move(json));
        std::string& group = groups[folder.substr(0, folder.size() - 7)];
        group += (group.empty() ? "{\"" : ",\"") + Platform::ToLower(name) + "\":" + json;
    });
    for (auto& [path, json] : groups) Add(path, AssetKind::Text, path + ".sheets", json + "}");
    // What is nested, such as a recorded path, fits into no sheet.
    ForFiles(source, "configs/", ".json", [&](const std::string& file, const std::string& content) {
        JsonValue value;
        if (!Platform::ReadJson(content, value, {.source = file})) source.problems.Add(file, 1, "is no proper JSON");
        Add(file.substr(0, file.size() - std::string_view(".json").size()), AssetKind::Text, file, content);
    });
    texts.ForEachFile(
        [&](const std::string& path, std::string json) { Add(path, AssetKind::Text, "texts", std::move(json)); });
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

    std::string textKey;
    std::map<std::string, JsonValue> ciphered;  // by name
    ForFiles(source, "settings/", ".json", [&](const std::string& file, const std::string& content) {
        JsonValue value;
        if (file.ends_with("/AssetConfigController.json")) return;  // part of the release
        if (!Platform::ReadJson(content, value, {.source = file})) source.problems.Add(file, 1, "is no proper JSON");
        if (file.starts_with("settings/ciphered/")) {
            ciphered[fs::path(file).stem()] = std::move(value);
            return;
        }
        if (file == SettingsFile) {
            for (const auto& [name, own] : releaseSettings)
                if (name != "BundleKey" && name != "Ciphered") value.Set(name, own);
            textKey = value["TextKey"].As<std::string>();
        }
        Add(file.substr(0, file.size() - 5), AssetKind::Text, file, Platform::WriteJson(value));
    });
    for (const auto& [name, value] : ciphered) {
        const std::string file = "settings/ciphered/" + name + ".json";
        const JsonValue& own = releaseSettings["Ciphered"][name];
        if (auto bytes = Platform::EncryptAesEcb(Platform::WriteJson(own.IsNull() ? value : own), textKey))
            Add("settings/" + name, AssetKind::Text, file, Platform::ToBase64(*bytes));
        else
            source.problems.Add(file, 1, "needs a TextKey of 16 characters");
    }
    std::vector<std::string> bundles;
    for (const Job& job : jobs) bundles.push_back(job.bundle);
    for (const auto& [bundle, ingredients] : folders) bundles.push_back(bundle);
    Add("settings/AssetConfigController", AssetKind::Text, "settings", release.Settings(bundles));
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
            for (const Ingredient& ingredient : ingredients)
                writer.Add(ingredient.kind, ingredient.name, ingredient.content);
            return writer;
        });
    }
}

void Builder::AddJob(std::string bundle, const std::string& recipe, std::function<BundleWriter()> build) {
    jobs.push_back({bundle, Hash(toolStamp + bundle + '\n' + recipe), std::move(build)});
}

std::string Builder::Make(const Job& job) {
    std::string bytes = cache.Find(job.recipe);
    if (!bytes.empty()) return bytes;
    bytes = job.build().Bytes(key);
    if (!source.problems.Any()) cache.Keep(job.recipe, bytes);
    return bytes;
}

// Running games still download from the folders of earlier publications. A version leads to the newest bundles until
// the next one begins. Then it gets files of its own, which WriteFile leaves alone.
void Builder::KeepEarlierVersions(const std::map<std::string, Job>& built) {
    const fs::path served = fs::path(target) / "android", current = served / release.Version();
    std::error_code missing;  // on the first build, or by hand
    std::vector<fs::path> versions;
    for (const fs::directory_entry& entry : fs::directory_iterator(served, missing))
        if (entry.is_symlink() && entry.path() != current) versions.push_back(entry.path());
    for (const fs::path& version : versions) {
        fs::remove(version);
        for (const auto& [bundle, job] : built) {
            fs::create_directories((version / bundle).parent_path());
            fs::create_hard_link(fs::path(target) / bundle, version / bundle, missing);
        }
    }
}

void Builder::BuildChanged() {
    // What the bundles there were made from.
    std::map<std::string, Job> old;
    std::istringstream record(ReadFile(target + "/" + RecordFile));
    for (Job job; record >> job.bundle >> job.size >> job.md5 >> std::hex >> job.recipe >> std::dec;)
        old[job.bundle] = job;
    KeepEarlierVersions(old);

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
    if (changed.empty() && old.empty() && fs::exists(fs::path(target) / "android")) return;

    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.push_back(std::async(std::launch::async, [&] {
            for (size_t job; (job = next++) < changed.size();) {
                std::string bytes = Make(*changed[job]);
                changed[job]->size = bytes.size();
                changed[job]->md5 = Digest(bytes);
                if (!source.problems.Any()) WriteFile(fs::path(target) / changed[job]->bundle, bytes);
            }
        }));
    for (std::future<void>& worker : workers) worker.get();  // throws what the worker has thrown
    if (source.problems.Any()) return;

    for (const auto& [bundle, job] : old) fs::remove(fs::path(target) / bundle);
    Publish();
    cache.Prune();
    std::ostringstream out;
    for (const Job& job : jobs)
        out << job.bundle << '\t' << job.size << '\t' << job.md5 << '\t' << std::hex << job.recipe << std::dec << '\n';
    WriteFile(fs::path(target) / RecordFile, out.str());
    std::printf("%zu of %zu asset bundles built\n", changed.size(), jobs.size());
}

// The folder is laid out for the resource server, which looks for the bundles below their version.
void Builder::Publish() {
    std::map<std::string, std::string> digests;
    for (const Job& job : jobs) digests[job.bundle] = job.md5;
    std::string list = release.List(digests);

    fs::path served = fs::path(target) / "android";
    fs::remove_all(served / release.Version());
    WriteFile(served / ("Version." + release.Code() + ".txt"), list);
    fs::create_directory_symlink("..", served / release.Version());
    BundleWriter writer("versionfile.ab");
    writer.Add(AssetKind::Text, "version", std::move(list));
    WriteFile(fs::path(target) / "versionfile.ab", writer.Bytes(key));
}
