/*
 * Turns the player's way out of a trigger into a change of scene. The side on which they leave it
 * is compared with the side remembered from last time; a change to the front loads the scene
 * ahead, a change to the back the one behind. The move itself is handed to PlayerScenesModel, and
 * a refused step forwards ends in a teleport to the gate's point.
 */
#include "control/scenes/EnvironmentSceneLoader.h"

#include "control/player/TeleportActionGeneric.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/EnvironmentTransitionsModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/extensions/Extensions.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
using Models::EnvironmentTransitionsModel;
using Models::PlayerScenesModel;

REGISTER_TYPE(EnvironmentSceneLoader)

void EnvironmentSceneLoader::OnTriggerExit(Collider& other)
{
    if (!Extensions::InsideLayerMask(other.GetGameObject(), _activatorLayer))
        return;
    // The side is the sign of z in the gate's own space: leaving at z = 1.5 is in front, at z =
    // -1.5 behind.
    const bool isInFront = GetTransform().InverseTransformPoint(other.GetTransform().Position()).z > 0;
    // Whoever steps in and leaves again on the same side hasn't passed the gate.
    if (isInFront == _hasEntered)
        return;
    _hasEntered = isInFront;
    if (!isInFront)
        OnExitZone();
    else if (CanGoTo(_loadedSceneId))
        LoadEnvironmentScene(_loadedSceneId);
    else
    {
        PutBack();
        // The player counts as behind the gate again, so the next walk through it is a new
        // attempt.
        _hasEntered = false;
    }
}

bool EnvironmentSceneLoader::CanGoTo(EnvironmentSceneID sceneId) const
{
    return sceneId != EnvironmentSceneID::None && Core::Model<EnvironmentTransitionsModel>()->CanGoToOtherLocation() &&
           Core::Model<PlayerScenesModel>()->CanGoTo(sceneId);
}

void EnvironmentSceneLoader::OnExitZone()
{
    // None means that no scene lies behind this gate.
    if (_unloadedSceneId != EnvironmentSceneID::None)
        LoadEnvironmentScene(_unloadedSceneId);
}

void EnvironmentSceneLoader::LoadEnvironmentScene(EnvironmentSceneID sceneId)
{
    const Ref<PlayerScenesModel> scenes = Core::Model<PlayerScenesModel>();
    // Listeners hear of the move only if it can take place; TransitionToEnvironment checks again
    // and logs a refusal.
    if (scenes->CanGoTo(sceneId))
        OnPreLoadNextEnvironment();
    scenes->TransitionToEnvironment(sceneId, _destinationPlace);
}

void EnvironmentSceneLoader::PutBack() const
{
    DebugActions::TeleportActionGeneric("teleport", _point->Position()).DoAction();
    // The message explains the refusal by EnvironmentTransitionsModel; if the scene itself can't
    // be entered, the player is put back without one.
    if (!Core::Model<EnvironmentTransitionsModel>()->CanGoToOtherLocation())
        Core::Model<Models::SpesialMessagesModel>()->Refuse(
            "sword", LocalizationKeyID::Why_Attack, LocalizationKeyID::Why_Attack_Help);
}

void EnvironmentSceneLoader::Describe(Fields& fields)
{
    fields("cantChangeEnvironmetnTeleportPoint", _point);
    fields("loadedSceneId", _loadedSceneId);
    fields("unloadedSceneId", _unloadedSceneId);
    fields("activatorLayer", _activatorLayer);
    fields("place", _place);
    fields("destinationPlace", _destinationPlace);
}

void EnvironmentSceneLoader::Methods(MethodList& list)
{
    Component::Methods(list);
    list("OnExitZone", &EnvironmentSceneLoader::OnExitZone);
}
} // namespace Game
