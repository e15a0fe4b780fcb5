/*
 * Copies the tags about gifts, invitations and requests for help into the public fields of
 * SocialConfig, one Read for each field. The literal is the tag's name in the configuration
 * document, so it has to match the document letter for letter, while a field can be renamed
 * without touching the document.
 */
#include "core/SocialConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

void SocialConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("gifts_send_cooldown", SendGiftCooldown);
    tags.Read("gifts_claim_cooldown", ClaimGiftCooldown);
    tags.Read("gifts_bingos_text_templates", BingosGiftTextTemplates);
    tags.Read("gifts_powerups_text_templates", PowerupsGiftTextTemplates);
    tags.Read("gifts_bingos_reward", BingosGiftReward);
    tags.Read("gifts_powerups_reward", PowerupsGiftReward);
    tags.Read("gifts_bingos_item_id", BingosGiftItemId);
    tags.Read("gifts_powerups_item_id", PowerupsGiftItemId);
    tags.Read("facebook_invite_message", FacebookInviteMessage);
    tags.Read("gift_from_game_text", GiftFromGameTextTemplate);
    tags.Read("gift_from_game_reward", GiftFromGameReward);
    tags.Read("gift_from_game_cooldown", GiftFromGameCooldown);
    tags.Read("gift_from_vip_text", GiftFromVIPTextTemplate);
    tags.Read("gift_from_vip_reward", GiftFromVIPReward);
    tags.Read("gift_from_vip_cooldown", GiftFromVIPCooldown);
    tags.Read("friends_min_update_interval", FriendsMinUpdateInterval);
    tags.Read("gifts_min_update_interval", GiftsMinUpdateInterval);
    // These four tags begin with gifts_ although their fields don't: gifts_invite_friend_reward
    // fills InviteFriendReward. Look for the tag here, as it can't be derived from the field.
    tags.Read("gifts_invite_friend_reward", InviteFriendReward);
    tags.Read("gifts_invited_by_friend_reward", InvitedByFriendReward);
    tags.Read("gifts_invite_friend_text", InviteFriendText);
    tags.Read("gifts_invited_by_friend_text", InvitedByFriendText);
    tags.Read("friend_help_request_powerups_text", FriendHelpRequestPowerupsText);
    tags.Read("friend_help_request_bingos_text", FriendHelpRequestBingosText);
}

}
