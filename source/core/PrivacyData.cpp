/*
 * Turns the consent strings in the preferences into plain answers for the advertising networks.
 * Read builds both halves afresh at each call and keeps nothing between calls. The European half
 * starts from the permissive defaults of GDPRData and replaces them only where the law applies.
 * The American half decodes one section of a GPP string, and whatever can't be read there ends as
 * "doesn't apply".
 */
#include "core/PrivacyData.h"
#include "core/Logger.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "engine/Preferences.h"

namespace bingo {

namespace {

using engine::preferences, engine::Split;

// The networks and what grants each: provider ids of the additional consent, and a vendor of the common list.
struct Network {
    // A pointer to the member, so that one loop in ReadGdpr can set the flag of each network.
    bool GDPRData::*flag;
    std::vector<std::string_view> providers;
    // Counted from 1; 0 means no vendor, as it leads to index -1, which IsGranted denies.
    int vendor;
};
const std::vector<Network> Networks{
    {&GDPRData::ApplovinConsent, {"1301"}, 0},
    {&GDPRData::LiftoffConsent, {"1423", "3163", "2159", "4367", "43469"}, 667},
    {&GDPRData::EngineAdsConsent, {"3234", "5125"}, 0},
    {&GDPRData::ChartboostConsent, {"2898", "4635"}, 0},
    {&GDPRData::PangleDspConsent, {"3100"}, 0},
    {&GDPRData::InMobiConsent, {"1694", "43462", "12123"}, 333},
    {&GDPRData::MintegralConsent, {"4690", "4096", "43415"}, 867},
};
constexpr int PublisherPurposes = 11, PurposesForAnId = 4;

// The strings hold one character for each purpose or vendor. An index outside the text counts as
// not granted, so short or empty strings need no check by the caller.
bool IsGranted(const std::string& text, int index) { return index >= 0 && index < int(text.size()) && text[std::size_t(index)] == '1'; }

GDPRData ReadGdpr()
{
    GDPRData data;
    data.GDPRApplies = preferences.GetInt("IABTCF_gdprApplies") == 1;
    // Leaves the remaining fields at their defaults, which allow everything.
    if(!data.GDPRApplies) return data;
    data.PolicyVersion = preferences.GetInt("IABTCF_PolicyVersion");

    auto additional = Split(preferences.GetString("IABTCF_AddtlConsent"), "~");
    // The ids stand after the first "~", parted by dots: "1~1301.3234" gives 1301 and 3234, which
    // grants Applovin and EngineAds.
    auto providers = additional.size() > 1 ? Split(additional[1], ".") : std::vector<std::string>();
    auto vendors = preferences.GetString("IABTCF_VendorConsents"), vendorInterests = preferences.GetString("IABTCF_VendorLegitimateInterests");
    // One of three sources is enough: a listed provider id, the vendor's consent or its legitimate
    // interest. Vendor 667 is looked up at index 666.
    for(auto& network : Networks)
        data.*network.flag = std::ranges::find_first_of(providers, network.providers) != providers.end()
            || IsGranted(vendors, network.vendor - 1) || IsGranted(vendorInterests, network.vendor - 1);

    auto publisher = preferences.GetString("IABTCF_PublisherConsent"), interests = preferences.GetString("IABTCF_PublisherLegitimateInterests");
    // With both strings empty the loop doesn't run and the default true stays. Otherwise each of
    // the 11 purposes needs a '1' in at least one of the two.
    for(int i = 0; i < PublisherPurposes && !(publisher.empty() && interests.empty()); ++i)
        if(!IsGranted(publisher, i) && !IsGranted(interests, i)) data.HasValidPublisherConsent = false;

    auto purposes = preferences.GetString("IABTCF_PurposeConsents");
    data.CanUseId = data.HasValidPublisherConsent;
    // Unlike above, a missing string denies here: the first four purposes must all be granted, on
    // top of the publisher's consent.
    for(int i = 0; i < PurposesForAnId; ++i) data.CanUseId = data.CanUseId && IsGranted(purposes, i);
    return data;
}

void LogFailure(const std::string& message) { Logger::LogError(message, "UMP_CONSENT"); }

// 1: opted out of the sale, 2: not; nothing when it isn't known.
std::optional<int> GetSaleOptOut(const std::string& header, int section)
{
    constexpr int OutOfScope = -1;
    // Where the two-bit opt-out field begins, counted from the highest bit of the first byte. It
    // depends on the section's layout; -1 marks a section that isn't read.
    int bit = section == 7 ? 18 : section >= 8 && section <= 22 ? 16 : -1;
    if(bit < 0) {
        if(section != OutOfScope) LogFailure(fmt::format("Unsupported US section ID: {}", section));
        return {};
    }
    auto sections = Split(header, "~");
    if(sections.size() < 2) return LogFailure("Invalid GPP format: " + header), std::nullopt;
    // Only the part before the first dot holds the field; what follows it is dropped.
    auto core = Split(sections[1], ".")[0], text = core;
    // The text is Base64 in its URL form, so two characters are swapped back and the padding
    // restored: 6 characters are filled up to 8 with "==".
    std::replace(text.begin(), text.end(), '-', '+');
    std::replace(text.begin(), text.end(), '_', '/');
    text.resize((text.size() + 3) / 4 * 4, '=');
    auto bytes = engine::FromBase64(text);
    if(!bytes) return LogFailure("Failed to decode Base64 URL: '" + core + "'"), std::nullopt;
    if(std::size_t(bit / 8) >= bytes->size())
        return LogFailure(fmt::format("Bit index {} is out of bounds for {} bytes", bit, bytes->size())), std::nullopt;
    // Bit 18 lies in byte 2 and needs a shift of 6 - 2 = 4: a byte of 0x10 gives 1, opted out. The
    // cast keeps a byte above 127 from becoming negative.
    int value = (unsigned char)(*bytes)[std::size_t(bit / 8)] >> (6 - bit % 8) & 3; // the fields never cross a byte
    return value == 1 || value == 2 ? std::optional(value) : std::nullopt;
}

UsConsent ReadUs()
{
    auto header = preferences.GetString("IABGPP_HDR_GppString"), section = preferences.GetString("IABGPP_GppSID");
    // Fewer than 9 characters keep std::stoi within int. A leading minus is let through for -1,
    // which GetSaleOptOut passes over without a log entry; a lone "-" or a list of ids is refused.
    bool isNumber = !section.empty() && section.size() < 9
        && section.find_first_not_of("0123456789", section[0] == '-') == std::string::npos && section != "-";
    if(header.empty() || !isNumber) return {};
    auto answer = GetSaleOptOut(header, std::stoi(section));
    // An unknown answer gives false for both, so DoNotSell is never set without Applies.
    return {answer.has_value(), answer == 1};
}

}

PrivacyData PrivacyData::Read() { return {ReadGdpr(), ReadUs()}; }

}
