/*
 * Opens any popup by its path with made-up but plausible content, so that it can be looked at or
 * tested without playing up to it. ShowSample looks the path up in Samples and calls the function
 * found there, which builds the data and opens the popup in the way the game does. A path without
 * an entry is opened as a bare template. Most of the content comes from the live configuration,
 * rooms and player, so the game has to be running, with at least one room, one exotic room and one
 * album.
 */
#include "application/PopupSamples.h"
#include "backend/AccountPopups.h"
#include "collections/AlbumPopup.h"
#include "collections/AlbumPopups.h"
#include "collections/StarMarket.h"
#include "collections/StickersPackPopup.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/language/PromptResponse.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "lobby/DailyBonusPopup.h"
#include "lobby/ExoticBingoPopup.h"
#include "lobby/GameLoadPopup.h"
#include "lobby/PortalInfoPopup.h"
#include "lobby/UnlockMoreLevelsPopup.h"
#include "lobby/UnlockPopups.h"
#include "lobby/WelcomeBonus.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopPopup.h"
#include "monetization/VIPPopups.h"
#include "monetization/YouNeedMorePopups.h"
#include "profile/GiftsPopup.h"
#include "profile/ProfilePopup.h"
#include "profile/SelectCountryPopup.h"
#include "progression/DailyTasksPopup.h"
#include "progression/QuestPopups.h"
#include "round_ui/CardInfoPopup.h"
#include "round_ui/CuePopups.h"
#include "round_ui/HowToPlayPopup.h"
#include "round_ui/InfoPopups.h"
#include "round_ui/LetsPlayPopup.h"
#include "round_ui/NewCardPowerUnlocked.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/RoundOverPopups.h"
#include "round_ui/RoundRewardsPopup.h"
#include "round_ui/SpecialBonusPopup.h"
#include "system/LegalPopups.h"
#include "system/StorePopups.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include "ui/NotificationMessage.h"
#include "ui/RewardPopup.h"

