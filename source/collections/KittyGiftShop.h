#pragma once
#include "core/Price.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "model/UnseenPrize.h"

namespace bingo {

using namespace engine;

class ITagConfigProvider;
class RewardView;

// What lies in the boxes of the gift shop: coins or chips, so many times what the level brought.
class KittyShopConfig {
public:
    struct BoxData {
        EntityType Reward = EntityType::money;
        float Multiplier = 0;
        BOOST_DESCRIBE_CLASS(BoxData, (), (Reward, Multiplier), (), ())
    };
    void Initialize(const ITagConfigProvider& tags); // fails for anything but coins and chips
    std::vector<BoxData> Boxes;
};

// A box. The player opens three, and the others show what he has missed.
class KittyGiftBox : public Component {
public:
    Event<KittyGiftBox*> Clicked;
    void Initialize(EntityType type, int count);
    void OnBoxClick() { Clicked(this); }
    void Open();
    void OpenAfterGameOver();

    bool IsOpened() const { return isOpened; }
    EntityType RewardType() const { return rewardType; }
    int RewardCount() const { return rewardCount; }

private:
    void Show(const char* gift);
    Ref<Sprite> picture;
    Ref<SceneObject> content;
    EntityType rewardType = EntityType::money;
    int rewardCount = 0;
    bool isOpened = false;
    BOOST_DESCRIBE_CLASS(KittyGiftBox, (Component), (OnBoxClick), (), (picture, content))
};

// The cats' gift shop, after a new level in the club.
class KittyGiftShopController : public Component {
public:
    void OnCollectClick() { Leave().Forget(); }

    // Whoever closed the game before he had chosen comes back to his boxes. True: he is on the way.
    static Task<bool> ResumeAsync(CancelToken token);

protected:
    void OnCreated() override;

private:
    static constexpr int MaxOpenedBoxes = 3;
    void InitializeBoxes();
    void OnBoxClicked(KittyGiftBox* box);
    void Give(); // as soon as he has chosen; it is shown later
    Routine FinishGame();
    Task<> Leave();

    int openedBoxesCount = 0, coins = 0, bingo = 0;
    bool isLeaving = false;
    UnseenPrize prize;
    Ref<SceneObject> boxes, invitation, result;
    Ref<RewardView> rewardView;
    Template<> effect;
    BOOST_DESCRIBE_CLASS(KittyGiftShopController, (Component), (OnCollectClick), (), (boxes, invitation, result, rewardView, effect))
};

}
