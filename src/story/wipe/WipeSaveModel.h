#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Remembers whether the saves of an earlier version may still have to be deleted. A reset of the game keeps it, so that
// players of this version never lose anything.
class WipeSaveModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool tryPerformAction = true; // true without a record: earlier versions didn't write one
        void Describe(Fields& fields) override;
    };

    bool TryPerformAction() const { return _data->tryPerformAction; }
    void SetTryPerformAction(bool value);

    void OnEnable() override;
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
