/*
 * Runs the game's menu and the popup that chooses how fast the balls come. On creation the menu
 * copies the sound settings, the player's data and his accounts into its widgets; after that its
 * click handlers pass the work to managers, open other popups or raise an event. The menu keeps no
 * copy of this state, so it reads the managers again whenever it has to redraw. The speed popup
 * writes a new speed straight to the player, and the menu shows its name once that popup has
 * closed.
 */
#include "system/SettingsPopup.h"
#include "analytics/Analytic.h"
#include "backend/FacebookManager.h"
#include "backend/FriendsList.h"
#include "backend/PlayFabManager.h"
#include "backend/SignInWithAppleManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/StoreOpenningUtility.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Platform.h"
#include "engine/Sprite.h"
#include "model/CountryCodes.h"
#include "model/Player.h"
#include "monetization/PaymentManager.h"
#include "monetization/VIPManager.h"
#include "profile/FriendsPopup.h"
#include "profile/ProfilePopup.h"
#include "profile/SelectCountryPopup.h"
#include "round_ui/GameController.h"
#include "round_ui/InfoPopups.h"
#include "system/DeleteAccountPopup.h"
#include "system/PrivacyOptionsShower.h"
#include "system/PrivacyPolicyManager.h"
#include "system/StorePopups.h"
#include "system/DeveloperPopups.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupView.h"
#include "ui/PopupsManager.h"
#include "ui/Tabs.h"

