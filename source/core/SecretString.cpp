/*
 * Encrypts and decrypts setting values with AES and derives the key from a file. Reveal ties the
 * steps together: ReadKey loads the file, BuildKey condenses it and Decrypt uses the result. The
 * key is read again at each call that has a value.
 */
#include "core/SecretString.h"
#include "engine/Codecs.h"
#include "engine/Files.h"

namespace bingo {

using namespace engine;

namespace {

constexpr std::size_t KEY_SIZE_BYTES = 16, IV_SIZE_BYTES = 16, FragmentBytes = 32;

}

std::string SecretString::Reveal() const { return HasValue() ? SecretCrypto::Decrypt(*this, SecretCrypto::ReadKey()) : ""; }

SecretString SecretCrypto::Encrypt(const std::string& plaintext, const std::string& key)
{
    if(plaintext.empty()) return {};
    // A new IV for each value makes equal texts encrypt differently; it is stored beside the
    // cipher because Decrypt needs it.
    auto iv = RandomBytes(IV_SIZE_BYTES);
    return {ToBase64(EncryptAes(plaintext, key, iv)), ToBase64(iv)};
}

std::string SecretCrypto::Decrypt(const SecretString& secret, const std::string& key)
{
    auto cipher = FromBase64(secret.cipher), iv = FromBase64(secret.iv);
    // Bad Base64, an empty cipher or an IV of the wrong length yields an empty text instead of an
    // exception.
    if(!cipher || cipher->empty() || !iv || iv->size() != IV_SIZE_BYTES) return "";
    return DecryptAes(*cipher, key, *iv);
}

std::string SecretCrypto::BuildKey(const std::string& fragments)
{
    // Exactly 64 bytes, so even a line break at the end of the file is refused.
    if(fragments.size() != 2 * FragmentBytes) throw std::runtime_error("secret.key is no key file");
    std::string mixed(FragmentBytes, 0), key;
    for(std::size_t i = 0; i < FragmentBytes; ++i) mixed[i] = char(fragments[i] ^ fragments[FragmentBytes + i]);
    auto digest = Sha256(mixed);
    // The digest is hex text, two digits to a byte: "a3" becomes 163. The first 32 digits make the
    // 16 bytes of the key.
    for(std::size_t i = 0; i < KEY_SIZE_BYTES; ++i) key += char(std::stoi(digest.substr(2 * i, 2), nullptr, 16));
    return key;
}

std::string SecretCrypto::ReadKey() { return BuildKey(Files::Read(Files::DataFolder() / "secret.key")); }

}
