#include "core/SecretString.h"
#include "engine/Codecs.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include <iostream>

using namespace engine;

// Enciphers a value for the game's settings: it is typed, never an argument, and the settings' form of it is printed. The key
// file is made when there is none; the game looks for it in its data folder, under the name secret.key.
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
