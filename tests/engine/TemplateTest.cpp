/*
 * Builds object trees from XML templates and checks how templates extend one another, how
 * attributes and elements fill fields, how references and operations are bound, and what each
 * mistake reports. The components at the top are described and registered, which lets a template
 * name them as elements and their fields as attributes. TemplatesTest serves texts from its map
 * through a pack called "test": Make stores a text as "it" and instantiates it, and Failure
 * returns the error instead. The last tests cover registration and the templates that ship.
 */
#include "engine/Class.h"
#include "engine/Resources.h"
#include "engine/Camera.h"
#include "tests/support/Stage.h"
#include <pugixml.hpp>

using namespace engine;

namespace {

enum class Side { Left, Right };
BOOST_DESCRIBE_ENUM(Side, Left, Right)

class Face : public Component {
public:
    std::string text;
    Vector2 size;
    Colour colour;
    Side side = Side::Left;
    float alpha = 1;
    // Counts the calls of OnChanged. It isn't described, so a template can't write it.
    int changes = 0;
    void OnChanged() override { ++changes; }

    BOOST_DESCRIBE_CLASS(Face, (Component), (text, size, colour, side, alpha), (), ())
};
REGISTER(Face)

class Shiny : public Face {
public:
    bool isBright = false;
    BOOST_DESCRIBE_CLASS(Shiny, (Face), (isBright), (), ())
};
REGISTER(Shiny)

struct Priced { int price = 0; };
BOOST_DESCRIBE_STRUCT(Priced, (), (price))

class Push : public Component, public Priced {
public:
    Event<> click;
    // Face has an alpha too. On an object with both components the plain name is ambiguous, and a
    // template must write Push.alpha or Face.alpha.
    float alpha = 1;
    BOOST_DESCRIBE_CLASS(Push, (Component, Priced), (click, alpha), (), ())
};
REGISTER(Push)

struct Prize {
    int count = 1;
    std::string words = "nothing";
    Optional<Face> icon;
    std::vector<int> days;
};
BOOST_DESCRIBE_STRUCT(Prize, (), (count, words, icon, days))

class Booth : public Component {
public:
    int opened = 0;
    // titleWhenCreated keeps what the title said during OnCreated, which shows whether changes
    // from an extending template were applied by then.
    std::string said, titleWhenCreated;
    // A Ref must find its object or the template fails to load; the Optional below may stay empty.
    Ref<Face> title;
    Optional<Push> closeButton;
    // Filled from the children of the object called "lamps". Children without a Face are passed
    // over.
    std::vector<Ref<Face>> lamps;
    std::vector<Prize> prizes;
    std::vector<std::string> notes;
    // Takes either the path of a template or one written inline as a child element. It may stay
    // empty until somebody instantiates it.
    Template<Face> ticket;

    void Open() { ++opened; }
    void Say(const std::string& words) { said = words; }
    void Count(int number) { opened = number; }
    // Relies on title being bound before OnCreated is called.
    void OnCreated() override { titleWhenCreated = title->text; }

private:
    std::optional<float> pace;
    // Operations are described next to the fields, which is how click="Open" and Call find them by
    // name. Though pace is private, a template can set it because it is described. The friend
    // bears the class name that TEST_F generates, so renaming that test would stop its access to
    // pace from compiling.
    BOOST_DESCRIBE_CLASS(Booth, (Component), (title, closeButton, lamps, prizes, notes, ticket, Open, Say, Count), (), (pace))
    friend class TemplatesTest_AFieldTakesWhatItsTypeCanRead_Test;
};
REGISTER(Booth)

class TemplatesTest : public Stage {
protected:
    TemplatesTest()
    {
        // The map is searched at each request, so a test can add files after the pack was added.
        // Paths arrive without the pack's name: "test/button" asks for "button".
        Templates::AddPack("test", [this](const std::string& path) -> std::optional<std::string> {
            auto found = files.find(path);
            return found == files.end() ? std::nullopt : std::optional(found->second);
        });
    }
    // The pack's function holds this, so it must be gone before the fixture is.
    ~TemplatesTest() override { Templates::RemovePack("test"); }

