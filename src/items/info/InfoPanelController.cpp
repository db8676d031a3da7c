/*
 * Shows a description panel for an item, laid out by its category. InfoPanelModel records what is
 * described and raises OnUpdateItemInfo; InfoPanelController then hides the old view, fills the
 * view model of the category and shows the matching view. The view controllers read that model in
 * Show and fill in the texts and numbers, with each base class doing its part before the derived
 * one adds to it or overwrites it. Equipment takes another path: its item comes as view data, and
 * its set progress comes from the counts in EquipmentModel.
 */
#include "core/ids/ItemIDs.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "items/info/InfoPanelModel.h"

#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/text/Format.h"
#include "items/definitions/SavableItem.h"
#include "items/equipment/EquipmentModel.h"
#include "items/info/InfoPanelViewModels.h"
#include "items/info/InfoPanelViews.h"
#include "items/info/Sources.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"

namespace Game
{
REGISTER_TYPE(AbilityProvider)

void AbilityBase::Describe(Fields& fields)
{
    fields("_localizationKeyID", LocalizationKeyID);
    fields("_sprite", Sprite);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(InfoPanelModel, Order::Model)
REGISTER_TYPE(InfoPanelViewModel, Order::Model)
REGISTER_TYPE(InfoPanelDefenceViewModel, Order::Model)
REGISTER_TYPE(InfoPanelFoodViewModel, Order::Model)
REGISTER_TYPE(InfoPanelMedicineViewModel, Order::Model)
REGISTER_TYPE(InfoPanelToolViewModel, Order::Model)
REGISTER_TYPE(InfoPanelWeaponViewModel, Order::Model)

void InfoPanelModel::UpdateItemInfo(Ref<const ItemData> item, bool countsWornPieces)
{
    // Both fields are set before the event, because its handlers read them. Without a stack,
    // Durability falls back to the definition, so a worn tool described earlier can't lend its
    // remaining durability to this item.
    _stack = nullptr;
    _countsWornPieces = countsWornPieces;
    OnUpdateItemInfo(item);
}

void InfoPanelModel::UpdateItemInfo(const SavableItem& stack)
{
    // Keeping the stack lets the panel show what is left of this one, while the other values still
    // come from its definition.
    _stack = stack;
    _countsWornPieces = true;
    OnUpdateItemInfo(stack.ItemData);
}

void InfoPanelViewModel::SetItem(const ItemData& item)
{
    TitleTextID = item.DisplayNameKeyID;
    DescriptionTextID = item.DescriptionKeyID;
    Item = item;
}
} // namespace Game::Models

namespace Game::Controllers
{
using namespace Models;

// Provides InfoPanelModel with the view for the item's category.
class InfoPanelController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_infoPanelModel->OnUpdateItemInfo, &InfoPanelController::UpdateItemInfo);
        Listen(_infoPanelModel->OnHideItemInfo, &InfoPanelController::HideDescrition);
    }

private:
    void UpdateItemInfo(Ref<const ItemData> item);
    void Show(ViewConfigID id, const Views::ViewsSystem::Data& data = {});
    void Show(ViewConfigID id, InfoPanelViewModel& model, const ItemData& item)
    {
        // The model is filled before the view is shown, as the view controller takes its texts and
        // picture from it.
        model.SetItem(item);
        Show(id);
    }
    void HideDescrition()
    {
        // The field is emptied before Hide runs, so a second call finds nothing to hide.
        if (_descriptionView)
            _viewsSystem->Hide(std::exchange(_descriptionView, nullptr));
    }

    Injected<InfoPanelModel> _infoPanelModel;
    Injected<InfoPanelViewModel> _viewModel;
    Injected<InfoPanelDefenceViewModel> _defenceViewModel;
    Injected<InfoPanelFoodViewModel> _foodViewModel;
    Injected<InfoPanelMedicineViewModel> _medicineViewModel;
    Injected<InfoPanelToolViewModel> _toolViewModel;
    Injected<InfoPanelWeaponViewModel> _weaponViewModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    // The panel now on screen, or none. UpdateItemInfo hides it before showing another, so at most
    // one is kept here.
    Ref<Views::ViewBase> _descriptionView;
};
REGISTER_TYPE(InfoPanelController)

