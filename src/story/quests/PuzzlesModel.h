#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Puzzles
{
class TriggeredDoorWithChest;
}

namespace Game::Models
{
// The puzzles of the loaded places. Reports when one is solved.
class PuzzlesModel : public Component
{
public:
    using Puzzle = Ref<Puzzles::TriggeredDoorWithChest>;

    void PuzzleActivated(const std::string& puzzleName) { OnPuzzleActivated(puzzleName); }
    Event<const std::string&> OnPuzzleActivated;

    const std::vector<Puzzle>& ActivePuzzles() const { return _activePuzzles; } // whether they are switched on or not
    void AddActivePuzzle(const Puzzle& puzzle);
    void RemoveActivePuzzle(const Puzzle& puzzle);

private:
    std::vector<Puzzle> _activePuzzles;
};
} // namespace Game::Models
