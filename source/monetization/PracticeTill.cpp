#include "monetization/PracticeTill.h"
#include "model/RewardUtility.h"
#include "monetization/PurchaseMemory.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"

namespace bingo {

namespace {

std::string InWords(const TransactionData& wish)
{
    auto amounts = RewardUtility::InWords(RewardUtility::GetItems(wish.reward));
    if(!amounts.empty()) return amounts;
    auto title = RewardUtility::GetTitle(wish.context).value_or("Yours");
    return RewardUtility::GetCardPower(wish.reward) == CardType::None ? title : title + " cards, always yours";
}

}

Task<Store::Answer> PracticeTill::Buy(std::string product)
{
    auto wish = PurchaseMemory::Find(product).value_or(TransactionData());
    auto price = Find(product).value_or(Product()).priceText;
    auto words = fmt::format("{}\nfor {}.\nThis is the practice store: nothing is charged.", InWords(wish), price);
    if(auto loading = LoadingScreen::Instance()) loading->HideWaitView(); // so that the player can answer
    auto question = ShowConfirmationPopupBig(words, "Buy", "Good choice!", "Not now");
    bool isPaid = false;
    try { isPaid = co_await IsConfirmed(question, {}); }
    catch(const Cancelled&) {} // the question has gone with its scene
    if(!isPaid) co_return Answer::Declined;
    WaitView wait;
    co_return co_await PracticeStore::Buy(product);
}

}
