/*
 * Fills the interval between offer checks and the two limits for database clean-up from tags, over
 * defaults set in the class.
 */
#include "monetization/OffersConfiguration.h"
#include "core/BingoConfig.h"

namespace bingo {

REGISTER_SECTION(OffersConfiguration)

void OffersConfiguration::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("sale_button_offer_check_timeout", SaleButtonOfferCheckTimeout);
    tags.Read("database_min_items_to_clean_up", DatabaseMinItemsToCleanup);
    tags.Read("database_max_items_after_clean_up", DatabaseMaxItemsAfterCleanup);
}

}
