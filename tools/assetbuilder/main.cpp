/*
 * Runs either a build of the bundles or, with --sheet, the drawing of one contact sheet. The exit
 * code is 0 on success, 1 when the work failed or threw, and 2 when the words make no sense;
 * problems go to stderr.
 */
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string_view>

#include "assetbuilder/Builder.h"
#include "assetbuilder/ContactSheet.h"

int main(int count, char** words) {
    const bool isRelease = count > 1 && std::string_view(words[1]) == "--release";
    // Drops the option so that words[1] is again the first word after it, whichever mode follows.
    if (isRelease) --count, ++words;
    bool sheet = count == 5 && std::string_view(words[1]) == "--sheet";
    // The count is tested first, since words[1] may be absent. An unknown option, or --sheet
    // without exactly three names, ends here too.
    if (!sheet && (count < 3 || words[1][0] == '-')) {
        std::fprintf(
            stderr,
            "assetbuilder [--release] SOURCE TARGET [SETTINGS]\n"
            "    Makes the bundles in TARGET from what authors wrote in SOURCE. SETTINGS is a JSON file whose members\n"
            "    go before those of settings/ConfigurationController.json; its BundleKey ciphers the bundles.\n"
            "    --release leaves out what settings/development-only.tsv lists.\n"
            "    The variable QOL_BUNDLE_CACHE may name a folder that keeps finished bundles for later runs.\n"
            "assetbuilder --sheet TARGET ATLAS FILE.png\n"
            "    Draws all sprites of an atlas with their names.\n");
        return 2;
    }
    try {
        if (sheet) return DrawContactSheet(words[2], words[3], words[4]) ? 0 : 1;
        const char* cache = std::getenv("QOL_BUNDLE_CACHE");
        Builder builder(words[1], words[2], count > 3 ? words[3] : "", BundleCache(cache ? cache : ""),
                        isRelease ? Audience::Players : Audience::Developers);
        bool done = builder.Run();
        for (const std::string& problem : builder.Problems())
            std::fprintf(stderr, "%s/%s\n", words[1], problem.c_str());
        return done ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "assetbuilder: %s\n", error.what());
        return 1;
    }
}
