/*
 * Keeps a registry of makers by name and builds a view's actions from it, giving the offer's
 * products out one after another. SetProducts has to come before CreateActions, which moves a
 * shared index on.
 */
#include "monetization/ActionsFactory.h"

namespace bingo {

std::map<std::string, ActionsFactory::Maker>& ActionsFactory::Makers()
{
    // A local static exists as soon as it is first asked for, so registrations in other files can
    // run in any order at startup.
    static std::map<std::string, Maker> makers;
    return makers;
}

bool ActionsFactory::Add(const std::string& name, Maker maker)
{
    if(!Makers().emplace(name, maker).second) throw std::logic_error("two offer actions are called " + name);
    return true;
}

void ActionsFactory::SetProducts(std::vector<OfferProduct> products, std::int64_t productExpirationTime)
{
    currentProducts = std::move(products);
    currentProductIndex = 0;
    currentProductExpirationTime = productExpirationTime;
}

ActionsFactory::Actions ActionsFactory::CreateActions(Ref<SceneObject> view, const OfferUIData& offerUI, const OfferProduct* product,
    std::int64_t productExpirationTime)
{
    Actions actions;
    for(auto& data : offerUI.actionsData) {
        auto maker = Makers().find(data.name);
        if(maker == Makers().end()) continue;
        auto action = maker->second(*view);
        action->data = data;
        if(action->TakesProduct()) {
            // The index lives on between calls. With two products and three entries that take one,
            // the third entry's action is destroyed.
            bool isNext = !product && currentProductIndex < currentProducts.size();
            if(!product && !isNext) {
                action->DestroyComponent();
                continue;
            }
            action->product = isNext ? currentProducts[currentProductIndex++] : *product;
            action->productExpirationTime = isNext ? currentProductExpirationTime : productExpirationTime;
            action->data.MergeContext(action->product->Context);
        }
        if(auto own = action->Find("Reward")) action->reward = own->as_object();
        action->Build(*this);
        actions.push_back(action);
    }
    return actions;
}

}
