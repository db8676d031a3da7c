#pragma once

#include "engine/math/Shapes.h"
#include "engine/object/Object.h"

namespace Framewright::Runtimes
{
class PartBehaviour;

// Finds the parts that stand near a place, however many there are elsewhere.
class PartsGrid
{
public:
    void Put(const Ref<PartBehaviour>& part);    // also moves a part that is already in the grid
    bool Remove(const Ref<PartBehaviour>& part); // returns whether it was there
    // The living parts whose bounds touch the box, in the order in which they were put into the grid.
    std::vector<Ref<PartBehaviour>> Near(const Bounds& box) const;

private:
    using Cell = std::pair<int, int>;
    struct Entry
    {
        std::uint64_t order;
        Ref<PartBehaviour> part;
    };
    std::map<Cell, std::vector<Entry>> _cells; // by the middle of each part's bounds
    std::unordered_map<Life*, Cell> _places;
    std::uint64_t _count = 0; // how often Put was called
    float _reach = 0;         // of the largest part, from its middle
};
} // namespace Framewright::Runtimes
