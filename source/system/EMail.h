#pragma once
#include "engine/Common.h"

namespace bingo {

// Opens the player's mail program with a message to the support, which already contains all that the support needs to know.
class EMail {
public:
    static std::string Recipient(); // from the configuration; empty: there is no support
    static void Mail(const std::string& source, const std::string& shortUserInformation); // source: the form where the player asked
    static void DeleteAccountMail(); // when an account can't be deleted in the game
    static std::string PlayerPage(); // in the server's console, for the support; empty without its address

private:
    static void SendEmail(const std::string& subject, const std::string& body);
    static std::string GetSupportMessage(const std::string& source, const std::string& userInformation);
};

}
