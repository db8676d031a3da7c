/*
 * Connects the quest models with their saved records. On Enable, each controller loads its record
 * or fills in start values, hands the result to the model used in play, and writes that model's
 * changes back. For the main quest, the saved numbers are checked before they are used, and the
 * tutorial is brought into line afterwards.
 */
#include "core/controllers/IController.h"
#include "engine/log/Log.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/save/QuestsSaveModels.h"
#include "story/quests/SideQuestsModel.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
using namespace Models;

// Loads the main quest and its stage, and saves each change.
class QuestsSaveController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_questsModel->OnActivateQuest, &QuestsSaveController::SaveQuest);
        Listen(_questsModel->OnActivateStage, &QuestsSaveController::SaveStage);
        if (!Core::Storage::LoadRecord(_questsSaveModel->GetData()))
        {
            _questsSaveModel->SetMainQuestIndex(QuestsModel::k_defaultQuestIndex);
            _questsSaveModel->SetMainQuestStageIndex(QuestsModel::k_defaultStageIndex);
        }
        // Must come before the two activations, which take their numbers from the record that it
        // corrects.
        RepairSaved();
        // The quest goes before the stage, because a stage number has a meaning only within its
        // quest.
        _questsModel->ActivateQuest_Internal(_questsSaveModel->MainQuestIndex());
        _questsModel->ActivateStage_Internal(_questsSaveModel->MainQuestStageIndex());
        RepairTutorial();
    }

private:
    // The save may name a quest or stage that this version lacks. Then the quest starts again, or the one before it.
    void RepairSaved()
    {
        const int saved = _questsSaveModel->MainQuestIndex();
        // Finds the greatest known index that isn't above the saved one. With a default of 10 and
        // quests 10, 20 and 40 known, a saved 30 gives 20 and a saved 40 stays 40. If none fits,
        // the default remains.
        int index = QuestsModel::k_defaultQuestIndex;
        for (const int known : _mainQuestsProvider->QuestsIndexes())
            if (known <= saved)
                index = std::max(index, known);
        // The stage is looked up only if the index is unchanged. A known quest with an unknown
        // stage goes on below too, and keeps its index but returns to the default stage.
        if (index == saved && _questsModel->GetQuest(index)->FindStage(_questsSaveModel->MainQuestStageIndex()))
            return;
        Log::Warning(
            "The save tells of quest " + std::to_string(saved) + ", stage " +
            std::to_string(_questsSaveModel->MainQuestStageIndex()) + ", which doesn't exist");
        _questsSaveModel->SetMainQuestIndex(index);
        _questsSaveModel->SetMainQuestStageIndex(QuestsModel::k_defaultStageIndex);
    }
    // The main quest goes on only after the tutorial. If the tutorial hasn't even started, its record was lost.
    void RepairTutorial()
    {
        _tutorialModel->Init();
        // At the default quest and stage, a tutorial that hasn't started is normal, so nothing is
        // done. Any later stage or quest with such a tutorial leads to its completion below.
        if (_tutorialModel->IsStart() || _tutorialModel->IsComplete() ||
            (_questsSaveModel->MainQuestIndex() == QuestsModel::k_defaultQuestIndex &&
             _questsSaveModel->MainQuestStageIndex() == QuestsModel::k_defaultStageIndex))
            return;
        _tutorialModel->SetIsStart(true);
        _tutorialModel->Complete();
    }
    void SaveQuest()
    {
        int index = 0;
        // If the active quest has no index, the saved one stays as it was, and the -1 from the
        // lookup never reaches the record.
        if (_mainQuestsProvider->TryGetQuestIndex(_questsModel->ActiveQuest(), index))
            _questsSaveModel->SetMainQuestIndex(index);
    }
    void SaveStage() { _questsSaveModel->SetMainQuestStageIndex(_questsModel->ActiveStage()); }

    Injected<QuestsSaveModel> _questsSaveModel;
    Injected<QuestsModel> _questsModel;
    Injected<Providers::MainQuestsProvider> _mainQuestsProvider;
    Injected<TutorialModel> _tutorialModel;
};
REGISTER_TYPE(QuestsSaveController)

// Does the same for all side quests.
class SideQuestsSaveController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        if (!Core::Storage::LoadRecord(_sideQuestsSaveModel->GetData()))
            _sideQuestsSaveModel->SetDefaultProgress();
        // Listening begins only after this call, so nothing that it raises leads to a save.
        _sideQuestsModel->SetProgress(_sideQuestsSaveModel->GetProgress());
        Listen(_sideQuestsModel->OnDataChanged, &SideQuestsSaveController::Save);
    }

private:
    void Save() { _sideQuestsSaveModel->SaveProgress(_sideQuestsModel->GetProgress()); }

    Injected<SideQuestsSaveModel> _sideQuestsSaveModel;
    Injected<SideQuestsModel> _sideQuestsModel;
};
REGISTER_TYPE(SideQuestsSaveController)
} // namespace Game::Controllers
