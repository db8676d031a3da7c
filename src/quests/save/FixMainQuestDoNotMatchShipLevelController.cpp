#include "base/shelter/SheltersModel.h"
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "persistence/StorageModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/save/QuestsSaveModels.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
using namespace Models;

// Each chapter of the story belongs to a level of the ship. If they differ in a save, the story continues at the start
// of the chapter that fits the ship.
class FixMainQuestDoNotMatchShipLevelController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        const Ref<ShelterModel> ship = (*_shelterModelsProvider)[ShelterModelID::Ship];
        ship->Init();
        _tutorialModel->Init();
        if (!_tutorialModel->IsComplete())
            return;
        const int chapter = _questsModel->GetChapter();
        // A backup that was restored in part may lack the record of a ship that was bought, and a damaged one may hold
        // any number.
        const bool isMissing =
            _sheltersModel->IsBuyed(ShelterModelID::Ship) && !_storageModel->IsHasSave(*ship->GetData());
        if (isMissing || ship->Level() < 0 || ship->Level() > ship->LevelMax())
            ship->SetLevel(chapter);
        // In the last stage of a chapter, the ship already has its next level while the upgrade's cutscene plays.
        const bool isUpgraded = _questsModel->IsLastStage() && chapter + 1 == ship->Level();
        int index = 0;
        if (chapter == ship->Level() || isUpgraded || !_questsModel->TryGetQuetsIndexByChapter(ship->Level(), index))
            return;
        _questsModel->ActivateQuest_Internal(index);
        _questsModel->ActivateStage_Internal(QuestsModel::k_defaultStageIndex);
        _questsSaveModel->SetMainQuestIndex(index);
        _questsSaveModel->SetMainQuestStageIndex(QuestsModel::k_defaultStageIndex);
    }

private:
    Injected<QuestsModel> _questsModel;
    Injected<QuestsSaveModel> _questsSaveModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<ShelterModelsProvider> _shelterModelsProvider;
    Injected<SheltersModel> _sheltersModel;
    Injected<Core::Storage::StorageModel> _storageModel;
};
REGISTER_TYPE(FixMainQuestDoNotMatchShipLevelController)
} // namespace Game::Controllers
