/*
 * Opens a door by switching off its collider while the configured quest is active at one of the
 * listed stages, and blocks the way otherwise. The state is worked out anew from the quests model
 * each time, so the door has no progress of its own to keep.
 */
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"
#include "story/quests/QuestsModel.h"

namespace Game::QuestSystem::Map::Extra::Environment
{
using Models::QuestsModel;

// A door that lets the player through only during certain stages of a quest.
class QuestDoor : public Component
{
public:
    void UpdateDoor()
    {
        // With stages 2 and 3 listed, the door opens at 2 and shuts again at 4. An empty list
        // keeps it shut.
        const bool isOpen = Quests()->ActiveQuest() == settings.quest &&
                            std::ranges::count(settings.stagesToApplyLogic, Quests()->ActiveStage()) > 0;
        SetDoorInteractable(!isOpen);
    }
    // Here interactable means solid: true blocks the player. A direct call lasts only until the
    // next UpdateDoor.
    void SetDoorInteractable(bool interactable) { collider->SetEnabled(interactable); }

    void OnEnable() override
    {
        Listen(Quests()->OnActivateQuest, &QuestDoor::UpdateDoor);
        Listen(Quests()->OnActivateStage, &QuestDoor::UpdateDoor);
        // The events tell only of later changes, so a door enabled in the middle of a listed stage
        // has to check for itself.
        UpdateDoor();
    }
    void Describe(Fields& fields) override
    {
        fields("settings", settings);
        fields("collider", collider);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("UpdateDoor", &QuestDoor::UpdateDoor);
        list("SetDoorInteractable", &QuestDoor::SetDoorInteractable);
    }

private:
    struct QuestSettings
    {
        Ref<Data::QuestData> quest;
        std::vector<int> stagesToApplyLogic; // their numbers
        void Describe(Fields& fields)
        {
            fields("quest", quest);
            fields("stagesToApplyLogic", stagesToApplyLogic);
        }
    };
    static Ref<QuestsModel> Quests() { return Core::Model<QuestsModel>(); }

    QuestSettings settings;
    Ref<Collider> collider;
};
REGISTER_TYPE(QuestDoor)
} // namespace Game::QuestSystem::Map::Extra::Environment
