/*
 * Presents one reward source and hands out its rewards one at a time. Setup fills a queue and
 * starts the appearance animation, whose end sets the flag that the popup waits for. TakeReward
 * then empties the queue, and the end of the disappearance animation destroys the widget.
 */
#include "round_ui/RoundRewardWidget.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "round_ui/CardPowerIcon.h"
#include "round_ui/PatternView.h"

namespace bingo {

REGISTER(RoundRewardWidget);

void RoundRewardWidget::Setup(const RewardData& reward, const Game& game)
{
    data = reward;
    // The queue has to be filled before ShowText, which counts it for a chest.
    rewards.assign(data.Rewards.begin(), data.Rewards.end());
    if(patternView) patternView->Initialize(game.SpecialPattern);
    if(cardPower) cardPower->SetPicture(CardPowerIcon::PictureOf(data.CardType));
    if(cards) {
        cards->SetCardType(data.CardType);
        cards->SetCount(data.Number);
    }
    ShowText();
    Get<Animator>()->Fire("appearance", this, &RoundRewardWidget::OnAppearanceAnimationFinish);
}

// Sources without a case keep whatever text the template has.
void RoundRewardWidget::ShowText()
{
    if(!text) return;
    switch(data.Source) {
        case RewardSource::CountCards:
            return text->SetText(fmt::format("{} {} {}", data.Number,
                Localisation::GetString(data.Number == 1 ? Localisation::WinLoseAlert_card : Localisation::WinLoseAlert_cards),
                Localisation::GetString(Localisation::WinLoseAlert_played)));
        case RewardSource::Bingo: return text->SetText(FormatUtility::PlaceNumber(data.Number));
        case RewardSource::Chest: return text->SetText(rewards.empty() ? "" : fmt::format("x{}", rewards.size()));
        case RewardSource::CardType: return text->SetText(GameContext::BingoConfig->CardsConfig.GetCardConfig(data.CardType).GetName());
        default: return;
    }
}

// Call it only while HasRewards is true, because front and pop_front need a non-empty queue. A
// chest label with three rewards goes from x3 to x2 to x1 and then blank.
Reward RoundRewardWidget::TakeReward()
{
    auto taken = rewards.front();
    rewards.pop_front();
    if(data.Source == RewardSource::Chest) ShowText();
    Get<Animator>()->SetTrigger("decreaseCounter");
    return taken;
}

void RoundRewardWidget::ShowDisappearance() { Get<Animator>()->Fire("disappearance", this, &RoundRewardWidget::OnDisappearanceAnimationFinish); }

}
