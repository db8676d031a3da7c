/*
 * Hides the renderers of every level except the one that suits the eye's distance. Enabling and
 * disabling register the group with Drawing; Choose sets a flag on the renderers, and OnDisable
 * clears it again so that none stays hidden.
 */
#include "engine/render/LODGroup.h"

#include "engine/math/Math.h"
#include "engine/render/Drawing.h"

REGISTER_TYPE(LODGroup)

void LODGroup::Level::Describe(Fields& fields)
{
    fields("distance", distance);
    fields("renderers", renderers);
}

int LODGroup::LevelAt(float distance) const
{
    const Quality& quality = Drawing::Current().quality;
    // Starts at maximumDetail, or at the last level if there are fewer, so finer levels are passed
    // over even close up.
    for (int i = std::min(quality.maximumDetail, static_cast<int>(levels.size()) - 1);
         i >= 0 && i < static_cast<int>(levels.size()); ++i)
    {
        const float reach = levels[static_cast<std::size_t>(i)].distance;
        if (reach <= 0 || distance <= reach * quality.detailBias)
            return i;
    }
    return -1;
}

void LODGroup::Choose(const Vector3& eye)
{
    // The result -1 equals no index, which hides all levels.
    const int shown = LevelAt(Math::Distance(GetTransform().Position(), eye));
    for (std::size_t i = 0; i < levels.size(); ++i)
        for (const Ref<Renderer>& renderer : levels[i].renderers)
            if (renderer)
                renderer->_isLeftOut = static_cast<int>(i) != shown;
}

void LODGroup::OnEnable()
{
    Drawing::Current().Add(*this);
}

void LODGroup::OnDisable()
{
    Drawing::Current().Remove(*this);
    for (const Level& level : levels)
        for (const Ref<Renderer>& renderer : level.renderers)
            if (renderer)
                renderer->_isLeftOut = false;
}
