#include "engine/render/Fonts.h"

#include <gmock/gmock.h>

using namespace Render;
using testing::ElementsAre;

TEST(Fonts, MeasuresCharactersNotBytes)
{
    EXPECT_GT(TextWidth("iii", 20), 0);
    EXPECT_LT(TextWidth("iii", 20), TextWidth("WWW", 20));
    EXPECT_FLOAT_EQ(TextWidth("День", 40), 2 * TextWidth("День", 20));
    EXPECT_FLOAT_EQ(TextWidth("é", 20), TextWidth("e", 20));
    EXPECT_GT(TextWidth("День", 20, true), TextWidth("День", 20));
    EXPECT_FLOAT_EQ(TextWidth("ab\nlonger", 20), TextWidth("longer", 20));
    EXPECT_FLOAT_EQ(TextWidth("\xD0", 20), TextWidth("?", 20)) << "a character cut in half";
}

TEST(Fonts, WrapsAtSpacesAndCutsOnlyWordsThatAreTooLong)
{
    std::vector<std::string_view> lines;
    const float width = TextWidth("Съешь ещё", 20);

    WrapText("Съешь ещё этих мягких", 20, width, lines);
    EXPECT_THAT(lines, ElementsAre("Съешь ещё", "этих", "мягких"));

    WrapText("a\n\nb ", 20, width, lines);
    EXPECT_THAT(lines, ElementsAre("a", "", "b "));

    WrapText("i mmmm", 20, TextWidth("mm", 20), lines);
    EXPECT_THAT(lines, ElementsAre("i", "mm", "mm"));

    WrapText("ab", 20, 0, lines);
    EXPECT_THAT(lines, ElementsAre("a", "b")) << "no room at all still ends";

    WrapText("", 20, width, lines);
    EXPECT_THAT(lines, ElementsAre(""));
}
