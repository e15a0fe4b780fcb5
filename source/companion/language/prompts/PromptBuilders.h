#pragma once
#include "companion/CompanionRecords.h"
#include "companion/language/LocaleProvider.h"

// The prompts for the language model. Each line is a directive, KEY=VALUE. Those of the system part always hold, those of the user
// part belong to the moment. The model knows nothing else about the game.
namespace bingo {

struct PromptRequestDTO {
    std::string systemPrompt, userPrompt;
    std::string Text() const { return "System: " + systemPrompt + "\nUser: " + userPrompt; } // what the model receives
};

// What the recap's prompt tells about the player.
struct PlayerContext {
    std::string voiceId;
    int maxDurationSec = 15;
    std::string daypart = "evening", roomTheme = "classic", sellingTone = "soft", currentRoundSummary, playerID, displayName;
    int level = 1;
    std::string recencyBucket = "unknown";
    int daysSinceLastSession = 0, hoursSinceLastSession = 0, winStreak = 0;
    bool hasActiveQuest = false;
    std::string questName, questDescription;
    int questProgress = 0, questTarget = 0;
    std::string lastMemorableEvent, memorableEventType;
    std::vector<std::string> recentOutcomes, playstyleTags;
    float tiltScore = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerContext, (), (voiceId, maxDurationSec, daypart, roomTheme, sellingTone, currentRoundSummary, playerID,
    displayName, level, recencyBucket, daysSinceLastSession, hoursSinceLastSession, winStreak, hasActiveQuest, questName, questDescription,
    questProgress, questTarget, lastMemorableEvent, memorableEventType, recentOutcomes, playstyleTags, tiltScore))

// The facts that a prompt is written from.
struct ScenarioContext {
    std::string locale = LocaleProvider::Default;
    bool sessionGreetingDone = false;           // the owl has spoken in this session
    std::vector<std::string> previousUtterances = {}; // the owl's last lines in this situation
    PlayerContext playerContext = {};

    RoundSnapshot round = {};
    OfferContextContract offer = {};
    std::string contextBlock = {}, tone = {}; // for a recap: the round in words, and the tone
};

PromptRequestDTO BuildPostRoundOfferPrompt(const ScenarioContext& context);   // also for statuses, idle lines and extra time
PromptRequestDTO BuildPostRoundRecapPrompt(const ScenarioContext& context);
PromptRequestDTO BuildLobbyGreetingPrompt(const ScenarioContext& context);
PromptRequestDTO BuildMagicBallInRoundPrompt(const ScenarioContext& context); // eight lines for the next throws
PromptRequestDTO BuildMagicBallOutOfBallsPrompt(const ScenarioContext& context);

}
