/*
 * Keeps the loaded weapon assets in step with the hot bar. A changed cell starts one delayed
 * update, which compares the weapons now in the cells with those of the last update, then loads or
 * unloads through a pool shared by the whole application.
 */
#include "control/combat/first_person/WeaponAssets.h"

#include "control/combat/first_person/FPObject.h"
#include "control/combat/HeldWeapon.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/ItemsContainer.h"

namespace Game
{
REGISTER_TYPE(PlayerWeaponProvider)
REGISTER_TYPE(StaticPlayerWeaponProvider)

Ref<AssetReference> PlayerWeaponProvider::Find(PlayerWeaponID id) const
{
    // An id can be listed with an empty entry, so both are checked before the entry is
    // dereferenced.
    return _data.Contains(id) && _data[id] ? Ref<AssetReference>(*_data[id]) : nullptr;
}

namespace Models
{
REGISTER_TYPE(WeaponAssetsLoadingModel, Order::Model)

namespace
{
class SharedWeaponPool : public System
{
public:
    Core::Pools::AddressablePool pool;
};
} // namespace

Core::Pools::AddressablePool& WeaponAssetsLoadingModel::WeaponPool()
{
    return Application::Current().Get<SharedWeaponPool>().pool;
}
} // namespace Models

namespace Controllers
{
using Models::WeaponAssetsLoadingModel;

REGISTER_TYPE(WeaponAssetsLoadingController)

void WeaponAssetsLoadingController::OnChangeCell()
{
    // Only the first change starts the routine; later ones find the flag set.
    if (!std::exchange(_isWaiting, true))
        _coroutineModel->InitCoroutine(UpdateAtEndOfFrame());
}

Routine WeaponAssetsLoadingController::UpdateAtEndOfFrame()
{
    co_await EndOfFrame();
    // Cleared before the update, so that a change during it can start another one.
    _isWaiting = false;
    UpdateAssets();
}

void WeaponAssetsLoadingController::UpdateAssets()
{
    // Cells now minus cells before, for each weapon. Two weapons that swap cells come to 0 and
    // nothing happens.
    std::map<PlayerWeaponID, int> gained;
    std::vector<PlayerWeaponID> now;
    ItemsContainer& cells = _hotBarModel->ItemsContainer();
    for (int cell = 0; cell < cells.CountCells(); ++cell)
        now.push_back(WeaponIdOf(cells.GetCell(cell).Item().get()));
    for (const PlayerWeaponID id : now)
        ++gained[id];
    for (const PlayerWeaponID id : _weapons)
        --gained[id];
    // Must come before the loop, which looks in the new list.
    _weapons = std::move(now);
    for (const auto& [id, count] : gained)
    {
        const Ref<AssetReference> asset = _playerWeaponProvider->Find(id);
        if (!asset)
            continue;
        // A drop alone isn't enough: from two cells to one the count is -1, but the weapon is
        // still in use and stays loaded.
        if (count < 0 && std::ranges::find(_weapons, id) == _weapons.end())
            WeaponAssetsLoadingModel::WeaponPool().UnloadAsset(asset);
        else if (count > 0)
            WeaponAssetsLoadingModel::WeaponPool().LoadAsset(asset, {});
    }
}
} // namespace Controllers
} // namespace Game
