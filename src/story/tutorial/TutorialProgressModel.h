/*
 * Passes the tutorial's start, steps and completion on to listeners as events, and keeps a saved
 * record beside them. Only a step changes that record by itself.
 */
#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The last tutorial step reported to analytics. A reset of the game keeps it.
class TutorialProgressModel : public Core::Storage::InitableModel
{
public:
    class TutorialProgressData : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int _lastTutorialStep = 0;
        bool _startSended = false;
        void Describe(Fields& fields) override;
    };

    int LastTutorialStep() const { return _data->_lastTutorialStep; }
    void SetLastTutorialStep(int step);
    bool StartSended() const { return _data->_startSended; }
    void SetStartSended(bool isSent);

    // Leaves _startSended as it is; the flag has to be set separately through SetStartSended.
    void TutorialStart() { OnTutorialStart(); }
    void TutorialStep(int step);
    void TutorialCompleted() { OnTutorialCompleted(); }

    Event<> OnTutorialStart;
    Event<int> OnTutorialStep;
    Event<> OnTutorialCompleted;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    // Shared, because DataBase() hands this same record to the base class.
    std::shared_ptr<TutorialProgressData> _data = Share<TutorialProgressData>();
};
} // namespace Game::Models
