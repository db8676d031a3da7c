/*
 * Keeps the player's touch setting in saved data and turns it into degrees for a pixel. The
 * setting is clamped once after loading, and a later change is written first and then announced to
 * listeners.
 */
#include "control/input/TouchpadModel.h"

#include "core/Order.h"
#include "engine/math/Math.h"

namespace Game::Models
{
REGISTER_TYPE(TouchpadModel, Order::Model)
REGISTER_TYPE_AS("TouchpadModel.Data", TouchpadModel::Data)

void TouchpadModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("SensativityModificator", SensativityModificator);
}

void TouchpadModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_touchDeltaAttack", _touchDeltaAttack);
    fields("_touchDeltaAttackContinuosly", _touchDeltaAttackContinuosly);
    fields("_angleVerticalLookDown", _angleVerticalLookDown);
    fields("_angleVerticalLookUp", _angleVerticalLookUp);
    fields("_sensivity", _sensivity);
    fields("_minimalSensivity", _minimalSensivity);
    fields("_smooth", _smooth);
    fields("_smoothAccuracy", _smoothAccuracy);
}

void TouchpadModel::OnInited()
{
    _data->SensativityModificator = std::clamp(_data->SensativityModificator, 0.0f, 1.0f); // the save may be damaged
}

float TouchpadModel::Sensivity() const
{
    // With the default fields a setting of 0 gives 0.05, 0.5 gives 0.225 and 1 gives 0.4.
    return Math::LerpUnclamped(_minimalSensivity, _sensivity, SensativityModificator());
}

// Stores the value as it comes, so callers must keep it within 0..1. The event comes after the
// write because listeners read the new value back from the model.
void TouchpadModel::SetSensativityModificator(float value)
{
    _data->WriteData([&] { _data->SensativityModificator = value; });
    OnSensativityModificatorChanged();
}
} // namespace Game::Models
