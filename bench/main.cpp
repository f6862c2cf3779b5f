// Runs the chosen measurements. An error that one of them logs fails the run, because the game did something else than
// what was to be measured.
#include <benchmark/benchmark.h>

#include "platform/core/LoggedErrors.h"

int main(int count, char** words) {
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 2;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
    const std::vector<std::string> errors = Platform::Log::TakeErrors();
    if (!errors.empty())
        std::fprintf(stderr, "%zu errors were logged; the first: %s\n", errors.size(), errors[0].c_str());
    return errors.empty() ? 0 : 1;
}
