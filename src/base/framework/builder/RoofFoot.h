#pragma once

#include "engine/object/Object.h"

namespace Framewright::Runtimes
{
class SocketBehaviour;
class SocketOffers;

struct RoofFoot
{
    Ref<SocketBehaviour> socket;
    long ways = 1; // among which the player chooses by turning the roof
};

// A roof may rest on any wall around its room. Returns the socket from which it goes on best from the roofs beside it,
// or, of equal ones, that which is aimed at. Each quarter turn by the player leads to the next wall; but where the roof
// can go on from others, only to a wall where it does, as a wrong slope is hard to see from the ground.
RoofFoot ChooseFoot(const SocketOffers& roof, const Ref<SocketBehaviour>& aimed, long turns);
} // namespace Framewright::Runtimes
