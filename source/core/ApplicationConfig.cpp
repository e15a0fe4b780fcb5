#include "core/ApplicationConfig.h"
#include "core/ITagConfigProvider.h"
#include "engine/Format.h"

namespace bingo {

void ApplicationConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("ai_companion", AiCompanion);
    // A blank name keeps the owl away.
    for(auto name : {&AiCompanion.textModelName, &AiCompanion.ttsModelName}) *name = std::string(engine::Trimmed(*name));
    tags.Read("ai_companion_bundle", AICompanionBundle);
    tags.Read("companion_offers", CompanionOffersConfig);
    tags.Read("block_resources_queue_frames", BlockResourcesQueueFrames);
    tags.Read("low_memory_block_ad_time", LowMemoryBlockAdTime);
    tags.Read("application_playfab_initialization_timeout", PlayFabInitializationTimeOut);
    tags.Read("application_playfab_relogin_timeout", PlayFabReloginTimeOut);
    tags.Read("loading_screen_time_out_events", LoadingScreenTimeOutEvents);
    tags.Read("minimum_time_between_user_updates", MinimumTimeBetweenUserUpdates);
    tags.Read("minimum_rounds_before_exotic_tutorial", MinimumRoundsBeforeExoticTutorial);
    tags.Read("welcome_back_settings", WelcomeBackSettings);
    tags.Read("how_to_play_url", HowToPlayUrl);
    tags.Read("cache_settings", CacheSettings);
    tags.Read("anr_config", AnrConfig);
    tags.Read("light_mode_cores", LightModeCores);
    tags.Read("downloading_data_size", DownloadingDataSize);
    tags.Read("user_inactivity_timeout_seconds", UserInactivityTimeoutSeconds);
}

}
