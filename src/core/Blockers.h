#pragma once

#include "engine/object/Object.h"

#include <vector>

namespace Core
{
// The objects that block something. Each can only lift its own block, which also ends with the object at the next Set.
class Blockers
{
public:
    bool IsAny() const { return !_blockers.empty(); }
    void Set(const Ref<Object>& who, bool blocks)
    {
        std::erase_if(_blockers, [&](const Ref<Object>& blocker) { return !blocker || blocker == who; });
        if (blocks)
            _blockers.push_back(who);
    }

private:
    std::vector<Ref<Object>> _blockers;
};
} // namespace Core
