/*
 * Tests the widgets, tweens and players that clips move or call: numbers, fills, panels, triggers,
 * figures, particles and labels. Make builds a widget from a markup text, by way of a template
 * pack that it replaces on every call. A test then sets fields or calls methods, often by name as
 * a clip does, runs frames or seconds and compares what is shown. Where the clock's scale is 0,
 * game time stands still while Pass still lets real time go by, which tells apart what follows
 * which clock.
 */
#include "analytics/Analytic.h"
#include "engine/Screen.h"
#include "tests/support/Stage.h"
#include "ui/AdjustEmitterSizeToCollider.h"
#include "ui/AnimatedWidgets.h"
#include "ui/AnimationCalls.h"
#include "ui/LabelHelpers.h"
#include "ui/RealTimeAnimation.h"
#include "ui/Tweens.h"

using namespace bingo;

namespace {

class AnimatedWidgets : public Stage {
protected:
    ~AnimatedWidgets() override { Templates::RemovePack("test"); }
    template<class T> Ref<T> Make(const std::string& text)
    {
        // The pack's name is always the same, so the former text has to go first. The new pack
        // answers every name with this text, whatever is asked for.
        Templates::RemovePack("test");
        Templates::AddPack("test", [text](const std::string&) { return text; });
        return Instantiate(Template<T>("test/widget"));
    }
    static void Set(Component& component, const std::string& field, const std::string& value) // as a clip does
    {
        Field found(component.Owner(), field);
        // Read turns the text into a value of the field's own type, so one helper serves numbers
        // of all kinds.
        found.Set(found.Read(value));
    }
};

TEST_F(AnimatedWidgets, ANumberCountsUpToItsValue)
{
    struct Case { std::int64_t value; int deviation; float interpolation; std::string mode, shown; };
    // The deviation shrinks as the interpolation grows: 20 percent off 1000 gives 800 at 0, 900 at
    // 0.5 and 1000 at 1, and 7 counts as 1. The quotes inside two of the modes close that
    // attribute and begin a second one, the format. The largest integer must come out digit for
    // digit, which rounding to a floating-point number would spoil.
    for(auto& [value, deviation, interpolation, mode, shown] : std::vector<Case>{
            {1000, 20, 0, "None", "800"}, {1000, 20, 0.5, "None", "900"}, {1000, 20, 1, "None", "1000"}, {1000, 20, 7, "None", "1000"},
            {1000, 0, 0.3f, "None", "1000"}, {1234567, 0, 1, "Format\" format=\"N0", "1,234,567"},
            {7, 0, 1, "Format\" format=\"000", "007"},
            {1500, 0, 1, "MetricPrefix", "1.50K"}, {std::numeric_limits<std::int64_t>::max(), 0, 1, "None", "9223372036854775807"}}) {
        auto number = Make<AnimatedNumber>(fmt::format(R"(<Label also="AnimatedNumber" label="widget" value="{}" deviationPercentage="{}"
            interpolation="{}" mode="{}"/>)", value, deviation, interpolation, mode));
        EXPECT_EQ(number->Label()->Text(), shown);
    }
    auto number = Make<AnimatedNumber>(R"(<Label also="AnimatedNumber" label="widget" value="10" interpolation="1"/>)");
    number->Label()->SetText("sold out");
    Frames(3);
    EXPECT_EQ(number->Label()->Text(), "sold out"); // nothing has changed since
    // A new value makes the number write again, over the foreign text.
    number->SetValue(20);
    Frames(1);
    EXPECT_EQ(number->Label()->Text(), "20");
}

TEST_F(AnimatedWidgets, ShowTheNumbersThatAClipMoves)
{
    auto filled = Make<AnimatedFillSprite>(R"(<Sprite also="AnimatedFillSprite" fill="Horizontal"/>)");
    // The name before the dot says which component is meant, as a sprite sits on the same object.
    Set(*filled, "AnimatedFillSprite.fillAmount", "0.25");
    Frames(1);
    EXPECT_EQ(filled->Sprite()->FillAmount(), 0.25f);

    auto window = Make<AnimatedPanel>(R"(<Panel also="AnimatedPanel" sizeX="100" sizeY="50"/>)");
    // The size from the markup holds at once; what is changed later shows after the next frame.
    EXPECT_EQ(window->Get<Panel>()->BaseClipRegion(), Rect::Around({}, {100, 50}));
    Set(*window, "centerX", "30");
    Frames(1);
    EXPECT_EQ(window->Get<Panel>()->BaseClipRegion().Centre(), Vector2(30, 0));

    auto words = Make<LabelTextAnimation>(R"(<Label also="LabelTextAnimation" label="widget"/>)");
    Call(words->Owner(), "SetText", std::string("Go!"));
    EXPECT_EQ(words->Get<Label>()->Text(), "Go!");
}

TEST_F(AnimatedWidgets, AFrameClosesInOnItsButton)
{
    auto button = world.Create("button")->Add<Sprite>();
    button->SetSize({300, 100});
    button->Owner().Add<Button>();
    button->Owner().SetPosition({40, 60});
    auto frame = Make<AnimatedSizeOrlentaPanel>(R"(<Panel also="AnimatedSizeOrlentaPanel" initialSize="900 500"/>)");
    // Moves the frame onto the button, whose size is then the goal of the lerp.
    frame->Initialize(&button->Owner());
    EXPECT_EQ(Vector2(frame->Owner().WorldPosition()), Vector2(40, 60));
    // From 900 to the button's 300, halfway is 600. Values below 0 or above 1 stay at the ends.
    for(auto& [lerp, width] : {std::pair("-0.5", 900), {"0.5", 600}, {"1.5", 300}}) {
        Set(*frame, "lerp", lerp);
        Frames(1);
        EXPECT_EQ(frame->Get<Panel>()->BaseClipRegion().width, width) << lerp;
    }
}

TEST_F(AnimatedWidgets, TurnWhileTheGameStandsStill)
{
    auto ring = Instantiate(Template<>("widgets/waiting"))->GetBelow<Sprite>();
    clocks.SetScale(0);
    Pass(1);
    EXPECT_NEAR(ring->Owner().WorldTurn(), 240, 0.1);
}

TEST_F(AnimatedWidgets, AThumbShowsThePoseOfItsPlace)
{
    auto thumb = Make<ThumbAnimation>(R"(<ThumbAnimation also="ClipPlayer" progressBar="bar">
        <ProgressBar name="bar" value="0.5"/>
    </ThumbAnimation>)");
    // The bar's value is a share of the clip's length: 0.5 of 2 seconds is the first second, and
    // there the turn is 45 degrees.
    thumb->Get<ClipPlayer>()->Add(Clip::Read("face", "<clip><turn ease=\"linear\">0 0, 2 90</turn></clip>"));
    Frames(1);
    EXPECT_EQ(thumb->Owner().Turn(), 45);
    thumb->GetBelow<ProgressBar>()->SetValue(1);
    // No frame has passed: the change of the bar itself moves the thumb.
    EXPECT_EQ(thumb->Owner().Turn(), 90);
}

// ---- What clips call

struct Errors : Object, IBingoAnalytic {
    std::vector<std::string> all;
    void SendError(const std::string& name, const std::exception_ptr&) override { all.push_back(name); }
};

TEST_F(AnimatedWidgets, ATriggerIsPassedOnByName)
{
    auto errors = New<Errors>();
    // The services are shared by the whole program, so they are taken away again at the end of the
    // test.
    Analytic::SetServices({errors});
    auto passes = Make<AnimatedTrigger>(R"(<AnimatedTrigger>
        <animators name="Window" animator="first"/>
        <animators name="Door" animator="second"/>
        <Animator name="first"/><Animator name="second"/>
    </AnimatedTrigger>)");
    auto data = AnimatorData::Read("door", R"(<animator>
        <state name="closed"><go to="open" when="Open"/></state>
        <state name="open"/>
    </animator>)");
    auto door = passes->Owner().Find("second")->Get<Animator>();
    // The part before the underscore picks the animator, and the rest is its trigger; leading or
    // double underscores are skipped. An unknown name such as Gate is passed over silently, even
    // without a trigger. A known name without one, or an empty text, is complained about and
    // reported as an error.
    for(auto& [text, isOpen, complaints] : {std::tuple("Door_Open", true, 0u), {"Door__Open", true, 0u}, {"_Door_Open", true, 0u},
            {"Gate_Open", false, 0u}, {"Gate", false, 0u}, {"Door", false, 1u}, {"", false, 1u}}) {
        // Setting the controller anew closes the door again, so no case depends on the one before.
        door->SetController(data);
        Call(passes->Owner(), "SetTrigger", std::string(text));
        EXPECT_EQ(door->CurrentState().name, isOpen ? "open" : "closed") << text;
        EXPECT_EQ(TakeComplaints().size(), complaints) << text;
        EXPECT_EQ(std::exchange(errors->all, {}).size(), complaints) << text;
    }
    Analytic::SetServices({});
}

TEST_F(AnimatedWidgets, SomethingStirsNowAndThen)
{
    // Equal limits make the first delay exactly 1 second; the later ones lie between 2 and 3.
    auto stirs = Make<AnimationController>(R"(<AnimationController also="Animator" triggerName="blink" minStartDelay="1" maxStartDelay="1"
        minDelay="2" maxDelay="3"/>)");
    auto animator = stirs->Get<Animator>();
    animator->SetController(AnimatorData::Read("eye", R"(<animator>
        <state name="open"><go to="closed" when="blink"/></state>
        <state name="closed"><go to="open"/><turn>0 0, 0.5 0</turn></state>
    </animator>)"));
    // Counts the changes from open to closed, frame by frame at 60 a second. The closed state
    // lasts half a second, so no blink falls between two frames.
    auto blinks = [&](double seconds) {
        int count = 0;
        bool wasOpen = true;
        for(int i = 0; i < seconds * 60; ++i) {
            Frames(1);
            bool isOpen = animator->CurrentState().name == "open";
            count += wasOpen && !isOpen;
            wasOpen = isOpen;
        }
        return count;
    };
    EXPECT_EQ(blinks(0.9), 0);
    EXPECT_EQ(blinks(0.3), 1);
    int more = blinks(12);
    // In 12 seconds, pauses of 3 seconds allow 4 blinks and pauses of 2 seconds allow 6.
    EXPECT_GE(more, 4);
    EXPECT_LE(more, 6);
    // Switching it off and on begins again with the delay of 1 second, so there is nothing after
    // 0.9 seconds and one blink within the next 0.3.
    stirs->SetActive(false);
    stirs->SetActive(true);
    EXPECT_EQ(blinks(0.9), 0);
    EXPECT_EQ(blinks(0.3), 1);
}

TEST_F(AnimatedWidgets, FiguresActForClipsAndGoBackToTheirIdleAct)
{
    auto player = Make<SkeletalClipPlayer>(R"(<SkeletalClipPlayer idleAnimationName="Walk">
        <Figure name="skeleton" figure="stork"/>
    </SkeletalClipPlayer>)");
    auto stork = player->GetBelow<Figure>();
    // The request is remembered and carried out with the first frame; until then the figure keeps
    // its own act.
    player->PlaySkeletalAnimation("Collect"); // before its first frame
    EXPECT_EQ(stork->Playing(), "Idle");
    Frames(1);
    EXPECT_EQ(stork->Playing(), "Collect");
    Pass(stork->Length("Collect") + 0.1);
    // An act that is played once gives way to the idle act named in the markup. The loop below
    // must still be running after 20 seconds.
    EXPECT_EQ(stork->Playing(), "Walk");
    player->PlaySkeletalAnimationLoop("Idle");
    Pass(20);
    EXPECT_EQ(stork->Playing(), "Idle");

    auto several = Make<MultiSkeletalClipPlayer>(R"(<MultiSkeletalClipPlayer>
        <animators name="Owl" animator="owl"/>
        <Figure name="owl" figure="owl"/>
    </MultiSkeletalClipPlayer>)");
    // The text is split as for triggers: the figure's name, an underscore and the act. Without an
    // act there is a complaint.
    Call(several->Owner(), "PlaySkeletalAnimation", std::string("Owl_Celebrate"));
    EXPECT_EQ(several->GetBelow<Figure>()->Playing(), "Celebrate");
    several->PlaySkeletalAnimation("Owl");
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

// ---- Tweens

TEST_F(AnimatedWidgets, TweensTurnAndFlyToOthers)
{
    auto object = world.Create("thing"), target = world.Create("target");
    object->SetTurn(-90);
    auto turn = TweenRotationZ::Begin(*object, 1, 0);
    // The tween starts from the angle between 0 and 360, so -90 is read as 270.
    EXPECT_EQ(turn->from, 270);
    turn->Sample(1.5f);
    EXPECT_EQ(object->Turn(), 0);
    // Otherwise the tween would go on turning the object in the frames that follow.
    turn->Stop();

    target->SetPosition({100, 0});
    auto flight = TweenTransformPosition::Begin(*object, 1, target);
    flight->parentWhenFinished = true;
    Pass(0.5);
    EXPECT_NEAR(object->Position().x, 50, 2);
    target->SetPosition({200, 0}); // the target moves meanwhile
    Frames(1);
    // The way is worked out from the start to where the target is now: a little over half of 200,
    // and not of the 100 from before. One frame after the middle that is about 103.
    EXPECT_NEAR(object->Position().x, 103, 5);
    Pass(0.6);
    EXPECT_EQ(object->Parent(), target);
    EXPECT_EQ(object->WorldPosition(), target->WorldPosition());

    object->SetParent({});
    object->SetPosition({0, 500});
    TweenTransformPosition::Begin(*object, 1, target)->Sample(0); // begins at the present position
    EXPECT_EQ(object->Position().y, 500);
    // Without a duration the object is at its goal at once, before a frame has passed.
    TweenTransformPosition::Begin(*object, 0, target);
    EXPECT_EQ(object->WorldPosition(), target->WorldPosition());
}

// ---- By the clock on the wall

class Bell : public Component {
public:
    int rings = 0;
    void Ring() { ++rings; }
    // The description makes Ring known by its name, through which the clips below call it.
    BOOST_DESCRIBE_CLASS(Bell, (Component), (Ring), (), ())
};
REGISTER(Bell);

TEST_F(AnimatedWidgets, ClipsPlayWhileTheGameStandsStill)
{
    auto object = world.Create("window");
    auto bell = object->Add<Bell>();
    auto clips = object->Add<ClipPlayer>();
    // A call without a time comes at the clip's end, so this clip rings after half a second and
    // after two seconds.
    clips->Add(Clip::Read("fall", "<clip><turn ease=\"linear\">0 0, 2 90</turn><call at=\"0.5\">Ring</call><call>Ring</call></clip>"));
    clips->Add(Clip::Read("swing", "<clip loop=\"true\"><turn>0 0, 1 10</turn><call at=\"0.5\">Ring</call></clip>"));
    clips->Add(Clip::Read("pose", "<clip><turn>0 7</turn><call>Ring</call></clip>"));
    auto animation = object->Add<IgnoreTimeScaleAnimation>();
    clocks.SetScale(0);

    // With false the clip follows the game's clock, which stands still: it neither turns the
    // object nor rings.
    animation->Play("fall", false);
    Pass(1);
    EXPECT_EQ(object->Turn(), 0);
    EXPECT_EQ(bell->rings, 0);
    // With true it follows real time: after one of its 2 seconds the turn is 45 degrees and the
    // first call has been made.
    animation->Play("fall", true);
    Pass(1);
    EXPECT_NEAR(object->Turn(), 45, 1);
    EXPECT_EQ(bell->rings, 1);
    EXPECT_TRUE(animation->IsPlaying("fall"));
    Pass(1.1);
    EXPECT_EQ(object->Turn(), 90);
    EXPECT_EQ(bell->rings, 2);
    EXPECT_FALSE(animation->IsPlaying("fall"));

    animation->Play("swing", true);
    Pass(3);
    // Three rounds of one second pass the call three times, yet only one ring is added to the two
    // from before.
    EXPECT_EQ(bell->rings, 3); // only the first time
    EXPECT_TRUE(animation->IsPlaying("swing"));
    // Switching the object off ends the clip for good. After it is switched on again, the pose
    // stays as it was.
    object->SetActive(false);
    object->SetActive(true);
    float turn = object->Turn();
    Pass(1);
    EXPECT_EQ(object->Turn(), turn);

    auto routine = object->Get<ClipPlayer>()->StartRoutine(animation->PlayAnimationIgnoreTimeScaleCoroutine("pose"));
    // The clip has no length, so its pose and its call both come as the routine starts, without a
    // frame.
    EXPECT_EQ(object->Turn(), 7);
    EXPECT_EQ(bell->rings, 4);
    Frames(2);
    EXPECT_TRUE(routine->IsDone());
    // This way of playing moves the object but makes no calls: the clip has two of them, and the
    // count stays at 4.
    bell->StartRoutine(AnimationExtention::PlayAnimationIgnoreTimeScaleCoroutine(clips, "fall"));
    Pass(2.1);
    EXPECT_EQ(object->Turn(), 90);
    EXPECT_EQ(bell->rings, 4);
}

TEST_F(AnimatedWidgets, ParticlesFlyWhileTheGameStandsStill)
{
    clocks.SetScale(0);
    auto effect = Make<IgnoreTimeScaleParticleSystem>(R"(<Particles also="IgnoreTimeScaleParticleSystem" burst="5" life="9 9"/>)");
    auto particles = effect->Get<Particles>();
    Pass(0.5);
    EXPECT_EQ(particles->Count(), 5u);
    // With the component off, nothing moves the particles on, as the game's clock stands still
    // too.
    effect->SetEnabled(false); // existing particles stop where they are
    Pass(2);
    EXPECT_EQ(particles->Count(), 5u);
    effect->SetEnabled(true);
    Pass(1.1);
    EXPECT_EQ(particles->Count(), 0u);
}

// ---- Labels and effects

TEST_F(AnimatedWidgets, LabelsAddAndRepeat)
{
    auto hours = Make<PostfixLabelModifier>(R"(<Label also="PostfixLabelModifier" text="12"/>)");
    EXPECT_EQ(hours->Get<Label>()->Text(), "12");
    // The ending is only in the returned text; the label itself has kept its bare number.
    EXPECT_EQ(hours->AddPostfix("12"), "12h");
    // Without a label to work on it complains, but the widget is still made.
    Make<PostfixLabelModifier>("<PostfixLabelModifier/>");
    EXPECT_EQ(TakeComplaints().size(), 1u);

    auto copy = Make<UILabelCopy>(R"(<UILabelCopy target="first"><Label name="first" text="one"/></UILabelCopy>)");
    Frames(1);
    EXPECT_EQ(copy->Text(), "one");
    copy->Owner().Find("first")->Get<Label>()->SetText("two");
    Frames(1);
    EXPECT_EQ(copy->Text(), "two");

    // As with the fill above, the component's name before the dot says whose field is set.
    auto queued = Make<SetRenderQueue>(R"(<Particles also="SetRenderQueue" SetRenderQueue.renderQueue="3100"/>)");
    Frames(1);
    EXPECT_EQ(queued->Get<Particles>()->RenderQueue(), 3100);
}

TEST_F(AnimatedWidgets, SparksCoverWhatCanBeTouched)
{
    auto button = world.Create("button")->Add<Collider>();
    button->size = {200, 100};
    button->centre = {10, 0};
    button->Owner().SetPosition({50, 20});
    auto make = [&](const std::string& settings) {
        auto emitter = Make<AdjustEmitterSizeToCollider>("<Particles also=\"AdjustEmitterSizeToCollider\" " + settings + "/>");
        // Giving the collider already fits the emitter, so the shape can be read without a frame.
        emitter->SetTargetCollider(button);
        return emitter;
    };
    // Allows a distance of a tenth, because the comparison is with its square.
    auto near = [](Vector3 a, Vector3 b) { return (a - b).SquaredLength() < 0.01f; };

    auto flat = make("rotationOffset=\"0 0 0\"");
    auto particles = flat->Get<Particles>();
    // The button's place and the collider's own centre are added: 50 + 10 and 20 + 0. A flat box
    // still gets a depth of 0.01.
    EXPECT_TRUE(near(particles->Shape().position, {60, 20}));
    EXPECT_TRUE(near(particles->Shape().scale, {200, 100, 0.01f}));
    // The emptied shape shows whether Fit writes: it does so only if the collider has changed
    // since the last time.
    particles->SetShape({});
    flat->Fit(); // nothing has moved
    EXPECT_EQ(particles->Shape().scale, Vector3());
    button->Owner().SetPosition({0, 0});
    flat->Fit();
    EXPECT_TRUE(near(particles->Shape().position, {10, 0}));

    auto upright = make("")->Get<Particles>()->Shape(); // the shape's y is the box's z
    EXPECT_TRUE(near(upright.scale, {200, 0.01f, 100}));
    EXPECT_TRUE(near(upright.rotation, {90, 0, 0}));
    // The offset is added to the size: 200 - 500 is below zero and becomes the least size of 0.01,
    // and 100 + 4 gives 104.
    EXPECT_TRUE(near(make("rotationOffset=\"0 0 0\" sizeOffset=\"-500 4 0\"")->Get<Particles>()->Shape().scale, {0.01f, 104, 0.01f}));
    button->Owner().SetTurn(90);
    // The size is measured along the box's own sides, so turning the button does not swap width
    // and height.
    EXPECT_TRUE(near(make("rotationOffset=\"0 0 0\"")->Get<Particles>()->Shape().scale, {200, 100, 0.01f}));
    button->size = {200, 0.005f};
    // A collider that is this thin gives no shape at all, instead of one with the least size.
    EXPECT_EQ(make("")->Get<Particles>()->Shape().scale, Vector3());
}

}
