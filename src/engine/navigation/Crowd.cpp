#include "engine/navigation/Crowd.h"

#include "engine/math/Math.h"

namespace
{
int Square(float coordinate)
{
    return static_cast<int>(std::floor(coordinate / Crowd::Reach));
}
} // namespace

void Crowd::Clear()
{
    _places.clear();
    _first.fill(-1);
    _next.clear();
}

void Crowd::Add(const Vector3& place)
{
    int& first = _first[SquareOf(Square(place.x), Square(place.z))];
    _next.push_back(std::exchange(first, static_cast<int>(_next.size())));
    _places.push_back(place);
}

Vector3 Crowd::PushOn(int agent) const
{
    Vector3 push;
    const Vector3& own = _places[static_cast<std::size_t>(agent)];
    const auto feel = [&](int other)
    {
        const Vector3& place = _places[static_cast<std::size_t>(other)];
        const float x = own.x - place.x, z = own.z - place.z;
        const float square = x * x + z * z;
        if (square >= Reach * Reach || other == agent || std::abs(own.y - place.y) > 2)
            return;
        const float distance = std::sqrt(square);
        const Vector3 away = distance > 0.001f ? Vector3(x, 0, z) / distance : Vector3(agent < other ? 1 : -1, 0, 0);
        push += away * (1 - distance / Reach);
    };
    for (int z = -1; z <= 1; ++z)
        for (int x = -1; x <= 1; ++x)
            for (int other = _first[SquareOf(Square(own.x) + x, Square(own.z) + z)]; other >= 0;
                 other = _next[static_cast<std::size_t>(other)])
                feel(other);
    return Math::ClampMagnitude(push, 0.5f);
}
