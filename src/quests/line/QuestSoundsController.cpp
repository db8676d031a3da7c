#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "story/quests/MedallionsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/audio/AudioSystem.h"

namespace Game::QuestSystem::Map::Controllers
{
using Core::ModelsSystem;

// Lets it be heard that the story goes on.
class QuestSoundsController : public Component
{
public:
    void OnEnable() override
    {
        const Ref<ModelsSystem> models = ModelsSystem::Instance();
        Listen(models->Get<Models::QuestsModel>()->OnActivateStage, &QuestSoundsController::PlayQuestUpdatedSound);
        Listen(
            models->Get<Models::SideQuestsModel>()->OnStageChanged, &QuestSoundsController::PlaySideQuestUpdatedSound);
        Listen(models->Get<Models::MedallionsModel>()->OnCollect, &QuestSoundsController::ObjectiveCompleatedSound);
    }

private:
    void ObjectiveCompleatedSound() { AudioSystem::Instance()->PlayOnce(AudioID::ObjectiveCompleate); }
    void PlayQuestUpdatedSound()
    {
        if (ModelsSystem::Instance()->Get<Models::QuestsModel>()->StagePlayUpdateSound())
            ObjectiveCompleatedSound();
    }
    void PlaySideQuestUpdatedSound(Ref<Data::QuestData> quest)
    {
        if (ModelsSystem::Instance()->Get<Models::SideQuestsModel>()->StagePlayUpdateSound(quest))
            ObjectiveCompleatedSound();
    }
};
REGISTER_TYPE(QuestSoundsController)
} // namespace Game::QuestSystem::Map::Controllers
