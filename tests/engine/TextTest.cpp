/*
 * Measures and fills text layouts directly, without a widget around them, and reads the results
 * back as sizes, quads, colours and links. Box() gathers the inputs of a layout, and Width() is
 * the shortcut for text that may take the room it likes. Most expectations compare two layouts
 * with each other, so they hold whatever a font's real measures are.
 */
#include "engine/Atlas.h"
#include "engine/Resources.h"
#include "engine/Text.h"
#include "tests/support/Stage.h"

namespace engine {

class Texts : public Stage {
protected:
    static TextBox Box(const std::string& text, const std::string& style = "paper", TextFit fit = TextFit::Free, Vector2 room = {})
    {
        TextBox box;
        box.text = text, box.style = style, box.fit = fit, box.room = room;
        return box;
    }
    static float Width(const std::string& text, const std::string& style = "paper") { return TextLayout(Box(text, style)).Size().x; }
};

TEST_F(Texts, LettersStandAsTheirFontWantsThem)
{
    EXPECT_LT(Width("To"), Width("T") + Width("o") - 4) << "they lean towards each other";
    for(int number = 0; number < 1000; number += 37)
        EXPECT_EQ(Width(fmt::format("{:03}", number), "counter"), Width("000", "counter")) << "a counter doesn't jump";
    EXPECT_EQ(Width("a\u200D\uFE0F\u200B\U0001F9FFb"), Width("ab")) << "what can't be seen takes no room";
    for(auto letter : {"Ж", "Ω", "…", "’", "∞", "→", "≤"}) {
        Mesh mesh;
        TextLayout(Box(letter)).Fill(mesh, {}, {});
        EXPECT_EQ(mesh.Quads(), 1) << letter;
        EXPECT_NE(Width(letter), Width("\uE123")) << letter << " is drawn as a missing one";
    }
}

TEST_F(Texts, LinesEndWhereTheyCan)
{
    // Rooms are given in widths of one letter, so the cases don't depend on the font. The
    // hundredth on top keeps rounding from pushing out a letter that just fits.
    float letter = Width("n", "body") + 0.01f;
    struct Case { const char* text; float room; int lines; };
    for(auto& [text, room, lines] : {
        Case{"nnn nnn", 7.5f, 1},
        Case{"nnn nnn", 4, 2},
        Case{"nnn   nnn ", 4, 2},
        Case{"nnn\n\nnnn", 9, 3},
        Case{"nnnnnnnnnnnnnnnnnnnnnnnnnnnnnn", 10, 3}, // a little smaller, and cut off
        Case{"\u4E2D\u4E2D\u4E2D\u4E2D", 3.7f, 2},      // no spaces needed
        Case{"", 4, 1},
    }) {
        TextLayout layout(Box(text, "body", TextFit::Wrap, {room * letter, 0}));
        float lineHeight = TextLayout(Box("n", "body")).Size().y;
        EXPECT_LE(layout.Size().x, room * letter) << text;
        // A text may be set smaller to fit, so its height is no whole number of normal lines.
        // Adding 0.4 makes up for that: three lines at nine tenths give 2.7 + 0.4 = 3.1, so 3,
        // while two full lines give 2.4 and stay 2.
        EXPECT_EQ(int(std::lround(layout.Size().y / lineHeight + 0.4f)), lines) << text;
    }
    auto shrunk = TextLayout(Box("A name that is much too long", "paper", TextFit::Shrink, {200, 60})).Size();
    EXPECT_LE(shrunk.x, 200);
    EXPECT_GT(shrunk.x, 170) << "no smaller than it must be";
}

TEST_F(Texts, MarksColourAndLink)
{
    auto colours = [](const TextBox& box) {
        Mesh mesh;
        TextLayout(box).Fill(mesh, {}, {});
        std::string found;
        // A letter is a quad of four corners, so each fourth vertex gives one sign per letter
        // drawn.
        for(std::size_t i = 0; i < mesh.Vertices().size(); i += 4) found += mesh.Vertices()[i].colour == Colour{255, 0, 0, 255} ? 'r' : '-';
        return found;
    };
    auto box = Box("a[#ff0000]b[-]c");
    EXPECT_EQ(colours(box), "---------------") << "off, brackets are just brackets";
    box.markup = true;
    EXPECT_EQ(colours(box), "-r-");
    box.text = "a[#nothing]b[";
    EXPECT_EQ(colours(box), "-------------") << "what only looks like a mark stays";

    box.text = "[url=terms]Terms[/url]\n[url=policy]Policy[/url]";
    TextLayout layout(box);
    // The origin is the middle of the text and y grows upwards, so the first line is at a positive
    // y.
    EXPECT_EQ(layout.LinkAt({0, 20}), "terms");
    EXPECT_EQ(layout.LinkAt({0, -20}), "policy");
    EXPECT_EQ(layout.LinkAt({0, 200}), "");
}

TEST_F(Texts, AllStylesHaveTheirFonts)
{
    auto styles = boost::json::parse(Resources::Text("styles").value(), {}, {.allow_comments = true});
    for(auto& style : styles.as_object()) EXPECT_GT(Width("Bingo!", style.key()), 0) << style.key();
    EXPECT_EQ(Width("Bingo!", "nobody"), Width("Bingo!", "body"));
    EXPECT_EQ(TakeComplaints(), std::vector<std::string>{"there is no text style nobody"});
}

}
