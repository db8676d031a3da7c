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
    // Whether a monument for so many has risen since the start of the game, and the player hasn't been there yet.
    bool IsMonumentNew(int medallions) const { return medallions > _visited && medallions <= Collected(); }
    void VisitMonument(int medallions) { _visited = std::max(_visited, medallions); }
    Event<> OnCollect;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override { _visited = std::max(_visited, Collected()); }

    std::shared_ptr<Data> _data = Share<Data>();
    int _totalCount = 1;
    int _visited = 0; // the highest number of medallions whose monument the player knows
    std::string _icon;
};
} // namespace Game::Models
