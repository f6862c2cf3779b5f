// soundmaker assets/sounds sparkle out.ogg: one sound, to listen to it.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "soundmaker/RecipeReader.h"
#include "soundmaker/Vorbis.h"

// Returns 2 for wrong usage and 1 when no recipe has the name.
int main(int count, char** words) {
    if (count != 4) return std::fprintf(stderr, "soundmaker FOLDER NAME OUT.ogg\n"), 2;
    // Sorted by path, so the first match doesn't depend on the order in which the folder is
    // listed.
    std::map<std::string, std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(words[1])) {
        std::ifstream file(entry.path());
        files[entry.path()] = {std::istreambuf_iterator<char>(file), {}};
    }
    RecipeReader reader([](const std::string& file, int line, const std::string& problem) {
        std::fprintf(stderr, "%s:%d: %s\n", file.c_str(), line, problem.c_str());
    });
    // A full pass of its own, because a recipe may use an instrument from a file that sorts later.
    for (const auto& [file, xml] : files) reader.ReadInstruments(xml, file);
    for (const auto& [file, xml] : files)
        for (const Recipe& recipe : reader.Read(xml, file))
            if (recipe.name == words[2]) {
                // Rendered while the reader still lives, since recipes point at its instruments.
                std::ofstream(words[3], std::ios::binary) << ToVorbis(recipe.Render(), 0.5f);
                return 0;
            }
    return std::fprintf(stderr, "there is no sound %s\n", words[2]), 1;
}