namespace bingo {

REGISTER(SettingsPopupController);
REGISTER(GameSpeedPopupController);

Ref<SettingsPopupController> ShowSettingsPopup(const std::string& wayOut)
{
    return PopupsManager::Instance()->Open<SettingsPopupController>("Settings", PopupMode::Default, [&](auto& popup) { popup.Initialize(wayOut); });
}

void SettingsPopupController::Initialize(const std::string& wayOut)
{
    wayOutButton->SetActive(!wayOut.empty());
    wayOutLabel->SetText(wayOut);
    // Without a way out the close button has the row to itself, so it moves to x = 0 and keeps its
    // y.
    if(auto& done = View()->CloseButton()->Owner(); wayOut.empty()) done.SetPosition({0, done.Position().y});
}

void SettingsPopupController::OnCreated()
{
    auto audio = AudioManager::Instance();
    // The stored values go into the toggles before OnSwitched is attached, so filling them in
    // doesn't pass for a switch by the player.
    music->SetValue(audio->Music());
    sound->SetValue(audio->Sound());
    voice->SetValue(audio->Voice());
    rhymes->SetValue(audio->Rhymes());
    for(auto& toggle : {music, sound, voice, rhymes}) toggle->changed.Add(this, &SettingsPopupController::OnSwitched);

    auto& game = Configuration::Instance();
    version->SetText(fmt::format("{} {}", game.applicationNameForDialogs, game.applicationVersion));
    privacyOptionsButton->SetActive(PrivacyPolicyManager::Instance()->IsConsentFormApplicable());
    ShowPlayer();
    ShowAccounts();
    // The friends list may be missing, and then the rows are only worked out once, just above.
    // Otherwise each change of the list runs ShowAccounts again, which keeps the number of
    // requests up to date.
    if(auto friends = GameContext::FriendsList) friends->Changed.Add(this, &SettingsPopupController::ShowAccounts);
    // The handler has to be attached before Show(0), because ShowPage is what brings up the first
    // page and hides the others.
    tabs->Shown.Add(this, &SettingsPopupController::ShowPage);
    tabs->Show(0);
}

void SettingsPopupController::ShowPage(int page)
{
    for(int i = 0; i < int(pages.size()); ++i) pages[std::size_t(i)]->SetActive(i == page);
}

void SettingsPopupController::OnWayOutClick()
{
    WayOutChosen(); // the player may be asked first, and stay
}

// ---- What he hears, and how fast it goes

void SettingsPopupController::OnSwitched()
{
    auto& audio = *AudioManager::Instance();
    // One handler serves all four toggles. It finds the one that was switched by comparing each
    // toggle with the value that AudioManager still holds; those that agree do nothing. If music
    // was on and its toggle is now off, the event is menu_music_switch_off. The click sound comes
    // after the setter, so the new setting is already in force when it is played.
    auto follow = [&](Toggle& toggle, bool was, void (AudioManager::*set)(bool), const char* name) {
        if(toggle.Value() == was) return;
        Analytic::SendEvent(fmt::format("menu_{}_switch_{}", name, was ? "off" : "on"));
        (audio.*set)(toggle.Value());
        AudioManager::PlaySound(was ? "ToggleOff" : "ToggleOn");
    };
    follow(*music, audio.Music(), &AudioManager::SetMusic, "music");
    follow(*sound, audio.Sound(), &AudioManager::SetSound, "sound");
    follow(*voice, audio.Voice(), &AudioManager::SetVoice, "voice");
    follow(*rhymes, audio.Rhymes(), &AudioManager::SetRhymes, "rhymes");
}

void SettingsPopupController::OnGameSpeedClick() { ChooseSpeed().Forget(); }

Task<> SettingsPopupController::ChooseSpeed()
{
    // There may be no room at all, and then the speed can be chosen freely. While a round is in
    // play the player only gets the message.
    auto room = GameController::Instance();
    if(room && room->InPlay()) {
        ShowCantChangeGameSpeed();
        co_return;
    }
    // Waits until the speed popup is closed, then redraws, since the speed's name may have
    // changed. The token ends the wait if this menu is destroyed first, so ShowPlayer doesn't
    // touch widgets that are gone.
    co_await Closed(ShowGameSpeedPopup(), DestroyToken());
    ShowPlayer();
}

// ---- Who he is

void SettingsPopupController::ShowPlayer()
{
    auto player = Player::Instance();
    auto& personal = player->PersonalData();
    playerName->SetText(personal.CurrentName);
    level->SetText(fmt::format("Level {}", player->Level()));
    speedName->SetText(GameSpeedPopupController::NameOf(player->GameSpeed()));

    progress->SetValue(player->LevelProgress());
    isVIP->SetActive(player->ExperienceMode() == XPMode::VIP);

    // An unsupported code isn't just hidden here: Unknown is written back to the player's data.
    // The name and the flag below then work from the same corrected code.
    if(!CountryCodes::IsSupported(personal.CountryCode)) personal.Set(&PersonalDataFields::CountryCode, CountryCodes::Unknown);
    country->SetText(CountryCodes::NameOf(personal.CountryCode));
    FlagSpriteHelper::Apply(flag, personal.CountryCode);
}

void SettingsPopupController::OnProfileClick()
{
    HideInternal(true);
    ShowProfilePopup();
}

Task<> SettingsPopupController::ChooseCountry()
{
    // The redraw follows whatever the player did in the popup, so this method needn't know whether
    // he picked a country.
    co_await SelectCountryPopupController::AskPlayer(DestroyToken());
    ShowPlayer();
}

// Shows the accounts that the player can sign in to. If there are many rows, they move closer together.
void SettingsPopupController::ShowAccounts()
{
    constexpr float RowHeight = 160, PageHeight = 880;
    auto player = Player::Instance();
    auto login = PlayFabManager::Instance()->GetLoginData();
    // ConnectedToFacebook counts only where Facebook is available, so isInFacebook can't be true
    // while the Facebook row is hidden.
    bool hasFacebook = FacebookManager::IsAvailable(), isInFacebook = hasFacebook && player->ConnectedToFacebook();
    // Apple's row is an offer to sign in, so it goes once the login data has an Apple ID. Login
    // data may be null; that counts as not signed in with Apple. Further down, a Facebook
    // connection hides the row too.
    bool hasAppleId = SignInWithAppleManager::Instance()->IsSignInWithAppleAvailable() && !(login && login->LoginWithAppleId);
    auto friends = GameContext::FriendsList;
    friendsButton->SetActive(friends && friends->IsStarted());
    auto requests = std::int64_t(friends ? friends->Invitations.size() : 0);
    friendRequests->SetText(requests ? FormatUtility::CountOf(requests, "request") : "");
    subscriptionButton->SetActive(VIPManager::Instance()->IsGameSupportVIP() && SubscriptionManagementOpener::HasPage());
    facebookButton->SetActive(hasFacebook);
    facebookAction->SetText(isInFacebook ? "Sign out" : "Sign in");
    appleIdButton->SetActive(hasAppleId && !isInFacebook);
    // The grid's child count sets the height of a row. With 5 children 880 / 5 = 176, so the limit
    // of 160 holds; with 8 it is 880 / 8 = 110, and the rows still fill no more than the page.
    account->SetCell(0, std::min(RowHeight, PageHeight / float(account->GetChildList().size())));
}

void SettingsPopupController::OnFriendsClick() { ShowFriendsPopup(); }

void SettingsPopupController::OnFacebookClick()
{
    HideInternal(true);
    auto session = PlayFabManager::Instance();
    // The connection is read at the moment of the click, not taken from the button's text, so the
    // action fits the current state.
    Player::Instance()->ConnectedToFacebook() ? session->FacebookLogout() : session->FacebookLogin();
}

void SettingsPopupController::OnAppleIdClick()
{
    HideInternal(true);
    PlayFabManager::Instance()->SignInWithApple();
}

void SettingsPopupController::OnRestorePurchasesClick()
{
    Analytic::SendEvent("menu_restore_purchases_clicked");
    HideInternal(true);
    PaymentManager::Instance()->RestorePurchases().Forget();
}

void SettingsPopupController::OnSubscriptionClick()
{
    Analytic::SendEvent("menu_subscription_management_clicked");
    SubscriptionManagementOpener::Open();
}

void SettingsPopupController::OnDeleteAccountClick()
{
    Analytic::SendEvent("menu_delete_account_clicked");
    HideInternal(false);
    ShowDeleteAccountPopup();
}

// ---- Help

void SettingsPopupController::OnHowToPlayClick()
{
    HideInternal(true);
    // The configured page comes first; the popup with the combinations stands in when no address
    // is set.
    if(auto& page = GameContext::BingoConfig->ApplicationConfig.HowToPlayUrl; !page.empty()) engine::Platform::OpenUrl(page);
    else ShowCombinationsPopup();
}

void SettingsPopupController::OnSupportClick()
{
    HideInternal(true);
    ShowSupportPopup();
}

void SettingsPopupController::OnTermsClick() { PrivacyPolicyManager::Instance()->OpenTermsOfUse(); }

void SettingsPopupController::OnPrivacyPolicyClick() { PrivacyPolicyManager::Instance()->OpenPrivacyPolicy(); }

void SettingsPopupController::OnPrivacyOptionsClick()
{
    Analytic::SendEvent("menu_privacy_options_clicked");
    PrivacyOptionsShower::Show(*this);
}

// ---- The speed

Ref<MessagePopupController> ShowCantChangeGameSpeed()
{
    return PopupsManager::Instance()->Open<MessagePopupController>("CantChangeGameSpeed", PopupMode::Unique);
}

Ref<GameSpeedPopupController> ShowGameSpeedPopup()
{
    return PopupsManager::Instance()->Open<GameSpeedPopupController>("GameSpeed", PopupMode::Unique);
}

const char* GameSpeedPopupController::NameOf(int speed)
{
    static constexpr const char* Names[] = {"Very slow", "Slow", "Steady", "Fast", "Very fast"};
    // Speeds count from 1 and the array from 0. The clamp keeps a stored value outside the range
    // from reading past the array: 0 gives "Very slow" and 9 gives "Very fast". Names needs
    // exactly Fastest entries.
    return Names[std::clamp(speed, 1, Fastest) - 1];
}

// Passing the stored speed through SetSpeed only lights the stars, since it equals the player's
// own. A stored value out of range is different: it is clamped, reported and saved at once.
void GameSpeedPopupController::OnCreated() { SetSpeed(Player::Instance()->GameSpeed()); }
void GameSpeedPopupController::OnSpeedClick()
{
    // All the stars share this handler, so the clicked one is found by its sprite. The third star
    // has index 2 and gives speed 3. A sprite that isn't in the list would give size + 1, which
    // SetSpeed clamps.
    SetSpeed(int(std::ranges::find(speedButtons, Button::Executing()->Get<Sprite>()) - speedButtons.begin()) + 1);
}

void GameSpeedPopupController::OnMinusClick()
{
    // The button is recorded even when the speed is already at its limit, so the sequence in Press
    // doesn't depend on the speed.
    SetSpeed(speed - 1);
    Press('-');
}

void GameSpeedPopupController::OnPlusClick()
{
    SetSpeed(speed + 1);
    Press('+');
}

void GameSpeedPopupController::Press(char button)
{
    auto& sequence = Configuration::Instance().debugSequence;
    pressed += button;
    // Only as many buttons as the sequence has are kept, so it can begin after any other presses.
    // With a sequence of three, "+-+" followed by '-' becomes "-+-". The check for an empty
    // sequence is needed because the trimmed string would be empty too, and every press would
    // match.
    if(pressed.size() > sequence.size()) pressed.erase(0, pressed.size() - sequence.size());
    if(!sequence.empty() && pressed == sequence) ShowTestAds();
}

void GameSpeedPopupController::SetSpeed(int value)
{
    speed = std::clamp(value, 1, Fastest);
    for(int i = 0; i < Fastest; ++i) speedButtons[std::size_t(i)]->SetPicture(i < speed ? "quest_star" : "quest_star_off");
    speedName->SetText(NameOf(speed));
    // Stops here if nothing has changed. Pressing plus at speed 5 asks for 6, is clamped to 5 and
    // sends no event.
    if(speed == Player::Instance()->GameSpeed()) return;
    Analytic::SendEvent(fmt::format("menu_game_speed_changed_{}", speed));
    Player::Instance()->SetGameSpeed(speed);
}

}
