/*
 * Supplies a small scrolling list of strings on top of PoolableScrollView. The list gives each
 * item the view template and the shared pool; an item fills the view that it is handed, and the
 * view remembers its text, so that Seen can tell which names are on show.
 */
#pragma once
#include "engine/Class.h"
#include "engine/Label.h"
#include "ui/PoolableScrollView.h"

namespace bingo {

// A long list like many in the game, for tests and benchmarks.
struct NameView : PoolableObject {
    std::string shown;
    BOOST_DESCRIBE_CLASS(NameView, (PoolableObject), (), (), ())
};

struct NameItem : ScrollItem<NameView, std::string> {
    std::string GetNameForSearching() const override { return LowerCase(Model()); }
    void InitializeView(NameView& view) override
    {
        // Views are reused for other items, so this is overwritten each time along with the label.
        view.shown = Model();
        view.GetBelow<Label>()->SetText(Model());
    }
    BOOST_DESCRIBE_CLASS(NameItem, (ScrollItem), (), (), ())
};

// Rows of 100 in a window of 800.
struct NamesList : PoolableScrollView<NameItem, NameView, std::string> {
    // Eight whole rows fit between the two anchors. A view is 90 high in a cell of 100, which
    // leaves a gap of 10.
    static constexpr auto Markup = R"(<NamesList scrollView="window">
        <Object name="maxYAnchor" at="0 400"/>
        <Object name="minYAnchor" at="0 -400"/>
        <Panel name="window" also="ScrollView" movement="Vertical" clipping="Hard" clipSize="600 800">
            <Grid name="grid" arrangement="Vertical" cellWidth="600" cellHeight="100"/>
        </Panel>
        <viewTemplate>
            <Sprite also="NameView" picture="cell" size="600 90">
                <Sprite name="face" picture="avatar_1" at="-240 0" size="80 80" depth="1"/>
                <Label name="name" at="40 0" size="400 60" depth="1"/>
            </Sprite>
        </viewTemplate>
        <itemTemplate><Widget also="NameItem" size="600 100"/></itemTemplate>
    </NamesList>)";

    void EnableScroll(bool enable) override { scrollView->SetEnabled(enable); }
    void InitializeItem(NameItem& item, const std::string& model) override { item.Initialize(viewTemplate, viewsPool, model); }
    std::set<std::string> Seen() const
    {
        std::set<std::string> seen;
        // A view that went back to the pool still holds its last name, so free ones are skipped.
        // Equal names count once.
        for(auto& view : viewsPool->Objects()) if(!view->FreeToUse() && view->IsActive()) seen.insert(view->shown);
        return seen;
    }
    // Includes the free views, so it tells how many the pool holds, not how many are in use.
    std::size_t ViewsCount() const { return viewsPool->Objects().size(); }
    BOOST_DESCRIBE_CLASS(NamesList, (PoolableScrollView), (), (), ())
};

REGISTER(NameView);
REGISTER(NameItem);
REGISTER(NamesList);

}
