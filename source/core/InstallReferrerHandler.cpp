/*
 * Packs a player's balance into a Play Store link and, in the game installed through it, turns the
 * link back into numbers. GenerateUrl writes the fields as text split by semicolons, encodes it
 * and puts it behind a marker; ParseUrl finds the marker, decodes what follows and leaves the rest
 * to FromString. ReadReferrerParamsAsync waits until the bridge has the referrer, then sets a
 * stored flag before it parses.
 */
#include "core/InstallReferrerHandler.h"
#include "analytics/Analytic.h"
#include "core/BrivoBridge.h"
#include "core/FormatUtility.h"
#include "core/PersistenceManager.h"
#include <charconv>
#include <sstream>

namespace bingo {

using namespace engine;

namespace {

// Shared by GenerateUrl and ParseUrl: a referrer without it counts as no link.
constexpr std::string_view Marker = "bingoId";
constexpr auto CheckedKey = "InstallReferrerCheck";
constexpr auto StorePage = "https://play.google.com/store/apps/details?id=";

using Params = InstallReferrerHandler::ReferrerParams;

// All numbers, in the order in which they are written.
template<class P, class See> void ForEachNumber(P& params, const See& see)
{
    // The text holds no field names, so a number is known by its place alone. Moving one changes
    // the meaning of links already made.
    see(params.Level);
    see(params.BingoChips);
    see(params.Coins);
    for(auto count : {&Params::InstantBingoPowerups, &Params::MoneyCellPowerups, &Params::DoubleXpPowerups, &Params::WildCellPowerups,
        &Params::DoubleWildCellPowerups, &Params::ChestCellPowerups, &Params::DoubleMoneyPowerups}) see(params.*count);
    see(params.CoinsReward);
}

}

// ---- The parameters as text

std::string Params::ConvertToString() const
{
    std::string text;
    ForEachNumber(*this, [&](auto number) { text += std::to_string(number) + ";"; });
    return text + AppId;
}

std::optional<Params> Params::FromString(const std::string& text)
{
    try {
        std::istringstream input(text);
        std::vector<std::string> pieces;
        for(std::string piece; std::getline(input, piece, ';');)
            if(!piece.empty()) pieces.push_back(piece);

        Params params;
        auto piece = pieces.begin();
        ForEachNumber(params, [&](auto& number) {
            if(piece == pieces.end()) throw std::invalid_argument("there is too little of it");
            // The whole piece must be a number that fits the field's type: "12x" fails, and so
            // does a Level too big for an int. One bad piece discards the whole text.
            auto [end, failure] = std::from_chars(piece->data(), piece->data() + piece->size(), number);
            if(failure != std::errc() || end != piece->data() + piece->size()) throw std::invalid_argument(*piece + " is no number");
            ++piece;
        });
        params.CoinsReward = std::max<std::int64_t>(params.CoinsReward, 0); // a link may give, and never take
        // An empty AppId leaves no piece behind, so its absence is no failure.
        if(piece != pieces.end()) params.AppId = *piece;
        return params;
    }
    catch(...) { Analytic::ReportError("error_install_referrer_decode", "Failed to decode Install referrer error"); }
    return {};
}

// ---- The link

std::string InstallReferrerHandler::GenerateUrl(const ReferrerParams& parameters, const std::string& targetPackageId)
{
    return fmt::format("{}{}&referrer={}{}", StorePage, targetPackageId, Marker, FormatUtility::ToBase64EscapedString(parameters.ConvertToString()));
}

std::optional<Params> InstallReferrerHandler::ParseUrl(const std::string& referrer)
{
    auto at = referrer.find(Marker);
    // An install without our link is ordinary, so it isn't reported, unlike text that can't be
    // decoded.
    if(at == std::string::npos) return {};
    std::string text;
    try { text = FormatUtility::FromBase64EscapedString(referrer.substr(at + Marker.size())); }
    catch(...) {
        Analytic::ReportError("error_install_referrer_parse_url", "Failed to parse ReferrerUrl " + referrer);
        return {};
    }
    return ReferrerParams::FromString(text);
}

// ---- Reading it

bool InstallReferrerHandler::WasInstallReferrerChecked() { return PersistenceManager::GetInt(CheckedKey, 0) > 0; }

Task<std::optional<Params>> InstallReferrerHandler::ReadReferrerParamsAsync(CancelToken token)
{
    auto bridge = BrivoBridge::Instance();
    if(WasInstallReferrerChecked() || !bridge) co_return std::nullopt;
    if(!bridge->IsReferrerFetched()) co_await bridge->InstallReferrerFetched.Next(token);
    // The flag may have changed during the wait. From here to SetInt nothing suspends.
    if(WasInstallReferrerChecked()) co_return std::nullopt; // another caller has got it meanwhile
    // Set before parsing, so a link that can't be read is used up too.
    PersistenceManager::SetInt(CheckedKey, 1);
    PersistenceManager::Save();
    co_return ParseUrl(bridge->ReferrerString());
}

}
