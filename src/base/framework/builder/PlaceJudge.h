#pragma once

#include "base/framework/builder/LastAnswer.h"
#include "core/ids/Ids.h"
#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
class SocketBehaviour;
struct BuilderSight;

// Where a preview stands, and how it came there.
struct PreviewPlace
{
    const PartBehaviour& part;
    Ref<SocketBehaviour> socket; // none: it stands free
    bool isTaken;                // he aims at a socket that has no room for it
    float lift;                  // of a free foundation, above the ground that is aimed at
    bool mustBeInReach;          // free ground is also found beyond it
};

// Finds out why a part may not stand where its preview is: the first of a list of reasons.
class PlaceJudge
{
public:
    // Returns the text that says why, or none if it may stand there.
    LocalizationKeyID FindRefusal(const PreviewPlace& place, const BuilderSight& sight);
    bool BlocksTheWayOut(const PartBehaviour& part, const BuilderSight& sight); // only stairs do

private:
    // For each way in which stairs can be turned, by the stairs, the player's place and the number of parts.
    std::array<LastAnswer<std::tuple<int, Vector3, Quaternion, Vector3, std::size_t>, bool>, 4> _blocksWayOut;
};
} // namespace Framewright::Runtimes
