/*
 * Uses the item in a cell and passes its effects on to the player's models. ApplyItem turns down
 * an empty cell and anything that would be wasted, then raises its two events. ApplyItemController
 * answers the second: UseItem hands each property to the model in charge and takes away a sip or a
 * piece, and then the item's sound is played. Without that controller enabled, ApplyItem still
 * returns true but nothing here is used up.
 */
#include "vitals/consumption/ApplyItemModel.h"

#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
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
} // namespace Game::Models

namespace Game
{
using namespace Models;

namespace
{
// A missing property gives 0, so callers can't tell it from a real 0. Any type but Int is read as
// Float, so ask only for properties that hold numbers.
float NumberOf(const SavableItem& item, std::string_view name)
{
    const ItemProperty::Value* const value = item.GetProperty(name);
    return !value                                   ? 0
           : value->Type == ItemProperty::Type::Int ? static_cast<float>(value->Int.Current)
                                                    : value->Float.Current;
}

// Whether this is medicine that would change nothing. What the player has taken before may still be working.
bool IsWasted(const SavableItem& item)
{
    namespace Name = ItemProperty::Name;
    constexpr float least = 0.5f; // health; less is a rounding error
    const auto health = Core::Model<PlayerHealthModel>();
    const float gain = NumberOf(item, Name::HealthChange);
    // The bonus counts only if the item's own gain exceeds the maximum, in line with the overflow
    // flag that UseItem passes on.
    const float most = health->Max() + (gain > health->Max() ? health->Bonus() : 0);
    // Healing still under way counts as if it had arrived. With 100 possible, 70 now and 30
    // coming, another dose is wasted; with only 20 coming, 10 are still open and it is accepted.
    const bool heals = gain > 0 && most - health->Current() - Core::Model<PlayerHealProcessModel>()->Coming() > least;
    const bool stopsBleeding =
        item.HasProperty(Name::StopBleeding) && Core::Model<PlayerBleedingDamagerModel>()->IsBleeding();
    const bool cures = item.HasProperty(Name::Antidote) && Core::Model<PlayerPoisonDamagerModel>()->IsHasPoison();
    const bool isFood = item.HasProperty(Name::HungerChange) || item.HasProperty(Name::ThirstChange);
    // Food and drink always pass, even when the player is full. An item with none of these
    // properties counts as wasted and is refused as well.
    return !isFood && !heals && !stopsBleeding && !cures;
}

// Eats, drinks or takes the item in a cell: applies everything its properties promise to the player, and uses up one
// piece or one sip.
void UseItem(ItemsContainer& container, CellModel& cell)
{
    const std::shared_ptr<SavableItem> item = cell.Item(); // keeps the item alive if this is the last one
    // An item without a time works at once; nothing has to wait for it.
    const float time = std::max(NumberOf(*item, ItemProperty::Name::ConsumeTime), 0.0f);

    // Poison needs both its strength and its time; an item with only one of them doesn't poison.
    if (item->HasProperty(ItemProperty::Name::PoisonDamage) && item->HasProperty(ItemProperty::Name::PoisonTime))
        Core::Model<PlayerPoisonDamagerModel>()->AddPoison(
            NumberOf(*item, ItemProperty::Name::PoisonTime), NumberOf(*item, ItemProperty::Name::PoisonDamage));
    if (item->HasProperty(ItemProperty::Name::Antidote))
        Core::Model<PlayerPoisonDamagerModel>()->AddAntidote();
    // Any excess over the maximum may overflow into the addon.
    if (const float health = NumberOf(*item, ItemProperty::Name::HealthChange))
        Core::Model<PlayerHealProcessModel>()->AddHeal(
            time, health, Core::Model<PlayerHealthModel>()->HealthMax() < health);
    // An amount of 0 adds nothing, while a negative one passes and becomes a loss. The excess may
    // overflow only if the item alone gives more than the maximum: with 100, a gain of 120 may, a
    // gain of exactly 100 may not.
    if (const float food = NumberOf(*item, ItemProperty::Name::HungerChange))
        Core::Model<PlayerEatProcessModel>()->AddEat(time, food, Core::Model<PlayerFoodModel>()->FoodMax() < food);
    if (const float water = NumberOf(*item, ItemProperty::Name::ThirstChange))
        Core::Model<PlayerDrinkProcessModel>()->AddDrink(
            time, water, Core::Model<PlayerWaterModel>()->WaterMax() < water);
    // At a time of 0 the gains above come whole, so there is no consuming to follow.
    if (time > 0)
        Core::Model<PlayerConsumeModel>()->StartConsume(time, container, cell.Id);
    if (item->HasProperty(ItemProperty::Name::StopBleeding))
        Core::Model<PlayerBleedingDamagerModel>()->SetBleeding(false);

    // An item with 3 sips goes down to 2 and stays in its cell. The last sip brings it to 0 and
    // falls through to the removal, where items without sips arrive directly.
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

bool Models::ApplyItemModel::ApplyItem(ItemsContainer& container, CellModel& cell)
{
    // IsWasted and UseItem use the cell's item without testing it, so whoever raises OnApplyItem
    // in another way has to make this check first.
    if (cell.IsEmpty())
        return false;
    if (IsWasted(*cell.Item()))
    {
        Core::Model<SpesialMessagesModel>()->Refuse(
            cell.Item()->ItemData->Icon, LocalizationKeyID::Why_Wasted, LocalizationKeyID::Why_Wasted_Help);
        return false;
    }
    // Listeners of this event still find the whole item. After the next one the cell may be empty,
    // so it isn't read again here.
    OnPreApplyItem(container, cell);
    OnApplyItem(container, cell);
    return true;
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
        // UseItem may empty the cell, and the sound is looked up afterwards, so the item is held
        // here, too.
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
