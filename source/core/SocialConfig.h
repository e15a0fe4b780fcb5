/*
 * Holds the settings for gifts between friends, gifts from the game and invitations as plain
 * public values. Times start at zero and texts empty, so Initialize has to run before anyone reads
 * them. The texts about gifts come in groups, one GiftsStringTemplates for bingos and one for
 * powerups.
 */
#pragma once
#include "core/RewardDictionary.h"

namespace bingo {

class ITagConfigProvider;

// How a line about gifts is put together, by how many friends sent them.
struct GiftsStringTemplates {
    std::string MainSender, OtherSendersCount; // placeholders in the texts
    std::string MainSenderTemplate, MainSenderAndOtherTemplate, MainSenderAndOthersTemplate;
};
// Boost.Describe knows only the members listed here. A new field has to be added to the list, or
// code that walks the description passes it by.
BOOST_DESCRIBE_STRUCT(GiftsStringTemplates, (), (MainSender, OtherSendersCount, MainSenderTemplate, MainSenderAndOtherTemplate,
    MainSenderAndOthersTemplate))

// Friends and their gifts. Times are seconds.
class SocialConfig {
public:
    void Initialize(const ITagConfigProvider& tags);

    std::int64_t SendGiftCooldown = 0, ClaimGiftCooldown = 0;
    GiftsStringTemplates BingosGiftTextTemplates, PowerupsGiftTextTemplates;
    RewardDictionary BingosGiftReward, PowerupsGiftReward;
    std::string BingosGiftItemId, PowerupsGiftItemId;
    std::string FacebookInviteMessage;
    std::string GiftFromGameTextTemplate, GiftFromVIPTextTemplate;
    RewardDictionary GiftFromGameReward, GiftFromVIPReward;
    std::int64_t GiftFromGameCooldown = 0, GiftFromVIPCooldown = 0;
    std::int64_t FriendsMinUpdateInterval = 0, GiftsMinUpdateInterval = 0;
    RewardDictionary InviteFriendReward, InvitedByFriendReward;
    std::string InviteFriendText, InvitedByFriendText;
    std::string FriendHelpRequestPowerupsText, FriendHelpRequestBingosText;
};

}
