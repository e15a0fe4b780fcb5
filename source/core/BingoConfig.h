#pragma once
#include "core/ApplicationConfig.h"
#include "core/BingoGameConfig.h"
#include "core/CardsConfig.h"
#include "core/DailyBonusConfig.h"
#include "core/GameEvents.h"
#include "core/LevelsConfig.h"
#include "core/PlayerConfig.h"
#include "core/PresentationConfig.h"
#include "core/RoomsConfig.h"
#include "core/SocialConfig.h"
#include "core/StickersConfig.h"
#include "engine/Object.h"

namespace bingo {

class ITagConfigProvider;

// The sections that many parts of the game use.
struct CommonConfig {
    void Initialize(const ITagConfigProvider& tags);

    bingo::ImagesConfiguration ImagesConfiguration;
    SoundConfiguration SoundsConfiguration;
    std::string GamesServer; // of the content packs
    bingo::LevelsConfig LevelsConfig;
    bingo::DailyBonusConfig DailyBonusConfig;
    bingo::BingoGameConfig BingoGameConfig;
    bingo::PlayerConfig PlayerConfig;
    bingo::PowerupsConfig PowerupsConfig;
    bingo::RoomsConfig RoomsConfig;
    bingo::ApplicationGames ApplicationGames;
    bingo::ApplicationConfig ApplicationConfig;
    bingo::FramesConfig FramesConfig;
    bingo::DaubersConfig DaubersConfig;
    bingo::FlagsConfig FlagsConfig;
    GameEventsConfig EventsConfig;
    bingo::SocialConfig SocialConfig;
    bingo::CardsConfig CardsConfig;
    bingo::GameFlowConfig GameFlowConfig;
    bingo::StickersConfig StickersConfig;
};

// The whole configuration with its types. Beside what is common to all, each feature has a section of its own. It declares
// the section beside the code that reads it, and registers it in the same file.
//
//   struct QuestsConfig { void Initialize(const ITagConfigProvider& tags); ... };
//   REGISTER_SECTION(QuestsConfig)
//   auto& quests = GameContext::BingoConfig->Get<QuestsConfig>();
//
// There is one object for the whole run, and a new configuration fills it again in place. So keep a reference to a
// section, but never to something inside it.
class BingoConfig : public engine::Object, public CommonConfig {
public:
    BingoConfig();
    void Initialize(const ITagConfigProvider& tags); // a tag that is missing or wrong is a failure, and changes nothing

    template<class T> T& Get() const { return static_cast<SectionOf<T>&>(*sections.at(Index<T>)).value; }

    template<class T> static bool Register()
    {
        if(Index<T> != None) throw std::logic_error("a section of the configuration is registered twice");
        Index<T> = Makers().size();
        Makers().push_back([]() -> std::unique_ptr<Section> { return std::make_unique<SectionOf<T>>(); });
        return true;
    }

private:
    struct Section {
        virtual ~Section() = default;
        virtual void Read(const ITagConfigProvider& tags) = 0;
        virtual void Take(Section& other) = 0;
    };
    template<class T> struct SectionOf : Section {
        T value;
        void Read(const ITagConfigProvider& tags) override { value.Initialize(tags); }
        void Take(Section& other) override { value = std::move(static_cast<SectionOf&>(other).value); }
    };
    using Maker = std::unique_ptr<Section> (*)();
    static std::vector<Maker>& Makers();
    static constexpr std::size_t None = std::numeric_limits<std::size_t>::max();
    template<class T> static inline std::size_t Index = None;

    std::vector<std::unique_ptr<Section>> sections;
};

#define REGISTER_SECTION(T) [[maybe_unused]] static const bool T##Registered = BingoConfig::Register<T>();

}
