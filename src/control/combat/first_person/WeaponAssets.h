#pragma once

#include "core/ids/ItemIDs.h"
#include "core/pools/AddressablePool.h"
#include "core/providers/Provider.h"

namespace Sundrift
{
class FPObject;
}

namespace Game
{
// What each weapon looks like in the hand, loaded when it is needed.
class PlayerWeaponProvider : public Core::Providers::ProviderScriptable<PlayerWeaponID, std::shared_ptr<AssetReference>>
{
public:
    // None for one without an address.
    Ref<AssetReference> Find(PlayerWeaponID id) const;
};

// The same for those that are always there.
class StaticPlayerWeaponProvider : public Core::Providers::ProviderScriptable<PlayerWeaponID, Ref<Sundrift::FPObject>>
{
public:
    bool Contains(PlayerWeaponID id) const { return _data.Contains(id) && _data[id]; }
};

namespace Models
{
class WeaponAssetsLoadingModel : public Component
{
public:
    Ref<StaticPlayerWeaponProvider> staticPlayerWeaponProvider;

    static Core::Pools::AddressablePool& WeaponPool(); // one for all
    void Refresh() const { WeaponPool().Refresh(); }
    void Describe(Fields& fields) override { fields("staticPlayerWeaponProvider", staticPlayerWeaponProvider); }
};
} // namespace Models
} // namespace Game
