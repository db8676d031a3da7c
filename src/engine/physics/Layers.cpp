/*
 * Translates between layer numbers, layer names and bit masks through one fixed table whose index
 * is the layer number. A LayerMask is read and written as a list of names, so layers without a
 * name don't show up in that form.
 */
#include "engine/physics/Layers.h"

#include "engine/object/Fields.h"

namespace
{
const std::array<std::string, 32>& Names()
{
    static const std::array<std::string, 32> names{
        "Default", "",       "Ignore Raycast", "Water Surface", "Water",   "UI",          "",
        "",        "Socket", "Terrain",        "Debris",        "Scenery", "Player Zone", "Projectile"};
    return names;
}
} // namespace

int Layers::NameToLayer(std::string_view name)
{
    const auto found = std::find(Names().begin(), Names().end(), name);
    // Unused slots hold empty strings, so an empty name would otherwise be found at layer 1.
    return name.empty() || found == Names().end() ? -1 : static_cast<int>(found - Names().begin());
}

const std::string& Layers::LayerToName(int layer)
{
    return Names().at(static_cast<std::size_t>(layer));
}

int Layers::MaskOf(std::initializer_list<std::string_view> names)
{
    unsigned mask = 0;
    for (const std::string_view name : names)
        if (const int layer = NameToLayer(name); layer >= 0)
            mask |= 1u << layer;
    return static_cast<int>(mask);
}

void LayerMask::DescribeMember(const char* name, Fields& fields)
{
    std::vector<std::string> names;
    for (int layer = 0; layer < 32; ++layer)
        if (Layers::Contains(_mask, layer) && !Layers::LayerToName(layer).empty())
            names.push_back(Layers::LayerToName(layer));
    const std::vector<std::string> before = names;
    fields(name, names);
    // An unchanged list keeps the mask as it was, because rebuilding it from names would clear the
    // bits of nameless layers, such as 14 to 31 in Layers::Visible.
    if (!fields.IsReading() || names == before)
        return;
    _mask = 0;
    for (const std::string& text : names)
        if (const int layer = Layers::NameToLayer(text); layer >= 0)
            _mask |= Layers::MaskOf({text});
        else
            fields.Fail("there is no layer \"" + text + "\"");
}
