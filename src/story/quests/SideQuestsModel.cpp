/*
 * Holds a list of progress entries, one of which is looked up by its quest for every change or
 * query. A change writes the state or stage into the entry, raises OnDataChanged and then the
 * event for that quest. The queries about a stage's sound, popup, icon and text share
 * GetActiveStageData, which combines the saved stage number with the quest's data. The list itself
 * comes from outside through SetProgress, and nothing here adds entries to it.
 */
#include "story/quests/SideQuestsModel.h"

#include "core/ModelsSystem.h"
#include "story/quests/QuestsModel.h"

namespace Game::Models
{
REGISTER_TYPE(SideQuestsModel)

void SideQuestsModel::ActivateQuest(const Ref<QuestData>& quest)
{
    // Only the state changes; the stage number stays, so a quest resumes where its entry says. A
    // quest without an entry throws here, before any event is raised.
    Entry(quest).state = SideQuestState::Active;
    OnDataChanged();
    OnActivate(quest);
    OnStageChanged(quest);
}

void SideQuestsModel::CompleateQuest(const Ref<QuestData>& quest)
{
    // The state is still the old one during this event, so an active quest is still among
    // GetActiveQuests. Its stage number stays the same after completion too.
    OnStageCompleted(quest);
    Entry(quest).state = SideQuestState::Compleated;
    OnDataChanged();
    OnCompleate(quest);
}

void SideQuestsModel::ActivateStage(const Ref<QuestData>& quest, int stage)
{
    OnStageCompleted(quest);
    Entry(quest).stage = stage;
    OnDataChanged();
    OnStageChanged(quest);
}

std::vector<Ref<QuestSystem::Data::QuestData>> SideQuestsModel::GetActiveQuests() const
{
    std::vector<Ref<QuestData>> quests;
    for (const SideQuestProgress& progress : _data)
        if (progress.state == SideQuestState::Active)
            quests.push_back(progress.questData);
    return quests;
}

const SideQuestsModel::StageData* SideQuestsModel::GetStageData(const Ref<QuestData>& quest, int stage) const
{
    // Going through the entry makes an unlisted quest throw, while a listed quest without this
    // stage gives null.
    return Entry(quest).questData->FindStage(stage);
}

const SideQuestsModel::StageData* SideQuestsModel::GetActiveStageData(const Ref<QuestData>& quest) const
{
    return GetStageData(quest, GetQuestStage(quest));
}

bool SideQuestsModel::StagePlayUpdateSound(const Ref<QuestData>& quest) const
{
    const StageData* const stage = GetActiveStageData(quest);
    return stage && stage->playUpdateQuestSound;
}

bool SideQuestsModel::StageShowPopup(const Ref<QuestData>& quest) const
{
    const StageData* const stage = GetActiveStageData(quest);
    return stage && stage->showPopup;
}

std::string SideQuestsModel::StageIcon(const Ref<QuestData>& quest) const
{
    const StageData* const stage = GetActiveStageData(quest);
    return stage ? stage->icon : std::string();
}

std::string SideQuestsModel::StageDescription(const Ref<QuestData>& quest) const
{
    const StageData* const stage = GetActiveStageData(quest);
    if (!stage)
        return {};
    return Core::Model<QuestStageDesciptionModel>()->GetDescription(*stage);
}

bool SideQuestsModel::IsStorysTask(const Ref<QuestData>& quest) const
{
    const StageData* const stage = GetActiveStageData(quest);
    const StageData* const story = Core::Model<QuestsModel>()->Stage();
    // The tasks count as the same only by their localization keys. Two stages with equal plain
    // descriptions give false, because a key has no meaning while useLocID is off.
    return stage && story && stage->useLocID && story->useLocID && stage->descriptionKey == story->descriptionKey;
}

std::vector<ActivityLogEnterenceData> SideQuestsModel::GetActivitiesEnterences()
{
    std::vector<ActivityLogEnterenceData> enterences;
    // The text is a function that is evaluated on each call, so it follows later changes of the
    // stage or the language. The icon is copied now and stays that of the present stage until the
    // list is requested again.
    for (const Ref<QuestData>& quest : GetActiveQuests())
        enterences.push_back({[self = Ref(this), quest] { return self->StageDescription(quest); }, StageIcon(quest)});
    return enterences;
}

const SideQuestsModel::SideQuestProgress* SideQuestsModel::Find(const Ref<QuestData>& quest) const
{
    const auto found = std::ranges::find(_data, quest, &SideQuestProgress::questData);
    return found == _data.end() ? nullptr : &*found;
}

const SideQuestsModel::SideQuestProgress& SideQuestsModel::Entry(const Ref<QuestData>& quest) const
{
    if (const SideQuestProgress* const progress = Find(quest))
        return *progress;
    throw std::out_of_range("there is no progress of side quest " + (quest ? quest->Name() : "none"));
}

SideQuestsModel::SideQuestProgress& SideQuestsModel::Entry(const Ref<QuestData>& quest)
{
    // Without as_const this would select the non-const overload and call itself forever. Casting
    // the const away is allowed because the entry belongs to this non-const model.
    return const_cast<SideQuestProgress&>(std::as_const(*this).Entry(quest));
}

bool SideQuestsModel::IsIn(const Ref<QuestData>& quest, SideQuestState state) const
{
    // Find is used instead of Entry so that an unlisted quest gives false rather than throwing.
    // Such a quest is therefore neither not active nor completed.
    const SideQuestProgress* const progress = Find(quest);
    return progress && progress->state == state;
}

void SideQuestsModel::CountActive()
{
    const std::size_t count = GetActiveQuests().size();
    if (std::exchange(_lastCount, count) != count)
        OnActivitiesCountChanged();
}

void SideQuestsModel::Describe(Fields& fields)
{
    fields("testQuest", _testQuest);
    fields("stage", _stage);
}

void SideQuestsModel::Methods(MethodList& list)
{
    list("TestActivate", &SideQuestsModel::TestActivate);
    list("TestCompleate", &SideQuestsModel::TestCompleate);
    list("TestActivateStage", &SideQuestsModel::TestActivateStage);
}
} // namespace Game::Models
