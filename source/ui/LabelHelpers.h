#pragma once
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// Gives its particles, or its panel, a fixed place in the order of drawing.
class SetRenderQueue : public Component {
public:
    void Set();

protected:
    void OnFirstFrame() override { Set(); }

private:
    int renderQueue = 3000;
    BOOST_DESCRIBE_CLASS(SetRenderQueue, (Component), (), (), (renderQueue))
};

// "12" reads "12h". The label's own text stays as it is.
class PostfixLabelModifier : public Component {
public:
    std::string AddPostfix(const std::string& inputText) const { return inputText + postfix; }

protected:
    void OnCreated() override;

private:
    std::string postfix = "h";
    BOOST_DESCRIBE_CLASS(PostfixLabelModifier, (Component), (), (), (postfix))
};

// Shows the text of another label in a style of its own.
class UILabelCopy : public Label {
protected:
    void LateUpdate() override;

private:
    Optional<Label> target;
    BOOST_DESCRIBE_CLASS(UILabelCopy, (Label), (), (), (target))
};

// A number that counts to its new value, more slowly towards the end. The first value is shown at once.
class CountingLabel : public Label {
public:
    void Count(std::int64_t next);

protected:
    void LateUpdate() override;

private:
    void Write(std::int64_t value);

    bool isShort = false; // "1.50K"
    std::int64_t target = 0;
    std::optional<double> shown;
    BOOST_DESCRIBE_CLASS(CountingLabel, (Label), (), (), (isShort))
};

}
