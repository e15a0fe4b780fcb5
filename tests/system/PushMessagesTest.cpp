/*
 * Tests secrets, which only their own key opens, and push messages, which may change the player's
 * goods only if they come from the game's own servers. The second test plays the whole game by a
 * script, with words of its own that deliver messages and check the balance.
 */
#include "core/SecretString.h"
#include "engine/Json.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "services/PushMessages.h"
#include "tests/support/WholeGame.h"

using namespace bingo;

TEST(Secrets, AreReadOnlyWithTheirKey)
{
    auto key = SecretCrypto::BuildKey(std::string(32, 'a') + std::string(32, 'b')), other = SecretCrypto::BuildKey(std::string(64, 'c'));
    auto secret = SecretCrypto::Encrypt("the project's key", key);
    EXPECT_EQ(SecretCrypto::Decrypt(secret, key), "the project's key");
    // The same text and key give another cipher each time, so equal secrets can't be recognised by
    // comparing.
    EXPECT_NE(SecretCrypto::Encrypt("the project's key", key).cipher, secret.cipher);
    try { EXPECT_NE(SecretCrypto::Decrypt(secret, other), "the project's key"); }
    catch(const std::exception&) {} // a wrong key usually throws
    EXPECT_FALSE(SecretCrypto::Encrypt("", key).HasValue());
}

// Messages can give money, so only those from the game's own servers count. A field that can't be read ends the message.
TEST_F(WholeGame, OnlyTheFairsOfficeChangesWhatThePlayerOwns)
{
    auto send = [](bool isOwn) {
        return [isOwn](const std::string& data) {
            PushMessages::Instance()->Received({engine::FromJson<std::map<std::string, std::string>>(data), isOwn});
        };
    };
    auto expects = [](const std::string& coins) { EXPECT_EQ(Player::Instance()->Coins(), std::stoll(coins)); };
    auto level = [](const std::string& value) { EXPECT_EQ(Player::Instance()->Experience().Level, std::stoi(value)); };
    engine::Platform::SetOpensNothing(true);
    // The number " +500 " is read despite its blanks and its sign, and level 3 becomes 5. "12x"
    // can't be read and ends the message, so neither the purchase nor the address has an effect.
    // The map sorts AddPurchase before SetBingoChips, so it is the receiver's own order that
    // decides what is still applied. The gift then makes 750 of the 500 coins.
    EXPECT_TRUE(Play(R"(
lobby
coins 800
level 3
strange {"AddCoins": "1000"}
wait 0.5
hasCoins 800
own {"SetCoins": " +500 ", "AddLevel": "2", "SetBingoChips": "12x", "AddPurchase": "1", "Url": "https://example.com/never"}
wait 0.5
hasCoins 500
hasLevel 5
own {"MessageBoxText": "A gift for you", "MessageBoxReward": "{\"Coins\": 250}"}
until "A gift for you"
hasCoins 750
)", {{"strange", send(false)}, {"own", send(true)}, {"hasCoins", expects}, {"hasLevel", level}}));
    EXPECT_EQ(TakeComplaints().size(), 1u);
    EXPECT_NE(engine::Platform::LastOpenedUrl(), "https://example.com/never");
    EXPECT_EQ(Player::Instance()->Statistic().PurchaseCount, 0);
}
