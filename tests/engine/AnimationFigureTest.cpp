/*
 * Tests figures built from parts, particle effects and the rotations of quaternions. Figures play
 * named acts over simulated time and report endings and events to a recorder; the places of their
 * parts show whether they move smoothly. Effects are made from a template text that each test
 * supplies. Other tests go through the shipped folders and check that the content can be loaded
 * and has something to show.
 */
#include "engine/Atlas.h"
#include "engine/Figure.h"
#include "engine/Particles.h"
#include "engine/Random.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

class Figures : public Stage {
protected:
    Ref<Figure> Make(const std::string& name)
    {
        auto figure = world.Create(name)->Add<Figure>();
        figure->SetFigure(name);
        // Subscribed once the figure is set. Completed acts and events go into the same string, so
        // their order can be checked too.
        figure->Completed.Add(&heard, &Heard::OnCompleted);
        return figure;
    }
    struct Heard : Object {
        std::string all;
        void OnCompleted(const std::string& act) { all += act + " "; }
        void OnHappened(const std::string& what) { all += what + " "; }
    } heard;
    static float Apart(Vector2 a, Vector2 b) { return (a - b).Length(); }
};

TEST_F(Figures, OfEveryKindCanBeReadAndHaveTheirPictures)
{
    for(auto& entry : std::filesystem::directory_iterator(Resources::Folder() / "figures")) {
        auto figure = FigureData::Find(entry.path().stem());
        // An index below zero means that something wasn't found.
        EXPECT_GE(figure->idle, 0) << entry.path();
        for(auto& part : figure->parts)
            for(auto& picture : part.pictures)
                EXPECT_TRUE(picture.sprite.empty() || Atlas::Shipped().Has(picture.sprite)) << picture.sprite;
    }
    for(auto act : {"Celebrate", "Reassure", "Encourage", "Focus", "Concern", "Neutral", "NearMiss", "Fire", "ExtraTimeThrow"})
        EXPECT_GE(FigureData::Find("owl")->FindAct(act), 0) << act;
    for(auto walker : {"stork", "chameleon", "dwarf"})
        for(auto act : {"Idle", "Walk", "Collect"}) EXPECT_GE(FigureData::Find(walker)->FindAct(act), 0) << walker << act;
}

TEST_F(Figures, OneWithoutAMouthStaysSilent)
{
    // The part for talking exists but has no pictures to show, so the figure counts as having no
    // mouth.
    Files::Write(folder / "figures" / "mute.json", R"({"parts": {"beak": {"shows": {"shut": {"file": "owl_beak"}}}}, "talk": {"part": "beak", "shows": []}})");
    Resources::SetLayers({folder});
    EXPECT_EQ(FigureData::Find("mute")->mouth, -1);
    // The layers are shared by the whole program, so the shipped resources are put back for the
    // tests that follow.
    Resources::SetLayers({});
}

TEST_F(Figures, PlayAnActAndGoOnWithTheirIdleOne)
{
    auto owl = Make("owl");
    EXPECT_EQ(owl->Playing(), "Neutral");
    owl->Happened.Add(&heard, &Heard::OnHappened);
    owl->Play("Fire");
    // 38 twelfths of a second are about 3.17 seconds. The event comes between 1.6 and 1.8, and by
    // 3.3 the act is complete and the idle one has taken over.
    EXPECT_NEAR(owl->Length("Fire"), 38 / 12., 1e-4);
    Pass(1.6);
    EXPECT_EQ(heard.all, "");
    Pass(0.2);
    EXPECT_EQ(heard.all, "release ");
    Pass(1.5);
    EXPECT_EQ(heard.all, "release Fire ");
    EXPECT_EQ(owl->Playing(), "Neutral");
    // The idle act goes on without ever reporting that it is completed.
    Pass(20);
    EXPECT_EQ(heard.all, "release Fire ");

    // With true the act repeats until another one is asked for.
    owl->Play("Celebrate", true);
    Pass(10);
    EXPECT_EQ(owl->Playing(), "Celebrate");
    // An act the figure doesn't have brings a complaint and leaves the present one playing.
    owl->Play("Somersault");
    EXPECT_EQ(TakeComplaints().size(), 1u);
    EXPECT_EQ(owl->Playing(), "Celebrate");
}

TEST_F(Figures, MoveTheSameAtAnyFrameRateAndNeverJump)
{
    auto owl = Make("owl");
    auto placeAfter = [&](int frames, double seconds) {
        // Setting the figure again clears the pose, so each run starts from the same place.
        owl->SetFigure("owl");
        owl->Play("Celebrate");
        Frames(frames, seconds);
        return owl->WorldPlaceOf("hat");
    };
    // Both runs last one second, in 60 frames and in 20.
    Vector2 smooth = placeAfter(60, 1 / 60.), rough = placeAfter(20, 1 / 20.);
    EXPECT_LT(Apart(smooth, rough), 1);

    Vector2 before = smooth;
    placeAfter(40, 1 / 60.);
    before = owl->WorldPlaceOf("hat");
    owl->Play("Reassure"); // in the middle of a jump
    // The switch itself must not move the hat, and one frame later it may be only a little way
    // off: the new act has to start from the present pose.
    EXPECT_LT(Apart(before, owl->WorldPlaceOf("hat")), 1);
    Frames(1);
    EXPECT_LT(Apart(before, owl->WorldPlaceOf("hat")), 30);
}

