#pragma once

#include "persistence/DataBase.h"
#include "story/objectives/ObjectiveModel.h"

// The saved form of running objectives. The progress of all conditions is kept in two lists.
namespace Game::Objectives::Data
{
struct ConditionData
{
    std::uint16_t Id = 0; // an index into IntDatas or BoolDatas, depending on the kind of condition
    enum ConditionID ConditionID = ConditionID::None;
    void Describe(Fields& fields);
};
struct ObjectiveData
{
    std::uint16_t Id = 0;
    enum ObjectiveID ObjectiveID = {};
    std::vector<ConditionData> Conditions;
    void Describe(Fields& fields);
};
struct ObjectivesData
{
    std::vector<ObjectiveData> ObjectivesDatas;
    std::vector<int> IntDatas;
    std::vector<bool> BoolDatas;
    void Describe(Fields& fields);
};
} // namespace Game::Objectives::Data

namespace Game::Models
{
// All running objectives. Others refer to one by its id, which is its index in the list: when an objective is removed,
// the ids after it change. A controller creates and saves them.
class ObjectivesModel : public Component
{
public:
    using ObjectiveModel = Objectives::ObjectiveModel;
    using Model = std::shared_ptr<ObjectiveModel>;
    using List = std::vector<Model>;

    class ObjectivesModelData : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        Objectives::Data::ObjectivesData ObjectivesData;
        void Describe(Fields& fields) override;
    };
    static constexpr std::uint16_t NoId = 0xffff;

    const std::shared_ptr<ObjectivesModelData>& Data() const { return _objectivesModelData; }
    const List& ObjectiveModels() const { return _objectiveModels; }
    bool IsReadyData() const { return _isReadyData; } // the saved objectives are loaded
    void UnpackData();
    void PackData();

    Model GetObjective(ObjectiveID id) const { return OnCreate(id).value(); } // makes a new one, which doesn't run yet
    Model CreateAndAddObjective(ObjectiveID id) { return AddObjective(GetObjective(id)); }
    Model AddObjective(Model model);
    void RemoveObjective(Model model);                      // raises the event even if it didn't run
    std::uint16_t GetId(const ObjectiveModel& model) const; // or NoId
    const Model& Get(std::uint16_t id) const { return _objectiveModels.at(id); }
    Model TryGet(std::uint16_t id) const { return id < _objectiveModels.size() ? _objectiveModels[id] : nullptr; }

    Event<ObjectiveModel&> OnAddObjective;
    Event<ObjectiveModel&> OnRemoveObjective;
    Event<> OnReadyData;
    Hook<List(const Objectives::Data::ObjectivesData&)> OnUnpackData;
    Hook<Objectives::Data::ObjectivesData(const List&)> OnPackData;
    Hook<Model(ObjectiveID)> OnCreate;

    void Describe(Fields& fields) override { fields("_objectivesModelData", _objectivesModelData); }

private:
    std::shared_ptr<ObjectivesModelData> _objectivesModelData = Share<ObjectivesModelData>();
    List _objectiveModels;
    bool _isReadyData = false;
};
} // namespace Game::Models
