#include "engine/Codecs.h"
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

std::uint32_t Crc32(std::string_view bytes, std::uint32_t begun)
{
    static const auto table = [] {
        std::array<std::uint32_t, 256> all{};
        for(std::uint32_t i = 0; i < 256; ++i) {
            all[i] = i;
            for(int bit = 0; bit < 8; ++bit) all[i] = all[i] >> 1 ^ (all[i] & 1 ? 0xEDB88320u : 0);
        }
        return all;
    }();
    std::uint32_t crc = ~begun;
    for(char byte : bytes) crc = table[(crc ^ (unsigned char)byte) & 0xFF] ^ crc >> 8;
    return ~crc;
}

std::string NewGuid()
{
    unsigned char bytes[16];
    if(RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("the system gives no random numbers");
    return Hex(bytes, false);
}

}
