#pragma once
#include "content/RequestsQueue.h"
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include "engine/Template.h"

namespace bingo {

class DownloadManager;
class ITagConfigProvider;
class PaymentManager;
class Player;
class PlayFabManager;
class PopupsManager;
struct PrivacyData;

// Where in the game an offer or an advertisement can come up. The numbers are those of the configuration.
enum class ScenarioLocation {
    ReturnToLobby = 0, LevelUp = 1, LevelUpVIP = 8, GameRoundOver = 11, AppLaunchPlayfabSynced = 12, WatchAdToPlayExoticBingo = 14, VIPExotic = 15,
    GameRoundOverExotic = 22, LevelUpExotic = 23, X2RoundRewards = 29, NewLevelCollectX2 = 32
};

// Offers and advertisements. In its disabled mode there are none: no place has an offer, and nothing is ever shown.
class OffersManager : public Singleton<OffersManager> {
public:
    void Initialize(OffersMode mode, const ITagConfigProvider& tags, Ref<PaymentManager> paymentManager, Ref<Player> player, Ref<PopupsManager> popupsManager,
        Ref<PlayFabManager> playFabManager, Ref<ResourcesQueue> adQueue, Ref<DownloadManager> downloadManager, const PrivacyData& privacyData);
    void InitializeAdProviders(const std::string& adMediationPlatform);
    void SetTags(const ITagConfigProvider& tags);
    void UpdateConsent(const PrivacyData& privacyData);
    void BlockAd(bool blocked, const std::string& reason, float plannedDurationSeconds);

    virtual bool CanShowOffer(ScenarioLocation) const { return false; }
    virtual Task<bool> ShowOfferAsync(ScenarioLocation) { co_return false; } // true when the player has seen it to its end

    OffersMode Mode() const { return mode; }
    bool KnowsLocalPopups() const { return mode != OffersMode::Disabled; }
    const Mould* TryGetLocalPopup(const std::string& name) const; // of those that ship

private:
    OffersMode mode = OffersMode::Disabled;
    std::vector<Template<>> localPopups;

    BOOST_DESCRIBE_CLASS(OffersManager, (Component), (), (), (localPopups))
};

}
