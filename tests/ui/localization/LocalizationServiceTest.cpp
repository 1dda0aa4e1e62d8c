/*
 * Checks how a text is found by key and language. The service tests fill an in-memory provider,
 * then call Run, which passes on the configuration with the wanted culture and starts the service.
 * Two further tests use providers directly, one fed from the publisher's texts and one from a CSV
 * table, and look at supported languages, switching and the fallback to English. The last test
 * compares the game's own texts across languages and loads its real configuration.
 */
#include "ui/localization/LocalizationService.h"

#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/text/Culture.h"
#include "support/ProgramTest.h"
#include "ui/localization/InMemoryLocalizationProvider.h"
#include "ui/localization/VantorKitCsvLocalizationProvider.h"
#include "ui/localization/VantorKitLocalizationProvider.h"

#include <algorithm>
#include <regex>

namespace ui {
namespace {

using engine::Culture;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// The result of Find is dereferenced unchecked, so the name must be one that Culture knows.
const Culture& Named(const char* name) { return *Culture::Find(name); }

// Keeps the order, which the ElementsAre checks rely on.
std::vector<std::string> NamesOf(const std::vector<const Culture*>& cultures) {
    std::vector<std::string> names;
    for (const Culture* culture : cultures) names.push_back(culture->Name());
    return names;
}

class LocalizationServiceTest : public ProgramTest {
protected:
    // The provider should hold its texts before this is called, since the service settles on a
    // language here. The callback captures the name by value and so doesn't depend on this
    // function's parameter when it is called.
    void Run(const char* culture) {
        // Tests refer to these by index: 0 is English, 1 is Japanese. "EN" has to match en-US, so
        // neither letter case nor region may matter.
        config.LanguageSettings = {{"EN", {}}, {"ja", {}}};
        config.LocalizationProvider = provider;
        service.SetConfig(&config, [=](LocalizationServiceConfig& late) { late.CurrentCulture = &Named(culture); });
        service.Run();
    }

