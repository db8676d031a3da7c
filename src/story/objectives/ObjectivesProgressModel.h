#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Objectives
{
class ObjectiveData;
}

namespace Game::Models
{
// The saved state of the daily tasks: the completed objectives, the progress of the tiers, and the tasks on offer. A
// controller fills and reads it on request.
class ObjectivesProgressModel : public Component
{
public:
    struct TierProgress
    {
        int id = 0; // its index among the tiers
        bool done = false;
        void Describe(Fields& fields);
    };
    struct ObjectiveProgress
    {
        int id = 0; // the id of the objective's first condition
        bool done = false;
        void Describe(Fields& fields);
    };
    struct StackProgress
    {
        int id = 0; // of its stack
        std::string selectedObjective;
        int compoziteStackId = 0;
        bool IsCompozite = false;
        void Describe(Fields& fields);
    };
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool initedRequiredTiers = false; // the first turn has begun
        std::vector<TierProgress> tiersProgress;
        std::vector<StackProgress> stacksProgress; // the offer
        std::vector<ObjectiveProgress> objectivesProgress;
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<Data>& _Data() const { return _data; }
    bool InitedRequiredTiers() const { return _data->initedRequiredTiers; }
    void SetInitedRequiredTiers(bool value);
    // States that were never saved are false.
    bool GetTiersState(int id) const;
    void SetTierState(int id, bool done);
    bool GetObjestiveState(int id) const;
    bool GetObjestiveState(const Ref<Objectives::ObjectiveData>& objective) const;
    void SetObjectiveState(int id, bool done);
    const std::vector<StackProgress>& GetStackDatas() const { return _data->stacksProgress; }
    void SetStackDatas(std::vector<StackProgress> list);
    void ClearSave();

    void SaveObjectives() { OnSave(); }
    void SetObjectivewsWindow() { OnSetObjectivewsWindow(); }
    void SaveAsEmpty() { OnSaveAsEmpty(); }
    void LoadFromSave() { OnLoadFromSave(); }
    Event<> OnSave;                 // asks for the offer to be saved
    Event<> OnSetObjectivewsWindow; // asks for the saved offer to be restored
    Event<> OnSaveAsEmpty;
    Event<> OnLoadFromSave;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
