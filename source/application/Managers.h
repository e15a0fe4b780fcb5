/*
 * Bundles references to the game's managers, so that one parameter can stand for them all. The
 * fields have no use until Initialize has taken them from the singletons.
 */
#pragma once
#include "engine/Object.h"

namespace bingo {

// Declarations are enough here, and for ApplicationManager they are needed: its header includes
// this one to hold a Managers by value.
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

// References to all managers, for code that takes them as one parameter.
struct Managers {
    // Where a field has the same name as its class, the type is written with bingo::, because a
    // name may not change its meaning within the structure.
    engine::Ref<bingo::OffersManager> OffersManager;
    engine::Ref<VIPManager> VipManager;
    engine::Ref<bingo::ScenesManager> ScenesManager;
    engine::Ref<BingoResourcesManager> ResourcesManager;
    engine::Ref<bingo::AudioManager> AudioManager;
    engine::Ref<bingo::PlayFabManager> PlayFabManager;
    engine::Ref<bingo::DownloadManager> DownloadManager;
    engine::Ref<bingo::SignInWithAppleManager> SignInWithAppleManager;
    engine::Ref<bingo::ApplicationManager> ApplicationManager;
    engine::Ref<bingo::PrivacyPolicyManager> PrivacyPolicyManager;
    engine::Ref<bingo::PopupsManager> PopupsManager;
    engine::Ref<bingo::PaymentManager> PaymentManager;
    engine::Ref<bingo::TimeManager> TimeManager;
    engine::Ref<bingo::BingoAlbumManager> BingoAlbumManager;
    engine::Ref<bingo::QuestManager> QuestManager;

    void Initialize();
};

}
