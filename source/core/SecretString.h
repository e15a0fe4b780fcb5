#pragma once
#include "engine/Common.h"

namespace bingo {

// An encrypted value of the settings, made by tools/secret. It is decrypted only for the service that needs it. This hides it
// from a quick look and protects nothing: the key ships with the game.
struct SecretString {
    std::string cipher, iv; // Base64

    bool HasValue() const { return !cipher.empty() && !iv.empty(); }
    std::string Reveal() const; // empty without a value; fails with another key
};
BOOST_DESCRIBE_STRUCT(SecretString, (), (cipher, iv))

class SecretCrypto {
public:
    static SecretString Encrypt(const std::string& plaintext, const std::string& key);
    static std::string Decrypt(const SecretString& secret, const std::string& key);
    static std::string BuildKey(const std::string& fragments); // the two halves of a key file
    static std::string ReadKey(); // of the file "secret.key" in the data folder
};

}