namespace bingo {

namespace {

// These helpers are functions and not constants because Samples is built before main begins, when
// there is no configuration yet. They look things up anew with each call, so they also fit after a
// restart with another configuration.
const BingoConfig& Config() { return *GameContext::BingoConfig; }
// front() needs a list that isn't empty, which holds for the rooms, the exotic rooms and the
// albums below.
Ref<Game> Room() { return GameContext::GameFlow->Games().front(); }
Ref<ExoticGame> WonderRoom() { return GameContext::GameFlow->ExoticGames().front(); }
const StickerAlbumConfig& Album() { return Config().StickersConfig.Albums.front(); }
// The numbers and the text are written by hand and belong together: the 3 is the same as in "Win 3
// bingos".
std::vector<TaskInfo> Tasks() { return {{"ClaimBingoXTimes", Room()->Scene.Name, 2, 3, "Win 3 bingos", false, false}}; }

// Unlike the other samples this one has a step before the popup: it sets the exotic room's
// configuration in the shared GameFlow. That change stays after the popup has been closed.
Ref<PopupController> ShowMission()
{
    GameContext::GameFlow->SetExoticRoomConfig(1);
    return ShowQuestMissionPopup(WonderRoom(), Tasks(), PopupMode::Default);
}

// The totals in Resources repeat the single rewards and aren't calculated from them: 120 money
// appears as 120 Coins, and 4 bingo as 4 Bingos. The 40 xp have no total. Whoever changes one side
// has to change the other too.
RoundRewardsData WonRound()
{
    auto winner = std::make_shared<UserData>(UserData{"Hazel", "DE", Config().ImagesConfiguration.GetDefaultImage(), "", true, true, {}});
    return {.RewardsTypesData = {{RewardSource::CountCards, 2, {{40, EntityType::xp}, {120, EntityType::money}}},
        {RewardSource::Bingo, 1, {{4, EntityType::bingo}}}}, .Game = Room(), .Users = {winner}, .Resources = {.Coins = 120, .Bingos = 4}};
}

std::vector<CardInfoModel> CardPowers()
{
    std::vector<CardInfoModel> all;
    // Card types that the configuration doesn't have are left out, so the list may be shorter than
    // AllCardTypes, but it keeps that order.
    for(auto type : AllCardTypes) if(auto power = Config().CardsConfig.FindCardConfig(type)) all.push_back({type, true, false, 10, power});
    return all;
}

// Shows the first two stickers of the first set, one with the flag and one without, so that both
// looks can be seen in one popup. The configuration needs at least one pack and one sticker set
// for this, because begin() and front() are used without a test.
StickerPackResult OpenedPack()
{
    auto& album = Album();
    auto& set = album.StickerSets.front().Name;
    return {Config().StickersConfig.Packs.begin()->second.Icon, {{album.Name, set, 0, true}, {album.Name, set, 1, false}}, 2, {}, false, {}};
}

// Used by both the choice and the offer of the companion, so they show the same two answers, the
// agreeing one first.
CompanionQuestion OwlsQuestion(const std::string& text)
{
    return {{}, {MakeDialogLine(text, CompanionEmotion::Encourage)}, {"Yes, please", "No, thanks"}, {}, {}};
}

// Two cards in the middle of a round, for the popup in which the owl offers to point out what the
// player misses. They therefore need numbers that were called but not daubed.
std::shared_ptr<const RoundResultSnapshot> PlayedCards()
{
    std::vector<BingoRound::Card> cards(2);
    for(auto& card : cards) {
        card.data = BasicCardProvider().GetUserCard();
        // Daubs the diagonal, and lets the cells {i, 1} be called without a daub. They meet at {1,
        // 1}, which is daubed. With a side of 5, each card has 5 daubed cells and 4 missed ones.
        for(int i = 0; i < CardData::Side; ++i)
            card.data.At({i, i}).numberWasCalled = card.data.At({i, 1}).numberWasCalled = card.data.At({i, i}).clickedPosition = true;
    }
    // The snapshot is made from the local cards and shared, so it can outlive this function for as
    // long as the popup needs it.
    return std::make_shared<RoundResultSnapshot>(ToSnapshot(cards));
}

// The same reward in the two forms that the popups take: a structure with fields, and a dictionary
// by name. Both say 500 coins and 10 bingos, so the samples look alike.
const RewardItems Coins{.Coins = 500, .Bingos = 10};
const RewardDictionary Gift{{"Coins", 500}, {"Bingos", 10}};

// The keys have to match the paths in PopupsManager's AllPopups, since WalkPopups in the play
// script asks for them by those. The functions run only when a sample is shown, and each call
// builds its data anew, so a popup can be opened several times in a row. A new popup needs an
// entry here if it can't be shown without data. The comparison of players uses the same player
// twice, under two device names, so its two sides differ in little else.
const std::map<std::string, std::function<Ref<PopupController>()>> Samples{
    {"popups/album", [] { return ShowBingoAlbumPopup(Album()); }},
    {"popups/album_completed", [] { return ShowBingoAlbumCompletedPopup(Album()); }},
    {"popups/album_info", [] { return ShowBingoAlbumInfoPopup(); }},
    {"popups/album_promo", [] { return ShowBingoAlbumPromoPopup(Album()); }},
    {"popups/album_set_completed", [] { return ShowBingoAlbumStickerSetCompletedPopup(Album().StickerSets.front()); }},
    {"popups/card_info", [] { return ShowCardInfoPopup(CardPowers(), CardType::Super); }},
    {"popups/combinations", [] { return ShowCombinationsPopup(); }},
    {"popups/companion_choice", [] {
        return ShowCompanionChoicePopup({OwlsQuestion("Shall I point out what you miss?"), false, AssistFeature::DaubHint,
            CompanionTrialMode::Standard, PlayedCards()}, 1);
    }},
    {"popups/companion_message", [] {
        return ShowCompanionMessagePopup({{}, {MakeDialogLine("What a round! I kept my lantern up all the time.", CompanionEmotion::Celebrate)}}, 5);
    }},
    {"popups/companion_offer", [] {
        return ShowCompanionOfferPopup({OwlsQuestion("Ten magic balls for your next close calls?"),
            Config().ApplicationConfig.CompanionOffersConfig.MagicBallsOffers.front()}, 1);
    }},
    {"popups/compare_player",
        [] { return ShowComparePlayersPopup(Player::Instance()->Data(), {"", "Phone", ""}, Player::Instance()->Data(), {"", "Tablet", ""}); }},
    {"popups/connection_conflict", [] { return ShowConnectionConflictPopup("Tablet", "Android"); }},
    {"popups/cue", [] { return ShowReadyPopup(1); }},
    {"popups/cue_small", [] { return ShowDoubleXpMessagePopup(1, 2); }},
    {"popups/daily_bonus", [] { return ShowDailyBonusPopup("auto"); }},
    {"popups/exotic_bingo", [] { return ShowExoticBingo({}); }},
    {"popups/extra_time", [] { return ShowRoundOverExtraTimePopup(); }},
    {"popups/game_exit", [] { return ShowConfirmGameExitPopup("Your cards would be lost."); }},
    {"popups/gifts", [] { return ShowGiftsPopup(); }},
    {"popups/how_to_play", [] { return ShowHowToPlayExoticBingoPopup(*WonderRoom(), "Collect all four. Two daubs bring one."); }},
    {"popups/legal_page", [] { return ShowLegalPagePopup("Terms of use", "TermsOfUse"); }},
    {"popups/lets_play", [] { return ShowLetsPlayPopup(Room(), Config()); }},
    {"popups/message", [] { return ShowErrorMessagePopup("That didn't work.", "Ok", "Oh no"); }},
    {"popups/more_chips", [] { return ShowYouNeedMoreBingoChipsPopup(5, 20); }},
    {"popups/more_extra_time", [] { return ShowYouNeedMoreExtraTimePopup(1); }},
    {"popups/more_levels", [] { return ShowUnlockMoreLevelsPopup({"tea.house", {}, {}}, 500); }},
    {"popups/more_stars", [] { return ShowNotEnoughStarsPopup(3, 20); }},
    {"popups/new_card_power", [] { return ShowNewCardPowerUnlocked(CardType::Super, 3, PopupMode::Default); }},
    {"popups/new_level", [] { return ShowLevelUpPopup(Coins, 1); }},
    {"popups/notification_box", [] { return ShowNotificationMessageBox("Thank you for updating!", "Collect", "Update Bonus", Gift); }},
    {"popups/notification_message", [] { return ShowNotificationMessage("This is a test notification message with character!"); }},
    {"popups/pattern_info", [] { return ShowPatternInfo(Room(), 1, 3); }},
    {"popups/portal_info", [] { return ShowPortalInfoPopup(Room(), PopupMode::Default, 3); }},
    {"popups/powerups_info", [] { return ShowPowerupsInfo(); }},
    {"popups/profile", [] { return ShowProfilePopup(); }},
    {"popups/purchase", [] { return ShowPurchaseSuccessfulPopup(Gift, ""); }},
    {"popups/purchase_restored", [] { return ShowPurchasePopup("PurchaseRestored", Gift, {}, {Gift, ""}); }},
    {"popups/puzzle_info", [] { return ShowPuzzleInfo(Room()); }},
    {"popups/quest_mission", &ShowMission},
    {"popups/quest_room", [] { return ShowQuestRoomCompletedPopup(WonderRoom()); }},
    {"popups/question", [] { return ShowConfirmationPopupBig("Shall it be so?", "Yes", "A question", "No"); }},
    {"popups/rate_us", [] { return ShowRateUsPopup(); }},
    {"popups/reward", [] { return ShowClaimedRewardPopup(Gift, 1, PopupMode::Default); }},
    {"popups/reward_big", [] { return ShowClaimedRewardPopup(Gift, 2, PopupMode::Default, true); }},
    {"popups/room_loading", [] { return ShowRoomLoadingPopup(Room(), PopupMode::Default); }},
    {"popups/round_rewards", [] { return ShowRoundRewards(WonRound(), PopupMode::Default); }},
    {"popups/select_country", [] { return ShowSelectCountryPopup("DE"); }},
    {"popups/best_sellers", [] { return ShowShopBestSellersPopup(ShopTab::Coins); }},
    {"popups/shop", [] { return ShowShopPopup(ShopTab::Coins, SpecialShopPlaces::None); }},
    {"popups/special_bonus", [] { return ShowSpecialBonusPopup(Config().EventsConfig.Events.front(), {1}, PopupMode::Default); }},
    {"popups/special_combination", [] { return ShowSpecialCombinationPopup(Room()); }},
    {"popups/star_market", [] { return ShowBingoAlbumMarketPopup(Album()); }},
    {"popups/sticker_info", [] { return ShowBingoAlbumStickerInfoPopup(Album(), Album().StickerSets.front(), 0, true); }},
    {"popups/sticker_pack", [] { return ShowBingoAlbumStickersPackPopup(OpenedPack(), Album()); }},
    {"popups/support", [] { return ShowSupportPopup(); }},
    {"popups/task_completed", [] { return ShowTaskCompletePopup(Tasks().front(), Gift); }},
    {"popups/unlock_location", [] { return ShowUnlockedLocationPopup(Room(), PopupMode::Default); }},
    {"popups/unlock_room", [] { return ShowUnlockRoomWithKeys(Room(), 3); }},
    {"popups/unlock_successful", [] { return ShowUnlockSuccessful(Room()); }},
    {"popups/update", [] { return ShowUpdatePopup(500); }},
    {"popups/watch_ad_to_play", [] { return ShowWatchAdToPlayExotic(WonderRoom(), PopupMode::Default); }},
    {"popups/welcome_hints", [] { return ShowWelcomeBonusDaubHintsPopup(600); }},
    {"popups/welcome_vip", [] { return ShowWelcomeToVipClub(50); }},
};

}

// Returns what the opening function returns. The caller has to be ready for an empty reference, as
// WalkPopups is.
Ref<PopupController> ShowSample(const std::string& path)
{
    auto sample = Samples.find(path);
    if(sample != Samples.end()) return sample->second();
    // The last argument would fill the popup with data before it is seen. Here it does nothing, so
    // the popup shows what its template holds.
    return PopupsManager::Instance()->OpenTemplate<PopupController>(Mould(path), PopupMode::Default, [](auto&) {});
}

}
