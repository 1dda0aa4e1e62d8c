/*
 * Follows a localized text from its key to the letters painted on screen. Some tests turn strings
 * into the order seen from the left and compare the character table with the Unicode database. The
 * others put a LocalizedTextModule on a designed text and watch words, font, size and alignment
 * follow the language of the service. The fixture configures the service but leaves Run to the
 * tests, because one of them looks at the text before the service is running.
 */
#include "ui/localization/LocalizedTextModule.h"

#include "engine/core/Errors.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"
#include "engine/ui/Font.h"
#include "engine/ui/TextLines.h"
#include "support/ProgramTest.h"
#include "ui/localization/BidirectionalTextUtils.h"
#include "ui/localization/InMemoryLocalizationProvider.h"
#include "ui/localization/LocalizationService.h"
#include "ui/localization/UnicodeTable.h"

#include <fstream>
#include <sstream>

namespace ui {
namespace {

using engine::Alignment;
using engine::Culture;

const Culture& CultureOf(const char* name) { return *Culture::Find(name); }

// ConvertToLtr returns positions in the line, ordered from left to right, and the characters at
// those positions are joined into UTF-8. The line is const, so Arabic letters must already have
// their joined forms when TaggedText hands them over. Working in UTF-32 keeps a letter such as 𐤀
// at a single position.
std::string SeenFromTheLeft(std::string_view text) {
    const std::u32string line = engine::TaggedText(text).Characters;
    std::string seen;
    for (std::size_t character : BidirectionalTextUtils::ConvertToLtr(line)) engine::Append(seen, line[character]);
    return seen;
}

class LocalizedTextTest : public ProgramTest {
protected:
    LocalizedTextTest() {
        auto texts = std::make_shared<InMemoryLocalizationProvider>();
        // "left" has no Arabic text, which makes it the case for falling back to English.
        texts->SetLocalizedStrings(CultureOf("en-US"), {{"play", "Play"}, {"left", "{0} left"}});
        texts->SetLocalizedStrings(CultureOf("ar"), {{"play", "العب"}});
        auto& config = *new LocalizationServiceConfig;
        config.LocalizationProvider = texts;
        config.CurrentCulture = &CultureOf("en-US");
        // In Arabic the Latin font is replaced by the Arabic one at 1.25 times the size.
        config.LanguageSettings = {{"ar", {{&latin, &arabic, 1.25f}}}};
        service.SetConfig(&config);

        engine::SceneObject& object = engine::SceneObject::New("Label");
        object.Add<engine::RectTransform>();
        view = &object.Add<engine::Text>();
        view->SetFont(&latin);
        view->SetSize(30);
        view->SetAlignment(Alignment::UpperRight);
        // This word is in neither language's texts, so seeing it proves that nothing has replaced
        // the design.
        view->SetValue("Spielen");
    }

