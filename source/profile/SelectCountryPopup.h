#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "model/CountryCodes.h"
#include "ui/PoolableScrollView.h"
#include "ui/PopupController.h"

namespace bingo {

// A country's flag and name; the chosen one is ticked.
class CountryView : public PoolableObject {
public:
    void Show(const Country& country, const std::string& chosen);
    void ShowChosen(const std::string& chosen) { tick->SetActive(code == chosen); }
    void OnCountryClick();

private:
    std::string code;
    Ref<Sprite> flag;
    Ref<Label> countryName;
    Ref<SceneObject> tick;
    BOOST_DESCRIBE_CLASS(CountryView, (PoolableObject), (OnCountryClick), (), (flag, countryName, tick))
};

class CountryItem : public ScrollItem<CountryView, Country> {
protected:
    void InitializeView(CountryView& view) override;
    BOOST_DESCRIBE_CLASS(CountryItem, (ScrollItem), (), (), ())
};

class CountriesList : public PoolableScrollView<CountryItem, CountryView, Country> {
public:
    void EnableScroll(bool enable) override { scrollView->SetEnabled(enable); }
    void ScrollTo(const std::string& code);
    void ShowChosen(const std::string& code);

protected:
    void InitializeItem(CountryItem& item, const Country& country) override { item.Initialize(viewTemplate, viewsPool, country); }
    BOOST_DESCRIBE_CLASS(CountriesList, (PoolableScrollView), (), (), ())
};

// Lets the player choose the flag on his card. The caller reads Country when the popup has closed.
class SelectCountryPopupController : public AnimatedPopupController {
public:
    std::string Country; // two letters; unchanged unless the player taps OK

    static Task<> AskPlayer(CancelToken token); // and stores his choice; needs the downloaded flags
    void Setup(const std::string& countryCode);
    const std::string& Chosen() const { return chosen; }
    void Choose(const std::string& code);
    void OnOkClick();

protected:
    void OnFirstFrame() override;

private:
    std::string chosen;
    Ref<CountriesList> list;
    BOOST_DESCRIBE_CLASS(SelectCountryPopupController, (AnimatedPopupController), (OnOkClick), (), (list))
};
Ref<SelectCountryPopupController> ShowSelectCountryPopup(const std::string& countryCode);

}
