/*
 * Changes the names, the avatar, the device list and the tag configuration of a profile.
 * GenerateFields raises one change for avatar and name together, and whoever calls the two
 * generators directly must raise it himself.
 */
#include "model/PersonalData.h"
#include "core/BingoConfig.h"
#include "core/MathUtility.h"

namespace bingo {

void PersonalData::SetName(const std::string& name, bool setGuestName)
{
    CurrentName = name;
    if(setGuestName) GuestName = name;
    OnChanged();
}

void PersonalData::GenerateFields(const ImagesConfiguration& images)
{
    // Both calls stand outside the condition, because || would skip the name once an avatar was
    // made.
    bool hasNewAvatar = GenerateAvatar(images), hasNewName = GenerateName();
    if(hasNewAvatar || hasNewName) OnChanged();
}

bool PersonalData::GenerateAvatar(const ImagesConfiguration& images)
{
    if(!CurrentAvatar.empty()) return false;
    CurrentAvatar = GuestAvatar = images.GetDefaultImage();
    return true;
}

bool PersonalData::GenerateName()
{
    if(!CurrentName.empty()) return false;
    CurrentName = GuestName = fmt::format("Guest_{}", MathUtility::GetRandom(200, 999999));
    return true;
}

void PersonalData::AddDevice(const std::string& id)
{
    if(std::ranges::find(Devices, id) != Devices.end()) return;
    Devices.push_back(id);
    OnChanged();
}

void PersonalData::SetTagConfig(const std::string& description, const std::string& fileName)
{
    // The copy lets the end of the method see whether anything differs, so setting the same values
    // again raises no change.
    auto before = Stored();
    TagConfigDescription = description;
    // An empty description clears the general text but leaves the Android one.
    if(!description.empty()) AndroidTagConfigDescription = description;
    TagConfigUrl = fileName;
    if(Stored() != before) OnChanged();
}

}
