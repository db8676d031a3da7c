#include "vitals/consumption/ApplyItemModel.h"

#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "engine/time/Time.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "vitals/consumption/GainProcessModel.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Models
{
REGISTER_TYPE(ApplyItemModel, Order::Model)

void ApplyItemModel::ApplyItem(ItemsContainer& container, CellModel& cell)
{
    if (cell.IsEmpty())
        return;
    OnPreApplyItem(container, cell);
    OnApplyItem(container, cell);
}

bool ApplyItemModel::TryApplyItem(ItemsContainer& container, CellModel& cell)
{
    if (cell.IsEmpty())
        return false;
    // Whoever has no room for the meat of the first lessons is asked to eat it, also if he isn't hungry.
    const bool isAsked =
        Core::Model<TutorialModel>()->IsTutorialNow() && std::ranges::count(RoastMeat, cell.Item()->Name()) != 0;
    if (const MaybeRefusal refusal = isAsked ? MaybeRefusal() : WhyWasted(*cell.Item()))
    {
        Core::Model<SpesialMessagesModel>()->Refuse(*refusal);
        return false;
    }
    if (WarnsOfPoison(*cell.Item()))
        return false;
    ApplyItem(container, cell);
    return true;
}

// Keys and taps eat at once, but whoever presses the number of raw meat may only want it in his hand.
bool ApplyItemModel::WarnsOfPoison(const SavableItem& item)
{
    using enum LocalizationKeyID;
    constexpr double soonest = 0.4, latest = 10; // seconds; a double click is no answer
    if (!item.HasProperty(ItemProperty::Name::PoisonDamage))
        return false;
    const auto messages = Core::Model<SpesialMessagesModel>();
    const double since = Time::UnscaledNow() - _warnedAt;
    const bool isWarned = item.ItemData->Id == _poisonousId && since < latest;
    if (isWarned && since < soonest)
        return true;
    _poisonousId = item.ItemData->Id;
    _warnedAt = Time::UnscaledNow();
    if (isWarned)
        messages->NoteSuccess(); // the warning goes
    else
        messages->RefuseAbout(
            item.ItemData->DisplayNameKeyID, item.ItemData->Icon,
            item.HasProperty(ItemProperty::Name::CookingTime) ? Why_Raw_Help : Why_Poison_Help);
    return !isWarned;
}
} // namespace Game::Models

namespace Game
{
using namespace Models;

namespace
{
float NumberOf(const SavableItem& item, std::string_view name)
{
    const ItemProperty::Value* const value = item.GetProperty(name);
    return !value                                   ? 0
           : value->Type == ItemProperty::Type::Int ? static_cast<float>(value->Int.Current)
                                                    : value->Float.Current;
}

// Whether the player would get a fair part of the gain, beside what he has and gets anyway. Players see whole numbers,
// so what looks full is.
bool IsMissing(const LayeredStat& stat, const GainProcessModel& process, float gain)
{
    constexpr float rounding = 0.01f; // sums of many frames
    constexpr float fairPart = 0.1f;  // less looks as if nothing had happened: 7 of the 70 of a bottle
    const float most = gain > stat.Max() ? stat.Max() + stat.Bonus() : stat.Max();
    const float missing = std::floor(most) - std::floor(stat.Current() + process.Coming() + rounding);
    return gain > 0 && missing > 0 && missing >= fairPart * std::min(gain, most);
}

// Eats, drinks or takes the item in a cell: applies everything its properties promise to the player, and uses up one
// piece or one sip.
void UseItem(ItemsContainer& container, CellModel& cell)
{
    const std::shared_ptr<SavableItem> item = cell.Item(); // keeps the item alive if this is the last one
    // An item without a time works at once; nothing has to wait for it.
    const float time = std::max(NumberOf(*item, ItemProperty::Name::ConsumeTime), 0.0f);

    if (item->HasProperty(ItemProperty::Name::PoisonDamage) && item->HasProperty(ItemProperty::Name::PoisonTime))
        Core::Model<PlayerPoisonDamagerModel>()->AddPoison(
            NumberOf(*item, ItemProperty::Name::PoisonTime), NumberOf(*item, ItemProperty::Name::PoisonDamage));
    if (item->HasProperty(ItemProperty::Name::Antidote))
        Core::Model<PlayerPoisonDamagerModel>()->AddAntidote();
    // Any excess over the maximum may overflow into the addon.
    if (const float health = NumberOf(*item, ItemProperty::Name::HealthChange))
        Core::Model<PlayerHealProcessModel>()->AddHeal(
            time, health, Core::Model<PlayerHealthModel>()->HealthMax() < health);
    if (const float food = NumberOf(*item, ItemProperty::Name::HungerChange))
        Core::Model<PlayerEatProcessModel>()->AddEat(time, food, Core::Model<PlayerFoodModel>()->FoodMax() < food);
    if (const float water = NumberOf(*item, ItemProperty::Name::ThirstChange))
        Core::Model<PlayerDrinkProcessModel>()->AddDrink(
            time, water, Core::Model<PlayerWaterModel>()->WaterMax() < water);
    if (time > 0)
        Core::Model<PlayerConsumeModel>()->StartConsume(time, container, cell.Id);
    if (item->HasProperty(ItemProperty::Name::StopBleeding))
        Core::Model<PlayerBleedingDamagerModel>()->SetBleeding(false);

    if (ItemProperty::Value* const sips = item->GetProperty(ItemProperty::Name::Sips))
    {
        --sips->Int.Current;
        item->SetProperty(*sips);
        if (sips->Int.Current > 0)
            return;
    }
    container.RemoveItemsFromCell(cell.Id, 1);
}
} // namespace

MaybeRefusal ApplyItemModel::WhyWasted(const SavableItem& item)
{
    const auto helps = [&](const char* gain, const LayeredStat& stat, const GainProcessModel& process)
    { return IsMissing(stat, process, NumberOf(item, gain)); };
    if (helps(
            ItemProperty::Name::HealthChange, *Core::Model<PlayerHealthModel>(),
            *Core::Model<PlayerHealProcessModel>()) ||
        helps(
            ItemProperty::Name::HungerChange, *Core::Model<PlayerFoodModel>(), *Core::Model<PlayerEatProcessModel>()) ||
        helps(
            ItemProperty::Name::ThirstChange, *Core::Model<PlayerWaterModel>(),
            *Core::Model<PlayerDrinkProcessModel>()) ||
        (item.HasProperty(ItemProperty::Name::StopBleeding) &&
         Core::Model<PlayerBleedingDamagerModel>()->IsBleeding()) ||
        (item.HasProperty(ItemProperty::Name::Antidote) && Core::Model<PlayerPoisonDamagerModel>()->IsHasPoison()))
        return {};
    return Refusal{item.ItemData->Icon, LocalizationKeyID::Why_Wasted, LocalizationKeyID::Why_Wasted_Help};
}
} // namespace Game

namespace Game::Controllers
{
using namespace Models;

class ApplyItemController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_applyItemModel->OnApplyItem, &ApplyItemController::Apply); }

private:
    void Apply(ItemsContainer& container, CellModel& cell)
    {
        const std::shared_ptr<SavableItem> item = cell.Item();
        UseItem(container, cell);
        if (const ItemProperty::Value* const sound = item->GetProperty(ItemProperty::Name::ConsumeSound))
            _audioSystem->PlayOnce(sound->AudioID);
    }

    Injected<ApplyItemModel> _applyItemModel;
    Injected<AudioSystem> _audioSystem;
};
REGISTER_TYPE(ApplyItemController)
} // namespace Game::Controllers
