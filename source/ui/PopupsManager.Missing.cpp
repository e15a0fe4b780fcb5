/*
 * Answers the calls for a group of popups that have no template to open: each function logs the
 * popup's name and returns null. Nothing is made, queued or announced, so a caller must check the
 * result before using it, as with a popup that can't be shown now.
 */
#include "ui/PopupsManager.h"
#include "core/Logger.h"

namespace bingo {

namespace {

// Returns the null pointer's own type, so that one function serves them all: it converts to a Ref
// of whichever controller the caller declares.
std::nullptr_t Missing(const char* popup)
{
    LogInfo("there is no popup {}", popup);
    return nullptr;
}

}

// The player and his friends
Ref<ProfileSettingsAvatarPopupController> PopupsManager::ShowProfileSettingsAvatarPopup() { return Missing("ProfileSettingsAvatar"); }
Ref<LoginPopupController> PopupsManager::ShowLoginPopup() { return Missing("Login"); }
Ref<FriendsPopupController> PopupsManager::ShowFriendsPopup() { return Missing("Friends"); }
Ref<AddFriendsPopupController> PopupsManager::ShowAddFriendsPopup() { return Missing("AddFriends"); }
Ref<FriendInfoPopupController> PopupsManager::ShowFriendInfoPopup() { return Missing("FriendInfo"); }
Ref<FriendHelpRequestPopupController> PopupsManager::ShowFriendHelpRequestPopup() { return Missing("FriendHelpRequest"); }
Ref<GiftsPopupController> PopupsManager::ShowGiftsPopup() { return Missing("Gifts"); }
Ref<ComparePlayersPopupController> PopupsManager::ShowComparePlayersPopup() { return Missing("ComparePlayers"); }
Ref<ConnectionConflictPopupController> PopupsManager::ShowConnectionConflictPopup() { return Missing("ConnectionConflict"); }

// Shop and VIP club
Ref<RewardPopupController> PopupsManager::ShowDailyGift(const RewardDictionary&) { return Missing("DailyGift"); }

// Stickers and daily gifts
Ref<EliteBonusWheelPopupController> PopupsManager::ShowBonusWheelElitePopup() { return Missing("BonusWheelElite"); }

}
