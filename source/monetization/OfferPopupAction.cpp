/*
 * Lets actions read their context and find their parts by it. Missing texts become empty and
 * missing parts null; Required throws instead. Show has to run before OnProcessed, as it finds the
 * check box that can change the result.
 */
#include "monetization/OfferPopupAction.h"
#include "engine/Json.h"

namespace bingo {

// ---- What the context says

std::string OfferPopupAction::Text(std::string_view key) const
{
    auto found = Find(key);
    if(!found || found->is_null()) return "";
    // Other values are written as JSON, so the number 5 becomes "5".
    return found->is_string() ? std::string(found->get_string()) : WriteJson(*found);
}

const boost::json::value& OfferPopupAction::Required(std::string_view key) const
{
    if(auto found = Find(key)) return *found;
    throw std::runtime_error(fmt::format("Key {} was not found in {} OfferAction's context", key, data.name));
}

// ---- Parts of the view

Ref<SceneObject> OfferPopupAction::FindObject(std::string_view key, const std::string& otherwise) const
{
    // The fallback serves a missing key only; a key with an empty text finds nothing.
    auto name = Find(key) ? Text(key) : otherwise;
    if(name.empty()) return {};
    // The action's own object can be the one named, so it is compared first.
    return Name() == name ? Ref<SceneObject>(&Owner()) : Owner().Find(name);
}

Ref<Label> OfferPopupAction::InitializeLabel(std::string_view key, const std::string& text) const
{
    auto label = FindPart<Label>(key);
    if(label) label->SetText(text);
    return label;
}

void OfferPopupAction::InitializeAdditionalLabels() const
{
    static const auto names = [] {
        std::vector<std::string> all{"CoinsLabel", "BingosLabel", "KeysLabel", "PowerupsLabel", "BadgeLabel1", "BadgeLabel2", "BadgeDiscountLabel"};
        for(int i = 1; i <= 10; ++i) all.push_back(fmt::format("Label{}", i));
        return all;
    }();
    // "Label3Text" is written to the label that "Label3Id" names; without the text that label
    // stays as it is.
    for(auto& name : names) if(Find(name + "Text")) InitializeLabel(name + "Id", Text(name + "Text"));
}

// ---- Its course

void OfferPopupAction::Show()
{
    if(Find("TitleText")) InitializeLabel("TitleLabelId", Text("TitleText"));
    dontShowAgainCheckBox = FindPart<Toggle>("CheckBoxId");
}

void OfferPopupAction::OnProcessed(OfferActionEventArgs result)
{
    // The ticked box outweighs the action's own value: 1 becomes 2, and Successful() is then false
    // even if Converted is 1.
    if(dontShowAgainCheckBox && dontShowAgainCheckBox->Value()) result.UserAction = 2;
    Processed(result);
}

}
