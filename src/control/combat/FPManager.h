#pragma once

#include "control/player/PlayerEventHandler.h"

namespace Sundrift
{
// Keeps the objects that a first-person view holds in its hands. Play is in third person, so it never equips any.
class FPManager : public PlayerBehaviour
{
public:
    // How many of them may wait for use; the developers' menu sets it.
    void SetPoolLimit(int limit) { weaponPoolLimit = limit; }

    int weaponPoolLimit = 0;

    void Describe(Fields& fields) override;
};
} // namespace Sundrift