TEST_F(Figures, StandOnTheirPlaceInTheirSizeAndLookBothWays)
{
    auto stork = Make("stork");
    stork->Owner().SetPosition({100, 50});
    // The width of 0 follows from the height in proportion, which gives 280 by 280.
    stork->SetSize({0, 280}); // half of its natural size
    EXPECT_EQ(stork->Size(), Vector2(280, 280));
    Vector2 beak = stork->WorldPlaceOf("beak");
    // At half size the distances are halved: 100 + 146 = 246 across and 50 + 167 = 217 up.
    // Mirrored, the beak lies as far to the other side, at 100 - 146 = -46.
    EXPECT_NEAR(beak.x, 100 + (532 - 240) / 2., 1);
    EXPECT_NEAR(beak.y, 50 + (540 - 206) / 2., 1);
    stork->Owner().SetScale({-1, 1, 1});
    EXPECT_NEAR(stork->WorldPlaceOf("beak").x, 100 - (532 - 240) / 2., 1);
    stork->SetPicture("carried", "loot_baby_pink");
    // The stork has a part called "carried" but none called "pocket", hence exactly one complaint.
    stork->SetPicture("pocket", "loot_baby_pink");
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

// ---- Particles

class Effects : public Stage {
protected:
    ~Effects() override { Templates::RemovePack("test"); }
    Ref<Particles> Make(const std::string& text)
    {
        // The pack answers any name with this text. The text is copied into the function because
        // the pack stays registered after Make returns.
        Templates::AddPack("test", [text](const std::string&) { return text; });
        return Instantiate(Template<Particles>("test/effect"));
    }
};

TEST_F(Effects, BeginWithTheirObjectAndEndByThemselves)
{
    // A copy of the random generator. If both give the same next number at the end, the effect has
    // drawn nothing from the game's own generator.
    auto before = engine::random;
    // Five particles come at once and ten a second follow, so after 0.4 seconds there are 5 + 4 =
    // 9. Emission ends after one second and the last particle lives at most 0.6 more, so after 1.7
    // seconds all is over.
    auto sparks = Make(R"(<Particles burst="5" rate="10" duration="1" life="0.5 0.6"/>)");
    Frames(2);
    EXPECT_EQ(sparks->Count(), 5u);
    Pass(0.4);
    EXPECT_EQ(sparks->Count(), 9u);
    Pass(0.5);
    EXPECT_TRUE(sparks->IsPlaying());
    Pass(0.8);
    EXPECT_FALSE(sparks->IsPlaying());
    EXPECT_EQ(sparks->Count(), 0u);
    EXPECT_EQ(engine::random.Next(), before.Next()) << "what it looks like changes the game's chances";

    // Activating the object again starts the effect from its burst.
    sparks->SetActive(false);
    sparks->SetActive(true);
    Frames(2);
    EXPECT_EQ(sparks->Count(), 5u);
    clocks.SetScale(0);
    Pass(2);
    EXPECT_EQ(sparks->Count(), 5u);
    // Simulate moves the effect on although the clock stands still: at most 5 + 5 particles by
    // 0.55 seconds. From then on the effect no longer follows the clock, so it is still playing
    // two seconds later.
    sparks->Simulate(0.55f);
    EXPECT_LT(sparks->Count(), 11u);
    clocks.SetScale(1);
    Pass(2);
    EXPECT_TRUE(sparks->IsPlaying()); // something else controls its time
}

TEST_F(Effects, LoopUntilTheyAreStopped)
{
    // A round starts every 0.5 seconds and its particles live for 0.2. At 5.1 seconds only the
    // three from the round begun at 5 are alive; Stop lets these finish and starts no more.
    auto glint = Make(R"(<Particles burst="3" duration="0.5" loops="true" life="0.2 0.2"/>)");
    Pass(5.1);
    EXPECT_EQ(glint->Count(), 3u);
    glint->Stop();
    Pass(0.3);
    EXPECT_FALSE(glint->IsPlaying());
}

TEST_F(Effects, OneThatPassesTakesItsObjectAlong)
{
    auto sparks = Make(R"(<Particles burst="3" duration="0.1" life="0.2 0.2" passes="true"/>)");
    Pass(0.15);
    EXPECT_TRUE(sparks);
    Pass(0.2);
    // The reference turns false once the object has been destroyed.
    EXPECT_FALSE(sparks);
}

TEST_F(Effects, ShippedOnesAreWhole)
{
    for(auto& entry : std::filesystem::directory_iterator(Resources::Folder() / "effects")) {
        auto effect = Instantiate(Template<Particles>("effects/" + entry.path().stem().string()));
        Pass(0.2);
        // Every effect must show something within its first 0.2 seconds.
        EXPECT_GT(effect->Count(), 0u) << entry.path();
    }
}

// Rotations in the order z, x, y, and their angles.
TEST(Quaternions, TurnAndTellTheirAngles)
{
    // At 90 or 270 degrees about x different angles describe the same rotation, so the rotations
    // are compared and not the angles.
    for(auto angles : {Vector3(0, 0), Vector3(0, 0, 270), Vector3(90, 0), Vector3(30, 40, 50), Vector3(330, 200, 10), Vector3(270, 20)}) {
        auto turned = Quaternion::Turned(angles), again = Quaternion::Turned(turned.Angles());
        // A quaternion and its negative are the same rotation, so the product may be 1 or -1.
        EXPECT_NEAR(std::abs(turned.Dot(again)), 1, 1e-5) << angles.x << " " << angles.y << " " << angles.z;
        Vector3 back = turned.Inverse() * (turned * Vector3(1, 2, 3));
        EXPECT_NEAR((back - Vector3(1, 2, 3)).SquaredLength(), 0, 1e-6);
    }
    // A quarter turn about x carries the z axis onto negative y, which fixes the direction of
    // turning.
    Vector3 up = Quaternion::Turned({90, 0, 0}) * Vector3(0, 0, 1);
    EXPECT_NEAR(up.y, -1, 1e-5);
}

}
