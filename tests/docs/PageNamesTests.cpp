/*
 * Scans the project's text files for names of pages and checks that those files exist. WordsAfter
 * cuts the paths out of a text, and the test resolves them against the folder they are relative
 * to.
 */
#include "engine/files/Files.h"
#include "ProjectFolder.h"

namespace fs = std::filesystem;

namespace
{
bool IsText(const fs::path& file)
{
    constexpr std::string_view endings[] = {".md", ".txt", ".json", ".h", ".cpp", ".py"};
    return std::ranges::count(endings, file.extension().string()) > 0;
}

// All paths in the text that directly follow `before`.
std::vector<std::string> WordsAfter(std::string_view text, std::string_view before)
{
    std::vector<std::string> words;
    for (std::size_t at = 0; (at = text.find(before, at)) != text.npos;)
    {
        // Going on behind the match keeps the search moving, even when the word is empty.
        at += before.size();
        std::size_t end = at;
        while (end < text.size() && (std::isalnum(text[end]) || std::string_view("-_./").find(text[end]) != text.npos))
            ++end;
        std::string word(text.substr(at, end - at));
        // A sentence may end right after a path: "docs/hello.md." gives "docs/hello.md".
        while (word.ends_with('.') || word.ends_with('/'))
            word.pop_back();
        words.push_back(word);
    }
    return words;
}
} // namespace

// Pages refer to other pages, and code and data refer to pages.
TEST(Pages, AllThatAreNamedExist)
{
    const fs::path project = PROJECT_FOLDER;
    std::vector<fs::path> files{project / "README.md"};
    for (const char* folder : {"docs", "src", "data", "tests", "tools", "cmake"})
        for (const auto& file : fs::recursive_directory_iterator(project / folder))
            if (IsText(file.path()))
                files.push_back(file.path());
    for (const fs::path& file : files)
    {
        const std::string text = Files::Read(file);
        const auto check = [&](const fs::path& target)
        {
            // A link such as "](#top)" gives an empty word and so a folder, which has no extension
            // and passes.
            const bool isPage =
                !target.extension().empty() && target.extension() != ".h"; // there also is a folder tests/docs
            EXPECT_TRUE(!isPage || fs::exists(target)) << file << " names " << target;
        };
        // Links count from the page's own folder, but names with "docs/" count from the project's.
        if (file.extension() == ".md")
            for (const std::string& link : WordsAfter(text, "]("))
                check(file.parent_path() / link);
        for (const std::string& page : WordsAfter(text, "docs/"))
            check(project / "docs" / page);
    }
}
