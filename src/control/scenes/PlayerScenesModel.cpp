/*
 * Keeps the record of a move between scenes and announces its stages, while PlayerScenesController
 * does the loading. TransitionToEnvironment stores the destination, saves it and raises the events
 * that start the work; EnvironmentLoaded clears that record and reports the arrival. Between the
 * two, the loading flag refuses any further move.
 */
#include "control/scenes/PlayerScenesModel.h"

#include "control/scenes/EnvironmentTransitions.h"
#include "core/injection/InjectionMapper.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/Format.h"

namespace Game::Models
{
using Providers::EnvironmentTransition;
using Providers::EnvironmentTransitionProvider;
using Providers::SceneNamesProvider;

REGISTER_TYPE(PlayerScenesModel, Order::Model)
REGISTER_TYPE_AS("PlayerScenesModel.Data", PlayerScenesModel::Data)

void PlayerScenesModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ActiveEnvironmentSceneID", ActiveEnvironmentSceneID);
    fields("DestinationIndex", DestinationIndex);
    fields("HasDestinationIndex", HasDestinationIndex);
    fields("SceneTransition", SceneTransition);
}

// Like the setters below, changes the field and then reports it with ChangeData; writing to a
// field directly leaves that report to a later call.
void PlayerScenesModel::Data::SetSceneID(EnvironmentSceneID id)
{
    ActiveEnvironmentSceneID = id;
    ChangeData();
}
void PlayerScenesModel::Data::SetDestinationIndex(int index)
{
    DestinationIndex = index;
    ChangeData();
}
void PlayerScenesModel::Data::SetHasDestinationIndex(bool has)
{
    HasDestinationIndex = has;
    ChangeData();
}
void PlayerScenesModel::Data::SetSceneTransition(bool isOnTheWay)
{
    SceneTransition = isOnTheWay;
    ChangeData();
}

bool PlayerScenesModel::IsPlayerHeld() const
{
    // Either reason is enough: the controller still holds the player, or the scene's dependencies
    // aren't injected yet.
    return HoldsPlayer || !Core::Model<Core::InjectionModel>()->SceneDependenciesInjected();
}

bool PlayerScenesModel::CanGoTo(EnvironmentSceneID id) const
{
    const auto names = Core::Model<SceneNamesProvider>();
    // The loading flag is true from the beginning, so no move is possible before the first
    // EnvironmentLoaded.
    return !_sceneLoading && SceneFiles::Exists((*names)[id]);
}

void PlayerScenesModel::TransitionToEnvironment(EnvironmentSceneID id, Ref<EnvironmentTransition> destinationPlace)
{
    if (!CanGoTo(id))
    {
        Log::Error(Text::Format("The player can't go to {0} now", NameOf(id)));
        // The other overload sets this before it calls here; a refused move mustn't leave it on
        // for a later arrival.
        MoveToDefaultTransitionPoint = false;
        return;
    }
    _destinationPlace = std::move(destinationPlace);
    _data->SceneTransition = true;
    int index;
    const auto numbers = Core::Model<EnvironmentTransitionProvider>();
    _data->HasDestinationIndex = numbers->TryGetTransitionIndex(_destinationPlace, index);
    // For a place without a number the search gives -1, which isn't stored; the flag tells readers
    // to ignore the old number.
    if (_data->HasDestinationIndex)
        _data->DestinationIndex = index;

    // Raised before the scene is set, so listeners can still ask which scene is being left.
    OnPreEnvironmentChange();
    _data->SetSceneID(id); // also saves the changes above, so that a game that ends here isn't left half way
    // Set before the event, so that a listener that asks for another move is refused.
    _sceneLoading = true;
    OnEnvironmentChange();
}

void PlayerScenesModel::TransitionToEnvironment(EnvironmentSceneID id, bool moveToDefaultEnvironmentPoint)
{
    // Must be set before the call, which raises the events that start the change; the flag is read
    // when the player is placed.
    MoveToDefaultTransitionPoint = moveToDefaultEnvironmentPoint;
    TransitionToEnvironment(id, nullptr);
}

void PlayerScenesModel::EnvironmentLoaded()
{
    // The record of the move is cleared before the events, so listeners see it as finished and can
    // begin another.
    _data->SetSceneTransition(false);
    _sceneLoading = false;
    _data->SetHasDestinationIndex(false);
    MoveToDefaultTransitionPoint = false;
    OnPreEnvironmentLoaded();
    OnEnvironmentLoaded();
    // From now on the controller doesn't wait for a zone when it ends a move.
    LoadedAnyZone = true;
}

void PlayerScenesModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_pauseTimeAfterSceneLoaded", PauseTimeAfterSceneLoaded);
    fields("_defaultSceneID", _defaultSceneID);
}
} // namespace Game::Models
