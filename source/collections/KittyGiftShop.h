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

// The gifts in the shop's boxes: coins or chips, as a multiple of what the new level brought.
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

// The gift in one box.
struct KittyGift {
    EntityType Reward = EntityType::money;
    int Count = 0;
    bool IsOpened = false;
};
BOOST_DESCRIBE_STRUCT(KittyGift, (), (Reward, Count, IsOpened))

// A box. The player opens three, and the others show what he has missed.
class KittyGiftBox : public Component {
public:
    Event<KittyGiftBox*> Clicked;
    void Initialize(const KittyGift& newGift);
    void OnBoxClick() { Clicked(this); }
    void Open();
    void OpenAfterGameOver();

    const KittyGift& Gift() const { return gift; }

private:
    void Show();
    Ref<Sprite> picture;
    Ref<SceneObject> content;
    KittyGift gift;
    BOOST_DESCRIBE_CLASS(KittyGiftBox, (Component), (OnBoxClick), (), (picture, content))
};

// The cats' gift shop, after a new level in the club. Its boxes are stored: they stay the same if the player closes the game.
class KittyGiftShopController : public Component {
public:
    void OnCollectClick() { Leave().Forget(); }

    // Brings the player back to the boxes if he closed the game before he had opened three. True: the shop is loading.
    static Task<bool> ResumeAsync(CancelToken token);

protected:
    void OnCreated() override;

private:
    static constexpr int MaxOpenedBoxes = 3;
    static std::vector<KittyGift> Deal(std::size_t count);
    void InitializeBoxes();
    void StoreBoxes() const;
    void OnBoxClicked(KittyGiftBox* box);
    void Open(KittyGiftBox& box);
    void Give(); // right after the last choice; the popups follow later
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
