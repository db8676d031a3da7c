#include "engine/render/Icons.h"
#include "ProjectFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <iterator>

using namespace Render;

TEST(Icons, DrawsEachShapeInItsColour)
{
    const Icons icons = ReadIcons(R"({"colors": {"sea": "#0000ff"}, "icons": {"test": [
        "polygon sea  0,0 1,0 1,1 0,1", "ring #ff0000  .5,.5 .4 .2", "line #00ff0080 .1  0,.05 1,.05"]}})");
    const std::vector<uint8_t> pixels = DrawIcon(icons.at("test"), 100);
    const auto at = [&](size_t x, size_t y)
    {
        const uint8_t* pixel = &pixels[(y * 100 + x) * 4];
        return std::array<int, 4>{pixel[0], pixel[1], pixel[2], pixel[3]};
    };
    EXPECT_EQ(at(50, 50), (std::array{0, 0, 255, 255})) << "the hole of the ring";
    EXPECT_EQ(at(50, 20), (std::array{255, 0, 0, 255}));
    EXPECT_EQ(at(50, 5), (std::array{0, 128, 127, 255})) << "half clear over the blue";
}

TEST(Icons, FaultsNameTheIconAndTheShape)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"("circle red .5,.5 .2")", R"(Icon "pin", shape 1: unknown color "red")"},
        {R"("circle #ff0000 .5,.5 .2", "star #ff0000 1,1")", R"(Icon "pin", shape 2: unknown kind "star")"},
        {R"("polygon #ff0000 0,0 1,1")", R"(Icon "pin", shape 1: it needs at least 3 points)"},
        {R"("circle #ff0000 .5 .2")", R"(Icon "pin", shape 1: ".5" is no point like .5,.25)"},
        {R"("circle #ff0000 .5,.5 wide")", R"(Icon "pin", shape 1: "wide" is no number between -4 and 4)"},
        {R"("circle #ff0000 .5,.5 .2 .3")", R"(Icon "pin", shape 1: ".3" is too much)"},
        {R"("circle #ff0000 .5,.5")", R"(Icon "pin", shape 1: something is missing at its end)"},
    };
    for (const auto& [shapes, message] : cases)
        try
        {
            ReadIcons(std::string(R"({"icons": {"pin": [)") + shapes + "]}}");
            ADD_FAILURE() << shapes << " was taken";
        }
        catch (const std::runtime_error& error)
        {
            EXPECT_STREQ(error.what(), message);
        }
    EXPECT_THROW(ReadIcons("{\"icons\": "), std::runtime_error);
}

TEST(Icons, TheGamesOwnCanBeRead)
{
    std::ifstream file(PROJECT_FOLDER "/data/icons/common.json");
    EXPECT_EQ(ReadIcons(std::string(std::istreambuf_iterator<char>(file), {})).count("heart"), 1u);
}
