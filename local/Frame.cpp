// The ciphers of the protocol, taken from libcrypto and zlib: a second opinion on the client's own.
#define OPENSSL_SUPPRESS_DEPRECATED
#include "local/Frame.h"

#include <openssl/rc4.h>
#include <openssl/sha.h>
#include <zlib.h>

#include <stdexcept>

namespace Local {
namespace {

std::string Cipher(std::string_view bytes, std::string_view secret) {
    RC4_KEY key;
    RC4_set_key(&key, static_cast<int>(secret.size()), reinterpret_cast<const unsigned char*>(secret.data()));
    std::string result(bytes.size(), '\0');
    RC4(&key, bytes.size(), reinterpret_cast<const unsigned char*>(bytes.data()), reinterpret_cast<unsigned char*>(result.data()));
    return result;
}

constexpr int gzipWindow = 15 + 16;

template <class Step, class End>
std::string Pump(z_stream& stream, std::string_view bytes, Step step, End end) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string result;
    char piece[16384];
    int state;
    do {
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof(piece);
        state = step(&stream, Z_FINISH);
        result.append(piece, sizeof(piece) - stream.avail_out);
    } while (state == Z_OK || (state == Z_BUF_ERROR && stream.avail_out == 0));
    end(&stream);
    if (state != Z_STREAM_END) throw std::runtime_error("the packed body is damaged");
    return result;
}

}

std::string SealFrame(std::string bytes, std::string_view secret, bool gzip) {
    if (gzip) {
        z_stream stream{};
        deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY);
        bytes = Pump(stream, bytes, deflate, deflateEnd);
    }
    return Cipher(bytes, secret);
}

std::string OpenFrame(std::string bytes, std::string_view secret, bool gzip) {
    bytes = Cipher(bytes, secret);
    if (!gzip) return bytes;
    z_stream stream{};
    inflateInit2(&stream, gzipWindow);
    return Pump(stream, bytes, inflate, inflateEnd);
}

std::string Sha1Hex(std::string_view bytes) {
    unsigned char digest[SHA_DIGEST_LENGTH];
    SHA1(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    std::string text;
    for (unsigned char byte : digest) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

}
