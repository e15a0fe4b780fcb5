#pragma once
#include "backend/GiftsList.h"
#include "engine/Button.h"
#include "engine/Toggle.h"
#include "profile/FriendsLists.h"

namespace bingo {

// A friend to choose for a gift, or the time until the next one is possible.
class SendingGiftItemView : public FriendItemView {
public:
    void Show(const FriendData& someone) override;
    void UpdateState();
    void OnRowClick();

private:
    Ref<Sprite> checkbox;
    Ref<Label> coolDownTimerLabel;
    BOOST_DESCRIBE_CLASS(SendingGiftItemView, (FriendItemView), (OnRowClick), (), (checkbox, coolDownTimerLabel))
};

// The second page of the gift centre, where the player sends gifts. Each friend can get one of each kind a day.
class SendingGiftsTabController : public Component {
public:
    void OnSendClick() { Send().Forget(); }
    void OnModeChanged();
    void OnSelectAllChanged();
    void OnAddFriendsClick();

    GiftMode CurrentMode() const { return bingoModeToggle->Value() ? GiftMode::Bingos : GiftMode::Powerups; }
    bool IsSelected(const std::string& friendId) const { return selected.contains(friendId); }
    void Select(const std::string& friendId, bool value);

protected:
    void OnCreated() override;
    void OnFirstFrame() override { Load().Forget(); }
    void OnEnabled() override { StartRoutine(Watch()); }

private:
    Task<> Load();
    Task<> Send();
    Routine Watch();
    void UpdateFriendsView();
    std::vector<std::string> GetSelectedFriends() const; // those who can get a gift now
    void AddFriend(const FriendData& one);
    void OnFriendAdded(const FriendData& one, bool wasThere) { if(!wasThere) AddFriend(one); }
    void OnGiftsSent(const GiftsList::SendingGiftsParams&) { UpdateFriendsView(); }

    Ref<FriendsList> friends;
    Ref<GiftsList> gifts;
    std::set<std::string> selected;
    bool isSending = false, isFilled = false;
    Ref<FriendsScrollView> giftsScrollView;
    Ref<Toggle> bingoModeToggle, selectAllToggle;
    Ref<Button> sendGiftsButton;
    Ref<SceneObject> noFriendsView, choices;
    BOOST_DESCRIBE_CLASS(SendingGiftsTabController, (Component), (OnSendClick, OnModeChanged, OnSelectAllChanged, OnAddFriendsClick), (),
        (giftsScrollView, bingoModeToggle, selectAllToggle, sendGiftsButton, noFriendsView, choices))
};

// The last page: copies a request for gifts, which the player can send to a friend by any other app.
class RequestingGiftsTabController : public Component {
public:
    void OnRequestBingosClick();
    void OnRequestPowerupsClick();

private:
    static void Copy(const std::string& request);
    BOOST_DESCRIBE_CLASS(RequestingGiftsTabController, (Component), (OnRequestBingosClick, OnRequestPowerupsClick), (), ())
};

}
