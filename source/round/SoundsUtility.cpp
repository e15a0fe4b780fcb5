/*
 * Turns events of a round into the keys of voice lines and sounds, and plays them through
 * AudioManager. The methods are static and keep no state.
 */
#include "round/SoundsUtility.h"
#include "core/AudioManager.h"
#include "core/MathUtility.h"

namespace bingo {

// Sometimes the caller adds a rhyme, but not to the first balls.
void SoundsUtility::PlayNumberVoice(const SoundConfiguration& config, const BallData& ball, int calledBallsCount, int gameSpeed)
{
    auto key = ball.Name() + std::to_string(ball.Number);
    auto audio = AudioManager::Instance();
    // gameSpeed counts from 1 and the table from 0: speed 1 or less reads entry 0, speed 3 reads
    // entry 2. A speed past the table's end gets no rhyme.
    auto speed = std::size_t(std::max(gameSpeed, 1) - 1);
    if(audio && audio->Rhymes() && calledBallsCount >= config.FirstBingoBallWithText && speed < config.BallWithTextProbability.size()
        && MathUtility::GetRandomBool(config.BallWithTextProbability[speed])) key += "_text";
    AudioManager::PlayVoice(key);
}

void SoundsUtility::PlayBingoPlaceSound(int place)
{
    static constexpr std::array places{"First", "Second", "Third", "Fourth", "Fifth", "Sixth", "Seventh", "Eighth", "Nineth", "Tenth"};
    AudioManager::PlayVoice(place >= 1 && place <= int(places.size()) ? fmt::format("{}PlaceBingo", places[std::size_t(place - 1)]) : "Bingo");
}

void SoundsUtility::PlayBingosLeftCountSound(int count)
{
    if(count == 5) AudioManager::PlayVoice("FiveBingosLeft");
    if(count == 10) AudioManager::PlayVoice("TenBingosLeft");
}

void SoundsUtility::PlayOthersGettingBingoSound(int countLeft)
{
    // The suffix counts up as countLeft runs down: 7 left plays _1, 1 left plays _7.
    AudioManager::PlaySound(countLeft >= 1 && countLeft <= 7 ? fmt::format("OthersgettingBingo_{}", 8 - countLeft) : "OthersgettingBingo");
}

}
