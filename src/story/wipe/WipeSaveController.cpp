#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/wipe/WipeSaveModel.h"

namespace Game::Controllers
{
// Resets the game, once, for players who completed the tutorial of an earlier version.
class WipeSaveController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        _wipeSaveModel->Init();
        _tutorialModel->Init();
        if (!_wipeSaveModel->TryPerformAction())
            return;
        if (!_tutorialModel->IsComplete())
        {
            _wipeSaveModel->SetTryPerformAction(false);
            return;
        }
        _storageModel->ClearAll();
        _storageModel->StopWriting();
        SceneManager::Current().Load("LoadingScene");
    }

private:
    Injected<Models::WipeSaveModel> _wipeSaveModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Core::Storage::StorageModel> _storageModel;
};
REGISTER_TYPE(WipeSaveController)
} // namespace Game::Controllers
