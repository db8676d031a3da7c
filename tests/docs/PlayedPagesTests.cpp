#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "game/Program.h"
#include "ProjectFolder.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sstream>

namespace fs = std::filesystem;

namespace
{
const fs::path docs = fs::path(PROJECT_FOLDER) / "docs";

// The options of the command at the top of a page, except those for files that it writes.
std::vector<std::string> OptionsOf(std::string_view page)
{
    const std::size_t begin = page.find("./play ") + 7;
    std::istringstream words(std::string(page.substr(begin, page.find('\n', begin) - begin)));
    std::vector<std::string> options;
    for (std::string word; words >> word;)
        if (word == "--save-folder")
            std::getline(words, word); // the folder and the script are the last options
        else
            options.push_back(word);
    return options;
}

std::string WithoutPictures(const std::string& page)
{
    std::istringstream lines(page);
    std::string script;
    for (std::string line; std::getline(lines, line);)
    {
        const std::size_t picture = line.find(" picture ");
        script +=
            line.substr(0, picture) + (picture == line.npos ? "\n" : " look 0 0\n"); // what follows counts from it
    }
    return script;
}
} // namespace

class PlayedPage : public testing::TestWithParam<const char*>
{
};

// Each page ends by waiting for something. Steps that fail are reported in the log.
TEST_P(PlayedPage, EndsWell)
{
    const std::string name = GetParam(), page = Files::Read(docs / (name + ".txt"));
    const TemporaryFolder folder("played page");
    Files::MakeFolder(folder.Path());
    Files::Write(folder.Path() / "script.txt", WithoutPictures(page));
    const fs::path saves = folder.Path() / "saves";
    if (fs::exists(docs / name))
        fs::copy(docs / name, saves);

    std::vector<std::string> options = OptionsOf(page);
    options.insert(options.end(), {"--save-folder", saves, "--input", folder.Path() / "script.txt"});
    const std::vector<const char*> arguments = [&]
    {
        std::vector<const char*> list;
        for (const std::string& option : options)
            list.push_back(option.c_str());
        return list;
    }();
    LogCapture log;
    EXPECT_EQ(Game::Program(Game::Options::Parse(arguments)).Run(), 0);
    if (log.Contains("A signal has ended the game"))
        raise(SIGTERM); // it was meant for the tests
    for (const LogLine& line : log.Lines())
        EXPECT_FALSE(line.text.starts_with("The script can't")) << line.text;
    EXPECT_TRUE(log.Contains("The script has ended")) << "it takes longer than its command says";
}
INSTANTIATE_TEST_SUITE_P(
    Docs, PlayedPage, testing::Values("gathering", "home", "night", "shelter", "tutorial", "village"),
    [](const auto& page) { return std::string(page.param); });
