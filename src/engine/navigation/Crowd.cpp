/*
 * Keeps the agents in a grid of squares, each with a linked list: _first holds the number of the
 * agent added last, and _next leads from each agent to the one added before it. The questions walk
 * the nine squares round an agent, so all agents must have been added before the first question is
 * asked.
 */
#include "engine/navigation/Crowd.h"

#include "engine/math/Math.h"

namespace
{
constexpr float squareSize = 2.4f; // metres; agents farther apart don't affect each other
constexpr float elbowRoom = 0.1f;

int Square(float coordinate)
{
    // Rounds down, not towards zero; else -1 and 1 would both land in square 0, which would be
    // twice as wide.
    return static_cast<int>(std::floor(coordinate / squareSize));
}
} // namespace

Crowd::Crowd()
{
    _first.fill(-1);
}

void Crowd::Clear()
{
    // Must come before _agents is emptied, as the agents' places tell which squares to reset.
    for (const Agent& agent : _agents) // there are far more squares than agents
        FirstBeside(agent) = -1;
    _agents.clear();
    _next.clear();
}

int& Crowd::FirstBeside(const Agent& agent)
{
    return _first[SquareOf(Square(agent.place.x), Square(agent.place.z))];
}

void Crowd::Add(const Agent& agent)
{
    int& first = FirstBeside(agent);
    // The new agent heads its square's list and points to the former head, or to -1.
    _next.push_back(std::exchange(first, static_cast<int>(_next.size())));
    _agents.push_back(agent);
}

void Crowd::ForEachNear(int agent, const auto& call) const
{
    const Vector3& place = _agents[static_cast<std::size_t>(agent)].place;
    for (int z = -1; z <= 1; ++z)
        for (int x = -1; x <= 1; ++x)
            for (int number = _first[SquareOf(Square(place.x) + x, Square(place.z) + z)]; number >= 0;
                 number = _next[static_cast<std::size_t>(number)])
            {
                const Agent& other = _agents[static_cast<std::size_t>(number)];
                // Agents 2 m or more above or below are on another floor.
                if (number != agent && std::abs(other.place.y - place.y) < 2)
                    call(other, number);
            }
}

Vector3 Crowd::PushOn(int agent) const
{
    constexpr float roomToPass = 0.5f;
    constexpr float firmness = 3; // of a push, for each metre that two agents are too close
    Vector3 push;
    const Agent& own = _agents[static_cast<std::size_t>(agent)];
    const float room = own.radius + (own.isWalking ? roomToPass : elbowRoom);
    const auto feel = [&](const Agent& other, int number)
    {
        // No longer than a square's side, since ForEachNear looks no farther than the adjoining
        // squares.
        const float reach = std::min(room + other.radius, squareSize);
        const float x = own.place.x - other.place.x, z = own.place.z - other.place.z;
        const float square = x * x + z * z;
        if (square >= reach * reach || (other.isWalking && !own.isWalking))
            return;
        const float distance = std::sqrt(square);
        // Two agents on the same spot get opposite directions, by their numbers.
        const Vector3 away = distance > 0.001f ? Vector3(x, 0, z) / distance : Vector3(agent < number ? 1 : -1, 0, 0);
        const Vector3 aside(away.z * 0.2f, 0, away.x * -0.2f); // so that two agents that meet head-on get past
        // Two walkers of radius 0.4 have a reach of 0.9 + 0.4 = 1.3; at 1.2 m each is pushed by
        // about 0.3.
        push += (away + aside) * (reach - distance) * firmness;
    };
    ForEachNear(agent, feel);
    if (glm::length(push) < 0.05f)
        return {}; // without this threshold agents would never come to rest
    return Math::ClampMagnitude(push, 0.8f);
}

float Crowd::RoomBeside(int agent, const Vector3& place) const
{
    float room = 0;
    const auto ask = [&](const Agent& other, int)
    {
        if (!other.isWalking && std::hypot(other.place.x - place.x, other.place.z - place.z) < other.radius)
            room = _agents[static_cast<std::size_t>(agent)].radius + other.radius + elbowRoom;
    };
    // The search runs round the agent, not the place, so a far place counts as free until the
    // agent comes near.
    ForEachNear(agent, ask);
    return room;
}
