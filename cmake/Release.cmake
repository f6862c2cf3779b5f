# `scripts/build --preset release package` makes the archive that players unpack: the program, its assets and fonts, and
# the libraries that a desktop may lack. `.ci/try-release` plays it.

install(CODE [[
    if(NOT CMAKE_INSTALL_PREFIX MATCHES /_CPack_Packages/)  # what follows changes every library that it finds there
        message(FATAL_ERROR "There is nothing to install but the archive: scripts/build --preset release package")
    endif()
]])
install(TARGETS orchard RUNTIME_DEPENDENCY_SET libraries DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/fonts DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/assets DESTINATION . PATTERN android EXCLUDE PATTERN bundles.tsv EXCLUDE)

# Every desktop has these, and its drivers for screen and sound and its title bars need them as they are there.
install(RUNTIME_DEPENDENCY_SET libraries DESTINATION lib PRE_EXCLUDE_REGEXES "^ld-linux"
    "^lib(c|m|pthread|resolv|gcc_s|stdc\\+\\+|z|expat|drm|gbm|X11|X11-xcb|xcb|wayland-client|asound)\\.so"
    "^lib(xkbcommon|freetype|harfbuzz|glib-2\\.0)\\.so")
set_target_properties(orchard PROPERTIES INSTALL_RPATH "$ORIGIN/lib")

# The libraries must find each other, and whatever comes from Debian brings its licence.
install(CODE [[
    execute_process(WORKING_DIRECTORY ${CMAKE_INSTALL_PREFIX} COMMAND_ERROR_IS_FATAL ANY COMMAND bash -euo pipefail -c [=[
        find lib -type f -exec patchelf --set-rpath '$ORIGIN' {} +
        cp -rT /usr/share/common-licenses licences
        { echo rapidjson-dev  # has no library: it is compiled into the program
          find lib fonts -type f -printf '*/%f\n' | xargs dpkg-query --search | cut -d: -f1 | sort -u; } |
            while read -r package; do cp "/usr/share/doc/$package/copyright" "licences/$package"; done
    ]=])
]])

set(CPACK_GENERATOR TGZ)
set(CPACK_STRIP_FILES ON)
set(CPACK_PACKAGE_FILE_NAME quiet-orchard-lane-${version_code}-linux-${CMAKE_SYSTEM_PROCESSOR})
include(CPack)
