/*
 * Answers the objectives model when it wants an objective created, packed or unpacked, and joins
 * the saved values with the definitions from the provider. Packing puts all condition values into
 * two flat lists, one of ints and one of bools, and each saved condition keeps an index into one
 * of them. Unpacking follows the definition as it is now and takes over only the values that still
 * fit, so definitions may change between saves.
 */
#include "core/controllers/IController.h"
#include "engine/log/Log.h"
#include "persistence/StorageModel.h"
#include "quests/objectives/conditions/ConditionMappers.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/ObjectivesWindowModel.h"

namespace Game::Objectives
{
using Models::ObjectivesModel;

// Creates objectives, and converts them to and from their saved form.
class ObjectivesController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ObjectivesController;
        // These handlers come first because UnpackData below relies on one of them. The storage
        // gets the data before it is unpacked, and saving is listened to last, so that a save
        // can't pack the list before it has been loaded.
        Listen(_objectivesModel->OnUnpackData, &Self::UnpackData);
        Listen(_objectivesModel->OnPackData, &Self::PackData);
        Listen(_objectivesModel->OnCreate, &Self::Make);
        _storageModel->TryProcessing(_objectivesModel->Data());
        _objectivesModel->UnpackData();
        Listen(_storageModel->OnPackData, &Self::OnPackDataHandler);
    }

private:
    using List = ObjectivesModel::List;

    void OnPackDataHandler() { _objectivesModel->PackData(); }

    // Conditions of a new objective get no value, so they begin at their default. Whether it can
    // be rerolled is asked of the window model, while UnpackData passes true for loaded ones.
    ObjectivesModel::Model Make(ObjectiveID id)
    {
        const Ref<ObjectiveData> definition = (*_objectivesProvider)[id];
        ObjectiveModel::ConditionModels conditions;
        for (const auto& condition : definition->Conditions())
            conditions.push_back(Share<ConditionModel>(
                condition->ConditionID(), MakeConditionDataModel((*_conditionDataMapper)[condition->ConditionID()]),
                condition));
        return Share<ObjectiveModel>(
            id, definition, std::move(conditions), _objectivesWindowModel->CanRerollObjective(id));
    }

    Data::ObjectivesData PackData(const List& objectives)
    {
        Data::ObjectivesData data;
        for (const auto& objective : objectives)
        {
            // This reference stays valid while the conditions are packed, since PackValue adds to
            // the value lists only and not to ObjectivesDatas.
            Data::ObjectiveData& saved = data.ObjectivesDatas.emplace_back();
            saved.Id = static_cast<std::uint16_t>(data.ObjectivesDatas.size() - 1);
            saved.ObjectiveID = objective->ObjectiveID();
            for (const auto& condition : objective->Conditions())
                saved.Conditions.push_back(
                    {PackValue(condition->ConditionDataModel(), data), condition->ConditionID()});
        }
        return data;
    }
    // Returns the index of the value.
    static std::uint16_t PackValue(const IConditionDataModel& condition, Data::ObjectivesData& data)
    {
        const auto add = [](auto& list, auto value)
        {
            list.push_back(value);
            return static_cast<std::uint16_t>(list.size() - 1);
        };
        // Ints and bools are counted separately: if one int is stored already, the next int gets
        // index 1, while the first bool gets 0. A condition has to be one of the two kinds, as the
        // reference cast below throws for any other.
        if (const auto* const count = dynamic_cast<const IProgress<int>*>(&condition))
            return add(data.IntDatas, count->Value());
        return add(data.BoolDatas, dynamic_cast<const IProgress<bool>&>(condition).Value());
    }

    List UnpackData(const Data::ObjectivesData& data)
    {
        List objectives;
        for (const Data::ObjectiveData& saved : data.ObjectivesDatas)
            if (const Ref<ObjectiveData> definition = _objectivesProvider->Find(saved.ObjectiveID))
                objectives.push_back(Share<ObjectiveModel>(
                    saved.ObjectiveID, definition, UnpackConditions(saved, *definition, data), true));
            else
                Log::Warning(
                    "A saved task is left out: there is no objective " + std::to_string(int(saved.ObjectiveID)));
        return objectives;
    }
    // Creates the objective's present conditions. Those that weren't saved, or were of another kind, start anew.
    ObjectiveModel::ConditionModels UnpackConditions(
        const Data::ObjectiveData& saved, const ObjectiveData& definition, const Data::ObjectivesData& data)
    {
        ObjectiveModel::ConditionModels conditions;
        for (const auto& condition : definition.Conditions())
        {
            const ConditionDataTypeID type = (*_conditionDataMapper)[condition->ConditionID()];
            int value = 0;
            // Each pass adds one condition, so the size is the place of the present one. If 5 and
            // 8 were saved and the definition now has 5, 9 and 8, only 5 keeps its value: 9 meets
            // the saved 8, and the new 8 lies past the end.
            if (const std::size_t place = conditions.size();
                place < saved.Conditions.size() && saved.Conditions[place].ConditionID == condition->ConditionID())
            {
                // The condition's type decides which list the index belongs to. An index outside
                // that list leaves the value at 0, and a bool is carried as 0 or 1.
                const std::size_t id = saved.Conditions[place].Id;
                if (type == ConditionDataTypeID::Int && id < data.IntDatas.size())
                    value = data.IntDatas[id];
                else if (type == ConditionDataTypeID::Bool && id < data.BoolDatas.size())
                    value = data.BoolDatas[id];
            }
            conditions.push_back(
                Share<ConditionModel>(condition->ConditionID(), MakeConditionDataModel(type, value), condition));
        }
        return conditions;
    }

    Injected<ConditionDataMapper> _conditionDataMapper;
    Injected<ObjectivesProvider> _objectivesProvider;
    Injected<ObjectivesModel> _objectivesModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Models::ObjectivesWindowModel> _objectivesWindowModel;
};
REGISTER_TYPE(ObjectivesController)
} // namespace Game::Objectives
