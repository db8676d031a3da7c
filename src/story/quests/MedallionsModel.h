#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The medallions that the player has found. They are hidden in the world, and each has an id.
class MedallionsModel : public Core::Storage::InitableModel
{
public:
    struct CollectableData
    {
        std::string id;
        bool collected = false;
        void Describe(Fields& fields);
    };
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<CollectableData> collectables; // in the order they were found
        void Describe(Fields& fields) override;
    };

    int Total() const { return _totalCount; }
    const std::string& Icon() const { return _icon; }
    int Collected() const;
    bool IsCollected(std::string_view id) const;
    void SetCollected(std::string_view id);
    void Clear();
    Event<> OnCollect;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    int _totalCount = 1;
    std::string _icon;
};
} // namespace Game::Models
