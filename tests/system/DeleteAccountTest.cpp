/*
 * Tests the deletion of an account: the popup's button works only after the right word, and a
 * deleted player stays deleted after a restart. The fixture adds to a stored profile just the
 * screen, a bare popups manager and the server's manager.
 */
#include "backend/PlayFabManager.h"
#include "core/PersistenceManager.h"
#include "engine/Screen.h"
#include "system/DeleteAccountPopup.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

struct DeleteAccountTest : Profile {
    DeleteAccountTest()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
        Templates::AddPack("test", [](const std::string&) { return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)"; });
        Instantiate(Mould("test/popups"));
        world.Create("Server")->Add<PlayFabManager>();
    }
    // The block is static, and the next test has to be able to save.
    ~DeleteAccountTest() override { PersistenceManager::SetIsWriteBlocked(false); }
};

TEST_F(DeleteAccountTest, OneWordHasToBeWritten)
{
    auto popup = ShowDeleteAccountPopup();
    ASSERT_TRUE(popup);
    Frames(2);
    auto input = popup->Owner().Find("confirmationInput")->Get<TextInput>();
    auto button = popup->Owner().Find("deleteButton")->Get<Button>();
    // Capitals do not matter, but the word must be complete and without a blank after it.
    for(auto [text, isConfirmed] : {std::pair{"", false}, {"delet", false}, {"delete", true}, {"DeLeTe", true}, {"delete ", false}}) {
        input->SetText(text);
        EXPECT_EQ(button->IsInteractable(), isConfirmed) << '"' << text << '"';
    }
}

TEST_F(DeleteAccountTest, NothingComesBack)
{
    player->AddCoins(700, "test", false);
    PlayFabManager::Instance()->DeleteAccount().Forget();
    player->AddCoins(50, "test", false);
    // With the block lifted, nothing hides a late save: had the 700 or the 50 coins been kept,
    // they would show after the restart.
    PersistenceManager::SetIsWriteBlocked(false);
    KillAndRestart();
    EXPECT_EQ(player->Coins(), 500) << "a new player's";
}
