#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Hints that are shown over a dark screen, one after another.
class DarkScreenHints : public Core::Storage::InitableModel
{
public:
    int StepToShowScreen() const { return _stepToShowScreen; } // the step of the tutorial that shows them
    int ControlStep() const { return _controlStep; }           // the next hint; counts from 1
    bool CanShowSteps() const { return _controlStep < _controlStepsCount; }
    bool IsControlStepsOver() const { return _controlStep >= _controlStepsCount + 1; }
    virtual void NextStep();
    Event<> OnNextStep;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return {}; }

    int _stepToShowScreen = 0;
    int _controlStepsCount = 0;
    int _controlStep = 1;
};

// Explains the controls at the start of the tutorial. They are shown only once, even after a reset of the game.
class TutorialDarkScreenModel : public DarkScreenHints
{
public:
    class ShowData : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool HasShown = false;
        void Describe(Fields& fields) override;
    };

    bool HasShown() const { return _showData->HasShown; } // shown and closed again
    void SetHasShown(bool hasShown);
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _showData; }

    std::shared_ptr<ShowData> _showData = Share<ShowData>();
};

// Explains the window of tasks after the tutorial.
class TutorialObjectivesDarkScreenModel : public DarkScreenHints
{
public:
    float ShowDelay() const { return _showDelay; } // seconds
    void NextStep() override;
    Event<> OnStepsOver;
    void Describe(Fields& fields) override;

private:
    float _showDelay = 0;
};
} // namespace Game::Models
