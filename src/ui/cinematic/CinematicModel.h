#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether a scripted sequence plays. Those who play one call StartCinematic and EndCinematic.
class CinematicModel : public Component
{
public:
    void StartCinematic() { OnStartCinematic(); }
    void EndCinematic() { OnEndCinematic(); }
    bool CinematicStarted() const { return _cinematicStarted; }
    void SetCinematicStarted(bool isStarted); // by CinematicController alone

    // Whether a tool that edits quests may put the camera back. In play it stands where the player is.
    bool CanResetInEditor() const { return _canResetInEditor; }
    void SetCanResetInEditor(bool canReset) { _canResetInEditor = canReset; }
    void ResetCameraInPlayMode() const {}

    Event<> OnStartCinematic; // asked for; CinematicStarted may not be set yet
    Event<> OnEndCinematic;
    Event<> OnCinematicActiveStateChanged; // CinematicStarted has changed

private:
    bool _cinematicStarted = false;
    bool _canResetInEditor = false;
};
} // namespace Game::Models
