/*
 * Checks how a text component breaks, colours, aligns and paints its characters, and how its font
 * finds glyphs and grows its atlas. The fixture starts the engine first and then makes one font
 * from four typefaces. Its two measuring helpers work at size 40, the size the label helper sets,
 * so a width summed from the font can be compared with what a label reports. The painted mesh is
 * read as four vertices for a visible character, in the order of the text.
 */
#include "engine/ui/Text.h"

#include "engine/images/Texture.h"
#include "engine/render/Screen.h"
#include "engine/text/Text.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/TextLines.h"
#include "engine/ui/UiTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class TextTest : public UiTest {
protected:
    void SetUp() override {
        UiTest::SetUp();
        // The base class has to start the engine before a font is made.
        font = &Font::New("Test", {"Quicksand-Bold", "Andika-Bold", "NotoSansArabic-Bold", "NotoSansCJK-Bold"});
    }
    // Strips the tags, breaks what is left at size 40 and turns each line back into a string. A
    // line holds positions in the tagged text's characters, with End one past the last, so that
    // object has to outlive the loop.
    std::vector<std::string> Lines(std::string_view text, float width) const {
        const TaggedText tagged(text);
        std::vector<std::string> lines;
        for (const TextLine& line : BreakLines(tagged.Characters, *font, 40, width)) {
            std::string& shown = lines.emplace_back();
            for (std::size_t i = line.Begin; i < line.End; ++i) Append(shown, tagged.Characters[i]);
        }
        return lines;
    }
    // Adds up the advances of the characters left after the tags are taken out. The size has to
    // stay equal to the one in Lines and Label, or the comparisons lose their meaning.
    float WidthOf(std::string_view text) const {
        float width = 0;
        for (char32_t character : TaggedText(text).Characters)
            width += static_cast<float>(font->Advance(character, 40));
        return width;
    }
    Text& Label(std::string value, float width = 400, float height = 100) {
        Text& text = Box("label", 0, 0, width, height).Owner().Add<Text>();
        text.SetFont(font);
        text.SetSize(40);
        text.SetValue(std::move(value));
        return text;
    }

    Font* font = nullptr;
};

TEST_F(TextTest, LinesBreakAtSpacesAndLongWordsAnywhere) {
    const float word = WidthOf("Wohnzimmer");
    EXPECT_THAT(Lines("Wohnzimmer Wohnzimmer", word), ElementsAre("Wohnzimmer", "Wohnzimmer"));
    // One unit too narrow cuts off the last letter. The second word does not join the "r", because
    // the break at the space comes before a cut inside a word.
    EXPECT_THAT(Lines("Wohnzimmer Wohnzimmer", word - 1), ElementsAre("Wohnzimme", "r", "Wohnzimme", "r"));
    // A no-break space offers no place to break, so "a" and the word count as one long word that
    // is cut where the width ends. The plain space before "b" stays, since "er b" fits.
    EXPECT_THAT(Lines("a\xC2\xA0Wohnzimmer b", word + 2), ElementsAre("a\xC2\xA0Wohnzimm", "er b"));
    EXPECT_THAT(Lines("one\n\ntwo", 1000), ElementsAre("one", "", "two"));
    // With no width at all a line still takes one character, so breaking moves on. An empty text
    // below still gives one empty line.
    EXPECT_THAT(Lines("xyz", 0), ElementsAre("x", "y", "z"));
    EXPECT_THAT(Lines("", 100), ElementsAre(""));
}

TEST_F(TextTest, TagsColourTheirPartAndTakeNoWidth) {
    struct {
        const char *text, *shown;
        // Left empty where a case checks the width alone.
        std::vector<Color32> colors;  // of each character
    } const cases[] = {
        {"a<color=red>b</color>c", "abc", {{9, 9, 9}, {255, 0, 0}, {9, 9, 9}}},
        {"<color=#999999>a<color=#00ff00>b</color>c", "abc", {{153, 153, 153}, {0, 255, 0}, {153, 153, 153}}},
        {"<b>", "<b>", {{9, 9, 9}, {9, 9, 9}, {9, 9, 9}}},
        {"</color>{0}%s", "</color>{0}%s", {}},
        {"<color=nothing>a", "<color=nothing>a", {}},
    };
    // An inner colour ends at its closing tag and the outer one returns: in the second case "c" is
    // 153 again, which is 0x99. Tags that are unknown, unmatched or name no known colour stay in
    // the text and count towards its width.
    for (const auto& c : cases) {
        Text& label = Label(c.text);
        label.SetColor(Color32(9, 9, 9).ToColor());
        EXPECT_EQ(label.PreferredWidth(), WidthOf(c.shown)) << c.text;
        const auto& vertices = label.PaintedMesh().Vertices;
        // Four vertices belong to a character, so character 2 begins at vertex 8.
        for (std::size_t i = 0; i < c.colors.size(); ++i) EXPECT_EQ(vertices[i * 4].Color, c.colors[i]) << c.text << i;
    }
}

