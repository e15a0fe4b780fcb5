/*
 * Tests movements written as XML, from single clips to animators whose states play them. Clips are
 * read from text, bound to an object with a child called face, and then sampled directly or played
 * over simulated time. Animators choose their state from parameters and tell waiting listeners
 * when a movement has ended. Calls are collected as words in a string, so a comparison checks
 * their number and their order together.
 */
#include "engine/Animator.h"
#include "engine/ClipPlayer.h"
#include "engine/Panel.h"
#include "engine/Resources.h"
#include "engine/Sprite.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// A component of the animated object. It records the calls of the clips.
class Listener : public Component {
public:
    // Words in the order of the calls, each followed by a space.
    std::string heard;
    void OnArrived() { heard += "arrived "; }
    void Say(const std::string& text) { heard += text + " "; }
    void Count(int number) { heard += std::to_string(number) + " "; }
    // Clips name the operations as text, and this description is what makes them findable by name.
    // An operation left out of the list can't be called from a clip.
    BOOST_DESCRIBE_CLASS(Listener, (Component), (OnArrived, Say, Count), (), ())
};
REGISTER(Listener);

class Animation : public Stage {
protected:
    // The object is made by its member initializer, before this body runs. The face is its child,
    // which is how a track with of="face" finds it.
    Animation()
    {
        listener = object->Add<Listener>();
        object->Add<Panel>();
        face = world.Create("face", object)->Add<Sprite>();
    }
    // The name "test" turns up in complaints as clips/test.xml.
    BoundClip Bind(const std::string& text) { return BoundClip(Clip::Read("test", text), *object); }
    Ref<Animator> Animate(const std::string& text)
    {
        auto animator = object->Add<Animator>();
        animator->SetController(AnimatorData::Read("test", text));
        return animator;
    }
    // Empties the record as well, so each check sees only the calls since the one before.
    std::string Heard() { return std::exchange(listener->heard, {}); }

    Ref<SceneObject> object = world.Create("thing");
    Ref<Listener> listener;
    Ref<Sprite> face;
};

// ---- Clips

TEST_F(Animation, AClipMovesNamedFieldsFromKeyToKey)
{
    auto clip = Bind(R"(<clip>
        <at ease="linear">0 0, 1 100 50</at>
        <scale of="face" ease="out in">0 1, 1 2, 2 1</scale>
        <Sprite.alpha of="face" ease="linear">1 1, 2 0</Sprite.alpha>
        <colour.r of="face" ease="linear">0 1, 2 0</colour.r>
        <active of="face">0 true, 1.5 false</active>
        <picture of="face">0 day, 1 night</picture>
    </clip>)");
    // The length comes from the last key of the longest track.
    EXPECT_EQ(clip.Data().length, 2);
    struct Case { float time, x, scale, alpha; int red; bool active; std::string picture; };
    // Easing shows in the scale: halfway to the first key "out" has covered 1 - 0.5 * 0.5 = 0.75
    // of the way, hence 1.75, and halfway through the next stretch "in" has covered only 0.25 of
    // the way from 2 back to 1, again 1.75. Alpha holds its first value until its first key at 1.
    // Red at 0.5 is 0.75 * 255, about 191. Pictures and activity switch at their keys without a
    // transition, and at time 9 the last keys still hold.
    for(auto& expected : {Case{0, 0, 1, 1, 255, true, "day"}, {0.5, 50, 1.75, 1, 191, true, "day"}, {1, 100, 2, 1, 128, true, "night"},
            {1.5, 100, 1.75, 0.5, 64, false, "night"}, {9, 100, 1, 0, 0, false, "night"}}) {
        clip.Sample(expected.time);
        EXPECT_NEAR(object->Position().x, expected.x, 1e-3) << expected.time;
        EXPECT_NEAR(face->Owner().Scale().y, expected.scale, 1e-3) << expected.time;
        EXPECT_NEAR(face->Alpha(), expected.alpha, 1e-3) << expected.time;
        EXPECT_NEAR(face->GetColour().r, expected.red, 1) << expected.time;
        EXPECT_EQ(face->Owner().IsActiveSelf(), expected.active) << expected.time;
        EXPECT_EQ(face->PictureName(), expected.picture) << expected.time;
    }
}

