#include "engine/Class.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

struct Sign : Component {
    std::string text;
    int rung = 0;
    Event<> click;
    std::vector<Ref<Sign>> others;
    Optional<Sign> twin;
    Template<Sign> mould;
    void OnRing() { ++rung; }
    void SetText(const std::string& value) { text = value; }

    BOOST_DESCRIBE_CLASS(Sign, (Component), (text, click, others, twin, mould, OnRing, SetText), (), ())
};
REGISTER(Sign)

class Classes : public Stage {};

TEST_F(Classes, OperationsAreCalledByNameAndNeedNobodyToHaveThem)
{
    auto object = world.Create("board");
    auto sign = object->Add<Sign>();
    EXPECT_EQ(Call(*object, "OnRing"), 1);
    EXPECT_EQ(Call(*object, "SetText", "closed"), 1);
    EXPECT_EQ(Call(*object, "OnNothing"), 0);
    EXPECT_EQ(sign->rung, 1);
    EXPECT_EQ(sign->text, "closed");
}

TEST_F(Classes, ANameRegisteredTwiceEndsTheStart)
{
    EXPECT_THROW(Class::Register<Sign>("Sign"), std::runtime_error);
}

}
