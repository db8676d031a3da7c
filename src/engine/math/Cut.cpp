/*
 * Clips the ray against the box's pair of planes on each axis, narrowing one interval that starts
 * at 0, so a ray from inside enters at 0.
 */
#include "engine/math/Cut.h"

std::optional<std::pair<float, float>> Cut(const Bounds& box, const Ray& ray)
{
    float begin = 0, end = std::numeric_limits<float>::infinity();
    for (int axis = 0; axis < 3; ++axis)
    {
        const float low = box.Min()[axis] - ray.origin[axis], high = box.Max()[axis] - ray.origin[axis];
        const float speed = ray.direction[axis];
        // A ray parallel to these planes misses if it starts outside them; between them the axis
        // sets no limit.
        if (speed == 0 && (low > 0 || high < 0))
            return {};
        if (speed == 0)
            continue;
        // For a negative speed the high plane comes first, so min and max sort the two crossings.
        begin = std::max(begin, std::min(low / speed, high / speed));
        end = std::min(end, std::max(low / speed, high / speed));
    }
    // Strict, so merely touching an edge or corner is a miss.
    return begin < end ? std::optional(std::pair(begin, end)) : std::nullopt;
}
