/*
 * Tests the privacy policy that the start scene opens, with the pages behind its links and the
 * question that follows a refusal. The fixture loads the scene and finds the popup; the tests then
 * tap links or call the buttons' methods, and look up the popup that opens next.
 */
#include "engine/Label.h"
#include "system/LegalPopups.h"
#include "system/PrivacyPolicyManager.h"
#include "tests/support/ScreenStage.h"
#include "ui/PopupView.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

class LegalPopups : public ScreenStage {
protected:
    LegalPopups()
    {
        world.LoadScene("Start").Forget();
        Pass(1);
        policy = PopupsManager::Instance()->FindPopup<PrivacyPolicyAndTermsOfUsePopupController>();
    }

    // A point on the link that can be tapped.
    Vector2 PlaceOf(const std::string& link)
    {
        auto text = policy->Owner().Find("text")->Get<Label>();
        auto room = text->LocalRect();
        // Tries points 10 units apart, from the lower left, and returns the first that hits the
        // link. LinkAt takes world positions, hence the conversion.
        for(float y = room.y; y < room.Top(); y += 10)
            for(float x = room.x; x < room.Right(); x += 10)
                if(auto at = text->Owner().LocalToWorld({x, y}); text->LinkAt(at) == link) return at;
        ADD_FAILURE() << "there is no link to " << link;
        return {};
    }

    Ref<PrivacyPolicyAndTermsOfUsePopupController> policy;
};

TEST_F(LegalPopups, ThePolicyCanBeReadAndIsAnsweredByItsButtonAlone)
{
    ASSERT_TRUE(policy);
    for(auto& [link, beginning] : std::map<std::string, std::string>{{"terms", "Night Fair Bingo is"}, {"policy", "What you do"}}) {
        Tap(PlaceOf(link));
        auto page = PopupsManager::Instance()->FindPopup<LegalPagePopupController>();
        ASSERT_TRUE(page);
        EXPECT_TRUE(page->Owner().Find("text")->Get<Label>()->Text().starts_with(beginning)) << link;
        // Each page is closed before the next link is tapped, so FindPopup cannot return the
        // former one.
        page->HideInternal(false);
        Frames(3);
    }
    policy->HideInternal(false); // closed without its button
    Frames(3);
    EXPECT_EQ(PrivacyPolicyManager::Instance()->Data().PrivacyPolicyVersion, 0);
}

TEST_F(LegalPopups, WhoDeclinesIsAskedWhetherHeLeaves)
{
    auto popups = PopupsManager::Instance();
    // Resuming comes first, because quitting is not undone within the test. The check at the top
    // of the second pass thus proves that resuming did not quit.
    for(auto answer : {&ConfirmGameExitPopupController::OnResumeClick, &ConfirmGameExitPopupController::OnQuitClick}) {
        EXPECT_FALSE(world.IsQuitting());
        policy->View()->OnCloseClick();
        auto question = popups->FindPopup<ConfirmGameExitPopupController>();
        ASSERT_TRUE(question);
        (question.Get()->*answer)();
        Pass(1);
        EXPECT_TRUE(policy);
    }
    EXPECT_TRUE(world.IsQuitting());
}

}
