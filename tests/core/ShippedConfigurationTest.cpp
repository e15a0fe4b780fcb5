#include "core/BingoTagConfigChecker.h"
#include "monetization/OffersManager.h"
#include "tests/support/Stage.h"

using namespace bingo;

struct ShippedConfiguration : Stage {};

// What ships must pass what every later configuration has to pass.
TEST_F(ShippedConfiguration, ComesIntoForce)
{
    auto checker = New<BingoTagConfigChecker>(nullptr);
    EXPECT_NO_THROW(checker->Check(LocalTagConfigProvider(ReadShippedTagConfig())));
}

TEST_F(ShippedConfiguration, IsRefusedWithAMissingTag)
{
    auto tags = ReadShippedTagConfig();
    tags.erase("rooms_config");
    std::string error;
    EXPECT_FALSE(New<BingoTagConfigChecker>(nullptr)->CheckTagConfig(boost::json::serialize(tags), error));
    EXPECT_NE(error.find("rooms_config"), std::string::npos) << error;
    EXPECT_EQ(TakeComplaints().size(), 1u);
}