TEST_F(TextTest, StandsWhereItsAlignmentSaysAndNothingIsLost) {
    Text& label = Label("HH", 400, 10);
    // Vertex 0 lies on the left edge of the first glyph and vertex 1 on its top edge. The label
    // keeps the last alignment it was given.
    auto leftAndTop = [&label](Alignment alignment) {
        label.SetAlignment(alignment);
        const auto& vertices = label.PaintedMesh().Vertices;
        return Vector2{vertices[0].Position.x, vertices[1].Position.y};
    };
    const Vector2 upperLeft = leftAndTop(Alignment::UpperLeft), lowerRight = leftAndTop(Alignment::LowerRight);
    EXPECT_NEAR(lowerRight.x - upperLeft.x, 400 - label.PreferredWidth(), 0.01f);
    // The box is 10 high, less than a line. Aligned to the bottom, the line sticks out above by
    // its height less 10 instead of being cut or pushed down.
    EXPECT_NEAR(lowerRight.y - upperLeft.y, font->LineHeightAt(40) - 10, 0.01f);
    // Capitals stand in the middle.
    const float top = leftAndTop(Alignment::MiddleCenter).y;
    // Vertex 0 gives the bottom edge, so top and bottom must lie equally far from zero, give or
    // take 1.5.
    EXPECT_NEAR(top, -label.PaintedMesh().Vertices[0].Position.y, 1.5f);

    label.SetValue("H H H H H H H H H H");
    // Room for a single "H" makes ten lines. The nine spaces add no vertices, so 10 times 4
    // remain, although the box is still only 10 high.
    label.Rect().SetWidth(WidthOf("H"));
    EXPECT_EQ(label.LineCount(), 10);
    EXPECT_EQ(label.PaintedMesh().Vertices.size(), 40u);
    label.SetSize(0);
    EXPECT_TRUE(label.PaintedMesh().Vertices.empty());
}

TEST_F(TextTest, CharactersStandAsTheyAreStored) {
    // "home" in Arabic, already turned round for a reader from the right, and with the forms that join.
    Text& label = Label("\xEF\xBA\x96\xEF\xBB\xB4\xEF\xBA\x91");
    const auto& vertices = label.PaintedMesh().Vertices;
    ASSERT_EQ(vertices.size(), 12u);
    for (std::size_t i = 0; i < 3; ++i) {
        // The mesh must follow the stored order: glyph i shows character i, with no second turning
        // round.
        const Glyph glyph = font->GetGlyph(TaggedText(label.Value()).Characters[i], 40);
        EXPECT_EQ(vertices[i * 4].Uv, glyph.Uv[0]);
        // Compares the last corner of this glyph with that of the one before, for i = 1 vertex 7
        // with vertex 3, so the text advances to the right.
        if (i > 0) EXPECT_GT(vertices[i * 4 + 3].Position.x, vertices[i * 4 - 1].Position.x);
    }
}

TEST_F(TextTest, DrawsWhatAnyOfItsTypefacesHasAndABoxForTheRest) {
    const char32_t characters[] = {'A', U'\u0416', U'\u0628', U'\u6F22'};  // Latin, Cyrillic, Arabic, Chinese
    // No typeface can have a character for this value, so the font answers with its substitute
    // box, which the loop compares with real glyphs.
    const Glyph box = font->GetGlyph(0xD83D, 40);                          // half of a surrogate pair
    EXPECT_GT(box.MaxX, box.MinX);
    for (char32_t character : characters) {
        const Glyph glyph = font->GetGlyph(character, 40);
        EXPECT_GT(glyph.MaxX, glyph.MinX);
        EXPECT_GT(glyph.Advance, 0);
        // One equal measure may be chance; all three together would mean that the box was drawn.
        EXPECT_FALSE(glyph.Advance == box.Advance && glyph.MaxY == box.MaxY && glyph.MinX == box.MinX);
    }
}

TEST_F(TextTest, InALargerWindowTextsOfNestedCanvasesAreDrawnAnew) {
    canvas->Owner().Add<CanvasScaler>();
    Text& label = Label("A");
    label.Owner().Add<Canvas>().SetHasOwnOrder(true);
    Engine::Step(0.02f);
    // Paints once at the old scale, so that there is a mesh which the new window size has to
    // replace.
    label.PaintedMesh();
    Screen::SetSize(2160, 3840);
    Engine::Step(0.02f);
    // Size 40 is now drawn from glyphs of size 80. The scaler sits on the outer canvas, so its
    // factor of two has to reach the canvas nested in it.
    EXPECT_EQ(label.PaintedMesh().Vertices[0].Uv, font->GetGlyph('A', 80).Uv[0]);
}

TEST_F(TextTest, AGrowingAtlasReachesTextsThatWerePaintedBefore) {
    Text& label = Label("Before");
    label.PaintedMesh();
    const int before = font->Atlas().Width();
    int rebuilds = 0;
    Font::Rebuilt().Add([&rebuilds](Font*) { ++rebuilds; });
    std::u32string many;
    for (char32_t character = 0x410; character < 0x450; ++character) many += character;
    // Asks for 64 characters in 12 sizes, 768 glyphs in all, to outgrow the first atlas.
    for (int size = 60; size < 180; size += 10) font->Request(many, size);
    EXPECT_GT(rebuilds, 0);
    EXPECT_GT(font->Atlas().Width(), before);

    // Places in the atlas are looked up anew after it has grown; the label painted earlier must
    // show the new ones, not those it was painted with.
    const Glyph glyph = font->GetGlyph('B', 40);
    EXPECT_EQ(label.PaintedMesh().Vertices[0].Uv, glyph.Uv[0]);
    // All that was asked for together is there together.
    const int after = rebuilds;
    // 170 is the last size asked for above. If its first or last character had been pushed out,
    // fetching it would rebuild the atlas again.
    font->GetGlyph(many.front(), 170);
    font->GetGlyph(many.back(), 170);
    EXPECT_EQ(rebuilds, after);
}

}  // namespace
}  // namespace engine