    LocalizationServiceConfig& config = *new LocalizationServiceConfig;
    LocalizationService& service = LocalizationService::Instance();
    std::shared_ptr<InMemoryLocalizationProvider> provider = std::make_shared<InMemoryLocalizationProvider>();
};

TEST_F(LocalizationServiceTest, AnswersOnlyWhenItIsReady) {
    // Before Run a request throws. After a Run without any provider the service stays disabled,
    // but answers with the key itself.
    EXPECT_THROW(service.GetLocalizedString("play"), engine::InvalidOperation);
    service.Run();
    EXPECT_FALSE(service.IsEnabled()) << "nobody brought any texts";
    EXPECT_EQ(service.GetLocalizedString("play"), "play");
    EXPECT_THAT(service.GetSupportedCultures(), IsEmpty());
}

TEST_F(LocalizationServiceTest, WhatALanguageLacksComesInTheDefaultOneWithItsFonts) {
    provider->SetLocalizedStrings(Named("en-US"), {{"play", "Play"}, {"left", "{0} of {1} left"}});
    provider->SetLocalizedStrings(Named("ja-JP"), {{"play", "遊ぶ"}});
    Run("ja-JP");
    EXPECT_EQ(service.GetLocalizedString("play"), "遊ぶ");
    // The entity carries the culture of the text that was found, not the current one. An English
    // text in a Japanese game thus comes with the English settings at index 0.
    const LocalizedStringEntity left = service.GetLocalizedStringEntity("left");
    EXPECT_EQ(left.Culture.Name(), "en-US");
    EXPECT_EQ(left.LanguageSettings, &config.LanguageSettings[0]);
    EXPECT_EQ(service.GetLocalizedString("left", {3, 1.5}), "3 of 1.5 left");

    // The service goes by the shared config at the time of each request, so these flags take
    // effect without another Run.
    config.AllowCultureFallback = false;
    EXPECT_EQ(service.GetLocalizedString("left"), "left");
    // With no text found the settings are those of the current language, Japanese, at index 1.
    EXPECT_EQ(service.GetLocalizedStringEntity("left").LanguageSettings, &config.LanguageSettings[1]);
    config.AllowKeyReturn = false;
    EXPECT_THROW(service.GetLocalizedString("left"), engine::KeyNotFound);
}

TEST_F(LocalizationServiceTest, TellsOfEveryNewLanguageOnce) {
    provider->AddCulture(Named("en-US"));
    provider->AddCulture(Named("ru-RU"));
    Run("de-DE");
    EXPECT_EQ(service.CurrentCulture().Name(), "en-US") << "German can't be had";
    int changes = 0;
    service.ChangedCurrentCulture.Add([&] { ++changes; });
    // Choosing the language that is already current succeeds without being a change. An
    // unsupported culture and an unknown name are both refused, and none of the three calls raises
    // the event.
    EXPECT_TRUE(service.SetCurrentCulture("en-US"));
    EXPECT_FALSE(service.SetCurrentCulture("de-DE"));
    EXPECT_FALSE(service.SetCurrentCulture("Elvish"));
    EXPECT_EQ(changes, 0);
    EXPECT_TRUE(service.SetCurrentCulture("ru-RU"));
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Culture::Current().Number(1.5), "1,5") << "numbers follow";
}

TEST_F(LocalizationServiceTest, ThePublisherSwitchesLanguagesOn) {
    auto& publisher = engine::DesktopPublisher::Current();
    publisher.Texts = {{"play", {{"en", "Play"}, {"ru", "Играть"}}}, {"stop", {{"en", "Stop"}}}};
    VantorKitLocalizationProvider texts;
    texts.Initialize();
    // The table has a Russian "play", but without the _enable_lang row only English is offered.
    EXPECT_THAT(NamesOf(texts.GetSupportedCultures()), ElementsAre("en-US"));

    // A "+" switches a language on and a "-" leaves it off, while English needs no mark. The
    // resulting order is the provider's own and not the order of this row.
    publisher.Texts["_enable_lang"] = {{"ar", "+"}, {"de", "-"}, {"ru", "+"}};
    // The provider has no Polish, so Initialize puts the publisher back to English and logs the
    // reason.
    publisher.SetLanguage("Polish");
    texts.Initialize();
    EXPECT_THAT(NamesOf(texts.GetSupportedCultures()), ElementsAre("en-US", "ru-RU", "ar"));
    EXPECT_EQ(publisher.Language(), "English");
    EXPECT_THAT(logged, Contains("Language 'Polish' not implemented in localization provider."));

    EXPECT_FALSE(texts.TryChangeCurrentCulture(Named("de-DE")));
    EXPECT_TRUE(texts.TryChangeCurrentCulture(Named("ru-RU")));
    EXPECT_EQ(publisher.Language(), "Russian");
    EXPECT_EQ(texts.GetLocalizedString("play")->Value, "Играть");
    // "stop" has no Russian text, so the English one is returned together with its culture. An
    // unknown key gives an empty result and no exception.
    EXPECT_EQ(texts.GetLocalizedString("stop")->Culture->Name(), "en-US");
    EXPECT_FALSE(texts.GetLocalizedString("jump"));
}

TEST_F(LocalizationServiceTest, ATableHasAColumnForEachLanguage) {
    // Russian isn't marked in the second row and so isn't offered. Quoted cells may hold commas,
    // line breaks and doubled quotes, which are read as one quote. The last row lacks two cells
    // and a line end, and its German text falls back to English.
    VantorKitCsvLocalizationProvider table(
        "key,English,Russian,German\r\n"
        "_enable_lang,+,,+\r\n"
        "\"two\",\"One, \"\"two\"\"\n\",,\"Eins, zwei\"\r\n"
        "one,One");
    EXPECT_THAT(NamesOf(table.GetSupportedCultures()), ElementsAre("en-US", "de-DE"));
    EXPECT_EQ(table.GetLocalizedString("two")->Value, "One, \"two\"\n");
    EXPECT_FALSE(table.TryChangeCurrentCulture(Named("ru-RU")));
    EXPECT_TRUE(table.TryChangeCurrentCulture(Named("de-DE")));
    EXPECT_EQ(table.GetLocalizedString("two")->Value, "Eins, zwei");
    EXPECT_EQ(table.GetLocalizedString("one")->Culture->Name(), "en-US");
    EXPECT_THROW(VantorKitCsvLocalizationProvider("\na,1\na,2"), engine::DuplicateKey);
}

// Sorting makes "{1} of {0}" equal to "{0} of {1}", since languages order their words differently,
// while a missing or repeated placeholder still shows. Only a single digit in braces is
// recognized.
std::vector<std::string> PlaceholdersOf(const std::string& text) {
    const std::regex placeholder("\\{[0-9]\\}");
    std::vector<std::string> found(std::sregex_token_iterator(text.begin(), text.end(), placeholder), {});
    std::ranges::sort(found);
    return found;
}

TEST_F(LocalizationServiceTest, TheGamesLanguagesSayTheSame) {
    engine::Publisher::Current().Start({});
    const auto& texts = engine::DesktopPublisher::Current().Texts;
    EXPECT_GT(texts.size(), 10);
    for (const auto& [key, languages] : texts) {
        // This row holds switches, not sentences.
        if (key == "_enable_lang") continue;
        // These checks must stop the test on failure, because at("en") below throws when English
        // is missing.
        for (const char* language : {"en", "ru", "ar"})
            ASSERT_TRUE(languages.contains(language)) << language << ", " << key;
        for (const auto& [language, text] : languages)
            EXPECT_EQ(PlaceholdersOf(text), PlaceholdersOf(languages.at("en"))) << language << ", " << key;
    }

    auto config = engine::Resources::Load<LocalizationServiceConfig>("LocalizationServiceConfig");
    // The region is asked for on purpose: the settings must be found for ar-SA too. The pointer is
    // dereferenced below, hence the ASSERT.
    const LanguageSettings* arabic = config->GetLanguageSettings("ar-SA");
    ASSERT_TRUE(arabic);
    EXPECT_TRUE(arabic->GetFontOverride(engine::Resources::Load<engine::Font>("Main").Get())->OverridingFont);
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace ui
