#pragma once
#include "backend/FriendData.h"
#include "content/AvatarView.h"
#include "engine/Label.h"
#include "ui/PoolableScrollView.h"

namespace bingo {

inline bool operator==(const FriendData& one, const FriendData& other) { return one.PlayFabId == other.PlayFabId; } // the same person

// Somebody else in a row: his face, his name and his level. What he has written is a text, whatever stands in it.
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

// People in rows, as the list's template shows them.
class FriendsScrollView : public PoolableScrollView<FriendItem, FriendItemView, FriendData> {
public:
    void EnableScroll(bool enable) override { scrollView->SetEnabled(enable); }
    void ForEachView(const std::function<void(FriendItemView&)>& visit) const; // that can be seen

protected:
    void InitializeItem(FriendItem& item, const FriendData& someone) override { item.Initialize(viewTemplate, viewsPool, someone); }
    BOOST_DESCRIBE_CLASS(FriendsScrollView, (PoolableScrollView), (), (), ())
};

}