TEST_F(Animation, AClipCanBeginWhereThingsAreOrMoveThemFromThere)
{
    object->SetPosition({40, 0});
    // The key at 0 has no value, so Begin fills in the present place: halfway from 40 to 100 is
    // 70.
    auto glide = Bind("<clip><at.x ease=\"linear\">0, 1 100</at.x></clip>");
    glide.Begin();
    glide.Sample(0.5f);
    EXPECT_NEAR(object->Position().x, 70, 1e-3);

    // A relative track adds only the change since its last sample. From 70 the first sample adds
    // 10, which makes 80. The layout's 580 is taken to include those 10, so an offset of 5 gives
    // 575, and End takes the rest away and leaves 570.
    auto shake = Bind("<clip><at relative=\"true\" ease=\"linear\">0 0, 1 10, 2 0</at></clip>");
    shake.Sample(1);
    EXPECT_NEAR(object->Position().x, 80, 1e-3);
    object->SetPosition({580, 0}); // the layout moves it meanwhile
    shake.Sample(0.5f);
    EXPECT_NEAR(object->Position().x, 575, 1e-3);
    shake.End();
    EXPECT_NEAR(object->Position().x, 570, 1e-3);
}

TEST_F(Animation, AClipCallsOperationsOnceEachInTheirOrder)
{
    auto player = object->Add<ClipPlayer>();
    // In 2.1 seconds Count falls at 0, 1 and 2 and Say at 0.5 and 1.5. The call to an unknown
    // operation must not disturb the others. The player knows a clip by the last part of its name,
    // "round".
    player->Add(Clip::Read("signs/round", R"(<clip length="1" loop="true">
        <call at="0.5" text="half way">Say</call>
        <call at="0" number="3">Count</call>
        <call at="0.6">NobodyKnowsThis</call>
    </clip>)"));
    // A call without a time comes at the end of the clip.
    player->Add(Clip::Read("signs/once", "<clip><turn>0 0, 1 90</turn><call>OnArrived</call></clip>"));
    player->Play();
    Pass(2.1);
    EXPECT_EQ(Heard(), "3 half way 3 half way 3 ");
    EXPECT_TRUE(player->IsPlaying("round"));
    // Starting another clip stops the loop, so no further 3 is heard.
    player->Play("once");
    Pass(1.1);
    EXPECT_EQ(Heard(), "arrived ");
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(object->Turn(), 90);
    // An unknown name leaves nothing playing.
    player->Play("none of these");
    EXPECT_FALSE(player->IsPlaying());

    // A single frame spans a vast number of rounds of this loop. Calling Count for each would hang
    // the game; each call adds two characters, so fewer than ten are allowed.
    player->Add(Clip::Read("signs/endless", R"(<clip length="0.0000000001" loop="true"><call number="1">Count</call></clip>)"));
    player->Play("endless");
    Frames(2);
    EXPECT_LT(Heard().size(), 20u);
}

TEST_F(Animation, WhatIsWrongInAClipIsSaidWithItsLineAndTheRestGoesOn)
{
    // Each of these makes the whole clip unreadable, with one complaint that names the file and
    // mostly the line. For the unclosed tag only the place is compared.
    for(auto& [text, complaint] : std::vector<std::pair<std::string, std::string>>{
            {"<clip>\n<at>0 0, soon 1</at></clip>", "clips/test.xml:2: \"soon\" is no number"},
            {"<clip>\n\n<at>1 0, 0.5 1</at></clip>", "clips/test.xml:3: a key comes after the one before it"},
            {"<clip><at ease=\"quick\">0 0</at></clip>", "\"quick\" is none of Linear"},
            {"<clip><at>0 0</clip>", "clips/test.xml:1: "}}) {
        EXPECT_FALSE(Clip::Read("test", text));
        auto complaints = TakeComplaints();
        // Stops the test here, because the next line needs an element to read.
        ASSERT_EQ(complaints.size(), 1u) << text;
        EXPECT_NE(complaints[0].find(complaint), std::string::npos) << complaints[0];
    }
    // An unknown object and an unreadable colour cost only their own tracks; the turn still works.
    auto clip = Bind("<clip><alpha of=\"nobody\">0 0</alpha><colour of=\"face\">0 purplish</colour><turn>0 45</turn></clip>");
    EXPECT_EQ(TakeComplaints().size(), 2u);
    clip.Sample(0);
    EXPECT_EQ(object->Turn(), 45);
}

// ---- Animators

const std::string Door = R"(<animator>
    <state name="closed">
        <go to="opening" when="open"/>
    </state>
    <state name="opening">
        <go to="open"/>
        <turn ease="linear">0 0, 1 90</turn>
        <call>OnArrived</call>
    </state>
    <state name="open" loop="true">
        <go to="closed" when="!open"/>
        <scale>0 1, 0.5 1.1, 1 1</scale>
    </state>
    <state name="knocked"><turn>0 0, 0.5 5</turn></state>
    <state name="prize"/>
    <any>
        <go to="knocked" when="knock"/>
        <go to="prize" when="number=3"/>
    </any>
</animator>)";

