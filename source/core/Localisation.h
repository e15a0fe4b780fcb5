#pragma once
#include "engine/Common.h"

namespace bingo {

// Some of the fixed texts that the code itself shows, from Localization/eng: a line "key=text" each, where "\n" breaks the text.
class Localisation {
public:
    static std::string GetString(const std::string& key); // empty when there is none
    static std::map<std::string, std::string> Read(std::string_view text);

#define LOCALISED(key) static constexpr auto key = #key
    LOCALISED(LetsPlayAlert_timerTemplate_second); // {0} seconds
    LOCALISED(LetsPlayAlert_timerTemplate_seconds);
    LOCALISED(CombinationsAlert_Title);
    LOCALISED(CombinationsAlert_Description);
    LOCALISED(CombinationsAlert_ConfirmBtnTitle);
    LOCALISED(RateUsAlert_doYouLikeQuestionDescription);
    LOCALISED(RateUsAlert_doYouLikeQuestionYesBtn);
    LOCALISED(RateUsAlert_doYouLikeQuestionNo);
    LOCALISED(RateUsAlert_connectWithUsDescription);
    LOCALISED(RateUsAlert_connectWithUsBtnTitle);
    LOCALISED(RateUsAlert_shareAchDescription1);
    LOCALISED(RateUsAlert_shareAchDescription2); // {0} the store
    LOCALISED(RateUsAlert_rateOnGoogleBtnTitle); // {0} its owner
    LOCALISED(RateUsAlert_thankDescription);
    LOCALISED(RateUsAlert_thankOkBtnTitle);
    LOCALISED(ConfirmGameExit_Title);
    LOCALISED(ConfirmGameExit_Description);
    LOCALISED(ConfirmLobbyExit_Description);
    LOCALISED(ConfirmGameExit_ResumeBtnTitle);
    LOCALISED(ConfirmGameExit_QuitBtnTitle);
    LOCALISED(SupportAlert_Title);
    LOCALISED(SupportAlert_Description);
    LOCALISED(SupportAlert_contactUsBtnTitle);
    LOCALISED(WinLoseAlert_card);
    LOCALISED(WinLoseAlert_cards);
    LOCALISED(WinLoseAlert_played);
    LOCALISED(PortalInfoAlert_LockedGroup_Title); // {0} the level
    LOCALISED(PortalInfoAlert_CardCost);
    LOCALISED(BingoGame_BingoCard_BINGObtn_Title);
    LOCALISED(BingoGame_BingoCard_UnlockTimer); // {0} minutes, {1} seconds
#undef LOCALISED
};

}
