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
    _agents.clear();
    _first.fill(-1);
    _next.clear();
}

void Crowd::Add(const Vector3& place, bool isWalking)
{
    int& first = _first[SquareOf(Square(place.x), Square(place.z))];
    _next.push_back(std::exchange(first, static_cast<int>(_next.size())));
    _agents.push_back({place, isWalking});
}

Vector3 Crowd::PushOn(int agent) const
{
    constexpr float shoulders = 0.8f;
    constexpr float firmness = 3; // of a push, for each metre that they are too near
    Vector3 push;
    const auto& [own, isWalking] = _agents[static_cast<std::size_t>(agent)];
    const float reach = isWalking ? Reach : shoulders;
    const auto feel = [&](int other)
    {
        const auto& [place, isPassing] = _agents[static_cast<std::size_t>(other)];
        const float x = own.x - place.x, z = own.z - place.z;
        const float square = x * x + z * z;
        if (square >= reach * reach || other == agent || std::abs(own.y - place.y) > 2 || (isPassing && !isWalking))
            return;
        const float distance = std::sqrt(square);
        const Vector3 away = distance > 0.001f ? Vector3(x, 0, z) / distance : Vector3(agent < other ? 1 : -1, 0, 0);
        const Vector3 aside(away.z * 0.2f, 0, away.x * -0.2f); // or who meets another face to face stays before him
        push += (away + aside) * (reach - distance) * firmness;
    };
    for (int z = -1; z <= 1; ++z)
        for (int x = -1; x <= 1; ++x)
            for (int other = _first[SquareOf(Square(own.x) + x, Square(own.z) + z)]; other >= 0;
                 other = _next[static_cast<std::size_t>(other)])
                feel(other);
    if (glm::length(push) < 0.05f)
        return {}; // or they would never come to rest
    return Math::ClampMagnitude(push, 0.8f);
}
