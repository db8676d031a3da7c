#pragma once

#include <optional>

namespace Game::Encounters
{
// A die that evens out luck: each success in a row makes the next one less likely, and each failure more likely.
class ProgressiveSmartDice
{
public:
    ProgressiveSmartDice(float baseChance, float chanceStep);
    bool GetRollResult();

    float Chance() const { return _chance; } // for the next roll
    const std::optional<bool>& LastResult() const { return _lastResult; }
    int ResultCombo() const { return _resultCombo; }

private:
    void RegisterResult(bool result);
    void CalculateChance();

    float _baseChance;
    float _chanceStep;
    float _chance;
    std::optional<bool> _lastResult;
    int _resultCombo = 0; // equal results since the last change
};
} // namespace Game::Encounters
