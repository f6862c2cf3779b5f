#include "Builder.h"

#include <openssl/evp.h>

#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>
#include <thread>

#include "platform/assets/BundleWriter.h"
#include "platform/core/Letters.h"

namespace fs = std::filesystem;
using Platform::AssetKind;

namespace {

constexpr const char* CommonAtlas = "CoomonAtlas";  // the one that sprites without an atlas name come from
constexpr const char* RecordFile = "bundles.tsv";

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

void WriteFile(const fs::path& path, const std::string& bytes) {
    fs::create_directories(path.parent_path());
    fs::path beside = path.string() + ".new";
    std::ofstream file(beside, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    if (!file) throw std::runtime_error("cannot write " + beside.string());
    fs::rename(beside, path);
}

std::string Hex(const unsigned char* bytes, size_t size) {
    std::string text;
    for (size_t i = 0; i < size; ++i) {
        text += "0123456789abcdef"[bytes[i] >> 4];
        text += "0123456789abcdef"[bytes[i] & 15];
    }
    return text;
}

std::string Md5(const std::string& bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
    return Hex(digest, size);
}

uint64_t Hash(const std::string& bytes) { return std::stoull(Md5(bytes).substr(0, 16), nullptr, 16); }

}

Builder::Builder(std::string source, std::string target, std::string key)
    : source(std::move(source)), target(std::move(target)), key(std::move(key)) {}

bool Builder::Run() {
    ReadFiles();
    PlanAtlases();
    PlanFolders();
    if (!problems.Any()) BuildChanged();
    for (const std::string& line : problems.Lines()) std::fprintf(stderr, "%s/%s\n", source.c_str(), line.c_str());
    return !problems.Any();
}

void Builder::ReadFiles() {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(source))
        if (entry.is_regular_file() && entry.path().filename().string()[0] != '.')
            files[fs::relative(entry.path(), source).generic_string()] = ReadFile(entry.path());
    toolStamp = Md5(ReadFile("/proc/self/exe")) + ReadFile(EmojiFont::File()).substr(0, 4096) + key;
}

const Sheet* Builder::FindSheet(const std::string& file) {
    auto known = sheets.find(file);
    if (known != sheets.end()) return &known->second;
    auto found = files.find(file);
    if (found == files.end()) return nullptr;
    return &sheets.emplace(file, Sheet::Read(file, found->second, problems)).first->second;
}

void Builder::PlanAtlases() {
    auto addSprite = [&](const std::string& atlas, AtlasPlan::Entry entry) {
        AtlasPlan& plan = atlases[atlas];
        plan.name = atlas;
        plan.Add(std::move(entry), problems);
    };
    auto addIcon = [&](const std::string& atlas, const std::string& name, const std::string& text, const std::string& file,
                       int line) {
        AtlasPlan::Entry entry{name, file, line, nullptr, {}, text};
        std::string problem;
        if (!Icon::Parse(text, entry.icon, problem)) problems.Add(file, line, problem);
        else addSprite(atlas, std::move(entry));
    };

    // art/parts/panel.svg is a sprite of the common atlas, art/parts/RaceAtlas/flag.svg one of that atlas.
    for (const auto& [file, text] : files) {
        if (!file.starts_with("art/parts/") || !file.ends_with(".svg")) continue;
        fs::path path(file);
        std::string name = path.stem().string(), folder = path.parent_path().filename().string();
        auto [place, isNew] = parts.emplace(name, Part::Read(name, file, text, problems));
        if (!isNew) problems.Add(file, 1, "a part '" + name + "' is also in " + place->second.file);
        else addSprite(folder == "parts" ? CommonAtlas : folder, {name, file, 1, &place->second, {}, "part " + name});
    }

    for (const auto& [file, text] : files) {
        if (!file.starts_with("art/icons/") || !file.ends_with(".tsv")) continue;
        const Sheet& sheet = *FindSheet(file);
        int atlas = sheet.Column("atlas"), sprite = sheet.Column("sprite"), icon = sheet.Column("icon");
        if (atlas < 0 || sprite < 0 || icon < 0) {
            problems.Add(file, 1, "an icon sheet has the columns atlas, sprite, icon");
            continue;
        }
        for (const Sheet::Row& row : sheet.rows) {
            if (row.cells[sprite] != "*") {
                addIcon(row.cells[atlas], row.cells[sprite], row.cells[icon], file, row.line);
                continue;
            }
            // A whole table: its file, the column with the sprites' names and the one with the icons.
            std::istringstream words(row.cells[icon]);
            std::string table, nameColumn, iconColumn;
            words >> table >> nameColumn >> iconColumn;
            const Sheet* other = FindSheet(table);
            int name = other ? other->Column(nameColumn) : -1, emoji = other ? other->Column(iconColumn) : -1;
            if (name < 0 || emoji < 0) {
                problems.Add(file, row.line, "there is no table '" + table + "' with the columns '" + nameColumn + "' and '" +
                                                 iconColumn + "'");
                continue;
            }
            for (const Sheet::Row& item : other->rows)
                if (!item.cells[name].empty()) addIcon(row.cells[atlas], item.cells[name], item.cells[emoji], table, item.line);
        }
    }

    for (const auto& [name, plan] : atlases) {
        for (int pixels : {1, 2}) {
            if (pixels == 2 && !plan.HasTwoSizes()) continue;
            std::string bundle = "spriteatlas/" + Platform::ToLower(name) + (pixels == 1 ? "/sd.ab" : "/hd.ab");
            AddJob(bundle, plan.Recipe(), [this, &plan = plan, bundle, pixels] {
                return plan.Build(bundle, pixels, [this](const std::string& part) -> const Part* {
                    auto found = parts.find(part);
                    return found == parts.end() ? nullptr : &found->second;
                }, problems);
            });
        }
    }
}

