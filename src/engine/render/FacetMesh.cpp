/*
 * Turns texts of numbers into a coloured mesh. Describe binds the texts and, when reading, gives
 * SetData a function that calls Build, which parses the points first, since the facets are checked
 * against them.
 */
#include "engine/render/FacetMesh.h"

#include "engine/log/Log.h"

#include <charconv>

REGISTER_TYPE(FacetMesh)

namespace
{
// Skips exactly one character after each number and stops at the first thing that isn't one: "12
// -5 7" gives three numbers, but a double space ends the list.
std::vector<int> Numbers(std::string_view text)
{
    std::vector<int> numbers;
    numbers.reserve(text.size() / 3);
    for (const char *at = text.data(), *const end = at + text.size(); at < end; ++at)
    {
        int number = 0;
        const auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc())
            break;
        numbers.push_back(number);
        at = next;
    }
    return numbers;
}
} // namespace

void FacetMesh::Patch::Describe(Fields& fields)
{
    fields("color", color);
    fields("facets", facets);
}

void FacetMesh::Describe(Fields& fields)
{
    fields("points", _points);
    fields("patches", _patches);
    if (fields.IsReading())
        SetData([this] { return Build(); });
}

Render::MeshData FacetMesh::Build() const
{
    Render::MeshData data{.isSkin = true};
    const std::vector<int> numbers = Numbers(_points);
    // An incomplete last point is dropped. 1500 millimetres become 1.5.
    for (std::size_t i = 0; i + 2 < numbers.size(); i += 3)
        data.positions.push_back(Vector3(numbers[i], numbers[i + 1], numbers[i + 2]) * 0.001f);
    data.colors.resize(data.positions.size());
    for (const Patch& patch : _patches)
        for (const int corner : Numbers(patch.facets))
        {
            if (corner < 0 || corner >= static_cast<int>(data.positions.size()))
            {
                Log::Error("The mesh \"" + Path() + "\" names a point that it doesn't have");
                return {};
            }
            data.indices.push_back(static_cast<std::uint32_t>(corner));
            // Colours belong to points, so a point shared by two patches takes the later one's.
            data.colors[static_cast<std::size_t>(corner)] = patch.color;
        }
    return data;
}
