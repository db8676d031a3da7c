/*
 * Declares the closing steps, which differ mainly in their base: the kill is handed to a wrapped
 * step, the puzzle builds on the window handling of TutorialStep_Loot, and the final message needs
 * only a timer.
 */
#pragma once

#include "engine/time/Routine.h"
#include "tutorial/steps/LootSteps.h"
#include "tutorial/steps/StepTemplates.h"

namespace Game::Models
{
class CoroutineModel;
class PuzzlesModel;
class TokensModel;
} // namespace Game::Models
namespace Game::Puzzles
{
class TriggeredDoorWithChest;
}

namespace Game::Tutorial
{
// The player has to kill a wolf.
class TutorialStep_KillFirstEnemy : public TutorialStep_Wrapper_Teamplate
{
public:
    explicit TutorialStep_KillFirstEnemy(Ref<TutorialEvent> started);
};

// The player has to hit buttons until a door opens, and then to empty the chest behind it.
class TutorialStep_Puzzle : public TutorialStep_Loot
{
public:
    using TutorialStep_Loot::TutorialStep_Loot;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr const char* tutorialPuzzleName = "Skull Buttons Puzzle";
    // A prefix, completed with the index of the trigger, as in Trigger0.
    static constexpr const char* triggerTokenName = "Trigger";
    static constexpr const char* chestTokenName = "LootContainer";
    static constexpr int tokenId = 0;

    Routine Begin();
    void CheckState();
    void OnRemove(Ref<WorldObjectModel> object);
    // Tells the base class whether the open window belongs to the puzzle's chest.
    bool IsTargetSelected() const override;
    void UpdateTriggerTokens();
    void HideTokens();
    void FindChest();

    // Null until Begin finds the puzzle and again after OnEnd. The handlers use it untested, since
    // they are subscribed only once it is set.
    Ref<Puzzles::TriggeredDoorWithChest> _tutorialPuzzle;
    // Filled by FindChest only after the puzzle is activated.
    Ref<WorldObjectModel> _chestWorldObjectModel;
    int _coroutineId = -1;
    Injected<Models::PuzzlesModel> _puzzlesModel;
    Injected<Models::TokensModel> _tokensModel;
    Injected<Models::WorldObjectsModel> _worldObjectsModel;
    Injected<Models::CoroutineModel> _coroutineModel;
};

class TutorialStep_FinalMessage : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr float messageDuration = 6; // seconds

    Routine EndLater();

    // Is -1 before the start and again after OnEnd.
    int _coroutineIndex = -1;
    Injected<Models::CoroutineModel> _coroutineModel;
};
} // namespace Game::Tutorial
