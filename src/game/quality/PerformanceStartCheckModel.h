#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Whether the frame rate on this device has been checked, and which rate is too slow.
class PerformanceStartCheckModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool performanceChecked = false;
        void Describe(Fields& fields) override;
    };

    int lowFPS = 20;
    float startDelay = 1; // seconds

    bool PerformanceChecked() const { return _data->performanceChecked; }
    void SetPerformanceChecked(bool isChecked);
    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
