/*
 * Puts guide outlines on world objects for the tutorial, in two ways. The OutLineController family
 * follows a switch model: Select and Deselect add and remove outlines, and events of
 * WorldObjectsModel cover objects that come or go in between. The mineable family has no switch
 * and looks on every update for the nearest resource, moving the outline when that changes. Both
 * use GuideOutline components, so taking one off leaves other outlines alone.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "core/update/UpdateModels.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "story/tutorial/OutLineModels.h"
#include "tutorial/Marking.h"
#include "world/markers/GuideToken.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/objects/WorldObjectsModel.h"

// Coloured outlines around the objects that the player should go to next.
namespace Game::Controllers
{
using namespace Models;

// Has its own type, so that it isn't confused with the outline that an object gets while the player looks at it.
class GuideOutline : public Outline
{
};
REGISTER_TYPE(GuideOutline)

namespace
{
constexpr int outlineColor = 1;

void AddOutline(GameObject& object)
{
    // Select and the spawn events can reach the same object, so a second call must not add a
    // second outline.
    if (!object.GetComponent<GuideOutline>())
        object.AddComponent<GuideOutline>().color = outlineColor;
}
void RemoveOutline(GameObject& object)
{
    if (const auto outline = object.GetComponent<GuideOutline>())
        Destroy(*outline);
}
// The outline belongs on the object that has the mesh, which may be a child of the thing itself.
// Gives null if there is no mesh renderer, and SetOutlined then does nothing.
Ref<GameObject> FirstLook(const WorldObjectModel& thing)
{
    const auto renderer = thing.GetGameObject().GetComponentInChildren<MeshRenderer>(true);
    return renderer ? Ref<GameObject>(renderer->GetGameObject()) : nullptr;
}
void SetOutlined(const WorldObjectModel& thing, bool isOutlined)
{
    if (const auto look = FirstLook(thing))
        isOutlined ? AddOutline(*look) : RemoveOutline(*look);
}
} // namespace

// Outlines objects of one kind while the Switch model is on.
template <class Switch>
class OutLineController : public Core::Controllers::Controller
{
public:
    using Self = OutLineController;

    void Enable() override
    {
        Listen(_switch->OnSelect, &Self::Select);
        Listen(_switch->OnDeselect, &Self::Deselect);
    }
    void Start() override
    {
        // Covers a switch that was turned on before Enable began to listen, for which no OnSelect
        // would come.
        if (_switch->IsSelect())
            Select();
    }
    void Disable() override
    {
        // The switch may stay on after this controller is disabled, so the outlines are taken off
        // here without waiting for OnDeselect.
        if (_switch->IsSelect())
            Deselect();
    }

protected:
    virtual void Select() = 0;
    virtual void Deselect() = 0;
    bool IsSelect() const { return _switch->IsSelect(); }
    Injected<WorldObjectsModel> _worldObjectsModel;

private:
    Injected<Switch> _switch;
};

// Outlines only the first barrel in the list. If the world has no entry for barrels yet, the
// request is remembered in _waitForSelect and carried out when one spawns.
class OutLineBlueBarrelController : public OutLineController<OutLineBlueBarrelModel>
{
public:
    void Enable() override
    {
        OutLineController::Enable();
        Listen(_worldObjectsModel->OnSpawned, &OutLineBlueBarrelController::OnSpawned);
    }

private:
    static constexpr WorldObjectID kind = WorldObjectID::loot_container_barrel_Day00;

    void Select() override
    {
        const auto barrels = _worldObjectsModel->CreatedWorldObjectsModels.find(kind);
        // Set anew on each call, so a successful Select also ends the waiting. If the entry is
        // still missing when a barrel spawns, the flag stays on and the next spawn tries again.
        _waitForSelect = barrels == _worldObjectsModel->CreatedWorldObjectsModels.end();
        if (_waitForSelect)
            return Log::Info("The given key was not present in the dictionary. Wait for Barrel spawn");
        if (!barrels->second.empty() && barrels->second.front())
            SetOutlined(*barrels->second.front(), true);
    }
    void Deselect() override
    {
        // Cleared first, before the early return, or a barrel that spawns after the switch went
        // off would still be outlined.
        _waitForSelect = false;
        const auto barrels = _worldObjectsModel->CreatedWorldObjectsModels.find(kind);
        if (barrels == _worldObjectsModel->CreatedWorldObjectsModels.end())
            return Log::Info("The given key was not present in the dictionary. Nothing to deselect");
        if (!barrels->second.empty() && barrels->second.front())
            SetOutlined(*barrels->second.front(), false);
    }
    void OnSpawned(Ref<WorldObjectModel> thing)
    {
        // Without the flag, each new barrel would run Select again, though the first one is
        // already outlined.
        if (_waitForSelect && thing->WorldObjectID() == kind)
            Select();
    }

    bool _waitForSelect = false;
};
REGISTER_TYPE(OutLineBlueBarrelController)

class OutLineBananaController : public OutLineController<OutLineBanana>
{
public:
    void Enable() override
    {
        Listen(_worldObjectsModel->OnSpawned, &OutLineBananaController::OnSpawned);
        Listen(_worldObjectsModel->OnRemoveSpawned, &OutLineBananaController::OnRemoveSpawned);
        OutLineController::Enable();
    }
    void Start() override {}

private:
    static constexpr WorldObjectID kind = WorldObjectID::pickup_banana_tree;

    void Select() override { SetAll(true); }
    void Deselect() override { SetAll(false); }
    void SetAll(bool isOutlined)
    {
        const auto trees = _worldObjectsModel->CreatedWorldObjectsModels.find(kind);
        if (trees == _worldObjectsModel->CreatedWorldObjectsModels.end())
            return Log::Info("The given key was not present in the dictionary. Nothing selected");
        // Entries may be null, so each is checked before it is used. Unlike the barrels, the whole
        // list is treated, not just its front.
        for (const auto& tree : trees->second)
            if (tree)
                SetOutlined(*tree, isOutlined);
    }
    void OnSpawned(Ref<WorldObjectModel> thing)
    {
        // SetAll reaches only the trees present at that moment; those that spawn while the switch
        // is on get their outline here.
        if (IsSelect() && thing->WorldObjectID() == kind)
            SetOutlined(*thing, true);
    }
    void OnRemoveSpawned(Ref<WorldObjectModel> thing)
    {
        // The outline is taken off as the tree leaves the spawned ones, since a later SetAll goes
        // through that list and may not find it.
        if (IsSelect() && thing && thing->WorldObjectID() == kind)
            SetOutlined(*thing, false);
    }
};
REGISTER_TYPE(OutLineBananaController)

// Outlines the first object of its kind in the world, and each that is added later.
template <class Switch, WorldObjectID Kind>
class OutLineLyingController : public OutLineController<Switch>
{
public:
    void Enable() override
    {
        OutLineController<Switch>::Enable();
        // The handlers don't check the kind themselves and rely on the Kind key given here. The
        // members need "this->" because the base class depends on a template parameter.
        this->Listen(this->_worldObjectsModel->OnAdd, Kind, &OutLineLyingController::OnAdd);
        this->Listen(this->_worldObjectsModel->OnRemove, Kind, &OutLineLyingController::OnRemove);
    }

protected:
    // Every change of an outline in this class goes through Set, so a derived class can add to it
    // in one place, as the bags do with their markers.
    virtual void Set(const WorldObjectModel& thing, bool isOutlined) { SetOutlined(thing, isOutlined); }

private:
    void Select() override { SetFirst(true); }
    void Deselect() override { SetFirst(false); }
    void SetFirst(bool isOutlined)
    {
        const auto things = this->_worldObjectsModel->SaveableObjectModels.find(Kind);
        // The entry can be missing, empty or start with a null; in each case there is nothing to
        // outline and no error.
        if (things != this->_worldObjectsModel->SaveableObjectModels.end() && !things->second.empty() &&
            things->second.front())
            Set(*things->second.front(), isOutlined);
    }
    void OnAdd(Ref<WorldObjectModel> thing)
    {
        if (this->IsSelect())
            Set(*thing, true);
    }
    void OnRemove(Ref<WorldObjectModel> thing)
    {
        if (this->IsSelect() && thing)
            Set(*thing, false);
    }
};

class OutLineCoconutController : public OutLineLyingController<OutLineCoconutModel, WorldObjectID::food_coconut>
{
public:
    void Start() override {}
};
REGISTER_TYPE(OutLineCoconutController)

// Also gives each bag a marker.
class OutLineBagPickupController : public OutLineLyingController<OutLineBagPickupModel, WorldObjectID::Bag_Pickup>
{
    static constexpr int tokenConfigId = 11;

    void Set(const WorldObjectModel& bag, bool isOutlined) override
    {
        // The marker follows the outline both ways, so a bag that loses its outline loses its
        // marker too.
        SetOutlined(bag, isOutlined);
        if (isOutlined)
            Tutorial::GiveMarker(bag.GetGameObject(), tokenConfigId);
        else
            Tutorial::RemoveMarker(bag.GetGameObject());
    }
};
REGISTER_TYPE(OutLineBagPickupController)

// Outlines the resource of its kind that is nearest to the player.
class TutorialOutlineMineableControllerBase : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &TutorialOutlineMineableControllerBase::OnUpdate); }
    void Disable() override { RemoveAll(); }

protected:
    virtual OutLineMinableObjectID outLineMinableObjectID() const = 0;
    void RemoveAll()
    {
        // The list is emptied by the exchange before the loop, so none of these outlines can be
        // destroyed twice. References that are already empty are skipped.
        for (const Ref<Outline>& outline : std::exchange(_outlines, {}))
            if (outline)
                ::Destroy(*outline);
        // Forgetting the target makes the next update treat whichever resource is nearest as new,
        // and outline it again.
        _currentTokenTarget = nullptr;
    }

private:
    void OnUpdate()
    {
        const auto nearest = FindNearest(
            *_minebleElementsModel, outLineMinableObjectID(), _playerEventHandler->GetTransform().Position(), true);
        // Runs on each update, so it returns early while the target is the same. Two nulls count
        // as the same too: with no resource found, nothing is done after the first time.
        if (nearest.Identity() == _currentTokenTarget.Identity())
            return;
        // Has to come before the new target is stored, because RemoveAll also clears
        // _currentTokenTarget.
        RemoveAll();
        _currentTokenTarget = nearest;
        if (nearest && !nearest->MinableFractures().empty() && nearest->MinableFractures().front())
            OutlineParts(*nearest->MinableFractures().front());
    }
    // If there are several renderers, the first shows the whole resource, and the others its pieces.
    void OutlineParts(IOutlineTarget& target)
    {
        std::vector<Ref<Renderer>> renderers = target.GetRenderers();
        // With four renderers the first is dropped and three are outlined; with one or two, all
        // are kept.
        if (renderers.size() > 2)
            renderers.erase(renderers.begin());
        for (const Ref<Renderer>& renderer : renderers)
            if (renderer)
            {
                _outlines.emplace_back(renderer->GetGameObject().AddComponent<GuideOutline>());
                _outlines.back()->color = outlineColor;
            }
    }

    Ref<MinebleElement> _currentTokenTarget;
    // Holds just the outlines added by this controller, so RemoveAll needn't search the resource,
    // which may be gone by then.
    std::vector<Ref<Outline>> _outlines;
    Injected<MinebleElementsModel> _minebleElementsModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

class TutorialOutlineMineableStoneController : public TutorialOutlineMineableControllerBase
{
    OutLineMinableObjectID outLineMinableObjectID() const override { return OutLineMinableObjectID::Stone; }
};
REGISTER_TYPE(TutorialOutlineMineableStoneController)

// Stops when the first coconut has fallen.
class TutorialOutlineMineableTreeController : public TutorialOutlineMineableControllerBase
{
public:
    void Enable() override
    {
        TutorialOutlineMineableControllerBase::Enable();
        Listen(
            _worldObjectsModel->OnAdd, WorldObjectID::food_coconut, &TutorialOutlineMineableTreeController::OnCoconut);
    }

private:
    OutLineMinableObjectID outLineMinableObjectID() const override { return OutLineMinableObjectID::Tree; }
    void OnCoconut(Ref<WorldObjectModel>)
    {
        // Ends both the update and the coconut events. If updates went on, the next one would
        // outline a tree again, since RemoveAll forgets the target.
        StopListening();
        RemoveAll();
    }

    Injected<WorldObjectsModel> _worldObjectsModel;
};
REGISTER_TYPE(TutorialOutlineMineableTreeController)
} // namespace Game::Controllers
