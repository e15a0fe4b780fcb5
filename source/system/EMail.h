#pragma once
#include "engine/Common.h"

namespace bingo {

// Writes to the support: the player's mail program opens with a letter that says all the helpers need to know.
class EMail {
public:
    static std::string Recipient(); // of the configuration; none: there is nobody to write to
    static void Mail(const std::string& source, const std::string& shortUserInformation); // the form that he asks from
    static void DeleteAccountMail(); // when an account can't be deleted in the game
    static std::string PlayerPage(); // of the server's console, where the helpers look him up; empty without its address

private:
    static void SendEmail(const std::string& subject, const std::string& body);
    static std::string GetSupportMessage(const std::string& source, const std::string& userInformation);
};

}
