/*
 * Stores the position and health of the main target and moves its marker. An activated shelter
 * hands its core position to the controller, which writes it to the model; the model's event may
 * then bring it to the view. Whether that last step happens is settled in OnEnable, by whether a
 * shelter was active then. Health is separate: it is loaded and saved in its own record and
 * reports changes through its own events.
 */
#include "base/shelter/MainTarget.h"

#include "base/shelter/SheltersModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/scene/Transform.h"
#include "persistence/StorageModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(MainTargetModel, Order::Model)
REGISTER_TYPE_AS("MainTargetModel.Data", MainTargetModel::Data)
REGISTER_TYPE(MainTargetHealthModel, Order::Model)
REGISTER_TYPE_AS("MainTargetHealthModel.Data", MainTargetHealthModel::Data)

void MainTargetModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Position", Position);
}

void MainTargetModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void MainTargetModel::SetPosition(const Vector3& position)
{
    _data->WriteData([&] { _data->Position = position; });
    // Raised after the write, because the controller's listener reads the position back from the
    // model.
    OnChangePosition();
}

void MainTargetHealthModel::Data::SetHealth(float health)
{
    WriteData([&] { _health = health; });
}

void MainTargetHealthModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Health", _health);
}

void MainTargetHealthModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

void MainTargetHealthModel::SetHealth(float health)
{
    _data->SetHealth(health);
    OnChangeHealth();
    // Listeners hear of the change before the death. Health isn't clamped, so 5 adjusted by -8 is
    // stored as -3, and setting it to 0 or less again raises OnDeath again.
    if (IsDead())
        OnDeath();
}

void MainTargetHealthModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_healthMax", _healthMax);
}
} // namespace Models

namespace Views
{
REGISTER_TYPE(MainTargetView)

void MainTargetView::SetPosition(const Vector3& position)
{
    GetTransform().SetPosition(position);
}
} // namespace Views

namespace Controllers
{
REGISTER_TYPE(MainTargetController)

namespace
{
Ref<Models::SheltersModel> Shelters()
{
    return Core::Model<Models::SheltersModel>();
}
} // namespace

void MainTargetController::OnEnable()
{
    if (Shelters()->ShelterActive() == ShelterModelID::None)
        Listen(_mainTargetModel->OnChangePosition, &MainTargetController::OnChangePosition);
    Listen(Shelters()->OnActivate, &MainTargetController::OnActivate);
}

void MainTargetController::Start()
{
    // With a shelter already active, the marker is placed once from the stored position.
    if (Shelters()->ShelterActive() != ShelterModelID::None)
        OnChangePosition();
}

void MainTargetController::OnActivate(Ref<Models::ShelterModel> shelter)
{
    _mainTargetModel->SetPosition(shelter->CorePosition());
}

void MainTargetController::OnChangePosition()
{
    _mainTargetView->SetPosition(_mainTargetModel->Position());
}

void MainTargetController::Describe(Fields& fields)
{
    fields("_mainTargetView", _mainTargetView);
    fields("_mainTargetModel", _mainTargetModel);
}
} // namespace Controllers
} // namespace Game
