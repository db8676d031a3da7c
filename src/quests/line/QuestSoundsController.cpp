#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"
#include "story/quests/MedallionsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/audio/AudioSystem.h"

namespace Game::QuestSystem::Map::Controllers
{

// Plays a sound when the story goes on, one if several quests do at once, and one for each medallion.
class QuestSoundsController : public Component
{
public:
    void OnEnable() override
    {
        Listen(Core::Model<Models::QuestsModel>()->OnActivateStage, &QuestSoundsController::PlayQuestUpdatedSound);
        Listen(
            Core::Model<Models::SideQuestsModel>()->OnStageChanged, &QuestSoundsController::PlaySideQuestUpdatedSound);
        Listen(Core::Model<Models::MedallionsModel>()->OnCollect, &QuestSoundsController::OnMedallionCollect);
    }

private:
    void ObjectiveCompleatedSound()
    {
        _playedAt = Time::Now();
        AudioSystem::Instance()->PlayOnce(AudioID::ObjectiveCompleate);
    }
    void OnMedallionCollect() { ObjectiveCompleatedSound(); }
    void PlayQuestUpdatedSound()
    {
        if (Core::Model<Models::QuestsModel>()->StagePlayUpdateSound())
            TellOfStage();
    }
    void PlaySideQuestUpdatedSound(Ref<Data::QuestData> quest)
    {
        if (Core::Model<Models::SideQuestsModel>()->StagePlayUpdateSound(quest))
            TellOfStage();
    }
    void TellOfStage()
    {
        constexpr double moment = 0.5; // seconds: a stage whose task is done already ends in the next frame
        if (Time::Now() - _playedAt >= moment)
            ObjectiveCompleatedSound();
    }

    double _playedAt = -1;
};
REGISTER_TYPE(QuestSoundsController)
} // namespace Game::QuestSystem::Map::Controllers
