/*
 * Turns two events of the hints model into the wood and stone flags of MineableObjectsModel. A
 * used tool is judged by the item in hand and can set a flag either way, while a hurt can only
 * clear one. Both paths end in SetIsKnown, which decides whether the resource counts and which
 * flag it touches.
 */
#include "core/controllers/IController.h"
#include "engine/scene/GameObject.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemProperty.h"
#include "items/definitions/SavableItem.h"
#include "ui/hud/HudModels.h"
#include "world/mineables/MineableObjectsModel.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game::Controllers
{
using namespace Models;
using Sundrift::MineableObject;
using Sundrift::ToolPurpose;

// Notes whether the player knows which tool is for wood and which for stone, by their last blow on such a resource or
// on a dead beast. Players who don't know are shown the tool when they look at one.
class HintsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_hintsModel->OnCheckHintIsNeeded, &HintsController::OnToolUsed);
        Listen(_hintsModel->OnTryShowMinableToolHint, &HintsController::OnHurt);
    }

private:
    void OnToolUsed(Ref<MineableObject> mineable)
    {
        // With an empty hand nothing is learned, and the flags stay as they were.
        if (const CellModel& cell = _hotBarModel->EquipCell(); !cell.IsEmpty())
            SetIsKnown(*mineable, IsFitting(*cell.Item(), mineable->RequiredToolPurpose()));
    }
    void OnHurt(Ref<GameObject> object)
    {
        if (const Ref<MineableObject> mineable = object->GetComponent<MineableObject>())
            SetIsKnown(*mineable, false);
    }

    static bool IsFitting(const SavableItem& tool, ToolPurpose purpose)
    {
        // An item with MiningWood used on a BreakRocks resource gives false, which clears the
        // stone flag and leaves the wood flag alone. The item named tool_hook fits whatever the
        // purpose is.
        return (purpose == ToolPurpose::CutWood && tool.HasProperty(ItemProperty::Name::MiningWood)) ||
               (purpose == ToolPurpose::BreakRocks && tool.HasProperty(ItemProperty::Name::MiningStone)) ||
               tool.ItemData->Name == "tool_hook";
    }
    void SetIsKnown(const MineableObject& mineable, bool isKnown)
    {
        // Other resources, such as a digging place without either component, leave the flags
        // untouched.
        if (!mineable.GetComponent<MinebleFractureObject>() && !mineable.GetComponent<Sundrift::MineableEnemy>())
            return;
        // Dig has no flag, so for that purpose nothing is stored.
        if (mineable.RequiredToolPurpose() == ToolPurpose::BreakRocks)
            _mineableObjectsModel->SetHasStoneTutorialShown(isKnown);
        else if (mineable.RequiredToolPurpose() == ToolPurpose::CutWood)
            _mineableObjectsModel->SetHasWoodTutorialShown(isKnown);
    }

    Injected<HintsModel> _hintsModel;
    Injected<MineableObjectsModel> _mineableObjectsModel;
    Injected<HotBarModel> _hotBarModel;
};
REGISTER_TYPE(HintsController)
} // namespace Game::Controllers
