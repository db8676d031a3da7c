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
// What the player is moving of all that stands: a piece that was put down, or a part of a construction. Others ask for
// a move here, and hear of it.
class ReplaceBuildingModel : public Component
{
public:
    using Piece = Ref<Sundrift::Building::BuildingPiece>;
    using Part = Ref<Framewright::Runtimes::PartBehaviour>;

    // Begin a move that is paid for. Nothing happens without something to move.
    void ReplaceBuilding(const Piece& piece);
    void ReplaceConstruction(const Part& part);
    Event<> OnReplaceBuilding;
    Event<> OnReplaceConstruction;

    // Puts down what is moved.
    void PlaceReplacedBuilding();
    Event<> OnPlaceReplacedBuilding;
    Event<> OnPlaceReplacedConstruction;

    bool BuildingReplaceActive() const { return _buildingReplaceActive; }
    bool ConstructionReplaceActive() const { return _constructionReplaceActive; }
    void SetReplaceBuildingActive(bool isActive);
    void SetReplaceConstructionActive(bool isActive);
    Event<> OnReplaceBuildingActiveChanged;
    Event<> OnReplaceConstructionActiveChanged;

    // The last ones; they stay when the move is over.
    Piece Building;
    Part ConstructionpPartBehaviour;

private:
    bool _buildingReplaceActive = false;
    bool _constructionReplaceActive = false;
};
} // namespace Game::Models
