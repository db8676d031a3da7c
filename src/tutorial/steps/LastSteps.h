#pragma once

#include "engine/time/Routine.h"
#include "tutorial/steps/SubSteps.h"

namespace Game::Models
{
class CoroutineModel;
class InventoryLootViewModel;
class LootGroupModel;
class PuzzlesModel;
class TokensModel;
} // namespace Game::Models
namespace Game::Puzzles
{
class TriggeredDoorWithChest;
}

namespace Game::Tutorial
{
// A wolf is to be killed.
class TutorialStep_KillFirstEnemy : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    std::unique_ptr<TutorialStep_KillEnemy> _step;
};

// Buttons are to be hit until a door opens, and the chest behind it is to be emptied. Who has no room may leave it.
class TutorialStep_Puzzle : public TutorialStepBase
{
public:
    using TutorialStepBase::TutorialStepBase;

protected:
    void OnStart() override;
    void OnEnd() override;

private:
    static constexpr const char* tutorialPuzzleName = "Skull Buttons Puzzle";
    static constexpr const char* triggerTokenName = "Trigger";
    static constexpr const char* chestTokenName = "LootContainer";
    static constexpr int tokenId = 0;

    Routine Begin();
    void CheckState();
    void OnRemove(Ref<WorldObjectModel> object);
    void OnLootWindow();
    void UpdateTriggerTokens();
    void HideTokens();
    void FindChest();

    Ref<Puzzles::TriggeredDoorWithChest> _tutorialPuzzle;
    Ref<WorldObjectModel> _chestWorldObjectModel;
    bool _wasOpen = false; // the chest
    int _coroutineId = -1;
    Injected<Models::PuzzlesModel> _puzzlesModel;
    Injected<Models::TokensModel> _tokensModel;
    Injected<Models::WorldObjectsModel> _worldObjectsModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Models::InventoryLootViewModel> _inventoryLootViewModel;
    Injected<Models::LootGroupModel> _lootGroupModel;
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

    int _coroutineIndex = -1;
    Injected<Models::CoroutineModel> _coroutineModel;
};
} // namespace Game::Tutorial
