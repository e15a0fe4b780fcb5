#pragma once
#include "model/Dauber.h"
#include "model/ProfileRecord.h"

namespace bingo {

struct ImagesConfiguration;

struct PersonalDataFields {
    std::vector<std::string> Devices; // on which this profile was played
    std::string IOSAppVersion, AndroidAppVersion;
    std::int64_t TagConfigVersion = 0;
    std::string TagConfigDescription, AndroidTagConfigDescription, IOSTagConfigDescription, TagConfigUrl;
    bool DoNotSellMyPersonalInformation = false;
    bingo::Dauber Dauber;
    std::string Frame = "default.png"; // empty: the player wants none
    std::string CountryCode;
    std::string CurrentAvatar, CurrentName; // what others see: the social network's while signed in, else the guest's
    std::string GuestAvatar, GuestName;
    bool IsPublic = true; // others may look at the profile
    std::string InstallSource;
    bool operator==(const PersonalDataFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(PersonalDataFields, (), (Devices, IOSAppVersion, AndroidAppVersion, TagConfigVersion, TagConfigDescription,
    AndroidTagConfigDescription, IOSTagConfigDescription, TagConfigUrl, DoNotSellMyPersonalInformation, Dauber, Frame, CountryCode,
    CurrentAvatar, CurrentName, GuestAvatar, GuestName, IsPublic, InstallSource))

// The player as others see him, and the devices he plays on.
class PersonalData : public ProfileRecord<PersonalDataFields> {
public:
    void SetName(const std::string& name, bool setGuestName);

    // Gives an avatar and a name to a player who hasn't chosen any yet.
    void GenerateFields(const ImagesConfiguration& images);
    bool GenerateAvatar(const ImagesConfiguration& images); // these two don't raise Changed
    bool GenerateName();

    void AddDevice(const std::string& id);
    void SetTagConfig(const std::string& description, const std::string& fileName);
};

}
