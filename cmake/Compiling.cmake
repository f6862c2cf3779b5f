# How sources are compiled. Development builds precompile the standard headers and compile a folder as one translation
# unit. The release does neither, so that a missing include shows there.

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fno-fast-math -pthread)
# At -O2 and with sanitizers, g++ 12 sees faults in sound uses of std::variant and std::string. The everyday build,
# where a warning is an error, keeps both warnings.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13 AND NOT CMAKE_COMPILE_WARNING_AS_ERROR)
    add_compile_options(-Wno-maybe-uninitialized -Wno-restrict)
endif()

if(DEFINED ENV{XDG_CACHE_HOME})
    set(USER_CACHE $ENV{XDG_CACHE_HOME}/quiet-orchard-lane)
else()
    set(USER_CACHE $ENV{HOME}/.cache/quiet-orchard-lane)
endif()

# g++ is about a tenth faster when it collects its garbage only from 512 MB on. The objects stay the same.
set(COLLECT_LATER ggc-min-heapsize=524288)
add_compile_options($<$<CXX_COMPILER_ID:GNU>:--param=${COLLECT_LATER}>)

# Sets OUT to the environment that puts the memory of g++ into huge pages, where the system has them (see HugePages.c).
function(huge_pages out)
    set(switch /sys/kernel/mm/transparent_hugepage/enabled)
    if(EXISTS ${switch})
        file(READ ${switch} modes)
    endif()
    if(NOT modes MATCHES "\\[(always|madvise)\\]" OR NOT CMAKE_CXX_COMPILER_ID STREQUAL GNU OR CMAKE_CROSSCOMPILING
            OR NOT CMAKE_SIZEOF_VOID_P EQUAL 8 OR USER_CACHE MATCHES "[ :]")  # LD_PRELOAD splits at these
        return()
    endif()
    set(source ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/HugePages.c)
    file(MD5 ${source} key)
    set(library ${USER_CACHE}/huge-pages/${key}.so)
    file(LOCK ${USER_CACHE}/huge-pages DIRECTORY GUARD FUNCTION)
    if(NOT EXISTS ${library})
        execute_process(COMMAND ${CMAKE_C_COMPILER} -O2 -shared -fPIC ${source} -o ${library} COMMAND_ERROR_IS_FATAL ANY)
    endif()
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source} ${library})
    set(${out} LD_PRELOAD=${library} GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=16777216 PARENT_SCOPE)
endfunction()

if(NOT CMAKE_CXX_COMPILER_LAUNCHER)
    huge_pages(HUGE_PAGES)
    # All checkouts share the compiler cache, as long as no flag holds the path of a checkout.
    find_program(CCACHE ccache)
    if(CCACHE)
        set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
            CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros "CCACHE_IGNOREOPTIONS=--param=${COLLECT_LATER} -fmacro-prefix-map=*"
            ${HUGE_PAGES} ${CCACHE})
    elseif(HUGE_PAGES)
        set(CMAKE_CXX_COMPILER_LAUNCHER env ${HUGE_PAGES})
    endif()
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
    # Thin archives list their objects instead of copying them.
    set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcST <TARGET> <OBJECTS>")
    set(CMAKE_CXX_ARCHIVE_FINISH "")
endif()

# Precompiles precompiled/standard.h and precompiled/NAME.h, and sets PRECOMPILED_NAME to the flags that use the result.
# It lies in the user's cache folder: with a copy in each checkout, checkouts could not share compiled objects.
# More arguments are flags that its users are compiled with.
function(precompile name)
    set(parts standard ${name})
    list(REMOVE_DUPLICATES parts)
    foreach(part ${parts})
        set(file ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/precompiled/${part}.h)
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
        file(READ ${file} more)
        string(APPEND text "${more}")
    endforeach()
    string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
    separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}} -std=c++20 -fno-fast-math -pthread")
    list(APPEND flags ${ARGN})
    file(REAL_PATH ${CMAKE_CXX_COMPILER} compiler)
    file(TIMESTAMP ${compiler} installed UTC)
    string(MD5 key "${text} ${flags} ${compiler} ${installed} ${GTest_VERSION} ${Protobuf_VERSION}")

    set(folder ${USER_CACHE}/precompiled/${key})
    set(header ${folder}/${name}.h)
    file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
    if(NOT EXISTS ${header}.gch OR NOT EXISTS ${header}.gch.sum)
        file(WRITE ${header} "${text}")
        execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${flags} -x c++-header ${header} -o ${header}.gch COMMAND_ERROR_IS_FATAL ANY)
        file(WRITE ${header}.gch.sum ${key})  # The compiler cache hashes this file instead of the big one.
    endif()
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${header}.gch)
    set(PRECOMPILED_${name} -Winvalid-pch -fpch-preprocess -include ${header} PARENT_SCOPE)
endfunction()

if(QOL_DEVELOPMENT AND CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    precompile(standard)
    precompile(messages)
    precompile(tests -DGTEST_HAS_PTHREAD=1)
    add_compile_options(-Wno-subobject-linkage)  # It takes the sources of a unit for headers.
endif()

# compile(TARGET [BY_FOLDER] [PRECOMPILED standard|messages|tests] SOURCES file...) adds sources to a target.
# BY_FOLDER joins the sources of each folder into one unit. A source with flags of its own is always compiled alone.
function(compile target)
    cmake_parse_arguments(ARG "BY_FOLDER" "PRECOMPILED" "SOURCES" ${ARGN})
    if(NOT ARG_PRECOMPILED)
        set(ARG_PRECOMPILED standard)
    endif()
    set(units "")
    set(folders "")
    foreach(source ${ARG_SOURCES})
        get_source_file_property(options ${source} COMPILE_OPTIONS)
        get_source_file_property(definitions ${source} COMPILE_DEFINITIONS)
        if(options)
            target_sources(${target} PRIVATE ${source})  # g++ 12 crashes on a header precompiled at another -O level.
        elseif(definitions OR NOT ARG_BY_FOLDER OR NOT QOL_DEVELOPMENT)
            list(APPEND units ${source})
        else()
            file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
            cmake_path(GET path PARENT_PATH folder)
            list(APPEND folders ${folder})
            string(APPEND text_${folder} "#include \"${path}\"\n")
        endif()
    endforeach()

    # CMake's own unity files hold absolute paths, which would keep checkouts from sharing the compiler cache.
    list(REMOVE_DUPLICATES folders)
    foreach(folder ${folders})
        set(unit ${CMAKE_BINARY_DIR}/units/${folder}.cpp)
        file(CONFIGURE OUTPUT ${unit} CONTENT "${text_${folder}}")
        set_source_files_properties(${unit} PROPERTIES INCLUDE_DIRECTORIES ${CMAKE_SOURCE_DIR})
        list(APPEND units ${unit})
    endforeach()
    target_sources(${target} PRIVATE ${units})
    set_source_files_properties(${units} PROPERTIES COMPILE_OPTIONS "${PRECOMPILED_${ARG_PRECOMPILED}}")
endfunction()
