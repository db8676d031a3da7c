/*
 * Checks a preview against a list of reasons and returns at the first that applies, so the order
 * decides which text the player gets when several hold. A free part that needs a socket is refused
 * at once, and its branch only picks the reason. Other parts pass on through sea, terrain,
 * hindrances, ways, ground, stability, the tutorial and at last the cost. The check for stairs
 * that block a way can also be called alone, and it alone uses the judge's own state.
 */
#include "base/framework/builder/PlaceJudge.h"

#include "base/framework/builder/BuilderSight.h"
#include "base/framework/builder/MeantSocket.h"
#include "base/framework/builder/PartsAround.h"
#include "base/framework/builder/WayOut.h"
#include "base/framework/BuildManager.h"
#include "base/framework/ConstructionModel.h"
#include "base/framework/Ground.h"
#include "base/framework/Hindrance.h"
#include "base/framework/PartBehaviour.h"
#include "base/framework/SupportType.h"
#include "base/framework/TerrainManager.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "story/tutorial/TutorialBuildingModel.h"

namespace Framewright::Runtimes
{
namespace
{
bool NeedsWall(const PartBehaviour& part) // a ceiling, a roof or a gable
{
    return part.Type == PartType::Floor || part.Type == PartType::Pillar;
}

// Null also if the part's flag for this way of standing is off; then it is not tested for clipping
// at all.
Ref<Collider> FindHindrance(const PartBehaviour& part, bool isFree, int obstacles)
{
    if (isFree)
        return part.AvoidClipping ? part.CheckElementsClipping(obstacles) : nullptr;
    return part.AvoidClippingOnSocket ? part.CheckElementsClippingOnSocket(obstacles) : nullptr;
}

// Whether nobody would get to the foot of other stairs any more.
bool CoversFootOfOthers(const PartBehaviour& stairs)
{
    constexpr float above = 0.5f, near = 4; // metres
    const auto others = BuildManager::Instance()->PartsNear({stairs.GetTransform().Position(), {near, 1, near}});
    return std::ranges::any_of(
        others,
        [&](const Ref<PartBehaviour>& other)
        {
            // Only the sides of the entry are used. The height is set to half a metre above the
            // origin of the other stairs, and the point then turns with them. Stairs whose entry
            // has no size have no foot to cover.
            const Vector3 foot(other->Entry.center.x, above, other->Entry.center.z);
            return other->Type == PartType::Stair && other->Entry.extents != Vector3() &&
                   stairs.Holds(other->GetTransform().TransformPoint(foot));
        });
}

bool StandsOnGround(const PartBehaviour& part, float lift, int ground)
{
    // Starts a little above the origin, so that ground level with it is still hit. With a lift of
    // 0.5 and no GroundUpperHeight, the ray is 0.8 long and ends 0.7 below the origin.
    const Ray down{part.GetTransform().Position() + Math::Up * 0.1f, -Math::Up};
    const float length = (part.UseGroundUpper ? part.GroundUpperHeight : 0.3f) + lift;
    const SupportType support = BuildManager::Instance()->BuildingSupport;
    const Ref<TerrainManager> terrains = TerrainManager::Instance();
    // If terrain is asked for but none is active, whatever the ray hits will do, as with
    // SupportType::All. Otherwise the collider must be of the right support.
    const bool isPicky =
        support == SupportType::Terrain ? terrains && terrains->ActiveTerrain : support != SupportType::All;
    RaycastHit hit;
    return Physics::Raycast(down, hit, length, ground, Triggers::Ignore) &&
           (!isPicky || IsSupport(*hit.collider, support));
}
} // namespace

LocalizationKeyID PlaceJudge::FindRefusal(const PreviewPlace& place, const BuilderSight& sight)
{
    using enum LocalizationKeyID;
    const PartBehaviour& part = place.part;
    const Vector3 position = part.GetTransform().Position();
    const bool isFree = !place.socket;
    if (isFree && part.RequireSockets)
    {
        // The part is refused in any case. The longer reach only tells whether a socket exists
        // that is too far away, or none at all.
        BuilderSight farther = sight;
        farther.reach *= 3;
        return place.isTaken                    ? Why_Taken
               : FindMeantSocket(part, farther) ? Why_TooFar
               : NeedsWall(part)                ? Why_NoWall
                                                : Why_NoFloor;
    }
    if (DepthUnderSea(part.Renderers()) > 0)
        return Why_Deep;
    if (part.CheckTerrainClipping())
        return Why_Steep;
    if (const Ref<Collider> thing = FindHindrance(part, isFree, sight.obstacles))
        return WhyInTheWay(*thing);
    // Any part of type Floor about one wall height above counts, so a roof there closes the way up
    // as well.
    if (part.Exit != Vector3() && FindCeilingOver(position)) // steps lead to no upper storey
        return Why_NoOpening;
    if (BlocksTheWayOut(part, sight))
        return Why_BlocksWay;
    if (part.CheckAreas())
        return Why_Gangway; // the only place where nothing may be built
    // A socket was near enough when it was found, even if the part itself stands farther away.
    if (isFree && place.mustBeInReach && Math::Distance(position, sight.feet) >= sight.reach)
        return Why_TooFar;
    // A foundation with FreePlacement needs no ground. Other foundations need it within the lift
    // and a little more, while the other free parts are only refused over the sea.
    if (isFree &&
        (part.Type == PartType::Foundation ? !part.FreePlacement && !StandsOnGround(part, place.lift, sight.ground)
                                           : IsOverSea(position, sight.ground)))
        return Why_NoGround;
    if (part.PhysicsOnlyStablePlacement && !part.CheckStability())
        return Why_Loose;
    // No answer from the model counts as permission, here and for the cost below.
    if (!Core::Model<Game::Models::TutorialBuildingModel>()->OnIsPlacementAllowed(place.socket).value_or(true))
        return Why_NoFloor;
    // The cost comes last, so the player hears of missing materials only where the part could
    // otherwise stand.
    return Core::Model<Game::Models::ConstructionModel>()->OnCanPay().value_or(true) ? None : Why_Missing;
}

bool PlaceJudge::BlocksTheWayOut(const PartBehaviour& part, const BuilderSight& sight)
{
    if (part.Type != PartType::Stair || part.Entry.extents == Vector3())
        return false;
    constexpr float pace = 0.5f; // metres
    const Transform& place = part.GetTransform();
    // Rounded to half metres, so that small movements keep the same key: 1.3 and 1.6 both become
    // 3, but 1.8 becomes 4.
    const Vector3 player = glm::round(sight.feet / pace);
    // Adding 4 keeps the index from being negative: 270 degrees gives 7 and -90 gives 3, and both
    // end at 3.
    const auto turn = std::size_t(std::lround(place.EulerAngles().y / 90 + 4)) % _blocksWayOut.size();
    // The number of parts belongs to the key because a new part may close a way that was open. The
    // cheaper order matters too: BlocksWayOut is not asked once the foot of other stairs is
    // covered.
    return _blocksWayOut[turn].Get(
        {part.Id, place.Position(), place.Rotation(), player, BuildManager::Instance()->Parts().size()},
        [&] { return CoversFootOfOthers(part) || BlocksWayOut(part, sight.feet, sight.obstacles); });
}
} // namespace Framewright::Runtimes
