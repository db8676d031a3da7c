#include "engine/render/Fonts.h"

#include <gtest/gtest.h>

using namespace Render;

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
