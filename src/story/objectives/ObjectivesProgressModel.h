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
// What the day's tasks remember: which objectives are done, how far the tiers are, and what is on offer. Its controller
// writes it and reads it when it is asked to.
class ObjectivesProgressModel : public Component
{
public:
    struct TierProgress
    {
        int id = 0; // its place among the tiers
        bool done = false;
        void Describe(Fields& fields);
    };
    struct ObjectiveProgress
    {
        int id = 0; // that of the objective's first condition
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
        bool initedRequiredTiers = false; // the first turn was begun
        std::vector<TierProgress> tiersProgress;
        std::vector<StackProgress> stacksProgress; // the offer
        std::vector<ObjectiveProgress> objectivesProgress;
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<Data>& _Data() const { return _data; }
    bool InitedRequiredTiers() const { return _data->initedRequiredTiers; }
    void SetInitedRequiredTiers(bool value);
    // Those that were never written are false.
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
    Event<> OnSave;                 // the offer is to be written down
    Event<> OnSetObjectivewsWindow; // the offer is to be made what was written down
    Event<> OnSaveAsEmpty;
    Event<> OnLoadFromSave;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
