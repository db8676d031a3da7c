/*
 * Carries out the actions of objectives, from rewards to outlines, markers and building hints, by
 * handing their values to the models concerned. The mapper at the end ties each kind of action to
 * a controller type. That controller casts the general action to its own data class and calls the
 * Do overload for it. Controllers keep no state, so all effects live in the models. A new action
 * needs a registered data class, a Do overload, a controller alias and an entry in All.
 */
#include "quests/objectives/actions/ActionControllers.h"

#include "base/building/BuildingHotBarModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ControllersModel.h"
#include "core/controllers/Modificators.h"
#include "core/ids/ControllersStateID.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "quests/objectives/actions/ActionKinds.h"
#include "story/tutorial/OutLineModels.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "world/markers/TokensModel.h"
#include "world/objects/WorldObjectModel.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Objectives::Actions
{
using namespace Models;

REGISTER_TYPE(RewardGoldActionData)
REGISTER_TYPE(RewardItemActionData)
REGISTER_TYPE(RewardBluePrintsActionData)
REGISTER_TYPE(ChangeControllersStateActionData)
REGISTER_TYPE(ChoiseItemActionData)
REGISTER_TYPE(OutLineMineableStoneActionData)
REGISTER_TYPE(ActivateTokenActionData)
REGISTER_TYPE(ApplyModificatorActionData)
REGISTER_TYPE(ShowGhostDockActionData)
REGISTER_TYPE(ShowGhostFoundationActionData)
REGISTER_TYPE(DisableBuildingCategoriesActionData)
REGISTER_TYPE(ShowGhostWallsActionData)
REGISTER_TYPE(ShowGhostRoofActionData)
REGISTER_TYPE(ShowGhostDoorActionData)

void RewardItemActionData::Describe(Fields& fields)
{
    // Each Describe here calls the base first, as the fields of the base class would otherwise be
    // left out.
    ActionBaseData::Describe(fields);
    fields("_itemName", _itemName);
    fields("_itemCount", _itemCount);
}
void OutLineMineableStoneActionData::Describe(Fields& fields)
{
    ActionBaseData::Describe(fields);
    fields("_outLineTarget", _outLineTarget);
    fields("_isSelection", _isSelection);
}
void ActivateTokenActionData::Describe(Fields& fields)
{
    ActionBaseData::Describe(fields);
    fields("_tokenTarget", _tokenTarget);
    fields("_tokenName", _tokenName);
    fields("_isOn", _isOn);
}

namespace
{
// Gives log lines both the action's name and its type, since the name alone needn't tell what kind
// of action ran.
std::string TextOf(const ActionBaseData& action)
{
    return action.Name() + " (" + Types::Of(action).name + ")";
}

// Rewards are saved with the next regular save, together with the mark that they were taken.
void Do(const RewardGoldActionData& data)
{
    Core::Model<CoinsModel>()->AdjustLater(data.Value());
}
void Do(const RewardBluePrintsActionData& data)
{
    Core::Model<BluePrintsModel>()->AdjustLater(data.Value());
}
void Do(const RewardItemActionData& data)
{
    Core::Model<InventoryOperationsModel>()->AddItemToPlayer(data.ItemName(), data.ItemCount());
}

void Do(const ChangeControllersStateActionData& data)
{
    Log::Info("<color=red>Activate " + TextOf(data) + "</color>");
    Core::Model<Core::Controllers::ControllersModel>()->ApplyState(data.Value());
}
void Do(const ApplyModificatorActionData& data)
{
    Log::Info("<color=orange>Activate " + TextOf(data) + "</color>");
    Core::Model<Core::Controllers::ControllersModel>()->ApplyModificator(data.Value());
}

// Only chooses among the items in the hot bar.
void Do(const ChoiseItemActionData& data)
{
    // The action names the item, but the cells are compared by id, so the name is looked up once
    // before the loop.
    const int id = Core::Model<ItemsDB>()->GetItem(data.Value()).Id;
    const auto hotBar = Core::Model<HotBarModel>();
    for (const auto& cell : hotBar->ItemsContainer().Cells())
        if (cell->IsHasItem() && cell->Item()->Id == id)
        {
            // The hot bar is told the cell and the player's event the item, so that both agree on
            // what is held. The return makes the first fitting cell win; if no cell fits, nothing
            // changes.
            hotBar->Equp(cell->Id);
            Core::Model<Sundrift::PlayerEventHandler>()->ChangeEquippedItem.Try(cell->Item(), false);
            return;
        }
}

void Do(const OutLineMineableStoneActionData& data)
{
    // Finds the switch for the target, so that selecting and deselecting is written only once
    // below. None and StoneMineables have no switch here: they give null, and the action does
    // nothing.
    const auto outline = [&]() -> Ref<OutLineSwitch>
    {
        switch (data.OutLineTarget())
        {
        case OutLineTarget::Coconuts:
            return Core::Model<OutLineCoconutModel>();
        case OutLineTarget::BlueBarrels:
            return Core::Model<OutLineBlueBarrelModel>();
        case OutLineTarget::BagPickups:
            return Core::Model<OutLineBagPickupModel>();
        case OutLineTarget::Banana:
            Log::Info(std::string("Banana Action! ") + (data.IsSelection() ? "True" : "False"));
            return Core::Model<OutLineBanana>();
        case OutLineTarget::None:
        case OutLineTarget::StoneMineables:
            break;
        }
        return {};
    }();
    // One action class serves both directions: an outline that one action selects is taken back by
    // another with the same target and IsSelection false.
    if (outline)
        data.IsSelection() ? outline->Select() : outline->Deselect();
}

void Do(const ActivateTokenActionData& data)
{
    const auto& objects = Core::Model<WorldObjectsModel>()->SaveableObjectModels;
    // Tombs have no entry in the map if there are none, and find doesn't add one as the index
    // operator would.
    const auto tombs = objects.find(WorldObjectID::Tomb);
    if (tombs == objects.end())
        return;
    // Every tomb gets a token of its own, with its index added to the name: for the name "Grave"
    // and two tombs, the keys are "Grave0" and "Grave1". Hiding builds the keys in the same way,
    // so the action that hides must have the same token name as the one that showed them.
    for (std::size_t i = 0; i < tombs->second.size(); ++i)
        if (const std::string key = data.TokenName() + std::to_string(i); data.IsOn())
            Core::Model<TokensModel>()->ShowToken(key, 0, tombs->second[i]->Position());
        else
            Core::Model<TokensModel>()->HideToken(key);
}

void Do(const ShowGhostDockActionData& data)
{
    // The value is passed on as it is, so this action can withdraw the need for a dock as well as
    // set it.
    Core::Model<ConstructionDockModel>()->SetNeedBuildDock(data.Value());
}
void Do(const DisableBuildingCategoriesActionData& data)
{
    Core::Model<BuildingHotBarModel>()->SetDisabledCategories(data.Value());
}

using Part = TutorialHouseModel::TutorialHousePart;
// The four actions for the house differ only in the part they name. Each sets the need for that
// one part, so a step that wants several parts needs an action for each.
void Do(const ShowGhostFoundationActionData& data)
{
    Core::Model<TutorialHouseModel>()->SetNeedBuildPart(Part::Foundation, data.Value());
}
void Do(const ShowGhostWallsActionData& data)
{
    Core::Model<TutorialHouseModel>()->SetNeedBuildPart(Part::Walls, data.Value());
}
void Do(const ShowGhostRoofActionData& data)
{
    Core::Model<TutorialHouseModel>()->SetNeedBuildPart(Part::Roof, data.Value());
}
void Do(const ShowGhostDoorActionData& data)
{
    Core::Model<TutorialHouseModel>()->SetNeedBuildPart(Part::Door, data.Value());
}

// Makes a controller out of a data class. Kind comes from the data class, so the key in the mapper
// and the cast below can't drift apart, and the right Do is chosen at compile time from the type
// of the cast.
template <class Data>
class BaseActionController : public Object, public IActionController
{
public:
    static constexpr ActionID Kind = Data::Kind;
    // The cast is to a reference, so an action of another class throws std::bad_cast and isn't
    // silently ignored.
    void Action(const ActionBaseData& action) override { Do(dynamic_cast<const Data&>(action)); }
};

using RewardGoldActionController = BaseActionController<RewardGoldActionData>;
using RewardItemActionController = BaseActionController<RewardItemActionData>;
using RewardBluePrintsActionController = BaseActionController<RewardBluePrintsActionData>;
using ChangeControllersStateActionDataController = BaseActionController<ChangeControllersStateActionData>;
using ChoiseItemActionDataController = BaseActionController<ChoiseItemActionData>;
using OutLineMineableStoneActionDataController = BaseActionController<OutLineMineableStoneActionData>;
using ActivateTokenActionController = BaseActionController<ActivateTokenActionData>;
using ApplyModificatorActionController = BaseActionController<ApplyModificatorActionData>;
using ShowGhostDockActionDataController = BaseActionController<ShowGhostDockActionData>;
using ShowGhostFoundationActionController = BaseActionController<ShowGhostFoundationActionData>;
using DisableBuildingCategoriesActionDataController = BaseActionController<DisableBuildingCategoriesActionData>;
using ShowGhostWallsActionController = BaseActionController<ShowGhostWallsActionData>;
using ShowGhostRoofActionController = BaseActionController<ShowGhostRoofActionData>;
using ShowGhostDoorActionController = BaseActionController<ShowGhostDoorActionData>;

// Holds no data and only carries a list of types. An empty object of it is enough for the mapper's
// lambda to deduce all the controllers.
template <class... Controllers>
struct List
{
};
using All = List<
    RewardGoldActionController, RewardItemActionController, RewardBluePrintsActionController,
    ChangeControllersStateActionDataController, ChoiseItemActionDataController,
    OutLineMineableStoneActionDataController, ActivateTokenActionController, ApplyModificatorActionController,
    ShowGhostDockActionDataController, ShowGhostFoundationActionController,
    DisableBuildingCategoriesActionDataController, ShowGhostWallsActionController, ShowGhostRoofActionController,
    ShowGhostDoorActionController>;
} // namespace
} // namespace Game::Objectives::Actions

namespace Game::Objectives
{
REGISTER_TYPE(ActionControllersMapper, Order::Model)

ActionControllersMapper::ActionControllersMapper()
{
    // The lambda is called at once with All, and its fold expression makes one Map call for each
    // controller, in the order of the list. For controllers A and B it amounts to Map(A::Kind,
    // &Types::Of<A>()) and then the same for B. Only the type is handed over, so no controller is
    // created here. One that is missing from All is never mapped, even if its alias and its Do
    // exist.
    [this]<class... Controllers>(Actions::List<Controllers...>)
    { (Map(Controllers::Kind, &Types::Of<Controllers>()), ...); }(Actions::All());
}
} // namespace Game::Objectives
