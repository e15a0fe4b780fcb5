/*
 * Fills the Managers structure from the singletons of the game in one go. The references are taken
 * as they are at the moment of the call, so it has to run when the managers can already be reached
 * through Instance(), and again if one of them is replaced.
 */
#include "application/Managers.h"
#include "application/ApplicationManager.h"
#include "backend/PlayFabManager.h"
#include "backend/SignInWithAppleManager.h"
#include "collections/BingoAlbumManager.h"
#include "content/DownloadManager.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "core/BingoResourcesManager.h"
#include "core/TimeManager.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "monetization/VIPManager.h"
#include "progression/QuestManager.h"
#include "system/PrivacyPolicyManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

void Managers::Initialize()
{
    OffersManager = bingo::OffersManager::Instance();
    VipManager = VIPManager::Instance();
    ScenesManager = bingo::ScenesManager::Instance();
    ResourcesManager = BingoResourcesManager::Instance();
    AudioManager = bingo::AudioManager::Instance();
    PlayFabManager = bingo::PlayFabManager::Instance();
    DownloadManager = bingo::DownloadManager::Instance();
    SignInWithAppleManager = bingo::SignInWithAppleManager::Instance();
    // This one points back to the object that keeps a Managers structure as a member. Its
    // Instance() casts the general Application singleton to the game's own class.
    ApplicationManager = bingo::ApplicationManager::Instance();
    PrivacyPolicyManager = bingo::PrivacyPolicyManager::Instance();
    PaymentManager = bingo::PaymentManager::Instance();
    TimeManager = bingo::TimeManager::Instance();
    PopupsManager = bingo::PopupsManager::Instance();
    BingoAlbumManager = bingo::BingoAlbumManager::Instance();
    QuestManager = bingo::QuestManager::Instance();
}

}
