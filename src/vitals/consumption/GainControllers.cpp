#include "core/controllers/ProcessController.h"
#include "engine/time/Time.h"
#include "vitals/consumption/GainProcessModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/time/GameUnscaledTimeModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
namespace
{
// Applies the gains of a process model to a statistic, frame by frame.
template <class Model, Event<> Model::*OnAdd, void (Model::*End)()>
class GainController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen((*_processModel).*OnAdd, &GainController::Begin);
        _processModel->Init(); // the game may start its controllers before the model
        if (!_processModel->Gains().empty())
            Begin();
    }
    void Disable() override { Stop(); }

protected:
    virtual float DeltaTime() const = 0;
    virtual void Apply(float amount, bool isOverflow) = 0;

private:
    void Begin() { SetProcessing(true); }
    void Stop()
    {
        SetProcessing(false);
        if (_processModel)
            ((*_processModel).*End)();
    }
    void Process() override
    {
        const float deltaTime = DeltaTime();
        // Listeners of the statistic may add another gain, which then begins in this frame, too.
        for (std::size_t i = 0; i < _processModel->Gains().size(); ++i)
        {
            const Gain gain = _processModel->Gains()[i];
            Apply(gain.ShareOf(deltaTime), gain.IsOverflow);
        }
        _processModel->UpdateValues(deltaTime);
        if (_processModel->Gains().empty())
            Stop();
    }

    Injected<Model> _processModel;
};
} // namespace

// A dead player isn't healed, but the medicine is used up all the same.
class PlayerHealProcessController
    : public GainController<
          PlayerHealProcessModel, &PlayerHealProcessModel::OnAddHeal, &PlayerHealProcessModel::EndHeal>
{
    float DeltaTime() const override { return Time::DeltaTime(); }
    void Apply(float amount, bool isOverflow) override
    {
        if (!_healthModel->IsDead())
            _healthModel->AdjustHealth(amount, isOverflow);
    }
    Injected<PlayerHealthModel> _healthModel;
};
REGISTER_TYPE(PlayerHealProcessController)

// Eating and drinking go on while the game stands still.
class PlayerEatProcessController
    : public GainController<PlayerEatProcessModel, &PlayerEatProcessModel::OnAddEat, &PlayerEatProcessModel::EndEat>
{
    float DeltaTime() const override { return _unscaledTimeModel->DeltaTime(); }
    void Apply(float amount, bool isOverflow) override { _foodModel->AdjustFood(amount, isOverflow); }
    Injected<PlayerFoodModel> _foodModel;
    Injected<GameUnscaledTimeModel> _unscaledTimeModel;
};
REGISTER_TYPE(PlayerEatProcessController)

class PlayerDrinkProcessController
    : public GainController<
          PlayerDrinkProcessModel, &PlayerDrinkProcessModel::OnAddDrink, &PlayerDrinkProcessModel::EndDrink>
{
    float DeltaTime() const override { return _unscaledTimeModel->DeltaTime(); }
    void Apply(float amount, bool isOverflow) override { _waterModel->AdjustWater(amount, isOverflow); }
    Injected<PlayerWaterModel> _waterModel;
    Injected<GameUnscaledTimeModel> _unscaledTimeModel;
};
REGISTER_TYPE(PlayerDrinkProcessController)
} // namespace Game::Controllers
