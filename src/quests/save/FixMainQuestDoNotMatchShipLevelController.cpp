#include "base/shelter/ShelterModel.h"
#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/save/QuestsSaveModels.h"
#include "story/tutorial/TutorialModel.h"

namespace Game::Controllers
{
using namespace Models;

// Each chapter of the story has its level of the ship. A save in which they differ goes on at the beginning of the
// ship's chapter.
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
        // The last stage of a chapter's quest waits for the new level's scene to end.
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
};
REGISTER_TYPE(FixMainQuestDoNotMatchShipLevelController)
} // namespace Game::Controllers
