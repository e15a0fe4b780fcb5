#pragma once
#include "engine/Format.h"
#include "engine/Grid.h"
#include "engine/ScrollView.h"
#include "ui/Pool.h"

namespace bingo {

// One entry of a long list. The entry itself is light and always there. While the player can see it, it borrows a view from
// the pool and fills it from its model.
template<class TView, class TModel> class ScrollItem : public Component {
public:
    Event<Ref<TView>> ViewSet, ViewRelease;

    void Initialize(Template<TView> template_, std::shared_ptr<Pool<TView>> pool, TModel newModel)
    {
        viewTemplate = std::move(template_);
        viewsPool = std::move(pool);
        model = std::move(newModel);
        isShown = true;
    }

    const TModel& Model() const { return model; }
    Ref<TView> View() const { return view; }
    bool IsActive() const { return isShown; } // neither filtered out nor removed
    void SetActive(bool value)
    {
        if(std::exchange(isShown, value) != value) Component::SetActive(value);
    }

    const std::string& NameForSearching()
    {
        if(!nameForSearching) nameForSearching = GetNameForSearching();
        return *nameForSearching;
    }

    void UpdateVisibility(bool isVisible)
    {
        if(isVisible == bool(view)) return;
        if(!isVisible) return FreeView();
        view = viewsPool->GetObject(viewTemplate, &this->Owner());
        InitializeView(*view);
        ViewSet(view);
    }

    virtual void FreeView() // the view stays here until another item takes it
    {
        if(!view) return;
        Ref<TView> released = view;
        released->Free();
        ViewRelease(released);
        view = {};
    }

protected:
    virtual std::string GetNameForSearching() const { return ""; } // in lower case
    virtual void InitializeView(TView& shown) = 0;

private:
    Template<TView> viewTemplate;
    std::shared_ptr<Pool<TView>> viewsPool;
    TModel model{};
    Ref<TView> view;
    std::optional<std::string> nameForSearching;
    bool isShown = true;

    BOOST_DESCRIBE_CLASS(ScrollItem, (Component), (), (), ())
};

// A long list: friends, gifts, collections. However many entries it has, it shows them with about a dozen views.
template<class TItem, class TView, class TModel> class PoolableScrollView : public Component {
public:
    const std::vector<Ref<TItem>>& Items() const { return items; }
    int GetActiveItemsCount() const { return int(std::ranges::count_if(items, [](auto& item) { return item->IsActive(); })); }

    virtual Ref<TItem> AddItem(const TModel& model)
    {
        auto item = items.emplace_back(CreateItem(model));
        grid->Reposition();
        return item;
    }

    virtual std::vector<Ref<TItem>> AddItems(const std::vector<TModel>& models)
    {
        std::vector<Ref<TItem>> added;
        for(auto& model : models) added.push_back(items.emplace_back(CreateItem(model)));
        grid->Reposition();
        return added;
    }

    virtual void RemoveItem(const TModel& model)
    {
        auto found = std::ranges::find_if(items, [&](auto& item) { return Exists(item->Model()) && item->Model() == model; });
        if(found == items.end()) return;
        Ref<TItem> item = *found;
        item->SetActive(false);
        if(auto view = item->View()) {
            item->FreeView();
            view->Owner().SetParent(&grid->Owner());
        }
        items.erase(found);
        item->Destroy();
        grid->Reposition();
    }

    virtual void Clear() // the views are kept for the next items
    {
        for(auto& item : std::exchange(items, {})) {
            item->SetActive(false); // takes no room any more
            item->Destroy();
        }
        for(auto& view : viewsPool->Objects()) {
            if(!view) continue;
            view->Free();
            view->Owner().SetParent(&grid->Owner());
        }
    }

    // Shows only the items whose name contains the text, in capitals or not. An empty text shows all.
    virtual void ApplyFilter(const std::string& filter)
    {
        std::string wanted = LowerCase(filter);
        for(auto& item : items) item->SetActive(wanted.empty() || item->NameForSearching().find(wanted) != std::string::npos);
        grid->Reposition();
    }

    virtual void EnableScroll(bool enable) = 0;
    bool IsContentSizeBiggerViewSize() const { return UIScrollViewUtilities::IsContentSizeBiggerViewSize(*scrollView, true); }
    void BringIntoBounds() { scrollView->RestrictWithinBounds(false); }
    void ResetScrollView() { UIScrollViewUtilities::ResetScrollView(*scrollView); }

protected:
    virtual void InitializeItem(TItem& item, const TModel& model) = 0; // hands it viewTemplate, viewsPool and the model

    Ref<TItem> CreateItem(const TModel& model)
    {
        auto item = AddChild(itemTemplate, &grid->Owner());
        InitializeItem(*item, model);
        return item;
    }

    void LateUpdate() override // after fingers and springs have moved the list
    {
        float low = minYAnchor->WorldPosition().y, high = maxYAnchor->WorldPosition().y;
        Matrix toWorld = grid->Owner().ToWorld();
        for(auto& item : items) {
            if(!item->IsActive()) continue;
            float y = (toWorld * Vector2(item->Owner().Position())).y;
            item->UpdateVisibility(low < y && y < high);
        }
    }

    Ref<Grid> grid;
    Ref<SceneObject> maxYAnchor, minYAnchor; // only what lies between them is seen
    Ref<ScrollView> scrollView;
    Template<TView> viewTemplate;
    Template<TItem> itemTemplate;
    std::shared_ptr<Pool<TView>> viewsPool = std::make_shared<Pool<TView>>(12);

private:
    static bool Exists(const TModel& model)
    {
        if constexpr(requires { bool(model); *model; }) return bool(model);
        else return true;
    }

    std::vector<Ref<TItem>> items;

    BOOST_DESCRIBE_CLASS(PoolableScrollView, (Component), (),
        (grid, maxYAnchor, minYAnchor, scrollView, viewTemplate, itemTemplate), ())
};

}
