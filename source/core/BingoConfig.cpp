#include "core/BingoConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

std::vector<BingoConfig::Maker>& BingoConfig::Makers()
{
    static std::vector<Maker> makers;
    return makers;
}

BingoConfig::BingoConfig()
{
    for(auto make : Makers()) sections.push_back(make());
}

void BingoConfig::Initialize(const ITagConfigProvider& tags)
{
    BingoConfig read;
    read.ApplicationGames.CoinsReward = ApplicationGames.CoinsReward; // stays when the new configuration has none
    read.CommonConfig::Initialize(tags);
    for(auto& section : read.sections) section->Read(tags);

    static_cast<CommonConfig&>(*this) = std::move(read);
    for(std::size_t i = 0; i < sections.size(); ++i) sections[i]->Take(*read.sections[i]);
}

void CommonConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("images_configuration", ImagesConfiguration);
    tags.Read("sounds_configuration", SoundsConfiguration);
    LevelsConfig.Initialize(tags);
    DailyBonusConfig.Initialize(tags);
    BingoGameConfig.Initialize(tags);
    PlayerConfig.Initialize(tags);
    PowerupsConfig.Initialize(tags);
    RoomsConfig.Initialize(tags);
    ApplicationGames.Initialize(tags);
    ApplicationConfig.Initialize(tags);
    tags.Read("frames", FramesConfig);
    tags.Read("daubers", DaubersConfig);
    tags.Read("flags", FlagsConfig);
    EventsConfig.Initialize(tags);
    SocialConfig.Initialize(tags);
    CardsConfig.Initialize(tags);
    GameFlowConfig.Initialize(tags);
    StickersConfig.Initialize(tags);

    auto& server = GamesServer = tags.GetObjectByTag<std::string>("games_server");
    if(server.empty()) return;
    StickersConfig.SetServer(server);
    DaubersConfig.AssetBundle.SetServer(server);
    FlagsConfig.AssetBundle.SetServer(server);
    GameFlowConfig.SetServer(server);
    ApplicationConfig.SetServer(server);
    DailyBonusConfig.SetServer(server);
}

}
