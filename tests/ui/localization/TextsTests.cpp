/*
 * Goes through the texts of the project in every language and checks that each is there, readable,
 * drawable and has the same placeholders as the English one. The lists of languages and keys come
 * from the enums, so a new entry is checked without a change here. Messages that the application
 * logs meanwhile count as failures too.
 */
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "engine/log/Log.h"
#include "engine/render/Fonts.h"
#include "engine/scene/Asset.h"
#include "ProjectFolder.h"
#include "ui/localization/LocalizationProviders.h"

#include <gmock/gmock.h>
#include <set>

namespace
{
// The placeholders of a text, such as {0} and {1:00}, sorted, because translations may use another order.
std::multiset<std::string> Places(const std::string& text)
{
    // "{1:00} of {0}" gives {0} and {1:00}. A multiset also notices a placeholder that is used
    // twice in one language and once in another.
    std::multiset<std::string> places;
    for (std::size_t from = 0; (from = text.find_first_of("{}", from)) != std::string::npos;)
    {
        // Without a closing brace the rest of the text is taken, and a lone closing brace is taken
        // by itself. Either way a broken placeholder differs from the English one and is noticed.
        const std::size_t end = std::min(text.find('}', from), text.size() - 1) + 1;
        places.insert(text.substr(from, end - from));
        from = end;
    }
    return places;
}
} // namespace

TEST(Texts, AreCompleteAndDrawableInEveryLanguage)
{
    // Stands before the application so that it also catches what is logged while that starts.
    LogCapture log;
    Application application{{.dataFolder = PROJECT_FOLDER "/data", .isStepped = true}};
    const auto languages =
        Assets::Current().Find<Game::Providers::LocalizationLanguageProvider>("LocalizationLanguageProvider");
    ASSERT_TRUE(languages);

    std::set<std::string> languageNames;
    for (const auto& [language, languageName] : NamesOf(LocalizationLanguageID()))
    {
        // Zero is the entry for no language, which has no texts.
        if (language == 0)
            continue;
        const auto texts = languages->Item(static_cast<LocalizationLanguageID>(language));
        ASSERT_TRUE(texts) << languageName;
        EXPECT_EQ(texts->Name(), languageName);
        languageNames.insert(texts->Item(LocalizationKeyID::PauseMenu_Language_Current));

        for (const auto& [number, name] : NamesOf(LocalizationKeyID()))
        {
            if (number == 0)
                continue;
            SCOPED_TRACE(std::string(languageName) + ", " + std::string(name));
            const auto key = static_cast<LocalizationKeyID>(number);
            const std::string text = texts->Item(key);
            EXPECT_FALSE(text.empty());
            // This character commonly takes the place of bytes that couldn't be decoded.
            EXPECT_EQ(text.find("\uFFFD"), std::string::npos) << "broken bytes in " << text;
            EXPECT_TRUE(Render::CanDraw(text) && Render::CanDraw(text, true)) << text;
            EXPECT_EQ(Places(text), Places(languages->Item(LocalizationLanguageID::English)->Item(key))) << text;
        }
    }
    // Equal names fall together in the set, so a language that shows another's name makes the
    // count too small. A new language needs a new number here.
    EXPECT_EQ(languageNames.size(), 11u) << "each language has a name of its own";
    for (const LogLine& line : log.Lines())
        ADD_FAILURE() << line.text; // such as a misspelt key
}
