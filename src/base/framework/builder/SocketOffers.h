#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Object.h"

namespace Game::Models
{
class TutorialBuildingModel;
} // namespace Game::Models

namespace Framewright::Runtimes
{
class PartBehaviour;
class SocketBehaviour;
struct BuilderSight;

// Tells at which sockets a part is offered to the player: where it has room and makes sense, and he sees it.
class SocketOffers
{
public:
    SocketOffers(const PartBehaviour& part, const BuilderSight& sight);
    const PartBehaviour& part;
    const BuilderSight& sight;

    bool IsOffered(const SocketBehaviour& socket) const;
    // Whether it is on a storey so many metres above his feet, and not too far away to see what he puts there.
    bool IsUpstairs(const SocketBehaviour& socket, float lowest) const;
    // Whether a roof or ceiling would hang over the ground beside the house.
    bool IsOutside(const SocketBehaviour& socket) const;
    bool IsAwning(const SocketBehaviour& socket) const; // the same, above a player who isn't on that storey

    // Why a part that needs a socket has none.
    LocalizationKeyID WhyNone() const;
    // The place that he aims at and that would suit the part, if it weren't built up, or none.
    Ref<SocketBehaviour> FindTaken() const;

private:
    bool WouldBlockTheWay(const SocketBehaviour& socket) const;
    bool IsWrongForGable(const SocketBehaviour& socket) const;
    bool IsAlongRoof(const SocketBehaviour& socket) const;
    bool IsDoorwayBelowFloor(const SocketBehaviour& socket) const;
    bool IsHidden(const SocketBehaviour& socket) const;
    bool IsFreeUpstairs() const;
    bool IsFreeFartherAway() const;

    Ref<Game::Models::TutorialBuildingModel> _tutorial;
};
} // namespace Framewright::Runtimes
