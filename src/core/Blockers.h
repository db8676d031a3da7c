#pragma once

#include "engine/object/Object.h"

#include <vector>

namespace Core
{
// Who holds something up. Each lets go of his own block only; it also ends with him, as soon as another one changes.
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
