/*
 * Breaks text into lines under limits of width and height, then looks into the mesh that the text
 * builds. Expected widths come from the same font's advances through WidthOf, so the tests don't
 * depend on fixed pixel numbers. Wrap sets the text and the width limit anew on each call, while
 * other settings such as BreakDigits stay until changed. The mesh is read after an Engine::Step,
 * which brings it up to date.
 */
#include "ui/controls/values/BriselText.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"
#include "support/ProgramTest.h"

namespace ui {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BriselTextTest : public ProgramTest {
protected:
    BriselTextTest() {
        text.Font = &font;
        text.FontSize = 48;
    }
    int WidthOf(std::string_view letters) {
        int width = 0;
        while (!letters.empty()) width += font.Advance(engine::TakeCharacter(letters), text.FontSize);
        return width;
    }
    // Checks in passing that the width reported for a line is the sum of its letters.
    std::vector<std::string> Wrap(std::string words, int maxWidth = 0) {
        text.Text = std::move(words);
        text.MaxWidth = maxWidth;
        std::vector<std::string> lines;
        for (const BriselText::Line& line : text.GetWrappedText()) {
            lines.emplace_back();
            for (char32_t character : line.Text) engine::Append(lines.back(), character);
            EXPECT_EQ(line.Width, WidthOf(lines.back())) << lines.back();
        }
        return lines;
    }

    engine::Font& font = engine::Font::New("Plain", {"NotoSans-Regular"});
    BriselText& text = engine::SceneObject::New("Sign").Add<BriselText>();
};

TEST_F(BriselTextTest, LinesEndWhereTheRoomDoes) {
    // A limit of 0 means no limit, and a newline at the end opens one more, empty line.
    EXPECT_THAT(Wrap("one two\nthree\n"), ElementsAre("one two", "three", ""));
    // The space at the break is dropped, but the double one inside the line stays.
    EXPECT_THAT(Wrap("one  two three", WidthOf("one  two ")), ElementsAre("one  two", "three"));
    EXPECT_THAT(Wrap("on mmmmm", WidthOf("mm")), ElementsAre("on", "mm", "mm", "m"));
    // Even where no letter fits, a line takes one, so the wrapping still gets to the end.
    EXPECT_THAT(Wrap("mmm", 1), ElementsAre("m", "m", "m"));
    EXPECT_THAT(Wrap("for 1 000 000", WidthOf("1 000 000")), ElementsAre("for", "1 000 000"));
    // Until now the groups of digits were kept together as one number; with false the number may
    // be split at its spaces.
    text.BreakDigits = false;
    EXPECT_THAT(Wrap("for 1 000 000", WidthOf("1 000 000")), ElementsAre("for 1 000", "000"));
    EXPECT_THAT(Wrap("", 0), IsEmpty());
    EXPECT_THAT(Wrap("one", -1), IsEmpty());

    // The line that runs past the limit is still kept: 10 allows one line and 48 allows two. A
    // spacing of -48 cancels the font size of 48, so lines take up no height and all four stay.
    for (auto [height, spacing, lines] : {std::array{0, 0, 4}, {10, 0, 1}, {48, 0, 2}, {10, -48, 4}}) {
        text.MaxHeight = height;
        text.SpacingY = spacing;
        EXPECT_EQ(Wrap("a\nb\nc\nd").size(), lines) << height << ", " << spacing;
    }
}

TEST_F(BriselTextTest, ShadowAndOutlineLieBehindTheLetters) {
    text.Text = "a b\nc";
    text.Vertical = VerticalAlignment::Top;
    text.Effect = TextEffect::OutlineAndShadow;
    text.OutlineSize = 2;
    engine::Engine::Step(0);
    const engine::Mesh& mesh = *text.Get<engine::MeshFilter>()->SharedMesh;
    // Three letters with four corners each, as the space has none, drawn ten times over. One copy
    // takes 12 corners: the first lies furthest back at 0.2, the one from 12 on at 0.1, and the
    // letters themselves come last, from 108.
    ASSERT_EQ(mesh.VertexCount(), 3 * 4 * 10);
    const std::vector<engine::Vector3> corners = mesh.Vertices();
    EXPECT_FLOAT_EQ(corners[0].z, 0.2f);
    EXPECT_FLOAT_EQ(corners[12].z, 0.1f);
    EXPECT_EQ(corners[108].z, 0);
    EXPECT_EQ(corners[12].x - corners[108].x, 2);
    EXPECT_NEAR(corners[108].y, 48, 2) << "the last line stands on the origin";
    // Corner 116 is 8 after 108, so it belongs to the third letter, the one on the second line.
    EXPECT_NEAR(corners[116].y, 0, 2);

    text.Effect = TextEffect::None;
    text.Color.a = 0.5f;
    engine::Engine::Step(0);
    // The reference taken above still shows the new count, so the mesh is refilled, not replaced.
    EXPECT_EQ(mesh.VertexCount(), 3 * 4);
    EXPECT_EQ(text.Get<engine::MeshRenderer>()->Properties.GetFloat("_AlphaColor"), 0.5f);
    text.Text = " ";
    engine::Engine::Step(0);
    EXPECT_EQ(mesh.VertexCount(), 0);
    EXPECT_EQ(text.Size().x, WidthOf(" "));
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace ui
