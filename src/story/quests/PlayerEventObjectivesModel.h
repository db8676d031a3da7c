#pragma once

#include "core/ids/Ids.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// The single objective that a special event gives the player beside the daily tasks.
class PlayerEventObjectivesModel : public Core::Storage::InitableModel
{
public:
    class EventObjectivesData : public Core::Storage::DataBase
    {
    public:
        bool IsHasObjectiveId = false; // an objective is running
        std::uint16_t ObjectiveId = 0; // its id in ObjectivesModel
        void Describe(Fields& fields) override;
    };

    const EventObjectivesData& Data() const { return *_data; }
    bool IsObjectiveNow() const { return _data->IsHasObjectiveId; }
    void Save(std::uint16_t id);
    void ResetHasObjective();

    enum ObjectiveID CurrentObjectiveID() const { return _currentObjectiveID; }
    void SetCurrentObjectiveID(enum ObjectiveID id) { _currentObjectiveID = id; }
    void StartObjective(enum ObjectiveID id);
    void EndObjective();
    Event<> OnStartObjective;
    Event<> OnEndObjective; // raised while it is still the current one

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    std::shared_ptr<EventObjectivesData> _data = Share<EventObjectivesData>();
    enum ObjectiveID _currentObjectiveID = {};
};
} // namespace Game::Models
