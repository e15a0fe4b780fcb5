/*
 * Builds mails to the support and hands them to the platform as a mailto link, so the player still
 * sends them himself. Mail and DeleteAccountMail compose the subject and the body, and SendEmail
 * adds the recipient and opens the link.
 */
#include "system/EMail.h"
#include "backend/PlayFabManager.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "engine/Codecs.h"
#include "engine/Files.h"
#include "engine/Platform.h"
#include "model/Player.h"

namespace bingo {

std::string EMail::Recipient()
{
    // The tag contains the bundle identifier, so each edition of the game can have its own
    // recipient.
    return BingoResourcesManager::Instance()->GetObjectByTag<std::string>("mail_" + Configuration::Instance().bundleIdentifier);
}

void EMail::SendEmail(const std::string& subject, const std::string& body)
{
    // Subject and body have to be escaped: a space, a line break or an "&" in them would otherwise
    // break the link or cut the text short.
    engine::Platform::OpenUrl("mailto:" + Recipient() + "?subject=" + EscapeUrl(subject) + "&body=" + EscapeUrl(body));
}

void EMail::Mail(const std::string& source, const std::string& shortUserInformation)
{
    SendEmail("Support " + Configuration::Instance().applicationNameForDialogs, GetSupportMessage(source, shortUserInformation));
}

std::string EMail::PlayerPage()
{
    auto console = Configuration::ServiceKey("GAME_SERVER_CONSOLE"), title = Configuration::ServiceKey("GAME_SERVER_TITLE");
    // Only the console's address decides whether there is a link. Without it the result is empty,
    // and the deletion mail keeps its label with nothing after it.
    return console.empty() ? "" : fmt::format("{}/en-us/r/t/{}/players/{}/player-data", console, title, PlayFabManager::Instance()->PlayFabId());
}

void EMail::DeleteAccountMail()
{
    auto& game = Configuration::Instance().applicationNameForDialogs;
    auto id = PlayFabManager::Instance()->PlayFabId();
    auto player = Player::Instance();
    // The player object may not exist yet, and then the mail ends without a name.
    SendEmail(fmt::format("Delete Account {} PlayFabId: {}", game, id),
        fmt::format("Please delete my account number {} in {}.\nPlayFabUserURL: {}\n\nThank you,\n{}.", id, game, PlayerPage(),
        player ? player->PersonalData().CurrentName : ""));
}

std::string EMail::GetSupportMessage(const std::string& source, const std::string& userInformation)
{
    auto& game = Configuration::Instance();
    // The seven arguments fill the placeholders in order, so a new line in the text needs its
    // argument at the same place.
    return fmt::format(
        "Support form type:{}\n"
        "Application:{} {} {}\n"
        "operatingSystem:{}\n"
        "Available disk space:{}MB\n"
        "{}\n"
        "Please type below the line\n"
        "--------------------------\n"
        "\n",
        source, game.applicationNameForDialogs, game.bundleIdentifier, game.applicationVersion, engine::Platform::OperatingSystem(),
        Files::FreeMegabytes(Files::DataFolder()), userInformation);
}

}
