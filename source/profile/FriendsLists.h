#pragma once
#include "backend/FriendData.h"
#include "content/AvatarView.h"
#include "engine/Label.h"
#include "ui/PoolableScrollView.h"

namespace bingo {

// Two records of the same person are equal.
inline bool operator==(const FriendData& one, const FriendData& other) { return one.PlayFabId == other.PlayFabId; }

// Another player in a list: picture, name and level. The name is plain text, whatever it contains.
class FriendItemView : public PoolableObject {
public:
    virtual void Show(const FriendData& someone);
    void Free() override;
    const FriendData& Model() const { return model; }

protected:
    Ref<AvatarView> avatar;

private:
    FriendData model;
    Ref<Label> nameLabel, levelLabel;
    Optional<SceneObject> facebookIcon;
    BOOST_DESCRIBE_CLASS(FriendItemView, (PoolableObject), (), (avatar), (nameLabel, levelLabel, facebookIcon))
};

class FriendItem : public ScrollItem<FriendItemView, FriendData> {
protected:
    std::string GetNameForSearching() const override { return LowerCase(Model().Name); }
    void InitializeView(FriendItemView& view) override { view.Show(Model()); }
    BOOST_DESCRIBE_CLASS(FriendItem, (ScrollItem), (), (), ())
};

// A list of people. Its template defines what a row looks like.
class FriendsScrollView : public PoolableScrollView<FriendItem, FriendItemView, FriendData> {
public:
    void EnableScroll(bool enable) override { scrollView->SetEnabled(enable); }
    void ForEachView(const std::function<void(FriendItemView&)>& visit) const; // only visible ones

protected:
    void InitializeItem(FriendItem& item, const FriendData& someone) override { item.Initialize(viewTemplate, viewsPool, someone); }
    BOOST_DESCRIBE_CLASS(FriendsScrollView, (PoolableScrollView), (), (), ())
};

}
