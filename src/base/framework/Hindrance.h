#pragma once

#include "core/ids/Ids.h"

class Collider;

// The text that says why nothing can be built or put down where this stands.
LocalizationKeyID WhyInTheWay(const Collider& thing);
