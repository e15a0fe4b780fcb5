/*
 * Lets the player look through the card types, including locked ones, while keeping apart what is
 * shown and what is really selected. Clicks lead to ChangeTo, which shows the type and raises
 * CardTypeChanged only if it is available and differs from the current one. A locked type is shown
 * with a message, and AutoSelect later steps back to an available one. Initialize must run first,
 * since the other methods read its configuration and list.
 */
#include "round_ui/LetsPlayCardsPower.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "round_ui/CardPowerIcon.h"

namespace bingo {

REGISTER(LetsPlayCardsPower);

void LetsPlayCardsPower::Initialize(std::vector<CardType> newAvailable, CardType selected, const CardsConfig& config)
{
    available = std::move(newAvailable);
    // Only the pointer is kept, so the configuration must outlive its use here.
    cardsConfig = &config;
    auto found = std::ranges::find(AllCardTypes, selected);
    shown = found == AllCardTypes.end() ? 0 : int(found - AllCardTypes.begin());
    currentCardType = AllCardTypes[std::size_t(shown)];
    // Icon i stands for AllCardTypes[i], so the icons must be in that order and no more numerous
    // than the types.
    for(std::size_t i = 0; i < cardTypeIcons.size(); ++i) {
        cardTypeIcons[i]->SetActive(config.FindCardConfig(AllCardTypes[i]));
        cardTypeIcons[i]->Get<Sprite>()->SetPicture(CardPowerIcon::PictureOf(AllCardTypes[i]));
        cardTypeIcons[i]->Get<Sprite>()->SetAlpha(IsAvailable(int(i)) ? 1 : 0.55f);
        cardTypeIcons[i]->Owner().Find("lock")->SetActive(!IsAvailable(int(i)));
    }
    Show(shown);
}

void LetsPlayCardsPower::SetCardType(CardType type)
{
    auto found = std::ranges::find(AllCardTypes, type);
    if(found == AllCardTypes.end()) return;
    currentCardType = type;
    Show(int(found - AllCardTypes.begin()));
}

void LetsPlayCardsPower::Show(int index)
{
    StopRoutine(autoSelectRoutine); // the player has made a new choice
    shown = index;
    nameLabel->SetText(cardsConfig->GetCardConfig(AllCardTypes[std::size_t(index)]).GetName());
    for(int i = 0; i < int(cardTypeIcons.size()); ++i) {
        float scale = i == index ? 1.2f : 0.86f;
        ScaleTween::Begin(cardTypeIcons[std::size_t(i)]->Owner(), 0.25f, {scale, scale, 1})->SetEase(Ease::Back);
    }
    PositionTween::Begin(*selection, 0.2f, cardTypeIcons[std::size_t(index)]->Owner().Position())->SetEase(Ease::Out);
}

void LetsPlayCardsPower::OnIconClick()
{
    int index = int(std::ranges::find(cardTypeIcons, Button::Executing(), &Ref<Button>::Get) - cardTypeIcons.begin());
    // A tap on the icon already shown does nothing, so it does not restart the wait on a locked
    // type.
    if(index != shown) ChangeTo(index);
}

void LetsPlayCardsPower::ChangeTo(int index)
{
    auto type = AllCardTypes[std::size_t(index)];
    if(!cardsConfig->FindCardConfig(type)) return;
    // Must come before AutoSelect is started, because Show stops that routine and would cancel the
    // new wait.
    Show(index);
    if(!IsAvailable(index)) {
        AudioManager::PlaySound(lockedCardSound);
        ShowNotification(type);
        autoSelectRoutine = StartRoutine(AutoSelect());
        return;
    }
    AudioManager::PlaySound(availableCardSound);
    // Coming back from a locked type needs no event. From index 1 to a locked 2, currentCardType
    // stays at 1, so the return to 1 ends here.
    if(type == currentCardType) return;
    currentCardType = type;
    CardTypeChanged(type);
}

void LetsPlayCardsPower::ShowNotification(CardType type)
{
    notificationLabel->SetText(fmt::format("Reach level {} to unlock this Card Power", cardsConfig->GetCardConfig(type).LevelToUnlock));
    // An earlier routine would otherwise hide the new message too soon: with 2 seconds each, one
    // started 1.5 seconds before would close it after 0.5.
    StopRoutine(notificationRoutine);
    notificationRoutine = StartRoutine(HideNotification());
}

Routine LetsPlayCardsPower::HideNotification()
{
    notification->SetBool("show", true);
    co_await Seconds(notificationDuration);
    notification->SetBool("show", false);
}

Routine LetsPlayCardsPower::AutoSelect()
{
    co_await Seconds(autoSelectTimeout);
    // Searches downwards from the locked type. If 3 is shown and 2 is locked too, 1 is chosen when
    // available. If nothing below is available, the locked type stays shown.
    for(int index = shown - 1; index >= 0; --index)
        if(IsAvailable(index)) co_return ChangeTo(index);
}

}