    LocalizationService& service = LocalizationService::Instance();
    engine::Font& latin = engine::Font::New("Latin", {"NotoSans-Regular"});
    engine::Font& arabic = engine::Font::New("Arabic", {"NotoSansArabic-Regular"});
    engine::Text* view;
};

TEST_F(LocalizedTextTest, LettersRunFromTheRightAndNumbersFromTheLeft) {
    // A letter that runs from the right turns the whole line, even when a Latin one comes first:
    // in "a𐤀𐤁" the a ends up at the right end. Numbers and Latin words keep their inner order, and
    // a closing "!" moves to the left end.
    for (auto [text, seen] : {std::pair{"אבג 45", "45 גבא"},
                              {"שלום Dwellory 2!", "!Dwellory 2 םולש"},
                              {"אב גד", "דג בא"},
                              {"אב. גד!", "!דג .בא"},
                              {"only Latin, 12.", "only Latin, 12."},
                              {"a𐤀𐤁", "𐤁𐤀a"},
                              {"", ""}})
        EXPECT_EQ(SeenFromTheLeft(text), seen);
}

TEST_F(LocalizedTextTest, ArabicLettersAreJoined) {
    // The table below holds only a pointer into this string, so it must live until the loop is
    // over.
    const std::string march = CultureOf("ar").Date(engine::DateTime(2026, 3, 5), "d MMMM");
    // The expected strings are written from the left, so they begin with the last letter of the
    // word. Each letter has the form that fits its neighbours, and "سلام" shrinks from four
    // letters to three characters.
    for (auto [text, seen] : {std::pair{"حمّام", "\uFEE1\uFE8E\u0651\uFEE4\uFEA3"},  // joined across the vowel mark
                              {"بيتٌ 5", "5 \u064C\uFE96\uFEF4\uFE91"},
                              {"سلام", "\uFEE1\uFEFC\uFEB3"},  // lam and alef are one character
                              {"من 10 غرف", "\uFED1\uFEAE\uFECF 10 \uFEE6\uFEE3"},
                              {march.c_str(), "\uFEB1\uFEAD\uFE8E\uFEE3 5"}})
        EXPECT_EQ(SeenFromTheLeft(text), seen) << text;
}

TEST_F(LocalizedTextTest, TheGameKnowsEveryLetterThatRunsFromTheRight) {
    // If the file can't be opened the loop never runs, and the count at the end fails instead of
    // letting the test pass unnoticed.
    std::ifstream database("/usr/share/unicode/UnicodeData.txt");
    int letters = 0;
    for (std::string line; std::getline(database, line);) {
        std::istringstream fields(line);
        std::string code, category;
        std::getline(fields, code, ';');
        // Fields are separated by semicolons. After the code, four more reads leave the fifth
        // field in category, which is the bidirectional class: "R" for Hebrew alef, for instance,
        // and "AL" for Arabic letters.
        for (int i = 1; i <= 4; ++i) std::getline(fields, category, ';');
        const bool isRtl = category == "R" || category == "AL";
        EXPECT_EQ(UnicodeTable::Instance().IsRtlChar(std::stoul(code, nullptr, 16)), isRtl) << line;
        letters += isRtl;
    }
    EXPECT_GT(letters, 1000);
    EXPECT_THROW(UnicodeTable(std::vector<std::uint8_t>{2, 0, 0, 0, 0, 0, 0, 0}), engine::FormatError);
}

TEST_F(LocalizedTextTest, ALanguageBringsItsWordsFontAndDirection) {
    auto& text = view->Add<LocalizedTextModule>();
    engine::Engine::Step(0);
    EXPECT_EQ(view->Value(), "Spielen") << "as designed, until the texts are there";
    service.Run();
    // With true as second argument the text changes within the call, so no step is needed before
    // reading it.
    text.SetKey("play", true);
    EXPECT_EQ(view->Value(), "Play");

    service.SetCurrentCulture("ar");
    engine::Engine::Step(0);
    EXPECT_EQ(view->Value(), "العب");
    EXPECT_EQ(view->Font(), &arabic);
    // The designed 30 times 1.25 is 37.5, which becomes 38.
    EXPECT_EQ(view->Size(), 38);
    // The designed alignment is mirrored for a language that runs from the right.
    EXPECT_EQ(view->Alignment(), Alignment::UpperLeft);

    // The clone must not take the adapted values for its design, or it would enlarge 38 once more
    // and mirror the alignment back to the right.
    auto& copy = *engine::Clone(view->Owner()).Get<engine::Text>();
    EXPECT_EQ(copy.Size(), 38) << "a copy knows the design";
    EXPECT_EQ(copy.Alignment(), Alignment::UpperLeft);

    text.SetAllowFontSizeOverriding(false);
    // Font and alignment follow the language of the text that was found, so the English fallback
    // gets the designed ones back. The placeholder stays because no formatter is set.
    text.SetKey("left", true);
    EXPECT_EQ(view->Value(), "{0} left");
    EXPECT_EQ(view->Font(), &latin) << "an English text in an Arabic game";
    EXPECT_EQ(view->Size(), 30);
    EXPECT_EQ(view->Alignment(), Alignment::UpperRight);
}

TEST_F(LocalizedTextTest, WhatWasHiddenDuringTheSwitchComesBackInTheNewLanguage) {
    service.Run();
    view->Add<LocalizedTextModule>().SetKey("play", true);
    view->Owner().SetActive(false);
    service.SetCurrentCulture("ar");
    // No step follows, so the module has to catch up with the missed switch while it is being
    // activated.
    view->Owner().SetActive(true);
    EXPECT_EQ(view->Value(), "العب");
}

TEST_F(LocalizedTextTest, TextsCanBeSetAndFormatted) {
    service.Run();
    auto& text = view->Add<LocalizedTextModule>();
    text.SetFormatter([](const Culture&, const std::string& found) { return engine::Fill(found, {3}); });
    text.SetKey("left", true);
    EXPECT_EQ(view->Value(), "3 left");
    text.SetStringCaseOverriding(StringCaseOverriding::ToUpper);
    // The formatter and the upper case apply to custom texts as well. The key is remembered
    // meanwhile and returns once the custom text is removed.
    text.SetCustomText("{0} lives", true);
    EXPECT_EQ(view->Value(), "3 LIVES");
    text.RemoveCustomText(true);
    EXPECT_EQ(view->Value(), "3 LEFT");
}

TEST_F(LocalizedTextTest, EveryLineIsReadFromItsRightEndAndKeepsItsColors) {
    service.Run();
    // The text has its own culture while the service stays in English. From the left the first
    // line reads ב, א, so the red letter comes first.
    view->Add<LocalizedTextModule>().SetCustomText("א<COLOR=red>ב</color>\nאב", CultureOf("ar"), true);
    struct Corner {
        engine::Vector2 Place;
        bool IsRed;
    };
    std::vector<Corner> letters;
    const engine::MeshBuilder& mesh = view->PaintedMesh();
    // Each letter has four vertices, of which the first gives place and color. Tags and the line
    // break have none, which leaves four letters. Red is recognized by its missing green.
    for (std::size_t i = 0; i < mesh.Vertices.size(); i += 4)
        letters.push_back({mesh.Vertices[i].Position.XY(), mesh.Vertices[i].Color.g == 0});
    ASSERT_EQ(letters.size(), 4);
    EXPECT_TRUE(letters[0].IsRed);
    EXPECT_LT(letters[0].Place.x, letters[1].Place.x);
    EXPECT_FALSE(letters[1].IsRed);
    EXPECT_GT(letters[1].Place.y, letters[2].Place.y);
}

}  // namespace
}  // namespace ui
