#pragma once
#include "core/ApplicationConfig.h"
#include "core/BingoGameConfig.h"
#include "core/CardsConfig.h"
#include "core/GameEvents.h"
#include "core/LevelsConfig.h"
#include "core/PlayerConfig.h"
#include "core/PresentationConfig.h"
#include "core/RoomsConfig.h"
#include "core/SocialConfig.h"
#include "core/StickersConfig.h"
#include "engine/Object.h"

namespace bingo {

// The whole configuration with its types, a section for each feature. There is one for the whole run; when a new
// configuration comes into force it is filled again in place: hold a section, not what lies in it.
class BingoConfig : public engine::Object {
public:
    void Initialize(const ITagConfigProvider& tags); // the first tag that is missing or wrong ends it

    bingo::ImagesConfiguration ImagesConfiguration;
    SoundConfiguration SoundsConfiguration;
    boost::json::object TasksConfig; // the daily tasks read it
    boost::json::object QuestsConfig; // the quests read it; empty without any
    std::string GamesServer; // of the content packs
    bingo::LevelsConfig LevelsConfig;
    bingo::ShopConfig ShopConfig;
    bingo::DailyBonusConfig DailyBonusConfig;
    bingo::BingoGameConfig BingoGameConfig;
    bingo::PlayerConfig PlayerConfig;
    bingo::PowerupsConfig PowerupsConfig;
    bingo::PopupsData PopupsData;
    bingo::RoomsConfig RoomsConfig;
    bingo::ApplicationGames ApplicationGames;
    bingo::ApplicationConfig ApplicationConfig;
    bingo::FramesConfig FramesConfig;
    bingo::DaubersConfig DaubersConfig;
    bingo::FlagsConfig FlagsConfig;
    GameEventsConfig EventsConfig;
    bingo::OffersConfiguration OffersConfiguration;
    bingo::SocialConfig SocialConfig;
    bingo::CardsConfig CardsConfig;
    bingo::GameFlowConfig GameFlowConfig;
    bingo::StickersConfig StickersConfig;
};

}
