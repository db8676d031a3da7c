/*
 * Files parts by the middle of their bounds in square cells on the ground plane, so that a search
 * visits only the cells around a box. Put and Remove keep two maps in step: one from cell to
 * parts, one from part to its cell. Near reads the current bounds but relies on the filed cell, so
 * a part that moves has to be Put again.
 */
#include "base/framework/PartsGrid.h"

#include "base/framework/PartBehaviour.h"
#include "engine/math/Math.h"

namespace Framewright::Runtimes
{
namespace
{
constexpr float cellSize = 4; // metres

int CellAt(float coordinate)
{
    // Rounding down keeps cells equally wide below zero: -1 m falls in cell -1 and 1 m in cell 0.
    return Math::Floor(coordinate / cellSize);
}
} // namespace

void PartsGrid::Put(const Ref<PartBehaviour>& part)
{
    Remove(part);
    const Bounds bounds = part->GetBounds();
    // This only grows, even when the largest part leaves; a reach that is too wide costs time but
    // misses nothing.
    _reach = std::max({_reach, bounds.extents.x, bounds.extents.z});
    const Cell cell(CellAt(bounds.center.x), CellAt(bounds.center.z));
    _cells[cell].push_back({_count++, part});
    _places[part.Identity()] = cell;
}

bool PartsGrid::Remove(const Ref<PartBehaviour>& part)
{
    const auto place = _places.find(part.Identity());
    if (place == _places.end())
        return false;
    const auto cell = _cells.find(place->second);
    std::erase_if(cell->second, [&](const Entry& entry) { return entry.part.Identity() == place->first; });
    if (cell->second.empty())
        _cells.erase(cell);
    _places.erase(place);
    return true;
}

std::vector<Ref<PartBehaviour>> PartsGrid::Near(const Bounds& box) const
{
    // A part can touch the box from a cell outside it. With extents of 2 around 0 and a _reach of
    // 3, x runs from -5 to 5, which is cells -2 to 1.
    const Vector3 reach = box.extents + Vector3(_reach, 0, _reach);
    const Cell first(CellAt(box.center.x - reach.x), CellAt(box.center.z - reach.z));
    const Cell last(CellAt(box.center.x + reach.x), CellAt(box.center.z + reach.z));
    std::vector<Entry> found;
    for (auto cell = _cells.lower_bound(first); cell != _cells.end() && cell->first.first <= last.first;)
    {
        const auto [x, z] = cell->first;
        // The map is sorted by x, then z, so a cell outside the z range allows a jump within its
        // column or to the next one.
        if (z < first.second)
            cell = _cells.lower_bound({x, first.second});
        else if (z > last.second)
            cell = _cells.upper_bound({x, std::numeric_limits<int>::max()});
        else
        {
            for (const Entry& entry : cell->second)
                if (entry.part && entry.part->GetBounds().Intersects(box))
                    found.push_back(entry);
            ++cell;
        }
    }
    // The cells were visited by coordinate; the numbers from Put bring back the order of placing.
    std::ranges::sort(found, {}, &Entry::order);
    std::vector<Ref<PartBehaviour>> parts;
    for (Entry& entry : found)
        parts.push_back(std::move(entry.part));
    return parts;
}
} // namespace Framewright::Runtimes
