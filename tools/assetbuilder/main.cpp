#include <cstdio>
#include <exception>

#include "Builder.h"

int main(int count, char** words) {
    if (count < 3) {
        std::fprintf(stderr, "assetbuilder SOURCE TARGET [KEY]\n"
                             "Makes the bundles in TARGET from what authors wrote in SOURCE; KEY ciphers them.\n");
        return 2;
    }
    try {
        return Builder(words[1], words[2], count > 3 ? words[3] : "").Run() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "assetbuilder: %s\n", error.what());
        return 1;
    }
}
