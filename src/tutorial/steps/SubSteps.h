#pragma once

#include "core/ids/WorldObjectID.h"
#include "tutorial/steps/TutorialStep.h"

class Component;
class GameObject;
class Transform;

namespace Sundrift
{
class PlayerEventHandler;
}
namespace Game
{
class ItemData;
class TokenTarget;
class WorldObjectModel;
} // namespace Game
namespace Game::Models
{
class DragItemViewModel;
class DropItemModel;
class EnemyHealthModel;
class GameUpdateModel;
class HotBarModel;
class InventoryModel;
class PlayerHealthModel;
class ViewsStateModel;
class WorldObjectsModel;
} // namespace Game::Models
namespace Game::Views
{
class ViewsSystem;
}

// Small steps for use inside others.
namespace Game::Tutorial
{
// Shows a tapping hand while the player looks at an object to use or hit: at the button that uses it, or else in the
// middle of the screen. It ends only when its owner ends it.
class TutorialStep_TapHint : public TutorialStepBase
{
public:
    using Condition = std::function<bool(GameObject&)>;
    explicit TutorialStep_TapHint(Condition showTapCondition) : _showTapCondition(std::move(showTapCondition)) {}

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    void UpdateView();
    Ref<Transform> FindButton() const;

    Condition _showTapCondition;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<Models::DragItemViewModel> _dragItemViewModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<Models::ViewsStateModel> _viewsStateModel;
};

// Marks each dropped bag that contains a certain item, and ends as soon as the player has the item. If the item gets
// lost, a new one is dropped in front of the player.
class TutorialStep_TakeItem : public TutorialStepBase
{
public:
    // Returns true while the item can still come from somewhere, so that it doesn't count as lost.
    using Source = std::function<bool()>;
    TutorialStep_TakeItem(std::string itemID, int tokenConfigID, Source hasSource = {})
        : _itemID(std::move(itemID)),
          _tokenConfigID(tokenConfigID),
          _hasSource(std::move(hasSource))
    {
    }

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr WorldObjectID selectableObjectId = WorldObjectID::bag_pickup_floating;

    void OnDropped(const Ref<GameObject>& bag);
    void BringIntoView(GameObject& bag) const;
    void OnAdded(Ref<WorldObjectModel> bag);
    void Mark(GameObject& bag);
    void CheckConditions();
    bool IsIn(const GameObject& bag) const;
    bool IsLost() const;

    std::string _itemID;
    int _tokenConfigID;
    Source _hasSource;
    float _lostFor = 0; // seconds
    Injected<Models::DropItemModel> _dropItemModel;
    Injected<Models::WorldObjectsModel> _worldObjectsModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

// Makes sure that the player has a working tool: if it is lost or worn out, they get a new one in hand once all windows
// are closed. They get it into bare hands, too. It ends only when its owner ends it.
class TutorialStep_KeepTool : public TutorialStepBase
{
public:
    explicit TutorialStep_KeepTool(std::string tool) : _tool(std::move(tool)) {}

protected:
    void OnStart() override;
    void OnEnd() override {}

private:
    void Equip();
    void Check();
    void Give(const ItemData& tool);

    std::string _tool;
    Injected<Models::InventoryModel> _inventoryModel;
    Injected<Models::HotBarModel> _hotBarModel;
    Injected<Models::DropItemModel> _dropItemModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::ViewsStateModel> _viewsStateModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};

// Makes a creature appear, marks it, and ends with its death. A creature that is already dead or gone counts as killed.
class TutorialStep_KillEnemy : public TutorialStepBase
{
public:
    TutorialStep_KillEnemy(const Ref<GameObject>& enemy, LocalizationKeyID message);

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    void CheckConditions();

    Ref<GameObject> _enemy;
    Ref<Models::EnemyHealthModel> _healthModel;
    Ref<TokenTarget> _token;
    LocalizationKeyID _message;
    std::unique_ptr<TutorialStep_KeepTool> _stepKeepTool;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};
} // namespace Game::Tutorial
