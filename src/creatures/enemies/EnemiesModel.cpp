/*
 * Holds the multipliers that make enemies harder or easier: the controller passes the present day
 * to the model on Enable, and the model copies that day's preset into the modifier that its
 * getters read.
 */
#include "creatures/enemies/EnemiesModel.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
namespace Models
{
REGISTER_TYPE(EnemiesModel, Order::Model)
REGISTER_TYPE(EnemiesModifierModel, Order::Model)

void EnemiesModifierModel::Data::Describe(Fields& fields)
{
    fields("healthScaler", healthScaler);
    fields("damageScaler", damageScaler);
    fields("speedScaler", speedScaler);
}

void EnemiesModifierModel::ApplyPresetPerDay(int day)
{
    // With three presets, days 0 to 2 pick one, while -1 or 3 keeps the modifier as it was. The
    // test of the sign keeps the cast from turning a negative day into a huge index.
    if (day >= 0 && std::cmp_less(day, _presets.size()))
        _modifier = _presets[static_cast<std::size_t>(day)];
}
} // namespace Models

namespace Controllers
{
// Sets the difficulty of enemies for the present day when the game starts.
class EnemiesModifierController : public Core::Controllers::Controller
{
public:
    void Enable() override { _model->ApplyPresetPerDay(static_cast<int>(_gameTimeModel->Days())); }

private:
    Injected<Models::EnemiesModifierModel> _model;
    Injected<Models::GameTimeModel> _gameTimeModel;
};
REGISTER_TYPE(EnemiesModifierController)
} // namespace Controllers
} // namespace Game
