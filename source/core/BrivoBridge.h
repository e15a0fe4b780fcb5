#pragma once
#include "core/Singleton.h"

namespace bingo {

// Asks the device for what only it knows: who recommended the game, and what else is installed. This machine has no
// store that would tell, so the answer comes at once: nobody did, and there is nothing beside this game.
class BrivoBridge : public Singleton<BrivoBridge> {
public:
    // ---- Who recommended the game: the text of the link that it was installed by
    Event<> InstallReferrerFetched;
    bool IsReferrerFetched() const { return isReferrerFetched; }
    const std::string& ReferrerString() const { return referrerString; }
    void OnReferrerFetched(std::string referrer);

    // ---- The device: its system's version, 0 where that says nothing, and what else is installed
    int ApiLevel() const { return apiLevel; }
    bool IsLowRamDevice() const { return apiLevel >= 19 && isLowRamDevice; } // older systems don't know
    void OpenStorageSettings() const; // fails where there are none
    bool IsAppInstalled(const std::string& packageId) const;

protected:
    void UniqueAwake() override;

private:
    int apiLevel = 0;
    bool isLowRamDevice = false;
    bool isReferrerFetched = false;
    std::string referrerString;

    BOOST_DESCRIBE_CLASS(BrivoBridge, (Component), (), (), (apiLevel, isLowRamDevice))
};

}
