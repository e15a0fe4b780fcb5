/*
 * Keeps two packs loaded through references at the download manager, and puts their pictures into
 * atlases that are in use. Each keeper has a key of its own, under which it adds and removes its
 * reference. The daubers' reference follows the player's choice, while the flags' reference waits
 * until the pack is on the device. The pictures are taken over when the manager reports a pack as
 * loaded.
 */
#include "content/BundleKeepers.h"
#include "content/DownloadManager.h"
#include "core/PresentationConfig.h"
#include "engine/Codecs.h"
#include "model/PersonalData.h"

namespace bingo {

DaubersBundleKeeper::DaubersBundleKeeper(Ref<PersonalData> personalData, const DaubersConfig& config)
    : downloadManager(DownloadManager::Instance()), personalData(personalData), config(config), referenceKey("DaubersBundleKeeper_" + NewGuid())
{
    personalData->Changed.Add(this, &DaubersBundleKeeper::Refresh);
    if(downloadManager) downloadManager->AssetBundleLoaded.Add(this, &DaubersBundleKeeper::OnAssetBundleLoaded);
    // Comes after the handlers are added, so that a load started by this reference is heard.
    Refresh();
}

void DaubersBundleKeeper::Refresh() { Hold(personalData && personalData->Dauber.Number != Dauber::DefaultStyleNumber ? config.AssetBundle.Url : ""); }

void DaubersBundleKeeper::Hold(const std::string& url)
{
    // Refresh runs after each change of the personal data, so an unchanged address has to end
    // here, or the reference would be released and taken again.
    if(url == referencedBundleUrl || !downloadManager) return;
    auto former = std::exchange(referencedBundleUrl, url);
    if(!former.empty()) downloadManager->RemoveReferenceFromAssetBundle(former, referenceKey);
    if(!url.empty()) downloadManager->AddReferenceToAssetBundle(url, referenceKey);
}

void DaubersBundleKeeper::OnAssetBundleLoaded(const std::string& url, const std::string& error)
{
    if(!error.empty() || url != config.AssetBundle.Url) return; // it doesn't matter who asked for the pack
    auto loaded = downloadManager->LoadAssetFromAssetBundle<Atlas>(AssetBundleObject::DaubersAtlas, url);
    // The pack can be reported more than once; the same atlas is joined only once.
    if(!loaded || loaded == daubers) return;
    daubers = loaded;
    Atlas::Shipped().Join(daubers);
}

FlagsBundleKeeper::FlagsBundleKeeper(const FlagsConfig& config, Ref<Atlas> referenceAtlas)
    : downloadManager(DownloadManager::Instance()), config(config), referenceAtlas(referenceAtlas), referenceKey("FlagsBundleKeeper_" + NewGuid())
{
    // AreFlagsHere asks the keeper that was made last.
    keeper = this;
    downloadManager->AssetBundleLoaded.Add(this, &FlagsBundleKeeper::OnAssetBundleLoaded);
    downloadManager->AssetBundlePreloaded.Add(this, &FlagsBundleKeeper::OnAssetBundlePreloaded);
    Refresh();
}

FlagsBundleKeeper::~FlagsBundleKeeper()
{
    // Empties the atlas before the reference that keeps the flags' pack loaded is given up.
    if(referenceAtlas) referenceAtlas->Replace({});
    if(downloadManager && !referencedBundleUrl.empty()) downloadManager->RemoveReferenceFromAssetBundle(referencedBundleUrl, referenceKey);
}

void FlagsBundleKeeper::Refresh()
{
    auto& url = config.AssetBundle.Url;
    // Once a reference is held, a new address is ignored. If the file isn't here yet,
    // OnAssetBundlePreloaded tries again.
    if(url.empty() || !referencedBundleUrl.empty() || !downloadManager->IsFileCachedOrLocal(url)) return;
    referencedBundleUrl = url;
    downloadManager->AddReferenceToAssetBundle(url, referenceKey);
}

void FlagsBundleKeeper::OnAssetBundlePreloaded(const std::string& url)
{
    if(url == config.AssetBundle.Url) Refresh();
}

bool FlagsBundleKeeper::IsReady() const { return isReady || config.AssetBundle.Url.empty(); }

void FlagsBundleKeeper::OnAssetBundleLoaded(const std::string& url, const std::string& error)
{
    // A failed load leaves isReady false, so a later one can still fill the atlas. After the first
    // success, further reports change nothing.
    if(isReady || !error.empty() || url != config.AssetBundle.Url) return;
    auto flags = downloadManager->LoadAssetFromAssetBundle<Atlas>(AssetBundleObject::FlagsAtlas, url);
    if(!flags) return;
    referenceAtlas->Replace(flags);
    isReady = true;
}

}
