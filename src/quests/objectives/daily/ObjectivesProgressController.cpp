/*
 * Moves the offer of daily tasks between the game's live data and the progress model that is
 * stored. When enabled, it loads the stored data and then answers the progress model's events. A
 * save gathers the done flags, the states of the tiers and the selected tasks; the other events
 * load again, clear the save or reset the window.
 */
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "persistence/StorageModel.h"
#include "story/objectives/ObjectivesProgressModel.h"
#include "story/objectives/ObjectivesWindowModel.h"

namespace Game::Controllers
{
using Models::ObjectivesProgressModel;

// Saves and restores the offer of the daily tasks.
class ObjectivesProgressController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ObjectivesProgressController;
        // The first load is called directly, since OnLoadFromSave has no listener here yet.
        LoadFromSaveHandler();
        Listen(_objectivesProgressModel->OnSave, &Self::OnSaveHandler);
        Listen(_objectivesProgressModel->OnSetObjectivewsWindow, &Self::OnSetObjectivewsWindowHandler);
        Listen(_objectivesProgressModel->OnSaveAsEmpty, &Self::OnSaveAsEmptyHandler);
        Listen(_objectivesProgressModel->OnLoadFromSave, &Self::LoadFromSaveHandler);
    }

private:
    void LoadFromSaveHandler() { _storageModel->TryProcessing(_objectivesProgressModel->_Data()); }
    void OnSaveAsEmptyHandler() { _objectivesProgressModel->ClearSave(); }
    void OnSetObjectivewsWindowHandler() { _objectivesWindowModel->Reset(); }

    void OnSaveHandler()
    {
        // The flag is stored under the id of the objective's first condition, so an objective must
        // have at least one condition.
        for (const Ref<Objectives::ObjectiveData>& objective : _objectivesProvider->All())
            _objectivesProgressModel->SetObjectiveState(objective->Conditions().at(0)->Id(), objective->Done);
        const std::vector<bool> tiers = _objectivesWindowModel->RequiredTiersStates();
        // Tiers are stored by position: states of {true, false} set tier 0 to true and tier 1 to
        // false.
        for (std::size_t i = 0; i < tiers.size(); ++i)
            _objectivesProgressModel->SetTierState(static_cast<int>(i), tiers[i]);
        // Holds ids and names instead of pointers, in the order of the selection.
        std::vector<ObjectivesProgressModel::StackProgress> offer;
        for (const auto& entry : _objectivesWindowModel->SelectedObjectivesData())
            offer.push_back({_stacksProvider->GetID(entry->Stack()), entry->ObjectiveName()});
        _objectivesProgressModel->SetStackDatas(std::move(offer));
    }

    Injected<ObjectivesProgressModel> _objectivesProgressModel;
    Injected<Core::Storage::StorageModel> _storageModel;
    Injected<Objectives::ObjectivesProvider> _objectivesProvider;
    Injected<Objectives::Stacks::StacksProvider> _stacksProvider;
    Injected<Models::ObjectivesWindowModel> _objectivesWindowModel;
};
REGISTER_TYPE(ObjectivesProgressController)
} // namespace Game::Controllers
