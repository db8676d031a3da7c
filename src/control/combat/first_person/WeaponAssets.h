#pragma once

#include "core/controllers/IController.h"
#include "core/ids/ItemIDs.h"
#include "core/pools/AddressablePool.h"
#include "core/providers/Provider.h"
#include "engine/object/Injected.h"
#include "engine/time/Routine.h"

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
class HotBarModel;
class CoroutineModel;
} // namespace Models

namespace Controllers
{
// Could load the looks of a weapon as soon as it lies in the hot bar, and let them go with the last one. Nothing asks
// it to: no weapon of today is loaded by address.
class WeaponAssetsLoadingController : public Core::Controllers::Controller
{
public:
    void Enable() override {}

    // After any cell has changed; what changes in one frame is looked at once.
    void OnChangeCell();
    void UpdateAssets();

private:
    Routine UpdateAtEndOfFrame();

    std::vector<PlayerWeaponID> _weapons; // by cell, as they were last
    bool _isWaiting = false;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<PlayerWeaponProvider> _playerWeaponProvider;
};
} // namespace Controllers
} // namespace Game
