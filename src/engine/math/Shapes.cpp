/*
 * Grows boxes by way of their corners and tests them by comparing distances between centres with
 * half sizes, so a point or box that just touches counts.
 */
#include "engine/math/Shapes.h"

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
