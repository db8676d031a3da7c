#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// How far the player is in the tutorial. The whole game asks here whether it runs or is complete. A reset of the game
// keeps it.
class TutorialModel : public Core::Storage::InitableModel
{
public:
    class TutorialModelData : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool isActive = false;
        bool IsComplete = false;
        bool IsStart = false;
        bool IsHasObjectiveId = false;
        bool ResetedToConstruction = false;
        bool IsPostTutorialCompleated = false;
        std::uint16_t ObjectiveId = 0;
        int Step = 0;
        void Describe(Fields& fields) override;
    };
    static constexpr int STEPS_COUNT = 13;

    bool IsActive() const { return _data->isActive; }
    bool IsComplete() const { return _data->IsComplete; }
    bool IsStart() const { return _data->IsStart; }
    bool IsTutorialNow() const { return IsStart() && !IsComplete(); }
    int Step() const { return _data->Step; }
    bool FirstStepNotBegin() const { return Step() <= 0; }

    void StartTutorial();    // a new game
    void ActivateTutorial(); // its steps run from now on
    void SetStep(int step);
    void SetNextStep(); // the last one completes it
    void CompleteTutorial();
    // Back to the first step of a started game, without events.
    void ResetTutorial();

    Event<> OnStart;
    Event<> OnIsActiveChanged;
    Event<> OnStepChanged;
    Event<> OnComplete;

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<TutorialModelData> _data = Share<TutorialModelData>();
};
} // namespace Game::Models
