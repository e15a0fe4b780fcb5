#pragma once
#include "engine/Atlas.h"
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class DownloadManager;
class PersonalData;
struct DaubersConfig;
struct FlagsConfig;

// Keeps the pack of the daubers loaded as long as the player uses one of them.
class DaubersBundleKeeper : public Object {
public:
    DaubersBundleKeeper(Ref<PersonalData> personalData, const DaubersConfig& config);
    ~DaubersBundleKeeper() override { Hold(""); }
    void Refresh(); // after the configuration or the player's choice has changed

private:
    void Hold(const std::string& url); // empty: releases the pack
    void OnAssetBundleLoaded(const std::string& url, const std::string& error);

    Ref<DownloadManager> downloadManager;
    Ref<PersonalData> personalData;
    const DaubersConfig& config; // a section of the configuration: it lives for the whole run
    std::string referenceKey, referencedBundleUrl;
    Ref<Atlas> daubers; // its pictures
};

// Fills in the flags of the countries once their pack is on the device. It never downloads anything.
class FlagsBundleKeeper : public Object {
public:
    FlagsBundleKeeper(const FlagsConfig& config, Ref<Atlas> referenceAtlas);
    ~FlagsBundleKeeper() override;
    void Refresh(); // after the configuration has changed; flags that are shown already stay
    bool IsReady() const; // also true without a pack, since the shipped flags are enough then
    static bool AreFlagsHere() { return !keeper || keeper->IsReady(); }

private:
    void OnAssetBundleLoaded(const std::string& url, const std::string& error);
    void OnAssetBundlePreloaded(const std::string& url);

    Ref<DownloadManager> downloadManager;
    const FlagsConfig& config;
    Ref<Atlas> referenceAtlas;
    std::string referenceKey, referencedBundleUrl;
    bool isReady = false;
    static inline Ref<FlagsBundleKeeper> keeper; // the one that the game uses
};

}
