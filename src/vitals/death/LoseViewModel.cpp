/*
 * Keeps what the screens of death must remember between them, in three separate records: the
 * tomb's place, the state of the current death, and the tutorial's single resurrection. OnEnable
 * loads the records, and the setters change them inside WriteData. The choices made on the screens
 * pass through as plain events and are not stored.
 */
#include "vitals/death/LoseViewModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/scene/Transform.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Models
{
// The records are registered under dotted names because several models have a nested class called
// Data, and the prefix tells them apart.
REGISTER_TYPE(LoseViewModel, Order::Model)
REGISTER_TYPE(LoseMainViewModel, Order::Model)
REGISTER_TYPE_AS("LoseViewModel.Data", LoseViewModel::Data)
REGISTER_TYPE_AS("LoseViewModel.ResurrectData", LoseViewModel::ResurrectData)
REGISTER_TYPE_AS("LoseViewModel.TutorialResurrectData", LoseViewModel::TutorialResurrectData)

void LoseViewModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("PivotPosition", PivotPosition);
    fields("PivotForward", PivotForward);
    fields("PivotUp", PivotUp);
    fields("PivotRigth", PivotRigth);
    fields("HasTomb", HasTomb);
}
void LoseViewModel::ResurrectData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ResurrectWatchCount", ResurrectWatchCount);
    fields("ShouldCreateTomb", ShouldCreateTomb);
}
void LoseViewModel::TutorialResurrectData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("HasResurrected", HasResurrected);
}

void LoseViewModel::SetPivot(const Transform& place, bool hasTomb)
{
    // The place and the flag change in one write, so no record pairs a new place with an old flag.
    _data->WriteData(
        [&]
        {
            _data->PivotPosition = place.Position();
            _data->PivotForward = place.Forward();
            _data->PivotUp = place.Up();
            _data->PivotRigth = place.Right();
            _data->HasTomb = hasTomb;
        });
}

bool LoseViewModel::IsBuried() const
{
    // Each condition rules out a different case. After a revival HasTomb stays true, but the
    // player is no longer dead. At a second death HasTomb may still be true from the first tomb,
    // yet ShouldCreateTomb is also true until that death is final, so the answer is false.
    return _data->HasTomb && !ShouldCreateTomb() && Core::Model<PlayerHealthModel>()->IsDead();
}

void LoseViewModel::UpdateResurrectWatchCount()
{
    _resurrectData->WriteData([this] { ++_resurrectData->ResurrectWatchCount; });
}

void LoseViewModel::WriteShouldCreateTomb(bool value)
{
    _resurrectData->WriteData([&] { _resurrectData->ShouldCreateTomb = value; });
}

void LoseViewModel::TutorialResurrect()
{
    // No method here sets this back to false, which is what makes the resurrection a single one.
    _tutorialResurrectData->WriteData([this] { _tutorialResurrectData->HasResurrected = true; });
}

void LoseViewModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
    Core::Storage::LoadRecord(_resurrectData);
    Core::Storage::LoadRecord(_tutorialResurrectData);
}

void LoseViewModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_resurrectData", _resurrectData);
    fields("_tutorialResurrectData", _tutorialResurrectData);
    fields("ResurrectTimeWait", ResurrectTimeWait);
    fields("WatchCountToResurrectGold", WatchCountToResurrectGold);
    fields("CameraTombOffset", CameraTombOffset);
    fields("CameraPivotOffset", CameraPivotOffset);
}
} // namespace Game::Models
