#pragma once

#include "engine/object/Object.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
class SocketBehaviour;
struct BuilderSight;

// Returns the socket that the player means for a part, or none: of those that have room for it, the one of least
// effort. That is told in degrees by which he looks past it. Or the same of those where another part stands already, or
// where it would make no sense.
Ref<SocketBehaviour> FindMeantSocket(const PartBehaviour& part, const BuilderSight& sight, bool isTaken = false);
} // namespace Framewright::Runtimes