void InfoPanelController::UpdateItemInfo(Ref<const ItemData> item)
{
    // Comes before the category is looked at, so the old panel also disappears when the new item
    // gets none.
    HideDescrition();
    const ItemProperty::Value* const category = item->GetProperty("ItemCategory");
    // An item without a category gets the general panel, unlike one whose category isn't listed
    // below, which gets no panel at all.
    if (!category)
        return Show(ViewConfigID::InfoPanel, *_viewModel, *item);
    switch (category->ItemCategoryID)
    {
    case ItemCategoryID::Defence:
        return Show(ViewConfigID::InfoPanelDefence, *_defenceViewModel, *item);
    case ItemCategoryID::Medicine:
        return Show(ViewConfigID::InfoPanelMedicine, *_medicineViewModel, *item);
    case ItemCategoryID::Food:
        return Show(ViewConfigID::InfoPanelFood, *_foodViewModel, *item);
    case ItemCategoryID::Weapon:
        return Show(ViewConfigID::InfoPanelWeapon, *_weaponViewModel, *item);
    case ItemCategoryID::Tool:
        return Show(ViewConfigID::InfoPanelTool, *_toolViewModel, *item);
    case ItemCategoryID::Equipment:
        // This view has no injected view model. The item travels with the request, together with
        // whether worn pieces count towards its set.
        return Show(
            ViewConfigID::InfoPanelEquipmentConfig,
            Share<Views::InfoPanelEquipmentViewData>(item, _infoPanelModel->CountsWornPieces()));
    default:
        return;
    }
}

void InfoPanelController::Show(ViewConfigID id, const Views::ViewsSystem::Data& data)
{
    // Show may return none, hence the check. Otherwise the view is moved to the origin of its
    // container.
    _descriptionView = _viewsSystem->Show<Views::ViewBase>(id, _infoPanelModel->ViewContainer(), data);
    if (_descriptionView)
        _descriptionView->GetTransform().SetLocalPosition({});
}
} // namespace Game::Controllers

namespace Game::Views
{
using namespace Models;

namespace
{
// The current value of a property; 0 if the item doesn't have it.
int IntOf(const ItemData& item, std::string_view property)
{
    const ItemProperty::Value* const value = item.GetProperty(property);
    return value ? value->Int.Current : 0;
}
} // namespace

// Shows the name and the description.
template <class V, class Model>
class InfoPanelControllerBase : public ViewControllerBase<V>
{
protected:
    void Show() override
    {
        // The decor stands in for a missing description, so it is on just when the text is empty.
        // Derived classes call this first and may then replace the description or the decor state.
        const std::string description = Text(_model->DescriptionTextID);
        this->View()->SetItemName(Text(_model->TitleTextID));
        this->View()->SetItemDescription(description);
        this->View()->SetPicture(Item().Icon);
        this->View()->SetDecorActive(description.empty());
    }
    const ItemData& Item() const { return *_model->Item; }
    std::string Text(LocalizationKeyID key) const
    {
        // None never reaches the localization model. It gives an empty text, which the check for
        // the decor relies on.
        return key == LocalizationKeyID::None ? "" : _localizationModel->GetString(key);
    }
    // What is left of the stack that is described, or what a new item has.
    const ItemProperty::Value* Durability() const
    {
        const Ref<const SavableItem>& stack = _infoPanelModel->Stack();
        // With a definition of 100 and a stack worn down to 40, this gives the 40. A stack without
        // the property gives none, even if the definition has it.
        return stack ? stack->GetProperty("Durability") : Item().GetProperty("Durability");
    }

private:
    Injected<InfoPanelModel> _infoPanelModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<Model> _model;
};

// Shows the abilities instead of the description.
template <class V, class Model>
class InfoPanelAbilitiesController : public InfoPanelControllerBase<V, Model>
{
protected:
    void Show() override
    {
        // Must run first, since it sets the decor by the description, and the call below decides
        // it again by the abilities.
        InfoPanelControllerBase<V, Model>::Show();
        const AbilityBase first = Ability("FirstAbilityID"), second = Ability("SecondAbilityID");
        this->View()->SetFirstAbility(first.Sprite, this->Text(first.LocalizationKeyID));
        this->View()->SetSecondAbility(second.Sprite, this->Text(second.LocalizationKeyID));
        // Tests whether the properties exist, not what they hold: an ability property set to none
        // still turns the decor off.
        this->View()->SetDecorActive(
            !this->Item().IsHasProperty("FirstAbilityID") && !this->Item().IsHasProperty("SecondAbilityID"));
    }

private:
    AbilityBase Ability(std::string_view property) const
    {
        const ItemProperty::Value* const value = this->Item().GetProperty(property);
        // A missing property and the ability none both give a default AbilityBase, so the provider
        // is asked just for real abilities.
        return value && value->AbilityID != AbilityID::none ? _abilityProvider->Item(value->AbilityID) : AbilityBase();
    }

