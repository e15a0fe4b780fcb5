#include "monetization/PracticeTill.h"
#include "monetization/PurchaseMemory.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"

namespace bingo {

Task<Store::Answer> PracticeTill::Buy(std::string product)
{
    auto wish = PurchaseMemory::Find(product);
    auto title = wish ? wish->context.if_contains("Title") : nullptr;
    auto what = title && title->is_string() ? std::string(title->get_string()) + " for" : "Yours for";
    auto price = Find(product).value_or(Product()).priceText;
    if(auto loading = LoadingScreen::Instance()) loading->HideWaitView(); // he is to answer now
    auto question = ShowConfirmationPopupBig(fmt::format("{} {}.\nThis is the practice store: nothing is charged.", what, price), "Buy", "Good choice!", "Not now");
    bool isPaid = false;
    try { isPaid = co_await IsConfirmed(question, {}); }
    catch(const Cancelled&) {} // the question has gone with its scene
    if(!isPaid) co_return Answer::Declined;
    WaitView wait;
    co_return co_await PracticeStore::Buy(product);
}

}
