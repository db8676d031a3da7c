/*
 * Controllers for the cursors of single kinds of objects, each tied to its view by the template
 * argument. Show fills the view or starts to listen to it, and Use or PickUp acts on the target.
 * They look the component up on the target when they need it, and the actions do nothing if it
 * isn't there.
 */
#include "control/cursors/CursorViews.h"
#include "control/cursors/TargetCursorController.h"
#include "items/world/LootObject.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/activators/ObjectsActivator.h"
#include "world/drops/DropsOnDeath.h"
#include "world/interactables/StuffPickup.h"
#include "world/mineables/MineableObject.h"

namespace Game::Views
{
namespace
{
// Shared by both loot cursors, of which one also gets WithHealth. The base depends on V, so Find
// has to be called through this->template.
template <class V>
class LootCursorController : public UseCursorController<V>
{
    void Use() override
    {
        if (const Ref<LootObject> loot = this->template Find<LootObject>())
            loot->Open();
    }
};
using OpenLootCursorViewController = LootCursorController<OpenLootCursorView>;
using OpenLootCursorHealthViewController = WithHealth<LootCursorController<OpenLootHealthCursorView>>;
using RestorableCursorViewController = WithHealth<TargetCursorController<RestorableCursorView>>;
REGISTER_TYPE(OpenLootCursorViewController)
REGISTER_TYPE(OpenLootCursorHealthViewController)
REGISTER_TYPE(RestorableCursorViewController)
} // namespace

class MineableCursorViewController : public TargetCursorController<MineableCursorView>
{
    void Show() override
    {
        const auto mineable = Find<Sundrift::MineableObject>();
        const Sundrift::ToolPurpose purpose = mineable->RequiredToolPurpose();
        // Digging is the only purpose that hides the hook. Any purpose other than wood or rocks
        // gets the shovel.
        View()->SetActiveHookMiniIcon(purpose != Sundrift::ToolPurpose::Dig);
        if (purpose == Sundrift::ToolPurpose::CutWood)
            View()->SetSecondMiniIconAsAxe();
        else if (purpose == Sundrift::ToolPurpose::BreakRocks)
            View()->SetSecondMiniIconAsPick();
        else
            View()->SetSecondMiniIconAsShovel();
        View()->SetText(_localizationModel->GetString(mineable->NeededTool()));
    }

    Injected<Models::LocalizationModel> _localizationModel;
};
REGISTER_TYPE(MineableCursorViewController)

class PickUpStuffCursorViewController : public TargetCursorController<PickUpStuffCursorView>
{
    void Show() override { Listen(View()->OnDown, &PickUpStuffCursorViewController::PickUp); }
    void PickUp()
    {
        // The target is asked for again at the press, as it may be gone since the cursor appeared.
        // The pickup may also sit on a child of it.
        const Ref<GameObject> target = Target();
        const Ref<StuffPickup> stuff = target ? target->GetComponentInChildren<StuffPickup>() : nullptr;
        if (!stuff)
            return;
        stuff->PickUp();
        _actionsLogModel->SendMessage(MessageAppendCoinData{1});
    }
    Injected<Models::ActionsLogModel> _actionsLogModel;
};
REGISTER_TYPE(PickUpStuffCursorViewController)

class ActivateObjectsCursorViewController : public UseCursorController<ActivateObjectsCursorView>
{
    void Use() override
    {
        if (const auto activator = Find<ObjectsActivator>())
            activator->Activate(false);
    }
};
REGISTER_TYPE(ActivateObjectsCursorViewController)

class DestroyableCursorViewController : public TargetCursorController<DestroyableCursorView>
{
    void Show() override
    {
        _health = Find<Sundrift::DestroyableObject>()->Health();
        Listen(_health->OnChangeHealth, &DestroyableCursorViewController::ShowHealth);
        // The event tells only of changes, so the first value has to be shown by hand.
        ShowHealth();
    }
    void ShowHealth() { View()->SetFillAmount(_health->Health() / _health->HealthMax()); }

    Ref<IHealth> _health;
};
REGISTER_TYPE(DestroyableCursorViewController)
} // namespace Game::Views
