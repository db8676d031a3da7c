/*
 * Compares two sets of type names: those that the program registers but nothing uses, and those
 * listed in docs/ready-made.md. Use is found by searching the text of data/ and src/ for names,
 * and then widened to base classes by making the used objects and asking each unused type whether
 * one of them is of its kind. The test fails both for a waiting type without a line in the
 * document and for a line whose type is in use or gone.
 */
#include "core/controllers/IController.h"
#include "engine/files/Files.h"
#include "engine/object/Types.h"
#include "persistence/DataBase.h"
#include "ProjectFolder.h"
#include "ui/views/IView.h"

#include <gtest/gtest.h>
#include <set>
#include <sstream>

namespace
{
using Names = std::set<std::string, std::less<>>;

// Hands each .json, .cpp and .h file below the folder to take as one whole text. Other files are
// passed over.
template <class Take>
void ForEachFile(const char* folder, Take take)
{
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::string(PROJECT_FOLDER "/") + folder))
        if (const auto kind = file.path().extension(); kind == ".json" || kind == ".cpp" || kind == ".h")
            take(Files::Read(file.path()));
}

// All names that data contains as "type": "Name" or "Name": …
Names NamedByData()
{
    Names names;
    ForEachFile(
        "data",
        [&](const std::string& text)
        {
            // Goes from quote to quote, so the text between two strings is tried as a name too and
            // has to fail both conditions. In "type": "Crab" the first string counts because of
            // the colon after it, then the piece between the strings is dropped, and Crab counts
            // because of what stands before it. If the last quote ends the text, text[end + 1] is
            // the closing zero and does no harm.
            for (std::size_t begin = text.find('"'), end; begin != text.npos; begin = end)
            {
                end = text.find('"', begin + 1);
                const bool isType = std::string_view(text).substr(0, begin).ends_with("\"type\": ");
                if (end != text.npos && (isType || text[end + 1] == ':'))
                    names.insert(text.substr(begin + 1, end - begin - 1));
            }
        });
    return names;
}

// Names without their namespace.
std::string ShortName(std::string_view name)
{
    // Without a dot or colon the search gives npos, and npos + 1 is 0, so the whole name is kept.
    // Game::Views::IView becomes IView.
    return std::string(name.substr(name.find_last_of(".:") + 1));
}

// All names that follow one of these calls in the game's code, without their namespace.
Names NamedByCode(std::initializer_list<std::string_view> calls)
{
    Names names;
    ForEachFile(
        "src",
        [&](const std::string& text)
        {
            for (const std::string_view call : calls)
                for (std::size_t at = text.find(call); at != text.npos; at = text.find(call, at + 1))
                {
                    // The name ends at the first of these signs: AddComponent<Views::Label> gives
                    // Label, and REGISTER_TYPE(Crab) gives Crab.
                    const std::size_t begin = at + call.size();
                    names.insert(ShortName(text.substr(begin, text.find_first_of(">,)\"", begin) - begin)));
                }
        });
    return names;
}

// Types that scenes, templates and assets could name, but that nothing uses yet, not even as a base class.
Names Waiting()
{
    const Names named = NamedByData();
    const Names made = NamedByCode(
        {"AddComponent<", "ActivateComponent<", "Set<", "FindOrMake<", "Create<", "Share<", "shared_ptr<", "(new "});
    const Names registered = NamedByCode({"REGISTER_TYPE(", "REGISTER_TYPE_AS(\""}); // not the tests' types
    // Real objects are needed, because only they can tell which base classes they have.
    std::vector<std::unique_ptr<Object>> used;
    for (const TypeInfo* const type : Types::Named())
        if (type->make && (named.contains(type->name) || made.contains(ShortName(type->name))))
            used.push_back(type->make());
    Names waiting;
    for (const TypeInfo* const type : Types::Named())
    {
        // The type must be one that can be made and that src/ registers. The others get no object
        // and drop out below.
        const bool isOurs = type->make && registered.contains(ShortName(type->name));
        const std::unique_ptr<Object> object = isOurs ? type->make() : nullptr;
        // Controllers, view controllers and unique storage are not counted as waiting, whether or
        // not something names them. Any other type is in use if a used object is of it or derived
        // from it.
        if (object && !dynamic_cast<Core::Controllers::IController*>(object.get()) &&
            !dynamic_cast<Game::Views::IViewController*>(object.get()) &&
            !dynamic_cast<Core::Storage::IUnique*>(object.get()) &&
            std::ranges::none_of(used, [&](const auto& other) { return type->as(other.get()); }))
            waiting.insert(type->name);
    }
    return waiting;
}

// All names before the colon in lines like "- `Name`, `Name`: …" of docs/ready-made.md.
Names Listed()
{
    Names names;
    std::istringstream page(Files::Read(PROJECT_FOLDER "/docs/ready-made.md"));
    for (std::string line; std::getline(page, line);)
        if (line.starts_with("- `"))
            for (std::size_t begin = line.find('`'), end; begin < line.find("`: "); begin = line.find('`', end + 1))
            {
                end = line.find('`', begin + 1);
                names.insert(line.substr(begin + 1, end - begin - 1));
            }
    return names;
}

// Gives the missing names themselves instead of a count, so that a failed comparison with "" shows
// them.
std::string Without(const Names& names, const Names& others)
{
    std::string rest;
    for (const std::string& name : names)
        if (!others.contains(name))
            rest += name + " ";
    return rest;
}
} // namespace

TEST(ReadyMade, IsListedUntilDataUseIt)
{
    Application application({.dataFolder = PROJECT_FOLDER "/data", .isStepped = true});
    // Both directions are checked: the first finds types that lack a line, the second lines that
    // are out of date.
    const Names waiting = Waiting(), listed = Listed();
    EXPECT_EQ(Without(waiting, listed), "")
        << "No data use these. Use them, or give each a line in docs/ready-made.md that says what it does.";
    EXPECT_EQ(Without(listed, waiting), "")
        << "Data or code use these by now, or they are gone. Take them out of docs/ready-made.md.";
}
