/*
 * Turns push messages into changes to the player and the screen. Start waits until the analytics
 * are initialized, then the handlers are added and the push service is started. Messages that
 * aren't the project's own are reported to the analytics and go no further. The others pass
 * through the dispatcher to HandleNotification, which changes balances first, then gives the gift
 * and shows its box, then opens the link. The data received last is remembered, so that opening
 * that message doesn't apply it twice.
 */
#include "system/CloudMessagingManager.h"
#include "analytics/Analytic.h"
#include "analytics/DevToDevAnalytic.h"
#include "analytics/Vocabulary.h"
#include "core/Configuration.h"
#include "core/Dispatcher.h"
#include "core/Logger.h"
#include "core/TimeManager.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "system/NotificationsPermissionConsentManager.h"
#include "ui/MessagePopup.h"
#include <charconv>

namespace bingo {

namespace {

constexpr auto Group = "NOTIFICATIONS";

// A whole number, blanks around it and a sign allowed.
std::optional<int> Number(std::string_view text)
{
    constexpr auto Blanks = " \t\r\n";
    auto first = text.find_first_not_of(Blanks);
    if(first == std::string_view::npos) return {};
    text = text.substr(first, text.find_last_not_of(Blanks) + 1 - first);
    // from_chars accepts a minus but no plus, so a single plus is dropped here. "+-5" keeps its
    // plus and is refused; without the second test it would be read as -5.
    if(text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    int value = 0;
    auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text has to be used up: " 12 " gives 12, while "12 coins", "3.5" and a number too
    // large for an int give nothing.
    return failure == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

// Throws where the addition would overflow. HandleNotification catches it, so the remaining
// changes of the message, its box and its link are left out.
int Sum(int value, int more)
{
    int sum = 0;
    if(__builtin_add_overflow(value, more, &sum)) throw std::out_of_range("the sum is too large");
    return sum;
}

struct Command {
    const char* key;
    void (*apply)(Player& player, int value);
};

constexpr auto Source = TransactionContext::FirebaseCm;

// The order of this table is the order in which changes are applied, whatever the order in the
// message. Each Add stands before its Set, so Set has the last word. Balances are set by adding
// the difference: with 300 coins, "AddCoins" 50 makes 350, and "SetCoins" 500 then adds 150.
const Command Commands[]{
    {"AddLevel", [](auto& player, int value) { player.Experience().SetLevel(Sum(player.Experience().Level, value)); }},
    {"SetLevel", [](auto& player, int value) { player.Experience().SetLevel(value); }},
    {"AddLevelVIP", [](auto& player, int value) { player.Experience().SetLevelVIP(Sum(player.Experience().LevelVIP, value)); }},
    {"SetLevelVIP", [](auto& player, int value) { player.Experience().SetLevelVIP(value); }},
    {"AddCoins", [](auto& player, int value) { player.AddCoins(value, Source, false); }},
    {"SetCoins", [](auto& player, int value) { player.AddCoins(value - player.Coins(), Source, false); }},
    {"AddBingoChips", [](auto& player, int value) { player.AddBingos(value, Source, false); }},
    {"SetBingoChips", [](auto& player, int value) { player.AddBingos(value - player.Bingo(), Source, false); }},
};

constexpr PowerUpType PowerUps[]{PowerUpType::ChestCell, PowerUpType::DoubleXp, PowerUpType::DoubleMoney, PowerUpType::DoubleWildCell,
    PowerUpType::InstantBingo, PowerUpType::MoneyCell, PowerUpType::WildCell};

}

// ---- The way here

void CloudMessagingManager::Start()
{
    if(!NotificationsPermissionConsentManager::IsNotificationsAvailable()) return;
    if(DevToDevAnalytic::IsInitialized()) InitializeMessagingService();
    else DevToDevAnalytic::Initialized.Add(this, &CloudMessagingManager::InitializeMessagingService);
}

void CloudMessagingManager::InitializeMessagingService()
{
    // Removed first, so that a repeated event can't add the handlers below a second time.
    DevToDevAnalytic::Initialized.Remove(this, &CloudMessagingManager::InitializeMessagingService);
    auto& service = *PushMessages::Instance();
    service.Registered.Add(this, &CloudMessagingManager::OnRegistered);
    service.RegistrationFailed.Add(this, &CloudMessagingManager::OnRegistrationFailed);
    service.Received.Add(this, &CloudMessagingManager::OnReceived);
    service.InvisibleReceived.Add(this, &CloudMessagingManager::OnInvisibleReceived);
    service.Opened.Add(this, &CloudMessagingManager::OnOpened);
    // Started only after the handlers are in place, so that they miss nothing it reports while
    // starting. An exception is reported to the analytics and doesn't reach the caller.
    try { service.Start(Configuration::Instance().firebaseConfig.Reveal()); }
    catch(...) { Analytic::SendError("error_dtd_msg_init", std::current_exception()); }
}

void CloudMessagingManager::OnRegistrationFailed(const std::string& error) { Logger::LogError("OnPushServiceRegistrationFailed: " + error, Group); }

void CloudMessagingManager::OnReceived(const PushMessages::Message& message)
{
    Analytic::SendEvent("push_notification_received");
    Receive(message);
}

void CloudMessagingManager::OnInvisibleReceived(const PushMessages::Message& message)
{
    Analytic::SendEvent("push_notification_invisible_received");
    Receive(message);
}

void CloudMessagingManager::Receive(const PushMessages::Message& message)
{
    if(!message.isOwn) return;
    // The work runs later, when the message may no longer exist and the manager may be gone. That
    // is why the data is copied and the reference is tested before use.
    Dispatcher::ExecuteInUpdate([self = Ref(this), data = message.data] {
        if(!self) return;
        // Remembered before it is handled, so that data whose handling fails halfway isn't applied
        // again when the player opens the message.
        self->lastReceivedData = data;
        self->HandleNotification(data);
    }, 1);
}

void CloudMessagingManager::OnOpened(const PushMessages::Message& message)
{
    Analytic::SendEvent("push_notification_opened");
    if(!message.isOwn || message.data.empty()) return;
    Dispatcher::ExecuteInUpdate([self = Ref(this), data = message.data] {
        // Data equal to what was received last has already been handled. Anything else is handled
        // now, also when nothing has been received in this run and lastReceivedData is still
        // empty.
        if(self && self->lastReceivedData != data) self->HandleNotification(data);
    }, 1);
}

// ---- What it brings

void CloudMessagingManager::HandleNotification(const Data& data)
{
    lastTime = TimeManager::UnixTime();
    // A failure skips whatever comes after it, box and link included, but changes made before it
    // stay.
    try {
        ApplyAdditionalData(data);
        ShowMessageBox(data);
        if(auto url = data.find("Url"); url != data.end()) engine::Platform::OpenUrl(url->second);
    }
    catch(const std::exception& failure) { Logger::LogError(fmt::format("Failed to read Notification message:{}", failure.what()), Group); }
}

// Applies the changes in a fixed order, up to the first that can't be read.
void CloudMessagingManager::ApplyAdditionalData(const Data& data)
{
    auto player = Player::Instance();
    auto read = [&](const std::string& key) -> std::optional<int> {
        auto found = data.find(key);
        if(found == data.end()) return {};
        auto value = Number(found->second);
        if(!value) throw std::runtime_error(key + " is no number");
        return value;
    };
    // A missing key is skipped, while a text that is no number throws and ends the whole method.
    for(auto& command : Commands) if(auto value = read(command.key)) command.apply(*player, *value);
    // The keys are built from the names of the enumerators: WildCell answers to "AddWildCell" and
    // "SetWildCell". Renaming an enumerator changes the keys that messages must use.
    for(auto type : PowerUps) {
        auto name = EnumName(type);
        if(auto value = read("Add" + name)) player->AddPowerups(*value, type, Source, false);
        if(auto value = read("Set" + name)) player->SetPowerupsCount(type, *value);
    }
    constexpr std::string_view Puzzle = "Puzzle";
    // What follows the prefix names the game: "Puzzle7" with "3" sets 3 for the game "7". Unlike
    // the other keys, one whose text is no number is passed over without ending the method.
    for(auto& [key, text] : data)
        if(auto value = Number(text); value && key.starts_with(Puzzle)) player->SetPuzzlesForGame(key.substr(Puzzle.size()), *value);
    if(auto value = read("AddPurchase")) player->Statistic().Set(&PlayerStatistic::PurchaseCount, Sum(player->Statistic().PurchaseCount, *value));
}

// The player gets the gift at once, because he may never close the box.
void CloudMessagingManager::ShowMessageBox(const Data& data)
{
    auto read = [&](const char* key, const char* otherwise) {
        auto found = data.find(key);
        return found == data.end() ? std::string(otherwise) : found->second;
    };
    // The text decides about the gift too: a message with a reward but no text gives nothing.
    if(!data.contains("MessageBoxText")) return;
    RewardDictionary reward;
    try {
        if(auto text = read("MessageBoxReward", ""); !text.empty()) reward = FromJson<RewardDictionary>(text);
        RewardUtility::Check(reward);
    }
    catch(...) {
        Analytic::ReportError("fcm_error_message_box_reward", "Failed to parse MessageBoxReward");
        // Needed also where the reward could be parsed but failed the check. The box still
        // appears, without a gift.
        reward.clear();
    }
    if(!reward.empty()) GameLogicAdapter::AddReward(reward, "Notification", false, false, 1);
    ShowNotificationMessageBox(read("MessageBoxText", ""), read("MessageBoxButton", "Ok"), read("MessageBoxTitle", ""), reward,
        PopupMode::WaitingInQueue);
}

}