// Files that are packed as they are: each folder becomes one bundle.
void Builder::PlanFolders() {
    struct Rule {
        const char *folder, *suffix, *bundles;
        AssetKind kind;
    };
    static const Rule rules[] = {
        {"views/", ".xml", "prefabs/", AssetKind::View},
        {"animations/", ".xml", "animations/", AssetKind::Controller},
    };
    std::map<std::string, std::map<std::string, AssetKind>> folders;
    for (const auto& [file, text] : files)
        for (const Rule& rule : rules)
            if (file.starts_with(rule.folder) && file.ends_with(rule.suffix)) {
                std::string folder = rule.bundles + fs::path(file).parent_path().generic_string().substr(strlen(rule.folder) - 1);
                while (folder.ends_with('/')) folder.pop_back();
                folders[Platform::ToLower(folder) + ".ab"][file] = rule.kind;
            }
    for (auto& [bundle, contents] : folders) {
        std::string recipe;
        for (const auto& [file, kind] : contents) recipe += file + '\n' + files[file];
        AddJob(bundle, recipe, [this, bundle = bundle, contents = contents] {
            Platform::BundleWriter writer(bundle);
            for (const auto& [file, kind] : contents) writer.Add(kind, fs::path(file).stem().string(), files.at(file));
            return writer.Bytes(key);
        });
    }
}

void Builder::AddJob(std::string bundle, const std::string& recipe, std::function<std::string()> build) {
    jobs.push_back({std::move(bundle), Hash(toolStamp + recipe), std::move(build)});
}

void Builder::BuildChanged() {
    // What the bundles there were made from.
    std::map<std::string, Job> old;
    std::istringstream record(ReadFile(fs::path(target) / RecordFile));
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
                std::string bytes = changed[job]->build();
                changed[job]->size = bytes.size();
                changed[job]->md5 = Md5(bytes);
                if (!problems.Any()) WriteFile(fs::path(target) / changed[job]->bundle, bytes);
            }
        });
    for (std::thread& worker : workers) worker.join();
    if (problems.Any()) return;

    for (const auto& [bundle, job] : old) fs::remove(fs::path(target) / bundle);
    std::ostringstream out;
    for (const Job& job : jobs) out << job.bundle << '\t' << job.size << '\t' << job.md5 << '\t' << std::hex << job.recipe << std::dec << '\n';
    WriteFile(fs::path(target) / RecordFile, out.str());
    std::printf("%zu of %zu asset bundles built\n", changed.size(), jobs.size());
}