    // Every call reuses the name "it". The pack is replaced each time so that the new text counts
    // and not one that was loaded before.
    Ref<SceneObject> Make(const std::string& text)
    {
        files["it"] = text;
        Templates::RemovePack("test");
        // Asks count first, because files[path] alone would insert an empty text for a path that
        // isn't there.
        Templates::AddPack("test", [this](const std::string& path) { return files.count(path) ? std::optional(files[path]) : std::nullopt; });
        return Instantiate(Mould("test/it"));
    }
    // Returns "none" when the text loads, so a mistake that goes unnoticed shows up as a wrong
    // message.
    std::string Failure(const std::string& text)
    {
        try { Make(text); }
        catch(const std::exception& failure) { return failure.what(); }
        return "none";
    }

    std::map<std::string, std::string> files{
        {"button", R"(<Push also="Face" size="200 80"><Face name="label" text="?"/><Face name="title" text="inner"/></Push>)"},
        {"frame", R"(<Face size="860 520" colour="cream">
            <Face name="title" text="Title"/>
            <Object name="content"/>
            <Push name="closeButton"/>
        </Face>)"},
    };
};

TEST_F(TemplatesTest, ATemplateExtendsAnotherAndChangesIt)
{
    auto popup = Make(R"(<Booth extends="test/frame" colour="mint" at="10 20">
        <Change name="title" text="Oh no"/>
        <Remove name="closeButton"/>
        <Push name="confirm" extends="test/button" click="Open">
            <Change name="label" text="Ok"/>
        </Push>
        <Object name="lamps"><Face/><Object/><Face/></Object>
    </Booth>)");
    EXPECT_EQ(popup->Name(), "it");
    EXPECT_EQ(popup->Position(), Vector3(10, 20));
    // The size comes from the frame, while the booth's own colour replaces the cream one.
    EXPECT_EQ(popup->Get<Face>()->size, Vector2(860, 520));
    EXPECT_EQ(popup->Get<Face>()->colour, *ColourFromText("mint"));
    auto booth = popup->Get<Booth>();
    EXPECT_EQ(booth->titleWhenCreated, "Oh no");
    EXPECT_FALSE(booth->closeButton);
    EXPECT_EQ(booth->lamps.size(), 2u);
    // New children of an extending element land in the "content" object of the template that it
    // extends.
    auto confirm = popup->Find("content/confirm");
    ASSERT_TRUE(confirm);
    EXPECT_EQ(confirm->Find("label")->Get<Face>()->text, "Ok");
    // The button has no Open itself; the name is looked up outwards from it and found on the
    // booth.
    confirm->Get<Push>()->click();
    EXPECT_EQ(booth->opened, 1);
    confirm->Get<Push>()->click.Remove(booth.Get(), &Booth::Open); // works as for a listener that was added in code
    confirm->Get<Push>()->click();
    EXPECT_EQ(booth->opened, 1);
}

TEST_F(TemplatesTest, AFieldTakesWhatItsTypeCanRead)
{
    // Pace needs no class name, since one component alone has such a field. Each prizes element
    // adds one entry to the vector, and its fields can be attributes or child elements.
    auto booth = Make(R"(<Booth also="Shiny Push" pace="0.5" notes="a b" Push.alpha="0.25" Booth.enabled="false">
        <prizes count="3" days="1 2 3"><words>two words</words></prizes>
        <prizes icon="title"/>
        <ticket><Shiny text="Admit one" side="right" isBright="true"/></ticket>
        <Face name="title"/>
        <Object name="lamps"/>
    </Booth>)")->Get<Booth>();
    EXPECT_EQ(booth->pace, 0.5f);
    EXPECT_EQ(booth->notes, (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(booth->Get<Push>()->alpha, 0.25f);
    // Push.alpha must leave the other component's alpha at its default.
    EXPECT_EQ(booth->Get<Face>()->alpha, 1);
    EXPECT_FALSE(booth->IsEnabled());
    ASSERT_EQ(booth->prizes.size(), 2u);
    EXPECT_EQ(booth->prizes[0].words, "two words");
    EXPECT_EQ(booth->prizes[0].days, (std::vector{1, 2, 3}));
    EXPECT_FALSE(booth->prizes[0].icon);
    // The reference inside a prize is searched from the booth and gives the same Face as its own
    // title.
    EXPECT_EQ(booth->prizes[1].icon, booth->title);
    EXPECT_EQ(booth->ticket->text, "Admit one");
    // The template says "right" in lower case and still matches the enumerator.
    EXPECT_EQ(booth->ticket->side, Side::Right);
    auto ticket = Instantiate(booth->ticket, &booth->Owner());
    EXPECT_EQ(ticket->text, "Admit one");
    // Reading through ticket reaches the template's own Face; Instantiate makes a separate one.
    EXPECT_NE(ticket, &*booth->ticket);
}

TEST_F(TemplatesTest, ADerivedClassTakesThePlaceOfItsBase)
{
    // The frame brings a Face. Shiny replaces it and keeps its values, and also="Face" adds
    // nothing because Shiny already is one. Its alpha can still be written under the name of the
    // base.
    auto object = Make(R"(<Shiny extends="test/frame" also="Face" isBright="true" Face.alpha="0.5"/>)");
    EXPECT_EQ(object->Components().size(), 1u);
    EXPECT_EQ(object->Get<Shiny>()->size, Vector2(860, 520));
    EXPECT_EQ(object->Get<Shiny>()->alpha, 0.5f);
}

TEST_F(TemplatesTest, AReferenceLeadsToTheNearest)
{
    // The fourth booth names no title, so an object called like the field is searched.
    auto scene = Make(R"(<Object>
        <Booth name="first" title="sign"><Object name="lamps"/></Booth>
        <Object name="row">
            <Face name="sign" text="near"/>
            <Booth name="second" title="sign"><Object name="lamps"/></Booth>
        </Object>
        <Face name="sign" text="far"/>
        <Booth name="third" title="play/title"><Push name="play" extends="test/button"/><Object name="lamps"/></Booth>
        <Booth name="fourth"><Push extends="test/button"/><Object name="deep"><Face name="title" text="own"/></Object><Object name="lamps"/></Booth>
    </Object>)");
    auto title = [&](const char* name) { return scene->Find(name)->Get<Booth>()->title->text; };
    // Both signs lie outside the first booth, but "far" is its sibling and "near" is one level
    // deeper, in the row.
    EXPECT_EQ(title("first"), "far");
    EXPECT_EQ(title("second"), "near");
    // A written path may enter another template, here the button's inner title.
    EXPECT_EQ(title("third"), "inner");
    EXPECT_EQ(title("fourth"), "own"); // objects inside another template must be named explicitly
}

TEST_F(TemplatesTest, AnErrorNamesFileAndLine)
{
    files["loop"] = R"(<Object extends="test/loop"/>)";
    std::pair<const char*, const char*> cases[] = {
        {"<Object>\n<Fase/></Object>", "test/it.xml:2: there is no class Fase"},
        {"<Object>\n<Face txt='a'/></Object>", "test/it.xml:2: no component of \"Face\" has a field txt"},
        {"<Face also='Push' alpha='1'/>", "test/it.xml:1: several components of \"it\" have a field alpha: write Class.alpha"},
        {"<Face side='Up'/>", "test/it.xml:1: \"Up\" is none of Left, Right"},
        {"<Face alpha='1,5'/>", "test/it.xml:1: \"1,5\" is no number"},
        {"<Face colour='mauve'/>", "test/it.xml:1: \"mauve\" is no colour"},
        {"<Object at='a'/>", "test/it.xml:1: \"a\" is no number"},
        {"<Booth/>", "test/it.xml:1: \"it\" needs a \"title\", and there is none"},
        {"<Booth><Push name='title'/></Booth>", "test/it.xml:1: the \"title\" of \"it\" hasn't the component that the field takes"},
        {"<Booth><Push extends='test/button'/></Booth>", "test/it.xml:1: \"title\" of \"it\" lies inside another template: write the path to it"},
        {"<Booth><Face name='title'/><Face name='title'/></Booth>", "test/it.xml:1: there are two \"title\" equally near below \"it\""},
        {"<Object><Push click='Fly'/></Object>", "test/it.xml:1: no component from here outwards has an operation Fly"},
        {"<Object extends='test/frame'>\n\n<Change name='tilte'/></Object>", "test/it.xml:3: there is no \"tilte\" to change"},
        {"<Object extends='test/none'/>", "test/it.xml:1: there is no template test/none"},
        {"<Object extends='test/loop'/>", "test/loop.xml:1: the template test/loop extends itself"},
        {"<Object extends='../secret'/>", "test/it.xml:1: there is no template ../secret"},
        {"<Object>\n  hello</Object>", "test/it.xml:2: there is text between the objects"},
        {"<Object>\n<Face></Object>", "test/it.xml:2: Start-end tags mismatch"},
    };
    for(auto& [text, message] : cases) EXPECT_EQ(Failure(text), message) << text;

    // An empty ticket is no error while loading. It fails when it is used, and the message still
    // names the line where the booth was written.
    auto booth = Make("<Object>\n<Booth><Face name='title'/><Object name='lamps'/></Booth></Object>")->GetBelow<Booth>();
    std::string failure = "none";
    try { AddChild(booth->ticket, &booth->Owner()); }
    catch(const std::exception& caught) { failure = caught.what(); }
    EXPECT_EQ(failure, "test/it.xml:2: \"Booth\" needs a template as its ticket");
}

TEST_F(TemplatesTest, ACopyRefersToItsOwnParts)
{
    auto stall = Make(R"(<Object><Booth name="booth"><Face name="title" text="a"/><Object name="lamps"/><Push name="closeButton" click="Open" price="5"/></Booth></Object>)");
    auto booth = stall->GetBelow<Booth>();
    // Changed on the living object, so that "b" in the copy proves that current values are copied
    // and not those of the template.
    booth->title->text = "b";
    booth->closeButton->click.Add(booth.Get(), &Booth::Open); // listeners added in code aren't copied
    auto copy = Copy(booth, stall);
    EXPECT_EQ(copy->Owner().Parent(), stall);
    EXPECT_EQ(copy->titleWhenCreated, "b");
    EXPECT_NE(copy->title, booth->title);
    EXPECT_EQ(copy->closeButton->price, 5);
    copy->closeButton->click();
    // The copy's click reaches the copy's Open just once, and the original stays at 0. A listener
    // still bound to the original, or the one added in code, would upset one of the two counts.
    EXPECT_EQ(copy->opened, 1);
    EXPECT_EQ(booth->opened, 0);
}

TEST_F(TemplatesTest, AChildTakesItsParentsPlaceAndLayer)
{
    files["card"] = R"(<Face at="5 5" layer="Hidden" active="false"/>)";
    auto parent = Make(R"(<Object layer="Stall" at="100 0"/>)");
    Template<Face> card("test/card");
    // Instantiate keeps the template's own place and layer, while AddChild below resets the
    // position to zero and takes the parent's layer. Both use the same card, and AddChild leaves
    // its active="false" in force.
    EXPECT_EQ(Instantiate(card, parent)->Owner().Position(), Vector3(5, 5));
    EXPECT_EQ(Instantiate(card, parent)->Owner().Layer(), Layers::Index("Hidden"));
    EXPECT_EQ(AddChild(card, parent)->Owner().Position(), Vector3());
    EXPECT_EQ(AddChild(card, parent)->Owner().Layer(), Layers::Index("Stall"));
    EXPECT_FALSE(AddChild(card, parent)->IsActive());
    // Templates made separately from one path compare equal.
    EXPECT_EQ(card, Template<Face>("test/card"));
}

TEST_F(TemplatesTest, FilesOfAPackFindEachOtherAndStayForWhoHoldsThem)
{
    files["card"] = R"(<Face extends="./frame" text="card"/>)";
    // The "./" leads to the same pack, from "it" to the card and from there to the frame, whose
    // size the ticket ends up with.
    auto booth = Make(R"(<Booth ticket="./card"><Face name="title"/><Object name="lamps"/></Booth>)")->Get<Booth>();
    Templates::Check("test/it");
    EXPECT_EQ(booth->ticket->size, Vector2(860, 520));
    Templates::RemovePack("test");
    EXPECT_FALSE(Templates::Has("test/card"));
    // The booth's ticket keeps its template usable after the pack is gone, although the path can't
    // be found any more.
    EXPECT_EQ(Instantiate(booth->ticket)->text, "card");
}

TEST_F(TemplatesTest, ALayerChangesWhatItLiesOver)
{
    Files::Write(folder / "shipped/stall.xml", R"(<Booth><Face name="title" text="ours"/><Object name="lamps"/></Booth>)");
    // Extending its own name isn't a loop here: it means the file of that name in the next layer
    // down.
    Files::Write(folder / "edition/stall.xml", R"(<Booth extends="stall"><Change name="title" text="theirs"/></Booth>)");
    Files::Write(folder / "edition/alone.xml", R"(<Booth extends="alone"/>)");
    // The first layer lies on top, so the edition's stall is found before the shipped one.
    Resources::SetLayers({folder / "edition", folder / "shipped"});
    EXPECT_EQ(Templates::Make("stall")->GetBelow<Face>()->text, "theirs");
    EXPECT_THROW(Templates::Make("alone"), std::runtime_error) << "there is nothing below it";
    // Layers are shared by all tests, so they are put back.
    Resources::SetLayers({});
}

TEST_F(TemplatesTest, ACheckFollowsTheMouldsThatAreNamed)
{
    files["card"] = R"(<Push/>)";
    // Making the booth succeeds although the card has no Face, because the ticket is just named
    // and not instantiated. Check follows the name and finds out.
    Make(R"(<Booth ticket="./card"><Face name="title"/><Object name="lamps"/></Booth>)");
    // ADD_FAILURE runs only if Check returns without throwing.
    try { Templates::Check("test/it"), ADD_FAILURE(); }
    catch(const std::exception& failure) { EXPECT_STREQ(failure.what(), "test/it.xml:1: test/card isn't of the class that the field takes"); }
}

TEST_F(TemplatesTest, OperationsAreCalledByNameAndNeedNobodyToHaveThem)
{
    auto booth = Make(R"(<Booth also="Face"><Face name="title"/><Object name="lamps"/></Booth>)")->Get<Booth>();
    // Call returns how many components took the operation, and 0 for an unknown name is no error.
    EXPECT_EQ(Call(booth->Owner(), "Open"), 1);
    EXPECT_EQ(Call(booth->Owner(), "Say", "closed"), 1);
    EXPECT_EQ(booth->said, "closed");
    Call(booth->Owner(), "Count", 7);
    EXPECT_EQ(booth->opened, 7);
    EXPECT_EQ(Call(booth->Owner(), "Fly"), 0);
}

TEST_F(TemplatesTest, ClipsWriteFieldsAndTheComponentHearsOfItOnce)
{
    auto face = Make(R"(<Push also="Face"/>)")->Get<Face>();
    // A path may name one part of a value, such as size.y, or the place of the object itself with
    // at.x. Alpha needs its class here because the Push has one as well.
    Field alpha(face->Owner(), "Face.alpha"), height(face->Owner(), "size.y"), fade(face->Owner(), "colour.a"), x(face->Owner(), "at.x");
    Field colour(face->Owner(), "colour"), text(face->Owner(), "text"), side(face->Owner(), "side");
    alpha.Set({0.5f});
    height.Set({30});
    fade.Set({0});
    x.Set({12});
    // Read turns a text into a value of the field's type without writing it.
    side.Set(side.Read("right"));
    text.SetText("hi");
    Frames(1);
    // The writes to fields of the Face since the last frame are reported together in one
    // OnChanged.
    EXPECT_EQ(face->changes, 1);
    EXPECT_EQ(face->alpha, 0.5f);
    EXPECT_EQ(face->size, Vector2(0, 30));
    // Fading wrote the alpha part alone; the other three keep the default 255.
    EXPECT_EQ(face->colour, (Colour{255, 255, 255, 0}));
    EXPECT_EQ(face->Owner().Position().x, 12);
    EXPECT_EQ(face->side, Side::Right);
    EXPECT_EQ(face->text, "hi");
    colour.Set(colour.Read("#ff000080"));
    // Writing back what Get returned must not alter the colour.
    colour.Set(colour.Get());
    alpha.Set({0.5f});
    Frames(2);
    // One more call for all three writes, and none for the second frame.
    EXPECT_EQ(face->changes, 2);
    // The last pair of digits is the alpha: hexadecimal 80 is 128.
    EXPECT_EQ(face->colour, (Colour{255, 0, 0, 128}));
    // An unknown field, part or class gives a Field that tests false and doesn't throw.
    for(auto missing : {"alfa", "colour.x", "at.w", "Booth.title", "size.z"}) EXPECT_FALSE(Field(face->Owner(), missing)) << missing;
    // An inactive parent keeps the new child from being created, so the write below reaches a
    // component that isn't awake yet.
    face->SetActive(false);
    auto asleep = AddChild(Mould("test/it"), &face->Owner())->Get<Face>();
    Field(asleep->Owner(), "text").SetText("dream");
    Frames(1);
    EXPECT_EQ(asleep->changes, 0); // it will read the value when it is created
    face->Destroy();
    Frames(1);
    // A Field may outlive its object: the write has nothing to reach, and the Field then tests
    // false.
    alpha.Set({1});
    EXPECT_FALSE(alpha);
}

// REGISTER(Push) above already took the name, so a second class under it is refused.
TEST(Classes, ANameRegisteredTwiceEndsTheStart) { EXPECT_THROW(Class::Register<Face>("Push"), std::runtime_error); }

TEST(Classes, EveryShippedTemplateIsSound)
{
    // Checks the templates in a folder, except those whose path starts with the directory besides.
    // Failures are collected rather than thrown, so one run lists every broken template.
    auto check = [](const Files::Path& folder, const Files::Path& besides) {
        for(auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            pugi::xml_document document;
            if(file.path().extension() != ".xml" || !document.load_file(file.path().c_str())) continue;
            // Templates have a class name as their root element, and those start with a capital.
            if(!std::isupper(document.document_element().name()[0])) continue; // not a template
            // The path within the folder without its extension is the name of the template:
            // popups/a.xml becomes popups/a.
            auto path = std::filesystem::relative(file.path(), folder).replace_extension();
            if(*path.begin() == besides) continue;
            try { Templates::Check(path.string()); }
            catch(const std::exception& failure) { ADD_FAILURE() << folder.filename().string() << ": " << failure.what(); }
        }
    };
    // Editions are left out here because each is checked below with its own layer in place.
    check(Resources::Folder(), "editions");
    for(auto& edition : std::filesystem::directory_iterator(Resources::Folder() / "editions")) {
        Resources::SetLayers({edition.path()});
        // Templates loaded under the layers before must be dropped, or the check could meet them
        // instead of the edition's own.
        Templates::Forget();
        check(edition.path(), "");
    }
    Resources::SetLayers({});
    Templates::Forget();
}

}
