# How sources are compiled. The presets for development precompile the standard headers and join the sources of a folder
# into one unit. The release does neither, so that a missing include shows there.

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fno-fast-math -pthread)
# Each version of g++ sees other faults in sound code. Only for the one of Debian 12 is a warning an error.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL GNU OR CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
    set(CMAKE_COMPILE_WARNING_AS_ERROR OFF)
endif()
# At -O2 and with sanitizers, g++ 12 sees faults in sound uses of std::variant and std::string, and so do later ones in
# the everyday build.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND NOT CMAKE_COMPILE_WARNING_AS_ERROR)
    add_compile_options(-Wno-maybe-uninitialized -Wno-restrict)
endif()
if(CMAKE_UNITY_BUILD AND CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    add_compile_options(-Wno-subobject-linkage)  # It takes the sources of a unit for headers.
endif()

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
    # ccache needs the sloppiness for precompiled headers, and the rest to know the same sources in another checkout.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_BASEDIR=${CMAKE_SOURCE_DIR}
        CCACHE_NOHASHDIR=1 ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

set(STANDARD_HEADERS <algorithm> <array> <atomic> <bit> <charconv> <chrono> <cmath> <concepts> <coroutine> <cstddef>
    <cstdint> <cstdio> <cstdlib> <cstring> <deque> <exception> <functional> <initializer_list> <iterator> <limits> <map>
    <memory> <mutex> <numbers> <numeric> <optional> <ranges> <set> <span> <stdexcept> <string> <string_view> <tuple>
    <type_traits> <unordered_map> <unordered_set> <utility> <variant> <vector>)
add_library(standard_headers OBJECT cmake/StandardHeaders.cpp)
target_precompile_headers(standard_headers PRIVATE ${STANDARD_HEADERS})
