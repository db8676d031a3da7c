#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
}

namespace Game::Models
{
// Drives the builder of the scene for the game: selects a part, shows its preview, turns it and puts it down.
class BuildingProcessModel : public Component
{
public:
    using Part = Framewright::Runtimes::PartBehaviour;

    void StartBuild();
    void CancelBuild();
    bool IsBuildingEnabled() const { return _isBuildingEnabled; }
    Event<> OnBuildingStarted;
    Event<> OnBuildingEnded;

    // The selected part appears with the next preview.
    void SelectBuildItem(const Ref<Part>& part);
    void SelectBuildItem(int id);
    Ref<Part> SelectedPart() const; // the template, or none

    // These do something only between StartBuild and CancelBuild.
    void Place();
    void Rotate(float x, float y, float z); // degrees
    void Rotate(float angle) { Rotate(0, angle, 0); }

    void PlacePart() { OnPartPlaced(); }
    void PlacePartStable(const Ref<GameObject>& part) { OnPartPlacedStable(part); }
    Event<> OnPartPlaced;
    Event<Ref<GameObject>> OnPartPlacedStable; // the part has enough support

private:
    bool _isBuildingEnabled = false;
};
} // namespace Game::Models
