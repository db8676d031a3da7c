#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// How far the player has ever come in the steps of the tutorial, in the numbers that are reported.
class ZuzadoTutorialModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int _analyticsStep = 0;
        void Describe(Fields& fields) override;
    };

    int AnalyticsStep() const { return _data->_analyticsStep; }
    // Only ever grows.
    void SetAnalyticsStep(int index);
    Event<> OnAnalyticsStepChanged;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
