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
// The look of each weapon in the hand, loaded when it is needed.
class PlayerWeaponProvider : public Core::Providers::ProviderScriptable<PlayerWeaponID, std::shared_ptr<AssetReference>>
{
public:
    // None for a weapon without an address.
    Ref<AssetReference> Find(PlayerWeaponID id) const;
};

// The same for weapons that are always loaded.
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
// Loads the look of a weapon as soon as one is in the hot bar, and releases it with the last one. Nothing calls it, as
// no weapon of the game is loaded by address.
class WeaponAssetsLoadingController : public Core::Controllers::Controller
{
public:
    void Enable() override {}

    // Called after any cell has changed. Changes within one frame are handled together.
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
