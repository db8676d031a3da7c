/*
 * Rolls against a chance that moves with the current run of equal results. A roll must be
 * registered before the chance is calculated, because the calculation reads the last result and
 * the run.
 */
#include "activities/encounters/ProgressiveSmartDice.h"

#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"

namespace Game::Encounters
{
ProgressiveSmartDice::ProgressiveSmartDice(float baseChance, float chanceStep)
    : _baseChance(baseChance),
      _chanceStep(chanceStep),
      _chance(baseChance)
{
}

bool ProgressiveSmartDice::GetRollResult()
{
    const bool isSuccess = Application::Current().GetRandom().Value() <= _chance;
    RegisterResult(isSuccess);
    CalculateChance();
    return isSuccess;
}

void ProgressiveSmartDice::RegisterResult(bool result)
{
    const bool isOther = _lastResult && *_lastResult != result;
    _resultCombo = isOther ? 0 : _resultCombo + 1;
    _lastResult = result;
}

void ProgressiveSmartDice::CalculateChance()
{
    // With base 0.5 and step 0.25, two failures at the start give 0.75 and then 1. The success
    // that follows sets the run to 0, so the chance is 0.5 again; another success makes it 0.25.
    const float change = _chanceStep * static_cast<float>(_resultCombo);
    _chance = Math::Clamp01(_baseChance + (*_lastResult ? -change : change));
}
} // namespace Game::Encounters
