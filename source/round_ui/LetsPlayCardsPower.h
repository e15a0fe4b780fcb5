#pragma once
#include "core/CardsConfig.h"
#include "engine/Animator.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// Buttons to step through the card powers. If the player looks at a locked one, he reads when it will open. After a moment,
// the best unlocked power below it is selected again.
class LetsPlayCardsPower : public Component {
public:
    Event<CardType> CardTypeChanged, InfoButtonClicked;

    void Initialize(std::vector<CardType> available, CardType selected, const CardsConfig& config);
    void SetCardType(CardType type); // without the event
    Ref<Button> PlusButton() const { return plusButton; }

    void OnMinusClick() { if(shown > 0) ChangeTo(shown - 1); }
    void OnPlusClick() { if(shown + 1 < int(AllCardTypes.size())) ChangeTo(shown + 1); }
    void OnIconClick();
    void OnInfoClick() { InfoButtonClicked(AllCardTypes[std::size_t(shown)]); }

private:
    bool IsAvailable(int index) const { return std::ranges::find(available, AllCardTypes[std::size_t(index)]) != available.end(); }
    void Show(int index);
    void ChangeTo(int index);
    void ShowNotification(CardType type);
    Routine HideNotification();
    Routine AutoSelect();

    Ref<Button> plusButton;
    std::vector<Ref<Button>> cardTypeIcons;
    Ref<SceneObject> selection; // the highlight behind the power that is shown
    Ref<Label> nameLabel, notificationLabel;
    Ref<Animator> notification;
    float notificationDuration = 2, autoSelectTimeout = 2; // seconds
    std::string availableCardSound = "StandardButtonClick", lockedCardSound = "LockedCardPower";

    const CardsConfig* cardsConfig = nullptr; // a section of the configuration
    std::vector<CardType> available;
    CardType currentCardType = CardType::Classic;
    int shown = 0; // an index in AllCardTypes
    RoutineHandle notificationRoutine, autoSelectRoutine;

    BOOST_DESCRIBE_CLASS(LetsPlayCardsPower, (Component), (OnMinusClick, OnPlusClick, OnIconClick, OnInfoClick), (), (plusButton, cardTypeIcons,
        selection, nameLabel, notificationLabel, notification, notificationDuration, autoSelectTimeout, availableCardSound, lockedCardSound))
};

}
