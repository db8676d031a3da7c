#pragma once

#include "engine/object/Object.h"

namespace Framewright::Runtimes
{
class SocketBehaviour;
class SocketOffers;

// A roof may rest on any wall around its room. Returns the socket from which it goes on best from the roofs beside it,
// or, of equal ones, that which is aimed at. Each quarter turn by the player leads to the next wall.
Ref<SocketBehaviour> ChooseFoot(const SocketOffers& roof, const Ref<SocketBehaviour>& aimed, long turns);
} // namespace Framewright::Runtimes
