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

constexpr const char* RecordFile = "bundles.tsv";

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

Builder::Builder(std::string folder, std::string target, std::string key)
    : target(std::move(target)), key(std::move(key)), source(folder), art(source) {
    toolStamp = Md5(ReadFile("/proc/self/exe")) + ReadFile(EmojiFont::File()).substr(0, 4096) + this->key;
}

bool Builder::Run() {
    PlanAtlases();
    PlanFolders();
    if (!source.problems.Any()) BuildChanged();
    for (const std::string& line : source.problems.Lines()) std::fprintf(stderr, "%s/%s\n", source.folder.c_str(), line.c_str());
    return !source.problems.Any();
}

void Builder::PlanAtlases() {
    for (const auto& [name, plan] : art.Atlases())
        for (int pixels : {1, 2}) {
            if (pixels == 2 && !plan.HasTwoSizes()) continue;
            std::string bundle = "spriteatlas/" + Platform::ToLower(name) + (pixels == 1 ? "/sd.ab" : "/hd.ab");
            AddJob(bundle, plan.Recipe(), [this, &plan = plan, bundle, pixels] { return plan.Build(bundle, pixels, source.problems); });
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
        {"settings/", ".json", "settings/", AssetKind::Text},
    };
    std::map<std::string, std::map<std::string, AssetKind>> folders;
    for (const auto& [file, text] : source.files)
        for (const Rule& rule : rules)
            if (file.starts_with(rule.folder) && file.ends_with(rule.suffix)) {
                std::string folder = rule.bundles + fs::path(file).parent_path().generic_string().substr(strlen(rule.folder) - 1);
                while (folder.ends_with('/')) folder.pop_back();
                folders[Platform::ToLower(folder) + ".ab"][file] = rule.kind;
            }
    for (auto& [bundle, contents] : folders) {
        std::string recipe;
        for (const auto& [file, kind] : contents) recipe += file + '\n' + source.files[file];
        AddJob(bundle, recipe, [this, bundle = bundle, contents = contents] {
            Platform::BundleWriter writer(bundle);
            for (const auto& [file, kind] : contents) writer.Add(kind, fs::path(file).stem().string(), source.files.at(file));
            return writer;
        });
    }
}

void Builder::AddJob(std::string bundle, const std::string& recipe, std::function<Platform::BundleWriter()> build) {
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
                std::string bytes = changed[job]->build().Bytes(key);
                changed[job]->size = bytes.size();
                changed[job]->md5 = Md5(bytes);
                if (!source.problems.Any()) WriteFile(fs::path(target) / changed[job]->bundle, bytes);
            }
        });
    for (std::thread& worker : workers) worker.join();
    if (source.problems.Any()) return;

    for (const auto& [bundle, job] : old) fs::remove(fs::path(target) / bundle);
    std::ostringstream out;
    for (const Job& job : jobs) out << job.bundle << '\t' << job.size << '\t' << job.md5 << '\t' << std::hex << job.recipe << std::dec << '\n';
    WriteFile(fs::path(target) / RecordFile, out.str());
    std::printf("%zu of %zu asset bundles built\n", changed.size(), jobs.size());
}
