#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/status/PlayerStatusModels.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Views
{
using namespace Models;

// Names a vital number beside its icon. All names show for a while as soon as the first number has fallen a little: by
// then the player wonders what it is. Not again until the game is started anew.
class StatName : public Component
{
public:
    void Update() override
    {
        constexpr float time = 15; // seconds
        const auto status = Core::Model<PlayerStatusViewModel>();
        if (!status) // a picture of the view alone
            return;
        std::optional<double>& end = status->EndOfNames;
        if (!end && HasAnyFallen())
            end = Time::Now() + time;
        _name->SetActive(end && Time::Now() < *end);
    }
    void Describe(Fields& fields) override { fields("_name", _name); }

private:
    static bool HasAnyFallen()
    {
        constexpr float noticed = 0.9f;
        const auto warm = Core::Model<PlayerWarmModel>();
        const auto hasFallen = [](const LayeredStat& stat) { return stat.Current() < stat.Max() * noticed; };
        return hasFallen(*Core::Model<PlayerHealthModel>()) || hasFallen(*Core::Model<PlayerFoodModel>()) ||
               hasFallen(*Core::Model<PlayerWaterModel>()) || warm->Warm() < warm->MaxWarm() * noticed;
    }

    Ref<GameObject> _name;
};
REGISTER_TYPE(StatName)
} // namespace Game::Views
