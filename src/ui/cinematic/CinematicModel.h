#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether a scripted sequence is playing. The code that plays one calls StartCinematic and EndCinematic.
class CinematicModel : public Component
{
public:
    void StartCinematic() { OnStartCinematic(); }
    void EndCinematic() { OnEndCinematic(); }
    bool CinematicStarted() const { return _cinematicStarted; }
    void SetCinematicStarted(bool isStarted); // called only by CinematicController

    // Whether a tool that edits quests may reset the camera. In the running game the camera stays with the player.
    bool CanResetInEditor() const { return _canResetInEditor; }
    void SetCanResetInEditor(bool canReset) { _canResetInEditor = canReset; }
    void ResetCameraInPlayMode() const {}

    Event<> OnStartCinematic; // requested; CinematicStarted may not be set yet
    Event<> OnEndCinematic;
    Event<> OnCinematicActiveStateChanged; // CinematicStarted has changed

private:
    bool _cinematicStarted = false;
    bool _canResetInEditor = false;
};
} // namespace Game::Models
