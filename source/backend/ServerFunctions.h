#pragma once
#include "model/Gifts.h"
#include "model/PurchasesStatistic.h"

namespace bingo {

// What the game's own functions on the server take and answer, as JSON. Each is called by its name with one record.

// ---- Requests

struct RequestDto { // also of "GetUserData" and "DeleteMyAccount"
    std::string Token; // the ticket of the sign-in
};
BOOST_DESCRIBE_STRUCT(RequestDto, (), (Token))

struct LockAccountRequestDto : RequestDto { // "LockIfFree" and "LockAccount"
    bingo::Platform Platform = bingo::Platform::Android;
    std::string DeviceID, Model;
    std::optional<std::string> LastToken; // "LockAccount": of the lock that the player takes over
    std::vector<std::string> Keys;        // of the player's data, those that the answer is to bring
};
BOOST_DESCRIBE_STRUCT(LockAccountRequestDto, (RequestDto), (Platform, DeviceID, Model, LastToken, Keys))

enum class UserDataPermission { Private, Public }; // others may read it
BOOST_DESCRIBE_ENUM(UserDataPermission, Private, Public)

struct UpdateUserDataRequestDto : RequestDto { // "UpdateUserData"
    std::map<std::string, std::string> Data; // JSON texts, by container
    std::optional<UserDataPermission> Permission;
};
BOOST_DESCRIBE_STRUCT(UpdateUserDataRequestDto, (RequestDto), (Data, Permission))

struct StatisticUpdate {
    std::string StatisticName;
    int Value = 0;
};
BOOST_DESCRIBE_STRUCT(StatisticUpdate, (), (StatisticName, Value))

struct UpdatePlayerStatisticsDto : RequestDto { // "UpdatePlayerStatistics"
    std::vector<StatisticUpdate> Statistics;
};
BOOST_DESCRIBE_STRUCT(UpdatePlayerStatisticsDto, (RequestDto), (Statistics))

struct AddFriendDto : RequestDto { // "AddFriend"
    std::string FriendId, PlayerId;
};
BOOST_DESCRIBE_STRUCT(AddFriendDto, (RequestDto), (FriendId, PlayerId))

struct SendGiftsDto : RequestDto { // "SendGifts"
    std::vector<std::string> Friends;
    std::string ItemId, SenderName;
};
BOOST_DESCRIBE_STRUCT(SendGiftsDto, (RequestDto), (Friends, ItemId, SenderName))

struct ClaimGiftsDto : RequestDto { // "ClaimGifts"
    std::vector<GiftItemDTO> Items;
    std::string SenderName;
};
BOOST_DESCRIBE_STRUCT(ClaimGiftsDto, (RequestDto), (Items, SenderName))

// ---- Answers

struct ResponseDto {
    bool Result = false; // false: another device holds the account, as named here
    std::string Token, Platform, Model;
};
BOOST_DESCRIBE_STRUCT(ResponseDto, (), (Result, Token, Platform, Model))

// A player's data as the server gives them out.
struct UserDataRecord {
    std::optional<std::string> Value;
    std::optional<UserDataPermission> Permission;
};
BOOST_DESCRIBE_STRUCT(UserDataRecord, (), (Value, Permission))
using StoredUserData = std::map<std::string, UserDataRecord>;
std::map<std::string, std::string> TextsOf(const StoredUserData& data);

struct GetUserDataResponseDto : ResponseDto { // also of the two lock functions
    std::optional<StoredUserData> Data;
};
BOOST_DESCRIBE_STRUCT(GetUserDataResponseDto, (ResponseDto), (Data))

struct AddFriendResponseDto : ResponseDto {
    std::optional<int> ErrorCode;
    std::vector<std::string> FriendTags;
};
BOOST_DESCRIBE_STRUCT(AddFriendResponseDto, (ResponseDto), (ErrorCode, FriendTags))

}

template<> inline constexpr bool engine::JsonByName<bingo::UserDataPermission> = true;
