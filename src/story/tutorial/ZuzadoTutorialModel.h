#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The farthest tutorial step that the player has ever reached, in the numbers used for analytics.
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
    // Ignores lower steps than the present one.
    void SetAnalyticsStep(int index);
    Event<> OnAnalyticsStepChanged;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
