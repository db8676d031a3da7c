/*
 * Chooses the wall from which a roof rises over the room that is aimed at. ChooseFoot gathers the
 * offered sockets that would put the roof over the same middle, keeps one for each of four
 * directions, and rates each by casting rays down around the roof to see where sloped neighbours
 * continue it. The best side is the start, from which the player's turns step on through the
 * permitted sides.
 */
#include "base/framework/builder/RoofFoot.h"

#include "base/framework/builder/BuilderSight.h"
#include "base/framework/builder/PartsAround.h"
#include "base/framework/builder/SocketOffers.h"
#include "engine/math/Math.h"

namespace Framewright::Runtimes
{
namespace
{
struct Foot
{
    Ref<SocketBehaviour> socket;
    Vector3 place;
    int met = 0; // corners at which other roofs go on
};

// The corners of a roof at which another one goes on at the same height.
int CountRoofsMet(const PartBehaviour& roof, const PartPlace& place, int obstacles)
{
    constexpr float beside = 0.15f, alike = 0.5f, above = 3; // metres
    constexpr float inside = 0.85f;                          // of the edge
    const Box& size = roof.MeshBounds;
    const Vector3 edge = size.extents;
    const auto isMet = [&](float x, float z)
    {
        const float foot = size.center.z + edge.z; // where it is lowest
        // The slope falls towards positive z: the height is 0 at the foot and the full top of the
        // mesh at the opposite edge. With a top of 2, the middle is at 1.
        const float height = (foot - z) / (2 * edge.z) * (size.center.y + edge.y);
        const Ray down{place.position + place.rotation * Vector3(x, height + above, z), -Math::Up};
        RaycastHit hit;
        if (!Physics::Raycast(down, hit, above + alike, obstacles, Triggers::Ignore))
            return false;
        const Ref<PartBehaviour> part = PartAt(hit);
        // The ray starts 3 metres above the slope, so a distance between 2.5 and 3.5 means that
        // the neighbour is at most half a metre higher or lower. Only the first hit counts.
        return part && IsSloped(*part) && hit.distance > above - alike;
    };
    int count = 0;
    for (const float first : {-1.0f, 1.0f})
        for (const float second : {-1.0f, 1.0f})
        {
            // Each pass tests one point beyond a side and one beyond the foot or the ridge, eight
            // in all. A neighbour along one whole edge therefore counts twice.
            count += isMet(first * (edge.x + beside), size.center.z + second * edge.z * inside);
            count += isMet(second * edge.x * inside, size.center.z + first * (edge.z + beside));
        }
    return count;
}
} // namespace

RoofFoot ChooseFoot(const SocketOffers& roof, const Ref<SocketBehaviour>& aimed, long turns)
{
    constexpr float near = 0.3f, storeyApart = 2.5f; // metres; a roof may begin at the ridge of another
    const PartPlace start = PlaceAt(*aimed, roof.part);
    std::array<Foot, 4> feet; // one for each side
    for (const Ref<PartBehaviour>& part : BuildManager::Instance()->PartsNear({start.middle, Vector3(3, 3, 3)}))
        for (const Ref<SocketBehaviour>& socket : part->Sockets())
        {
            // Must come before PlaceAt, which uses the offset without a test.
            if (!socket->GetOffsetPart(roof.part.Id) || !roof.IsOffered(*socket))
                continue;
            const PartPlace place = PlaceAt(*socket, roof.part);
            const Vector3 away = place.middle - start.middle;
            if (glm::length(away * Vector3(1, 0, 1)) > near || std::abs(away.y) > storeyApart)
                continue;
            const Vector3 ahead = glm::inverse(start.rotation) * (place.rotation * Math::Forward);
            const float turn = glm::degrees(std::atan2(ahead.x, ahead.z));
            // Directions are relative to the aimed roof, so its own side is 0. A turn of -90 gives
            // 3, and 180 and -180 both give 2.
            Foot& foot = feet[std::size_t(int(std::lround(turn / 90)) + 4) % 4];
            if (!foot.socket || place.position.y < foot.place.y)
                foot = {socket, place.position, CountRoofsMet(roof.part, place, roof.sight.obstacles)};
        }
    const auto isBetter = [](const Foot& one, const Foot& other)
    {
        // Where neither is clearly better, the earlier index stays, which favours the side that is
        // aimed at.
        return one.socket &&
               (!other.socket || one.met > other.met || (one.met == other.met && one.place.y < other.place.y - near));
    };
    std::size_t best = 0;
    for (std::size_t i = 1; i < feet.size(); ++i)
        if (isBetter(feet[i], feet[best]))
            best = i;
    constexpr int edge = 2; // corners
    // Two points are one whole edge met. A part with eaves may be turned to any side found.
    const bool goesOn = feet[best].met >= edge && roof.part.Eaves.empty();
    const auto isChoice = [&](const Foot& foot) { return foot.socket && (!goesOn || foot.met >= edge); };
    const long ways = std::ranges::count_if(feet, isChoice);
    // Without any choice the remainder is taken by 1, so the loop is skipped instead of searching
    // forever, and `aimed` is returned with 0 ways. With sides 0, 2 and 3 to choose from and 0 the
    // best, 4 turns leave 1 and lead to side 2.
    for (turns %= std::max(ways, 1L); turns > 0; --turns)
        do
            best = (best + 1) % feet.size();
        while (!isChoice(feet[best]));
    return {feet[best].socket ? feet[best].socket : aimed, ways};
}
} // namespace Framewright::Runtimes
