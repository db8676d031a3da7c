#include "game/Program.h"

#include <gtest/gtest.h>

using Game::Options;

namespace
{
Options Parse(std::vector<const char*> arguments)
{
    return Options::Parse(arguments);
}

TEST(ProgramOptions, AreRead)
{
    const Options options = Parse({"--seconds", "2.5", "--size=640x360", "--seed", "7", "--scene", "Demo"});
    EXPECT_EQ(options.seconds, 2.5);
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(options.height, 360);
    EXPECT_EQ(options.seed, 7u);
    EXPECT_EQ(options.scene, "Demo");
    EXPECT_TRUE(Parse({"--seed", "7", "--help"}).wantsHelp);
}

TEST(ProgramOptions, FaultsAreExplained)
{
    const std::pair<std::vector<const char*>, const char*> cases[] = {
        {{"--secnds", "2"}, "no option --secnds"},      {{"--seconds"}, "--seconds needs a value"},
        {{"--seconds", "soon"}, "\"soon\""},            {{"--seconds", "-1"}, "\"-1\""},
        {{"--size", "640"}, "--size"},                  {{"--size", "0x9"}, "--size"},
        {{"--screenshot-every", "1"}, "--screenshot"},  {{"island"}, "no option island"},
    };
    for (const auto& [arguments, text] : cases)
        try
        {
            Parse(arguments);
            ADD_FAILURE() << arguments.front();
        }
        catch (const std::invalid_argument& error)
        {
            EXPECT_NE(std::string(error.what()).find(text), std::string::npos) << error.what();
        }
}
} // namespace
