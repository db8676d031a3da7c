#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// Whether the objectives that date from before the end of the tutorial have been removed. That happens once.
class FixOldObjectivesModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool fixUsed = false;
        void Describe(Fields& fields) override;
    };

    FixOldObjectivesModel();
    const std::shared_ptr<Data>& _Data() const { return _data; }
    bool FixUsed() const { return _data->fixUsed; }
    void SetFixUsed(bool value);
    Event<> OnFixUsed;

    const std::vector<ObjectiveID> OjbectivesToIgnoreResetObjectives; // reset with each list of tasks

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