TEST_F(Animation, StatesFollowTheirParameters)
{
    // In Door a transition without a condition is taken when its state's clip has ended, "!open"
    // asks for false, and those under "any" apply whatever the current state is.
    auto animator = Animate(Door);
    EXPECT_EQ(animator->CurrentState().name, "closed");
    // A state without a clip counts as finished from the start.
    EXPECT_EQ(animator->CurrentState().normalizedTime, 1);
    animator->SetBool("open", true);
    auto state = animator->CurrentState(); // in the same frame
    EXPECT_EQ(state.name, "opening");
    EXPECT_EQ(state.normalizedTime, 0);
    EXPECT_EQ(state.length, 1);
    Pass(0.5);
    EXPECT_NEAR(animator->CurrentState().normalizedTime, 0.5, 0.05);
    // At speed 0 the movement stays halfway, at about 45 of its 90 degrees, however much time
    // passes.
    animator->SetSpeed(0);
    Pass(1);
    EXPECT_NEAR(object->Turn(), 45, 3);
    animator->SetSpeed(1);
    // 0.5 and 0.6 seconds together exceed the clip's one second, so its closing call is made and
    // the state moves on to "open".
    Pass(0.6);
    EXPECT_EQ(Heard(), "arrived ");
    EXPECT_EQ(animator->CurrentState().name, "open");
    Pass(2.5);
    EXPECT_GT(animator->CurrentState().normalizedTime, 2); // a loop counts on

    animator->SetTrigger("knock");
    EXPECT_EQ(animator->CurrentState().name, "knocked");
    animator->SetInt("number", 3);
    Frames(2);
    EXPECT_EQ(animator->CurrentState().name, "prize");
    // Unknown parameters are ignored and change no state.
    animator->SetTrigger("never heard of it");
    animator->SetBool("nor of this", true);
    EXPECT_EQ(animator->CurrentState().name, "prize");
}

TEST_F(Animation, ADeactivatedObjectBeginsAgainAndASwitchedOffAnimatorGoesOn)
{
    auto animator = Animate(Door);
    animator->SetBool("open", true);
    Pass(0.5);
    // Switching off the animator only pauses it: a second later it is still halfway.
    animator->SetEnabled(false);
    Pass(1);
    animator->SetEnabled(true);
    EXPECT_NEAR(animator->CurrentState().normalizedTime, 0.5, 0.05);
    animator->Then(listener.Get(), &Listener::OnArrived);
    // Deactivating the object is different. Nothing is called while it is inactive, and afterwards
    // the states start over from "closed"; since "open" is still true, they go straight on to
    // "opening" from its beginning.
    object->SetActive(false);
    Pass(2);
    EXPECT_EQ(Heard(), "");
    object->SetActive(true);
    Frames(1);
    EXPECT_EQ(animator->CurrentState().name, "opening"); // the parameters were kept
    EXPECT_LT(animator->CurrentState().normalizedTime, 0.1);
    Pass(1.1);
    EXPECT_EQ(Heard(), "arrived ");
}

