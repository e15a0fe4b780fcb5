#include "core/SecretString.h"
#include "engine/Codecs.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include <iostream>

using namespace engine;

// Encrypts a value for the game's settings, and prints what to write there. The value is typed, never an argument. The key
// file is made if there is none; the game looks for it as secret.key in its data folder.
int main(int count, char** words)
{
    if(count != 2) {
        std::cerr << "secret KEYFILE\n";
        return 2;
    }
    try {
        const Files::Path file = words[1];
        if(!Files::Exists(file)) {
            Files::Write(file, "");
            std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
            Files::Write(file, RandomBytes(64));
        }
        std::string value;
        std::getline(std::cin, value);
        std::cout << ToJson(bingo::SecretCrypto::Encrypt(value, bingo::SecretCrypto::BuildKey(Files::Read(file)))) << '\n';
        return 0;
    }
    catch(const std::exception& failure) {
        std::cerr << failure.what() << '\n';
        return 1;
    }
}
