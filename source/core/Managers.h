#pragma once
#include "engine/Object.h"

namespace bingo {

class ApplicationManager;
class AudioManager;
class BingoAlbumManager;
class BingoResourcesManager;
class DownloadManager;
class OffersManager;
class PaymentManager;
class PlayFabManager;
class PopupsManager;
class PrivacyPolicyManager;
class QuestManager;
class ScenesManager;
class SignInWithAppleManager;
class TimeManager;
class VIPManager;

// The managers that features are handed instead of reading globals. A snapshot: it does not follow a later
// replacement, and a manager that doesn't exist leaves its place empty.
struct Managers {
    engine::Ref<OffersManager> offersManager;
    engine::Ref<VIPManager> vipManager;
    engine::Ref<ScenesManager> scenesManager;
    engine::Ref<BingoResourcesManager> resourcesManager;
    engine::Ref<AudioManager> audioManager;
    engine::Ref<PlayFabManager> playFabManager;
    engine::Ref<DownloadManager> downloadManager;
    engine::Ref<SignInWithAppleManager> signInWithAppleManager;
    engine::Ref<ApplicationManager> applicationManager;
    engine::Ref<PrivacyPolicyManager> privacyPolicyManager;
    engine::Ref<PopupsManager> popupsManager;
    engine::Ref<PaymentManager> paymentManager;
    engine::Ref<TimeManager> timeManager;
    engine::Ref<BingoAlbumManager> bingoAlbumManager;
    engine::Ref<QuestManager> questManager;

    void Initialize();
};

}