TEST_F(Animation, WhoeverWaitsForAnEndIsToldOnce)
{
    auto other = world.Create("other")->Add<Listener>();
    // Gives what the other listener heard, a bar, and what the animated object itself heard.
    auto count = [&] { return std::exchange(other->heard, {}) + "| " + Heard(); };
    auto animator = Animate(Door);

    // The caller is answered at once, since it would otherwise wait for an end that never comes.
    animator->Fire("never heard of it", other.Get(), &Listener::OnArrived); // there is no such trigger
    EXPECT_EQ(count(), "arrived | ");

    animator->SetBool("open", true); // the clip calls its own object, and also those who wait
    // This listener is also the one the clip calls, and it must still hear only one call.
    animator->Then(listener.Get(), &Listener::OnArrived);
    animator->Then(other.Get(), &Listener::OnArrived);
    Pass(0.9);
    EXPECT_EQ(count(), "| ");
    Pass(2);
    EXPECT_EQ(count(), "arrived | arrived ");

    animator->Then(other.Get(), &Listener::OnArrived); // a loop never ends
    EXPECT_EQ(count(), "arrived | ");

    animator->Fire("knock", other.Get(), &Listener::OnArrived); // a clip without a call: its end counts
    // "knocked" lasts half a second, so nothing may come after 0.4 seconds and the call must have
    // come after 0.6.
    Pass(0.4);
    EXPECT_EQ(count(), "| ");
    Pass(0.2);
    EXPECT_EQ(count(), "arrived | ");

    animator->Fire("knock", other.Get(), &Listener::OnArrived); // left before its end
    Pass(0.1);
    // The number leads to "prize" after about 0.1 seconds. Whoever waits is told even though the
    // movement was cut short.
    animator->SetInt("number", 3);
    Frames(2);
    EXPECT_EQ(count(), "arrived | ");

    animator->SetController(AnimatorData::Read("test", R"(<animator>
        <state name="first"><go to="busy" when="start"/></state>
        <state name="busy"><go to="ready"/><turn>0 0, 0.5 5</turn></state>
        <state name="ready"><go to="between" when="next"/></state>
        <state name="between"><go to="last"/></state>
        <state name="last"><turn>0 0, 0.5 5</turn><call>OnArrived</call></state>
    </animator>)"));
    animator->Fire("next", other.Get(), &Listener::OnArrived); // there is no transition from this state
    EXPECT_EQ(count(), "arrived | ");
    animator->SetTrigger("start");
    Pass(0.1);
    // The trigger is set while "busy" still runs and is kept until "ready" can use it. "busy" and
    // "last" take half a second each, so the end comes one second after the start: nothing is
    // heard at 0.9, and both listeners have heard it at 1.2.
    animator->Fire("next", other.Get(), &Listener::OnArrived); // the way leads through a state without a clip
    Pass(0.8);
    EXPECT_EQ(count(), "| ");
    Pass(0.3);
    EXPECT_EQ(count(), "arrived | arrived ");
    EXPECT_EQ(animator->CurrentState().name, "last");

    animator->SetController(AnimatorData::Read("test", Door));
    animator->Fire("knock", other.Get(), &Listener::OnArrived); // the listener will be gone
    // The wait outlives its listener. The second that follows covers the end of the half-second
    // clip, where a call to the destroyed listener would show.
    other->Destroy();
    Pass(1);

    // Without a usable controller there is one complaint, and Fire answers at once.
    animator->SetController("no such file");
    EXPECT_EQ(TakeComplaints().size(), 1u);
    animator->Fire("knock", listener.Get(), &Listener::OnArrived);
    EXPECT_EQ(Heard(), "arrived ");
}

TEST_F(Animation, EveryShippedMovementCanBeRead)
{
    for(auto kind : {"animators", "clips"}) {
        for(auto& entry : std::filesystem::recursive_directory_iterator(Resources::Folder() / kind)) {
            if(entry.path().extension() != ".xml") continue;
            // The name is the path below the folder without its extension, so files in subfolders
            // keep their folder in the name.
            auto name = std::filesystem::relative(entry.path(), Resources::Folder() / kind).replace_extension().string();
            // Making a string of one side compares the text; two plain character pointers would be
            // compared by address.
            if(kind == std::string("clips")) EXPECT_TRUE(Clip::Find(name));
            else EXPECT_FALSE(AnimatorData::Find(name)->states.empty());
        }
    }
}

TEST_F(Animation, APopupAppearsAndDisappears)
{
    auto animator = object->Add<Animator>();
    animator->SetController("popup");
    auto panel = object->Get<Panel>();
    Frames(1);
    EXPECT_EQ(panel->Alpha(), 0);
    animator->SetBool("show", true);
    animator->Then(listener.Get(), &Listener::OnArrived);
    Frames(1);
    // A state that has just begun must not already look finished to those who check its progress.
    EXPECT_LT(animator->CurrentState().normalizedTime, 0.98);
    Pass(0.4);
    EXPECT_EQ(panel->Alpha(), 1);
    EXPECT_EQ(object->Scale().x, 1);
    animator->SetBool("show", false);
    animator->Then(listener.Get(), &Listener::OnArrived);
    Pass(0.25);
    EXPECT_EQ(panel->Alpha(), 0);
    // One call for each Then, the first for appearing and the second for disappearing.
    EXPECT_EQ(Heard(), "arrived arrived ");
}

}
