#include "engine/Codecs.h"
#include <boost/crc.hpp>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace engine {

namespace {

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Hex(std::span<const unsigned char> bytes, bool upper)
{
    std::string out;
    for(unsigned char byte : bytes) out += upper ? fmt::format("{:02X}", byte) : fmt::format("{:02x}", byte);
    return out;
}

std::string Digest(std::string_view bytes, const EVP_MD* kind, bool upper)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if(!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr)) throw std::runtime_error("no digest");
    return Hex({digest, size}, upper);
}

std::string Aes(std::string_view text, std::string_view key, std::string_view vector, bool encrypts)
{
    if(key.size() != 16 || vector.size() != 16) throw std::runtime_error("a key and its vector have 16 bytes");
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    std::string out(text.size() + 16, 0);
    int begun = 0, rest = 0;
    if(EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, Bytes(key), Bytes(vector), encrypts) != 1
        || EVP_CipherUpdate(context.get(), Bytes(out), &begun, Bytes(text), int(text.size())) != 1
        || EVP_CipherFinal_ex(context.get(), Bytes(out) + begun, &rest) != 1) throw std::runtime_error("the text doesn't fit the key");
    out.resize(std::size_t(begun + rest));
    return out;
}

int HexDigit(char sign)
{
    if(sign >= '0' && sign <= '9') return sign - '0';
    sign = char(sign | 0x20);
    return sign >= 'a' && sign <= 'f' ? sign - 'a' + 10 : -1;
}

}

std::string ToBase64(std::string_view bytes)
{
    std::string out((bytes.size() + 2) / 3 * 4 + 1, '\0');
    out.resize(std::size_t(EVP_EncodeBlock(Bytes(out), Bytes(bytes), int(bytes.size()))));
    return out;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    std::string clean;
    for(char sign : text) if(!std::isspace((unsigned char)sign)) clean += sign;
    if(clean.empty()) return "";
    auto length = clean.find_last_not_of('=') + 1, filled = clean.size() - length;
    if(clean.size() % 4 || filled > 2 || clean.find('=') < length) return {};
    std::string out(clean.size() / 4 * 3, '\0');
    int size = EVP_DecodeBlock(Bytes(out), Bytes(clean), int(clean.size()));
    if(size < 0) return {};
    out.resize(std::size_t(size) - filled);
    return out;
}

std::string EscapeUrl(std::string_view text)
{
    std::string out;
    for(char sign : text) {
        if(std::isalnum((unsigned char)sign) || std::string_view("-_.~").find(sign) != std::string_view::npos) out += sign;
        else out += fmt::format("%{:02X}", (unsigned char)sign);
    }
    return out;
}

std::string UnescapeUrl(std::string_view text)
{
    std::string out;
    for(std::size_t i = 0; i < text.size(); ++i) {
        int high = text[i] == '%' && i + 2 < text.size() ? HexDigit(text[i + 1]) : -1, low = high >= 0 ? HexDigit(text[i + 2]) : -1;
        if(low >= 0) out += char(high * 16 + low), i += 2;
        else out += text[i] == '+' ? ' ' : text[i];
    }
    return out;
}

std::string Md5(std::string_view bytes) { return Digest(bytes, EVP_md5(), true); }
std::string Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256(), false); }

std::uint32_t Crc32(std::string_view bytes)
{
    boost::crc_32_type sum;
    sum.process_bytes(bytes.data(), bytes.size());
    return sum.checksum();
}

std::string EncryptAes(std::string_view text, std::string_view key, std::string_view vector) { return Aes(text, key, vector, true); }
std::string DecryptAes(std::string_view cipher, std::string_view key, std::string_view vector) { return Aes(cipher, key, vector, false); }

std::string RandomBytes(std::size_t count)
{
    std::string bytes(count, 0);
    if(RAND_bytes(Bytes(bytes), int(count)) != 1) throw std::runtime_error("the system gives no random numbers");
    return bytes;
}

std::string NewGuid()
{
    auto bytes = RandomBytes(16);
    return Hex({Bytes(bytes), bytes.size()}, false);
}

}
