/*
 * Checks how long LocalAttestation keeps handing out one token: a plain request repeats it, a
 * forced refresh replaces it at once.
 */
#include "services/Attestation.h"
#include "tests/support/Stage.h"

using namespace engine;

struct AttestationTest : Stage {
    Attestation::Token Get(bool forceRefresh)
    {
        auto token = service->GetToken(forceRefresh);
        EXPECT_FALSE(token.IsDone()) << "an answer never comes inside the call";
        Frames(1);
        return token.Result();
    }
    Held<LocalAttestation> service = New<LocalAttestation>();
};

TEST_F(AttestationTest, ATokenHoldsForAnHour)
{
    auto first = Get(false);
    EXPECT_GT((first.expires - DateTime::UtcNow()).TotalSeconds(), 3500);
    EXPECT_EQ(Get(false).text, first.text);
    auto second = Get(true);
    EXPECT_NE(second.text, first.text);
    // A single frame carries the stepped clock one second past the hour.
    Frames(1, 3601);
    EXPECT_NE(Get(false).text, second.text);
}
