/*
 * A pack needs consent only if it has an address and a file name, is neither cached nor shipped,
 * and the player hasn't agreed to that file yet.
 */
#include "content/DownloadConsentUtility.h"
#include "content/DownloadManager.h"
#include "model/GameFlow.h"
#include "system/PrivacyPolicyManager.h"

namespace bingo {

bool DownloadConsentUtility::NeedsConsent(const AssetBundleObject& bundle)
{
    auto file = bundle.GetFileName();
    return !bundle.Url.empty() && !file.empty() && !DownloadManager::Instance()->IsFileCachedOrLocal(file)
        && !PrivacyPolicyManager::Instance()->HasFileConsent(file);
}

bool DownloadConsentUtility::GameHasConsent(const Game& game) { return !NeedsConsent(game.Scene); }

}
