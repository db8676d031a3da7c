/*
 * Gives quest stages small components that start side quests, move the player, switch modes of
 * other models and write levels on labels. They work in two ways: some list a method under a name
 * so that it can be called on demand, others act in OnEnable or Start. Components that switch a
 * mode on in OnEnable take it back in OnDisable, so the mode lasts as long as they are enabled.
 * The components keep no progress of their own and reach shared state through Core::Model at the
 * moment they need it.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/scenes/EnvironmentTransitions.h"
#include "control/scenes/PlayerScenesModel.h"
#include "control/scenes/TeleporHomeModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/ui/Label.h"
#include "story/quests/SideQuestsModel.h"
#include "ui/localization/LocalizationModel.h"

// Components with which a stage acts on the rest of the game, on a call or for as long as the stage lasts.
namespace Game::QuestSystem::Map::Extra
{
using namespace Models;

namespace
{
// Joins the translated word for a level, a space and the number as given: level 3 becomes the word
// followed by " 3". Callers do any shift of the number themselves.
std::string LevelText(int level)
{
    return Core::Model<LocalizationModel>()->GetString(LocalizationKeyID::ShelterUpgradeMenu_Level) + " " +
           std::to_string(level);
}
} // namespace

class SideQuestActivator : public Component
{
public:
    void TryActivate()
    {
        // The model is asked first, so a call has no effect unless it reports the quest as not
        // active.
        if (Core::Model<SideQuestsModel>()->IsQuestStateNotActive(sideQuest))
            Core::Model<SideQuestsModel>()->ActivateQuest(sideQuest);
    }
    void Describe(Fields& fields) override { fields("sideQuest", sideQuest); }
    static void Methods(MethodList& list)
    {
        // Adds the base class's methods too, since this static function hides the one in
        // Component.
        Component::Methods(list);
        list("TryActivate", &SideQuestActivator::TryActivate);
    }

private:
    Ref<Data::QuestData> sideQuest;
};
REGISTER_TYPE(SideQuestActivator)

class ChangeLocation : public Component
{
public:
    // Both values come from Describe. Until they are filled in, the scene is None and the
    // destination is empty.
    void Change() { Core::Model<PlayerScenesModel>()->TransitionToEnvironment(sceneID, destination); }
    void Describe(Fields& fields) override
    {
        fields("sceneID", sceneID);
        fields("destination", destination);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Change", &ChangeLocation::Change);
    }

private:
    EnvironmentSceneID sceneID = EnvironmentSceneID::None;
    Ref<Providers::EnvironmentTransition> destination;
};
REGISTER_TYPE(ChangeLocation)

class TeleportHomeMessageActivator : public Component
{
public:
    void Activate() { Core::Model<TeleporHomeModel>()->ShowPopup(); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Activate", &TeleportHomeMessageActivator::Activate);
    }
};
REGISTER_TYPE(TeleportHomeMessageActivator)

// Shows the ghost of the dock while it is enabled.
class DockConstruction : public Component
{
public:
    void OnEnable() override { Core::Model<ConstructionDockModel>()->SetNeedBuildDock(true); }
    void OnDisable() override
    {
        // The model may already be gone when this is disabled, so the pointer is tested before the
        // mode is taken back.
        if (const auto dock = Core::Model<ConstructionDockModel>())
            dock->SetNeedBuildDock(false);
    }
};
REGISTER_TYPE(DockConstruction)

// Has the ship's window warn of an attack before the upgrade. None comes, as it has no waves.
class ShelterAttack : public Component
{
public:
    void OnEnable() override { Core::Model<ShelterAttackModeModel>()->SetAttackModeAvaliable(true); }
    void OnDisable() override
    {
        // While the application quits, the model isn't even requested, and the mode is left as it
        // is.
        if (!Application::Current().IsQuitting())
            Core::Model<ShelterAttackModeModel>()->SetAttackModeAvaliable(false);
    }
};
REGISTER_TYPE(ShelterAttack)

// The bridge to the ship, which is hidden during that attack.
class ShipBridge : public Component
{
public:
    void OnEnable() override
    {
        // The event covers later changes only, so UpdateView is also called once directly to match
        // a mode that is already active.
        Listen(Core::Model<ShelterAttackModeModel>()->OnAttackModeActiveChanged, &ShipBridge::UpdateView);
        UpdateView();
    }
    void Describe(Fields& fields) override { fields("_bridge", _bridge); }

private:
    // Reads the mode from the model rather than from the event, which lets OnEnable use the same
    // method. The bridge is the opposite of the mode: active attack, hidden bridge.
    void UpdateView() { _bridge->SetActive(!Core::Model<ShelterAttackModeModel>()->AttackModeActive()); }

    Ref<GameObject> _bridge;
};
REGISTER_TYPE(ShipBridge)

// Shows the ship's level, counted from 1. Without a ship it shows 0.
class ShipLevelText : public Component
{
public:
    void Start() override
    {
        const auto shelters = Core::Model<SheltersModel>();
        const bool hasShip = shelters->ShelterActive() != ShelterModelID::None;
        // The model counts levels from 0, so a stored level of 2 is shown as 3. The condition also
        // keeps ShelterModel() from being used when no shelter is active. The label is written
        // once here and doesn't follow later upgrades.
        shelterLevelText->SetText(LevelText(hasShip ? shelters->ShelterModel()->Level() + 1 : 0));
    }
    void Describe(Fields& fields) override { fields("shelterLevelText", shelterLevelText); }

private:
    Ref<Label> shelterLevelText;
};
REGISTER_TYPE(ShipLevelText)

class TownhallLevelText : public Component
{
public:
    void OnEnable() override
    {
        const auto hall = Core::Model<VillageBuildingModel>()->Townhall();
        // The hall's level is shown unchanged, without the 1 that ShipLevelText adds, so a level
        // of 2 is shown as 2. Without a hall the text shows 0. It is written anew each time the
        // component is enabled.
        townhallLevelText->SetText(LevelText(hall ? hall->Level() : 0));
    }
    void Describe(Fields& fields) override { fields("townhallLevelText", townhallLevelText); }

private:
    Ref<Label> townhallLevelText;
};
REGISTER_TYPE(TownhallLevelText)
} // namespace Game::QuestSystem::Map::Extra
