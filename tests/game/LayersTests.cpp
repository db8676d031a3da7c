#include "ProjectFolder.h"

#include <filesystem>
#include <fstream>
#include <set>

// Each folder of src/ stands in a layer, and includes nothing from a higher one. Files don't include each other in a
// circle either.
namespace
{
const std::vector<std::vector<std::string>> layers = {
    {"engine"},
    {"core"},
    {"persistence"},
    {"ui"},
    {"story"},
    {"items", "vitals", "control", "world", "crafting", "base", "creatures", "services"},
    {"quests", "tutorial", "activities", "debug"},
    {"game"},
};

std::size_t LayerOf(const std::string& file)
{
    const std::string folder = file.substr(0, file.find('/'));
    const auto found = std::ranges::find_if(
        layers, [&](const auto& folders) { return std::ranges::find(folders, folder) != folders.end(); });
    EXPECT_NE(found, layers.end()) << "src/" << folder << " has no layer";
    return static_cast<std::size_t>(found - layers.begin());
}

std::map<std::string, std::vector<std::string>> ReadIncludes()
{
    const std::filesystem::path root = std::filesystem::path(PROJECT_FOLDER) / "src";
    std::map<std::string, std::vector<std::string>> includes;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
    {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp")
            continue;
        auto& included = includes[std::filesystem::relative(entry.path(), root).string()];
        std::ifstream file(entry.path());
        const std::string start = "#include \"";
        for (std::string line; std::getline(file, line);)
            if (line.starts_with(start) && line.find('/') != std::string::npos) // else it is made by the build
                included.push_back(line.substr(start.size(), line.rfind('"') - start.size()));
    }
    EXPECT_GT(includes.size(), 1000u);
    return includes;
}

// What is looked at as one: a header with its .cpp.
std::string UnitOf(const std::string& file)
{
    if (LayerOf(file) < 2)
        return file; // the engine's and the core's headers are free of circles, their .cpp files know each other
    const std::string unit = file.substr(0, file.rfind('.'));
    // Parts, their sockets and the list and grid of all parts are one thing in four files.
    if (unit == "base/framework/PartBehaviour" || unit == "base/framework/PartsGrid" ||
        unit == "base/framework/SocketBehaviour")
        return "base/framework/BuildManager";
    return unit;
}

class Circles
{
public:
    explicit Circles(std::map<std::string, std::set<std::string>> units) : _units(std::move(units))
    {
        for (const auto& [unit, needs] : _units)
            Visit(unit);
    }
    std::string found;

private:
    void Visit(const std::string& unit)
    {
        if (const auto open = std::ranges::find(_way, unit); open != _way.end())
        {
            for (auto step = open; step != _way.end(); ++step)
                found += *step + " -> ";
            found += unit + "\n";
            return;
        }
        if (!_seen.insert(unit).second)
            return;
        _way.push_back(unit);
        for (const std::string& needed : _units[unit])
            Visit(needed);
        _way.pop_back();
    }

    std::map<std::string, std::set<std::string>> _units;
    std::set<std::string> _seen;
    std::vector<std::string> _way;
};
} // namespace

TEST(Layers, NoneIncludesAHigherOne)
{
    std::string wrong;
    for (const auto& [file, included] : ReadIncludes())
        for (const std::string& header : included)
            if (LayerOf(header) > LayerOf(file))
                wrong += file + " includes " + header + "\n";
    EXPECT_EQ(wrong, "");
}

TEST(Layers, FilesDontIncludeEachOtherInACircle)
{
    std::map<std::string, std::set<std::string>> units;
    for (const auto& [file, included] : ReadIncludes())
        for (const std::string& header : included)
            if (UnitOf(header) != UnitOf(file))
                units[UnitOf(file)].insert(UnitOf(header));
    EXPECT_EQ(Circles(std::move(units)).found, "");
}
