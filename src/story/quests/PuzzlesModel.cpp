/*
 * Keeps each active puzzle listed once by its identity: adding one that is already there drops the
 * old entry and appends the new one.
 */
#include "story/quests/PuzzlesModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PuzzlesModel, Order::Model)

void PuzzlesModel::AddActivePuzzle(const Puzzle& puzzle)
{
    RemoveActivePuzzle(puzzle);
    _activePuzzles.push_back(puzzle);
}

void PuzzlesModel::RemoveActivePuzzle(const Puzzle& puzzle)
{
    std::erase_if(_activePuzzles, [&](const Puzzle& known) { return known.Identity() == puzzle.Identity(); });
}
} // namespace Game::Models
