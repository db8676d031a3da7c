/*
 * Runs a digging place through its cycle of being dug up, hidden and whole again. The blow that
 * uses it up reaches DestroyObject through DecreaseAllAmount, which hides the place, notes when it
 * returns and starts SpawnProcess. LoadDataFromSave enters the same wait for a place saved while
 * hidden. The return is kept as a moment in _timeSpawnTicks, not as time left.
 */
#include "world/mineables/MineableObjectDiggingPlace.h"

#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/DropModels.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Models::GameTimeModel;

REGISTER_TYPE(MineableObjectDiggingPlace)

void MineableObjectDiggingPlace::Describe(Fields& fields)
{
    MineableObject::Describe(fields);
    fields("_initialAmount", _initialAmount);
    fields("_durationRespawn", _durationRespawn);
    fields("_dropItmesSettings", _dropItmesSettings);
    fields("_viewTransform", _viewTransform);
    fields("_hitBoxCollider", _hitBoxCollider);
    fields("_renderers", _renderers);
}

void MineableObjectDiggingPlace::OnToolHit(
    const Ray&, const RaycastHit&, const std::vector<Sundrift::ExtractionSetting>& settings)
{
    const std::optional<float> extraction = Extraction(settings);
    if (!extraction)
        return;
    const float before = Amount();
    DecreaseAllAmount(*extraction);
    // Only the blow that crosses zero drops the items: from 0.5 to -0.5 the rounded values go from
    // 1 to 0. DestroyObject has already run here, so it must not refill the amount, or this test
    // would fail.
    if (Math::Ceil(before) > 0 && Math::Ceil(Amount()) <= 0)
        DropItems();
}

void MineableObjectDiggingPlace::DropItems() const
{
    const auto drops = Core::Model<Models::DropItemModel>();
    // A setting that generates no item is skipped.
    for (const CellSpawnSettings& settings : _dropItmesSettings)
        if (const auto item = settings.GenerateItem(Models::ItemsDB::Instance().ItemDatabase()))
            drops->DropItemFloating(item, DropLootPoint(), true, true);
}

void MineableObjectDiggingPlace::DestroyObject()
{
    LeaveRemains();
    // Unlike in the base class, the root is not destroyed, since this object has to bring itself
    // back.
    Show(false);
    // This must be set before WaitForRespawn, because SpawnProcess works out its wait from it.
    _timeSpawnTicks = Core::Model<GameTimeModel>()->EndOfWait(_durationRespawn);
    WaitForRespawn();
    Destroyed.Send();
}

void MineableObjectDiggingPlace::Show(bool isShown) const
{
    _viewTransform->GetGameObject().SetActive(isShown);
    _hitBoxCollider->SetEnabled(isShown);
}

void MineableObjectDiggingPlace::LoadDataFromSave(float resourceValue, std::int64_t timeSpawnTicks)
{
    const auto time = Core::Model<GameTimeModel>();
    _timeSpawnTicks = time->LimitWait(timeSpawnTicks, _durationRespawn);
    const bool isThere = time->RealTimeNowTick() >= _timeSpawnTicks;
    // Once the wait is over, the saved amount no longer matters and the place is full.
    SetAmount(isThere ? _initialAmount : resourceValue);
    Show(isThere);
    if (!isThere)
        WaitForRespawn();
}

void MineableObjectDiggingPlace::WaitForRespawn()
{
    // Stopping the earlier routine keeps two waits from running side by side.
    StopRoutine(spawnProcessCoroutine);
    spawnProcessCoroutine = StartRoutine(SpawnProcess());
}

Routine MineableObjectDiggingPlace::SpawnProcess()
{
    const std::int64_t now = Core::Model<GameTimeModel>()->RealTimeNowTick();
    co_await RealSeconds(GameTimeModel::GetSecondsTotal(_timeSpawnTicks - now));
    constexpr float untilItLooksAgain = 60; // seconds
    // A place that is built over stays hidden. If the building goes 10 seconds after a look, the
    // place returns about 50 seconds later.
    while (IsBuiltIn(_hitBoxCollider->GetBounds()))
        co_await RealSeconds(untilItLooksAgain);
    // Filled before it is shown, so that no blow meets an empty place.
    SetAmount(_initialAmount);
    Show(true);
}
} // namespace Game
