#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
}
namespace Sundrift::Building
{
class BuildingPiece;
}

namespace Game::Models
{
// The thing that the player is moving: a piece that was put down, or a part of a construction. Other code asks for a
// move here, and listens to its events.
class ReplaceBuildingModel : public Component
{
public:
    using Piece = Ref<Sundrift::Building::BuildingPiece>;
    using Part = Ref<Framewright::Runtimes::PartBehaviour>;

    // Begin a move that is paid for. They do nothing if the argument is none.
    void ReplaceBuilding(const Piece& piece);
    void ReplaceConstruction(const Part& part);
    Event<> OnReplaceBuilding;
    Event<> OnReplaceConstruction;

    // Puts down the thing that is being moved.
    void PlaceReplacedBuilding();
    Event<> OnPlaceReplacedBuilding;
    Event<> OnPlaceReplacedConstruction;

    bool BuildingReplaceActive() const { return _buildingReplaceActive; }
    bool ConstructionReplaceActive() const { return _constructionReplaceActive; }
    bool IsMoving() const { return _buildingReplaceActive || _constructionReplaceActive; }
    void SetReplaceBuildingActive(bool isActive);
    void SetReplaceConstructionActive(bool isActive);
    Event<> OnReplaceBuildingActiveChanged;
    Event<> OnReplaceConstructionActiveChanged;

    // The last things that were moved; kept when the move is over.
    Piece Building;
    Part ConstructionpPartBehaviour;

private:
    bool _buildingReplaceActive = false;
    bool _constructionReplaceActive = false;
};
} // namespace Game::Models
