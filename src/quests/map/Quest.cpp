/*
 * Keeps the objects of quests and stages in step with the story models by switching them on and
 * off. The root sorts its child quests into main and side ones and switches them all off, then,
 * with the tutorial complete, follows both models and enables the quests that are active. An
 * enabled quest follows the stage events itself and enables the one stage that fits; when
 * disabled, it switches off all its stages. Stage objects are matched to the stage data by
 * position alone, so their order must be the same.
 */
#include "quests/map/Quest.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "engine/Application.h"
#include "engine/log/Log.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"

namespace Game::QuestSystem::Map
{
using Data::QuestData;
using Models::QuestsModel;
using Models::SideQuestsModel;

REGISTER_TYPE(QuestStage)
REGISTER_TYPE(Quest)
REGISTER_TYPE(QuestsRoot, Order::System) // it switches quests off before anything in them awakes

namespace
{
// Looks at direct children only and keeps their order. A child without the component is skipped
// and takes no index: of three children where the second has no T, the third ends up at index 1.
template <class T>
std::vector<Ref<T>> FindChildren(const Component& parent)
{
    std::vector<Ref<T>> found;
    for (int i = 0; i < parent.GetTransform().ChildCount(); ++i)
        if (const auto child = parent.GetTransform().Child(i)->GetComponent<T>())
            found.push_back(child);
    return found;
}
} // namespace

bool Quest::IsMainQuest() const
{
    // Without a root above it, a quest counts as a side quest.
    const auto root = GetGameObject().GetComponentInParent<QuestsRoot>();
    return root && root->IsMainQuest(*this);
}

bool Quest::IsAside() const
{
    return !IsMainQuest() && !Core::Model<SideQuestsModel>()->IsStorysTask(quest);
}

std::string Quest::Words() const
{
    return Core::Model<SideQuestsModel>()->StageDescription(quest);
}

Ref<QuestStage> Quest::GetStage(int stageNum) const
{
    int index = 0;
    if (!Core::Model<QuestsModel>()->TryGetQuestStageDataIndex(*quest, stageNum, index))
        Log::Error("Cant find stage " + std::to_string(stageNum) + " for " + quest->Name());
    // The data can list more stages than there are stage objects. With two objects, index 2 gives
    // null, and ActivateStage then switches everything off.
    return index < StagesCount() ? stages[static_cast<std::size_t>(index)] : Ref<QuestStage>();
}

void Quest::ActivateStage(const Ref<QuestStage>& targetStage)
{
    // The earlier value is put back at the end instead of false, so a nested call doesn't clear
    // the flag while the outer switch is still going on.
    const bool wasSwitching = std::exchange(_isSwitching, true);
    // The others go off before the target comes on. The target itself is left out, so a stage that
    // is already on isn't disabled and enabled again. A null target leaves all stages off.
    for (const Ref<QuestStage>& stage : stages)
        if (stage && stage != targetStage)
            stage->GetGameObject().SetActive(false);
    if (targetStage)
        targetStage->GetGameObject().SetActive(true);
    _isSwitching = wasSwitching;
}

std::ptrdiff_t Quest::IndexOf(const Ref<QuestStage>& stage) const
{
    const auto found = std::ranges::find(stages, stage);
    return found == stages.end() ? -1 : found - stages.begin();
}

bool Quest::TryGetNextStageIndex(const Ref<QuestStage>& stage, std::optional<int>& next) const
{
    const std::ptrdiff_t index = IndexOf(stage);
    next.reset();
    if (index < 0)
        return false;
    // The shorter of the two lists sets the limit: with three stage objects and two stages in the
    // data, the stage at index 1 has no next one.
    if (index + 1 < std::min(std::ssize(stages), std::ssize(quest->stages)))
        next = quest->stages[static_cast<std::size_t>(index) + 1].num;
    return true;
}

bool Quest::IsPreLastStage(const Ref<QuestStage>& stage) const
{
    const std::ptrdiff_t index = IndexOf(stage);
    // Of four stages this is the one at index 2. The check for a negative index matters for a
    // quest with a single stage, where an unknown stage would give -1 + 2 == 1 and pass.
    return index >= 0 && index + 2 == std::ssize(stages);
}

bool Quest::IsAhead(const Ref<QuestStage>& stage) const
{
    if (IsMainQuest())
    {
        const auto model = Core::Model<QuestsModel>();
        // The comparison is strict, so the current stage isn't ahead: at index 1, index 2 is
        // ahead, but 1 and 0 aren't.
        return model->ActiveQuest() == quest && IndexOf(GetStage(model->ActiveStage())) < IndexOf(stage);
    }
    const auto model = Core::Model<SideQuestsModel>();
    return model->IsQuestStateNotActive(quest) ||
           (!model->IsQuestCompleated(quest) && IndexOf(GetStage(model->GetQuestStage(quest))) < IndexOf(stage));
}

void Quest::FindStages()
{
    // Stages that were set in the fields are kept. The children are searched only if there are
    // none.
    if (stages.empty())
        stages = FindChildren<QuestStage>(*this);
}

void Quest::OnEnable()
{
    if (IsMainQuest())
    {
        const auto model = Core::Model<QuestsModel>();
        Listen(model->OnPreActivateQuest, &Quest::DeactivateAllStages);
        Listen(model->OnActivateStage, &Quest::ActivateOnlyActiveStage);
        // The current stage may have been set before this quest began to listen, so it is applied
        // once by hand.
        ActivateOnlyActiveStage();
        return;
    }
    const auto model = Core::Model<SideQuestsModel>();
    Listen(model->OnActivate, &Quest::OnSideQuestEnd);
    Listen(model->OnCompleate, &Quest::OnSideQuestEnd);
    Listen(model->OnStageChanged, &Quest::OnSideQuestStage);
    // The same catching up for a side quest, but only if the model lists it as active. Otherwise
    // its stages stay off until an event comes.
    if (std::ranges::count(model->GetActiveQuests(), quest) > 0)
        OnSideQuestStage(quest);
}

void Quest::ActivateOnlyActiveStage()
{
    ActivateStage(GetStage(Core::Model<QuestsModel>()->ActiveStage()));
}

void Quest::OnSideQuestEnd(Ref<QuestData> questData)
{
    // The model's events tell of any side quest, so each one has to pick out its own.
    if (IsThisQuest(questData))
        DeactivateAllStages();
}

void Quest::OnSideQuestStage(Ref<QuestData> questData)
{
    if (IsThisQuest(questData))
        ActivateStage(GetStage(Core::Model<SideQuestsModel>()->GetQuestStage(quest)));
}

void Quest::Describe(Fields& fields)
{
    fields("quest", quest);
    fields("stages", stages);
}

void QuestsRoot::Awake()
{
    // Lists that were filled in the fields are taken as they are. Otherwise a quest is a main one
    // if the provider knows its data; the index itself isn't used.
    if (quests.empty() && optionalQuests.empty())
        for (const Ref<Quest>& quest : FindChildren<Quest>(*this))
        {
            int index = 0;
            const bool isMain = Core::Model<Providers::MainQuestsProvider>()->TryGetQuestIndex(quest->Data(), index);
            (isMain ? quests : optionalQuests).push_back(quest);
        }
    for (const auto* const list : {&quests, &optionalQuests})
        for (const Ref<Quest>& quest : *list)
        {
            // The quest goes off before its stages are touched. FindStages has to come before
            // DeactivateAllStages, which can only switch off the stages in the list.
            quest->GetGameObject().SetActive(false);
            quest->FindStages();
            quest->DeactivateAllStages();
        }
}

// Starts only now, when all the objects that the quests use have awoken.
void QuestsRoot::Start()
{
    _isStarted = true;
    Begin();
}

void QuestsRoot::OnEnable()
{
    // Does nothing before Start has run. After that, each time the root is enabled again it begins
    // anew.
    if (_isStarted)
        Begin();
}

void QuestsRoot::Begin()
{
    const auto tutorial = Core::Model<Models::TutorialModel>();
    if (tutorial->IsComplete())
        MainLogic();
    else
        Listen(tutorial->OnComplete, &QuestsRoot::MainLogic);
}

void QuestsRoot::MainLogic()
{
    // Ends the wait for the tutorial and drops listeners from an earlier run, so that no handler
    // is attached twice.
    StopListening();
    Listen(Core::Model<QuestsModel>()->OnActivateQuest, &QuestsRoot::ActivateOnlyActiveQuest);
    Listen(Core::Model<SideQuestsModel>()->OnActivate, &QuestsRoot::ActivateSideQuest);
    Listen(Core::Model<SideQuestsModel>()->OnCompleate, &QuestsRoot::CompleateSideQuest);
    const auto cinematic = Core::Model<Models::CinematicModel>();
    cinematic->SetCanResetInEditor(false);
    ActivateOnlyActiveQuest();
    ActivateOnlyActiveSideQuests();
    cinematic->SetCanResetInEditor(true);
}

bool QuestsRoot::IsMainQuest(const Quest& quest) const
{
    return std::ranges::any_of(quests, [&](const Ref<Quest>& known) { return known.Get() == &quest; });
}

Ref<Quest> QuestsRoot::Find(const std::vector<Ref<Quest>>& among, const Ref<QuestData>& questData)
{
    const auto found = std::ranges::find_if(among, [&](const auto& quest) { return quest->IsThisQuest(questData); });
    return found == among.end() ? Ref<Quest>() : *found;
}

void QuestsRoot::ActivateOnlyActiveQuest()
{
    // Null if the active quest isn't among the root's main quests; then all of those are switched
    // off.
    const Ref<Quest> active = GetQuest(Core::Model<QuestsModel>()->ActiveQuest());
    for (const Ref<Quest>& quest : quests)
        if (quest != active)
            quest->GetGameObject().SetActive(false);
    if (active)
        active->GetGameObject().SetActive(true);
}

void QuestsRoot::ActivateOnlyActiveSideQuests()
{
    // Switches nothing off: side quests are off since Awake, and go off again when they are
    // completed.
    for (const Ref<QuestData>& quest : Core::Model<SideQuestsModel>()->GetActiveQuests())
        ActivateSideQuest(quest);
}

void QuestsRoot::SetActive(const Ref<QuestData>& questData, bool isActive) const
{
    // Main quests and quests without an object here aren't found, and are passed over silently.
    if (const Ref<Quest> quest = GetSideQuest(questData))
        quest->GetGameObject().SetActive(isActive);
}

void QuestsRoot::Describe(Fields& fields)
{
    fields("quests", quests);
    fields("optionalQuests", optionalQuests);
}

bool IsStageLeft(const Component& part)
{
    return !IsSceneGoing(part.GetGameObject());
}
} // namespace Game::QuestSystem::Map