    Injected<AbilityProvider> _abilityProvider;
};

// Also tells where to get a material.
class InfoPanelViewController : public InfoPanelControllerBase<InfoPanelView, InfoPanelViewModel>
{
    void Show() override
    {
        InfoPanelControllerBase::Show();
        const std::string description = Text(Item().DescriptionKeyID), source = SourceOf(Item());
        // Avoids telling the source twice when the description already contains it. An empty
        // source is found in any text, so it adds nothing either.
        if (description.find(source) == std::string::npos)
            View()->SetItemDescription(description + " " + source);
    }
};
REGISTER_TYPE(InfoPanelViewController)

class InfoPanelDefenceViewController : public InfoPanelControllerBase<InfoPanelDefenceView, InfoPanelDefenceViewModel>
{
    void Show() override
    {
        InfoPanelControllerBase::Show();
        const ItemProperty::Value* const durability = Durability(); // a shield wears out in the hand
        // Remaining durability comes first and is shown without decimals. ObjectHealth is used
        // just for items that have no durability, and reads as "0" if that is missing as well.
        View()->SetDefenceHealth(
            durability ? Text::Format("{0:F0}", durability->Float.Current)
                       : std::to_string(IntOf(Item(), "ObjectHealth")));
    }
};
REGISTER_TYPE(InfoPanelDefenceViewController)

class InfoPanelFoodViewController : public InfoPanelAbilitiesController<InfoPanelFoodView, InfoPanelFoodViewModel>
{
    void Show() override
    {
        InfoPanelAbilitiesController::Show();
        // The effects are read from the definition, and one that the food doesn't have is shown as
        // 0.
        View()->SetHealthValue(IntOf(Item(), "Health Change"));
        View()->SetHungerValue(IntOf(Item(), "Hunger Change"));
        View()->SetThirstValue(IntOf(Item(), "Thirst Change"));
    }
};
REGISTER_TYPE(InfoPanelFoodViewController)

class InfoPanelMedicineViewController
    : public InfoPanelAbilitiesController<InfoPanelMedicineView, InfoPanelMedicineViewModel>
{
    void Show() override
    {
        InfoPanelAbilitiesController::Show();
        // A health change of 25 is shown as "+25", and a missing one as "+0".
        View()->SetHealthAddon("+" + std::to_string(IntOf(Item(), "Health Change")));
    }
};
REGISTER_TYPE(InfoPanelMedicineViewController)

// Shows one of the properties as strength, and the durability.
template <class V, class Model>
class InfoPanelStrengthController : public InfoPanelAbilitiesController<V, Model>
{
protected:
    void ShowStrength(std::string_view property)
    {
        // Tells a missing property from a zero one: a strength of 0 is still shown as a number,
        // while an item without the property gets the state for no strength.
        if (this->Item().IsHasProperty(property))
            this->View()->SetStrength(static_cast<float>(IntOf(this->Item(), property)));
        else
            this->View()->SetNoStrength();
        const ItemProperty::Value* const durability = this->Durability();
        // Used-up durability, at 0 or below, looks the same as having none.
        if (durability && durability->Float.Current > 0)
            this->View()->SetDurability(durability->Float.Current);
        else
            this->View()->SetNoDurability();
    }
};

class InfoPanelToolViewController : public InfoPanelStrengthController<InfoPanelToolView, InfoPanelToolViewModel>
{
    void Show() override
    {
        InfoPanelStrengthController::Show();
        const bool isForWood = Item().IsHasProperty("MiningWood"), isForStone = Item().IsHasProperty("MiningStone");
        // Wood takes precedence: a tool that can mine both gets the wood icon, and its strength
        // below is the one for wood.
        if (isForWood)
            View()->SetItemIconWood();
        else if (isForStone)
            View()->SetItemIconStone();
        View()->SetDescriptionActive(!isForWood && !isForStone); // nothing else tells what such a tool is for
        // For a tool with neither property this asks for MiningStone, which isn't there, so
        // ShowStrength reports no strength.
        ShowStrength(isForWood ? "MiningWood" : "MiningStone");
    }
};
REGISTER_TYPE(InfoPanelToolViewController)

class InfoPanelWeaponViewController : public InfoPanelStrengthController<InfoPanelWeaponView, InfoPanelWeaponViewModel>
{
    void Show() override
    {
        InfoPanelStrengthController::Show();
        ShowStrength("Damage");
        const ItemProperty::Value* const damage = Item().GetProperty("Damage");
        const ItemProperty::Value* const durability = Durability();
        // These texts are separate from what ShowStrength has set. A missing value leaves its text
        // empty, while a durability of 0 is written as "0" here although ShowStrength treats it as
        // none.
        View()->SetNumbers(
            damage ? std::to_string(damage->Int.Current) : "",
            durability ? Text::Format("{0:F0}", durability->Float.Current) : "");
    }
};
REGISTER_TYPE(InfoPanelWeaponViewController)

class InfoPanelEquipmentViewController : public ViewControllerBase<InfoPanelEquipmentView, InfoPanelEquipmentViewData>
{
    void Show() override;
    void ShowSet(EquipmentSet set);

