#include "platform/data/Gzip.h"

#include <zlib.h>

#include <algorithm>

namespace Platform {

namespace {

constexpr int gzipWindow = 15 + 16;  // the largest window, with gzip's header

z_stream StreamOver(std::string_view bytes) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    return stream;
}

void SetOutput(z_stream& stream, std::string& out) {
    stream.next_out = reinterpret_cast<Bytef*>(out.data() + stream.total_out);
    stream.avail_out = static_cast<uInt>(out.size() - stream.total_out);
}

}

std::string Gzip(std::string_view bytes) {
    z_stream stream = StreamOver(bytes);
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY);
    std::string out(deflateBound(&stream, bytes.size()), '\0');
    SetOutput(stream, out);
    deflate(&stream, Z_FINISH);
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

std::optional<std::string> Gunzip(std::string_view bytes, size_t limit) {
    z_stream stream = StreamOver(bytes);
    inflateInit2(&stream, gzipWindow);
    std::string out;
    int state = Z_OK;
    while (state == Z_OK && out.size() < limit) {
        out.resize(std::min(limit, std::max<size_t>(out.size() * 2, bytes.size() * 4 + 64)));
        SetOutput(stream, out);
        state = inflate(&stream, Z_NO_FLUSH);
        if (state == Z_OK && stream.avail_out) state = Z_BUF_ERROR;  // it wants more than there is
    }
    out.resize(stream.total_out);
    inflateEnd(&stream);
    if (state != Z_STREAM_END || stream.avail_in) return std::nullopt;
    return out;
}

}
