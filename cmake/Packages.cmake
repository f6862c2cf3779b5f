# Everything here is a Debian package; scripts/setup installs them.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Protobuf REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(PNG REQUIRED)
find_package(CURL REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(ZSTD REQUIRED IMPORTED_TARGET libzstd)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(SDL2_TTF REQUIRED IMPORTED_TARGET SDL2_ttf)
pkg_check_modules(JPEG REQUIRED IMPORTED_TARGET libturbojpeg)
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisfile vorbis ogg)
pkg_check_modules(VORBIS_ENCODER REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(PUGIXML REQUIRED IMPORTED_TARGET pugixml)
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)
pkg_check_modules(GLYPHS REQUIRED IMPORTED_TARGET harfbuzz freetype2 fontconfig)

set(PLATFORM_PACKAGES PkgConfig::SDL2 PkgConfig::SDL2_TTF PNG::PNG PkgConfig::JPEG PkgConfig::VORBIS
    PkgConfig::PUGIXML CURL::libcurl OpenSSL::Crypto ZLIB::ZLIB PkgConfig::ZSTD Threads::Threads)

# Programs find their fonts in the folder beside them.
set(lato /usr/share/fonts/truetype/lato/Lato)
set(noto /usr/share/fonts/truetype/noto/Noto)
file(COPY ${lato}-Black.ttf ${lato}-Heavy.ttf
    ${noto}Sans-Bold.ttf ${noto}SansArabic-Bold.ttf ${noto}SansDevanagari-Bold.ttf ${noto}SansHebrew-Bold.ttf
    ${noto}SansSymbols-Bold.ttf ${noto}SansSymbols2-Regular.ttf ${noto}SansThai-Bold.ttf ${noto}ColorEmoji.ttf
    /usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc DESTINATION ${CMAKE_BINARY_DIR}/fonts)
