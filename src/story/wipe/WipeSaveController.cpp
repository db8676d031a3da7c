#include "core/controllers/IController.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "engine/scene/Scene.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/wipe/WipeSaveModel.h"

namespace Game::Controllers
{
// Resets the game, once, for players who completed the tutorial of an earlier version. Their saves are copied first.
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
        try
        {
            const std::string copies = _storageModel->KeepCopies("earlier version").string();
            Log::Warning("The saves of an earlier version are deleted. Copies are in " + copies);
        }
        catch (const std::exception&)
        {
            Log::Exception("The saves of an earlier version can't be copied, so the game goes on with them: ");
            _wipeSaveModel->SetTryPerformAction(false); // nor may a later start delete what is played from now on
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
