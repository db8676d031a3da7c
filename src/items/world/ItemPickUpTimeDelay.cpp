/*
 * Counts down the time until a taken item is there again. StartSpawn stores the full spawn time in
 * the record, the controller's Update lowers it by the frame time, and at zero the crop parts are
 * enabled again.
 */
#include "items/world/ItemPickUpTimeDelay.h"

#include "engine/time/Time.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
REGISTER_TYPE(ItemPickUpTimeDelayModel)
REGISTER_TYPE_AS("ItemPickUpTimeDelayModel.Data", ItemPickUpTimeDelayModel::Data)
REGISTER_TYPE(ItemPickUpTimeDelayController)

void ItemPickUpTimeDelayModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("RemainingTime", RemainingTime);
}

void ItemPickUpTimeDelayModel::Awake()
{
    // Under a WorldObjectModel the record has no final name yet, so UUIDInitialize loads it later.
    if (!GetGameObject().GetComponentInParent<WorldObjectModel>())
        Core::Storage::LoadRecord(_data);
}

void ItemPickUpTimeDelayModel::UUIDInitialize()
{
    Core::Storage::LoadRecord(_data);
    OnDataInitialize();
}

void ItemPickUpTimeDelayModel::SetRemainingTime(float seconds)
{
    _data->WriteData([&] { _data->RemainingTime = seconds; });
}

void ItemPickUpTimeDelayModel::StartSpawn()
{
    SetRemainingTime(_spawnTime);
    OnBeginSpawn();
}

void ItemPickUpTimeDelayModel::UpdateTimeRemaining(float deltaTime)
{
    // IsHasItem tests for exactly 0, so the time must not go below it: 0.01 left and a frame of
    // 0.02 give 0, while -0.01 would never count as grown.
    SetRemainingTime(std::max(RemainingTime() - deltaTime, 0.0f));
}

void ItemPickUpTimeDelayModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_itemName", _itemName);
    fields("_itemCount", _itemCount);
    fields("_spawnTime", _spawnTime);
}

void ItemPickUpTimeDelayController::Update()
{
    if (!_model->IsHasItem())
        _model->UpdateTimeRemaining(Time::DeltaTime());
    for (const Ref<Component>& part : _crop)
        part->SetEnabled(_model->IsHasItem());
}

void ItemPickUpTimeDelayController::Describe(Fields& fields)
{
    fields("_model", _model);
    fields("_crop", _crop);
    fields("_renderers", _renderers);
}
} // namespace Game
