# A storey is a folder of src/ that becomes one static library. New files are found by themselves.

# Everyday flags, measured for quick builds that are still quick enough to play.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fno-fast-math)

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

set(STOREYS "" CACHE INTERNAL "storeys that have sources")

# storey(NAME DEPS lib...): src/NAME/**.cpp as library NAME. A storey without sources yet only hands on its
# dependencies, so that the ones above can be written first.
function(storey name)
    cmake_parse_arguments(ARG "" "" "DEPS" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
    if(sources)
        add_library(${name} STATIC ${sources})
        target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
        target_link_libraries(${name} PUBLIC ${ARG_DEPS})
    else()
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${CMAKE_SOURCE_DIR}/src)
        target_link_libraries(${name} INTERFACE ${ARG_DEPS})
    endif()
    add_library(storey::${name} ALIAS ${name})  # "debug" alone means something else to CMake
endfunction()
