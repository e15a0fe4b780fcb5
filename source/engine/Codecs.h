#pragma once
#include "engine/Common.h"

namespace engine {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);
std::string EscapeUrl(std::string_view text); // everything but letters, digits and -_.~
std::string UnescapeUrl(std::string_view text);

std::string Md5(std::string_view bytes);    // 32 hexadecimal digits, upper case
std::string Sha256(std::string_view bytes); // 64, lower case
std::uint32_t Crc32(std::string_view bytes);

// AES-128 in CBC mode with PKCS7 padding; key and vector have 16 bytes. A cipher that doesn't fit the key is a failure.
std::string EncryptAes(std::string_view text, std::string_view key, std::string_view vector);
std::string DecryptAes(std::string_view cipher, std::string_view key, std::string_view vector);
std::string RandomBytes(std::size_t count); // from the system's randomness
std::string NewGuid(); // 32 hexadecimal digits, from the system's randomness

}
