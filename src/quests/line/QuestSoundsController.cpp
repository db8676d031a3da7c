#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"
#include "story/quests/MedallionsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/audio/AudioSystem.h"

namespace Game::QuestSystem::Map::Controllers
{

// Plays a sound when the story goes on, one if several quests do at once.
class QuestSoundsController : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<Models::QuestsModel>()->OnActivateStage, &QuestSoundsController::PlayQuestUpdatedSound);
        Listen(
            Core::Model<Models::SideQuestsModel>()->OnStageChanged, &QuestSoundsController::PlaySideQuestUpdatedSound);
        Listen(Core::Model<Models::MedallionsModel>()->OnCollect, &QuestSoundsController::ObjectiveCompleatedSound);
    }

private:
    void ObjectiveCompleatedSound()
    {
        constexpr double moment = 0.5; // seconds: a stage whose task is done already ends in the next frame
        if (Time::Now() - std::exchange(_playedAt, Time::Now()) >= moment)
            AudioSystem::Instance()->PlayOnce(AudioID::ObjectiveCompleate);
    }
    void PlayQuestUpdatedSound()
    {
        if (Core::Model<Models::QuestsModel>()->StagePlayUpdateSound())
            ObjectiveCompleatedSound();
    }
    void PlaySideQuestUpdatedSound(Ref<Data::QuestData> quest)
    {
        if (Core::Model<Models::SideQuestsModel>()->StagePlayUpdateSound(quest))
            ObjectiveCompleatedSound();
    }

    double _playedAt = -1;
};
REGISTER_TYPE(QuestSoundsController)
} // namespace Game::QuestSystem::Map::Controllers
