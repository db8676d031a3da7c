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

using Tutorial::GuideOutline;

namespace
{
void AddOutline(GameObject& object)
{
    if (!object.GetComponent<GuideOutline>())
        object.AddComponent<GuideOutline>().color = Tutorial::guideColor;
}
void RemoveOutline(GameObject& object)
{
    if (const auto outline = object.GetComponent<GuideOutline>())
        Destroy(*outline);
}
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
        if (_switch->IsSelect())
            Select();
    }
    void Disable() override
    {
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
        _waitForSelect = barrels == _worldObjectsModel->CreatedWorldObjectsModels.end();
        if (_waitForSelect)
            return Log::Info("The given key was not present in the dictionary. Wait for Barrel spawn");
        if (!barrels->second.empty() && barrels->second.front())
            SetOutlined(*barrels->second.front(), true);
    }
    void Deselect() override
    {
        _waitForSelect = false;
        const auto barrels = _worldObjectsModel->CreatedWorldObjectsModels.find(kind);
        if (barrels == _worldObjectsModel->CreatedWorldObjectsModels.end())
            return Log::Info("The given key was not present in the dictionary. Nothing to deselect");
        if (!barrels->second.empty() && barrels->second.front())
            SetOutlined(*barrels->second.front(), false);
    }
    void OnSpawned(Ref<WorldObjectModel> thing)
    {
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
        for (const auto& tree : trees->second)
            if (tree)
                SetOutlined(*tree, isOutlined);
    }
    void OnSpawned(Ref<WorldObjectModel> thing)
    {
        if (IsSelect() && thing->WorldObjectID() == kind)
            SetOutlined(*thing, true);
    }
    void OnRemoveSpawned(Ref<WorldObjectModel> thing)
    {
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
        this->Listen(this->_worldObjectsModel->OnAdd, Kind, &OutLineLyingController::OnAdd);
        this->Listen(this->_worldObjectsModel->OnRemove, Kind, &OutLineLyingController::OnRemove);
    }

protected:
    virtual void Set(const WorldObjectModel& thing, bool isOutlined) { SetOutlined(thing, isOutlined); }

private:
    void Select() override { SetFirst(true); }
    void Deselect() override { SetFirst(false); }
    void SetFirst(bool isOutlined)
    {
        const auto things = this->_worldObjectsModel->SaveableObjectModels.find(Kind);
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
    void RemoveAll() { _outline.Show(nullptr); }

private:
    void OnUpdate()
    {
        _outline.Show(FindNearest(
            *_minebleElementsModel, outLineMinableObjectID(), _playerEventHandler->GetTransform().Position(), true));
    }

    Tutorial::ResourceOutline _outline;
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
        StopListening();
        RemoveAll();
    }

    Injected<WorldObjectsModel> _worldObjectsModel;
};
REGISTER_TYPE(TutorialOutlineMineableTreeController)
} // namespace Game::Controllers
