#include "engine/math/Shapes.h"

#include <algorithm>
#include <limits>

void Bounds::Encapsulate(const Vector3& point)
{
    *this = FromMinMax(glm::min(Min(), point), glm::max(Max(), point));
}

void Bounds::Encapsulate(const Bounds& other)
{
    *this = FromMinMax(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

bool Bounds::Contains(const Vector3& point) const
{
    return glm::all(glm::lessThanEqual(glm::abs(point - center), extents));
}

bool Bounds::Intersects(const Bounds& other) const
{
    return glm::all(glm::lessThanEqual(glm::abs(other.center - center), extents + other.extents));
}

Vector3 Bounds::ClosestPoint(const Vector3& point) const
{
    return glm::clamp(point, Min(), Max());
}

std::optional<float> Bounds::Intersects(const Ray& ray) const
{
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    Vector3 min = Min(), max = Max();
    for (int axis = 0; axis < 3; ++axis)
    {
        float start = ray.origin[axis], step = ray.direction[axis];
        if (step == 0)
        {
            if (start < min[axis] || start > max[axis])
                return std::nullopt;
            continue;
        }
        float a = (min[axis] - start) / step, b = (max[axis] - start) / step;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}