    Injected<AbilityProvider> _abilityProvider;
    Injected<LocalizationModel> _localizationModel;
    Injected<EquipmentModel> _equipmentModel;
};
REGISTER_TYPE(InfoPanelEquipmentViewController)

namespace
{
// The property that gives this bonus, or none.
const char* BonusProperty(AbilityID ability)
{
    // These are the names that EquipmentBonusesController sums up, so a renamed property must be
    // changed in both places, or the panel and the real bonus will differ.
    switch (ability)
    {
    case AbilityID::IncreaseHealth:
        return "HealthBonus";
    case AbilityID::IncreaseFood:
        return "FoodBonus";
    case AbilityID::IncreaseWater:
        return "WaterBonus";
    case AbilityID::IncreaseStamina:
        return "StaminaPercentageBonus";
    case AbilityID::IncreaseSpeed:
        return "SpeedPercentageBonus";
    default:
        return nullptr;
    }
}

std::string BonusText(AbilityID ability, const ItemProperty::Value* value)
{
    // An ability without a bonus property gives no text, even if a value is passed.
    if (!value || !BonusProperty(ability))
        return "";
    // Stamina and speed bonuses are percentages: a value of 10 gives "+10%" for speed, but "+10"
    // for health.
    const bool isPercentage = ability == AbilityID::IncreaseStamina || ability == AbilityID::IncreaseSpeed;
    return "+" + std::to_string(value->Int.Current) + (isPercentage ? "%" : "");
}
} // namespace

void InfoPanelEquipmentViewController::Show()
{
    const ItemData& item = *Data()->Item;
    View()->SetItemName(_localizationModel->GetString(item.DisplayNameKeyID));
    View()->SetPicture(item.Icon);
    const ItemProperty::Value* const first = item.GetProperty("FirstAbilityID");
    View()->SetDecorActive(!first);
    if (first)
    {
        const AbilityBase ability = _abilityProvider->Item(first->AbilityID);
        // BonusProperty may return a null pointer, which must not become a string_view, so
        // GetProperty is called just when there is a name.
        const char* const property = BonusProperty(first->AbilityID);
        View()->ItemBonus().Show(
            ability.Sprite, BonusText(first->AbilityID, property ? item.GetProperty(property) : nullptr),
            _localizationModel->GetString(ability.LocalizationKeyID));
    }
    else
        View()->ItemBonus().Hide();
    const ItemProperty::Value* const set = item.GetProperty("EquipmentSet");
    // Both a missing property and the set None mean that the piece belongs to no set. The section
    // is then hidden explicitly, so nothing of an earlier item can remain in it.
    if (set && set->EquipmentSet != EquipmentSet::None)
        ShowSet(set->EquipmentSet);
    else
        View()->SetBonus().Hide();
}

void InfoPanelEquipmentViewController::ShowSet(EquipmentSet set)
{
    const EquipmentSetInfo info = _equipmentModel->EquipmentSetInfoProvider()->Item(set);
    const AbilityBase ability = _abilityProvider->Item(info.abilityID);
    // Uses find, since [] would add an entry to the shared counts for a set of which nothing is
    // worn.
    const auto counted = _equipmentModel->EquipmentSetItemCounts.find(set);
    // The count stays 0 if the view data doesn't ask for worn pieces, even while some are worn.
    const bool isCounted = Data()->UpdateEquipedSetCount && counted != _equipmentModel->EquipmentSetItemCounts.end();
    const int worn = isCounted ? counted->second : 0;
    // With 2 of 4 pieces worn, the text ends in "(2/4)" and the bonus is inactive; the fourth
    // piece makes it active. Extra pieces keep it active, by the same comparison that
    // SetsHealthBonus uses.
    View()->SetEquipmentSetBonusActive(worn >= info.fullSetCount);
    View()->SetBonus().Show(
        ability.Sprite, BonusText(info.abilityID, info.bonusProperty.get()),
        Text::Format(
            "{0} ({1}/{2})", _localizationModel->GetString(ability.LocalizationKeyID), worn, info.fullSetCount));
}
} // namespace Game::Views
