#pragma once
#include "companion/CompanionRecords.h"
#include "companion/language/LocaleProvider.h"

// What the language model is asked: a directive a line, KEY=VALUE, first those that always hold, then those of the moment.
// It hears nothing else, so whatever it has to know stands here.
namespace bingo {

struct PromptRequestDTO {
    std::string systemPrompt, userPrompt;
    std::string Text() const { return "System: " + systemPrompt + "\nUser: " + userPrompt; } // as it is sent
};

// The player, as the recap tells of him.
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
BOOST_DESCRIBE_STRUCT(PlayerContext, (), (voiceId, maxDurationSec, daypart, roomTheme, sellingTone, currentRoundSummary, playerID, displayName, level, recencyBucket,
    daysSinceLastSession, hoursSinceLastSession, winStreak, hasActiveQuest, questName, questDescription, questProgress, questTarget, lastMemorableEvent,
    memorableEventType, recentOutcomes, playstyleTags, tiltScore))

// What a prompt is written from.
struct ScenarioContext {
    std::string locale = LocaleProvider::Default;
    bool sessionGreetingDone = false;           // he has spoken in this session
    std::vector<std::string> previousUtterances = {}; // what he said last in this situation
    PlayerContext playerContext = {};

    RoundSnapshot round = {};
    OfferContextContract offer = {};
    std::string contextBlock = {}, tone = {}; // of a recap: the round in words
};

PromptRequestDTO BuildPostRoundOfferPrompt(const ScenarioContext& context);   // also of statuses, idle lines and extra time
PromptRequestDTO BuildPostRoundRecapPrompt(const ScenarioContext& context);
PromptRequestDTO BuildLobbyGreetingPrompt(const ScenarioContext& context);
PromptRequestDTO BuildMagicBallInRoundPrompt(const ScenarioContext& context); // eight lines for the next throws
PromptRequestDTO BuildMagicBallOutOfBallsPrompt(const ScenarioContext& context);

}
