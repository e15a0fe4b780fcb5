#include "core/BingoConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

void BingoConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("images_configuration", ImagesConfiguration);
    tags.Read("sounds_configuration", SoundsConfiguration);
    tags.Read("daily_tasks", TasksConfig);
    QuestsConfig = tags.GetObjectByTag<boost::json::object>("quests");
    LevelsConfig.Initialize(tags);
    ShopConfig.Initialize(tags);
    DailyBonusConfig.Initialize(tags);
    BingoGameConfig.Initialize(tags);
    PlayerConfig.Initialize(tags);
    PowerupsConfig.Initialize(tags);
    PopupsData.Initialize(tags);
    RoomsConfig.Initialize(tags);
    ApplicationGames.Initialize(tags);
    ApplicationConfig.Initialize(tags);
    tags.Read("frames", FramesConfig);
    tags.Read("daubers", DaubersConfig);
    tags.Read("flags", FlagsConfig);
    EventsConfig.Initialize(tags);
    OffersConfiguration.Initialize(tags);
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
