/*
 * Holds the small actions behind the option pages and the section methods that list them. A press
 * finds its model or settings at that moment, then either inverts the current value or writes the
 * value that the button received when it was made. Buttons therefore keep no copy of the game's
 * state and still work after the page has been rebuilt, but the models they use must exist when
 * they are pressed. The fly camera is the exception in kind: it adds and removes a component on
 * the player.
 */
#include "activities/encounters/EncountersModel.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "control/combat/FPManager.h"
#include "control/player/PlayerEventHandler.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ViewConfigID.h"
#include "debug/assets/DebugPrefabCreation.h"
#include "debug/camera/FlyCamera.h"
#include "debug/editor/GameObjectsUtil.h"
#include "debug/menu/sections/NamedAction.h"
#include "engine/log/Log.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/render/Drawing.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/views/ViewsSystem.h"

#include <set>

namespace DebugActions
{
namespace
{
using DebugRelated::FlyCamera;
using Game::Models::PlayerObjectivesModel;
using Game::Models::QuestsModel;
using Sundrift::PlayerEventHandler;

// The value is fixed for each button, so a pair of buttons, one for true and one for false, covers
// a prefab. Pressing the same one twice changes nothing more.
class DebugConfigActionSetActiveDebugPrefab : public NamedAction
{
public:
    DebugConfigActionSetActiveDebugPrefab(std::string name, std::string prefabName, bool value)
        : NamedAction(std::move(name)),
          _prefabName(std::move(prefabName)),
          _value(value)
    {
    }
    void DoAction() override
    {
        Core::Model<Game::Models::DebugPrefabCreationModel>()->SetConfig({_prefabName, _value});
    }

private:
    std::string _prefabName;
    bool _value;
};

class QuestActionSwitchSkeletonTestConfig : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        const auto quests = Core::Model<QuestsModel>();
        // The current state is read at the press, so the switch stays right even if something else
        // has changed it since the page was built.
        quests->SetTestAttackConfig(!quests->ActiveTestConfig());
    }
};

class QuestActionSwitchShowTrigger : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        const auto settings = EditorGameSettings::Instance();
        settings->SetShowQuestTriggers(!settings->ShowQuestTriggers());
    }
};

class QuestActionSetQuest : public NamedAction
{
public:
    QuestActionSetQuest(std::string name, int questNum) : NamedAction(std::move(name)), _questNum(questNum) {}
    void DoAction() override
    {
        const auto quests = Core::Model<QuestsModel>();
        // The button keeps only the number and looks the quest up at the press. The quest starts
        // from the default stage, whatever stage was active before.
        quests->ActivateQuest(quests->GetQuest(_questNum), QuestsModel::k_defaultStageIndex);
    }

private:
    int _questNum;
};

// No quest is named here, only a stage number. To reach a stage of a particular quest, press that
// quest's button first, because setting a quest also sets the default stage.
class QuestActionSetStage : public NamedAction
{
public:
    QuestActionSetStage(std::string name, int stageNum) : NamedAction(std::move(name)), _stageNum(stageNum) {}
    void DoAction() override { Core::Model<QuestsModel>()->ActivateStage(_stageNum); }

private:
    int _stageNum;
};

class DebugOptionsActionSwitchDebugObjectivesTime : public NamedAction
{
public:
    using NamedAction::NamedAction;
    // The flag is static, so this works without an instance of the model.
    void DoAction() override { PlayerObjectivesModel::SetUseDebugTime(!PlayerObjectivesModel::UseDebugTime()); }
};

class DebugOptionsActionSwitchTreasure : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        const auto hunt = Core::Model<Game::Models::TreasureHuntModel>();
        hunt->SetIsDebug(!hunt->IsDebug());
    }
};

class EncountersActionReset : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override { Core::Model<Game::Encounters::EncountersModel>()->Reset(); }
};

class DebugOptionsActionSwitchIgnoreItemsPrice : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        const auto settings = EditorGameSettings::Instance();
        settings->SetIgnoreItemsPrice(!settings->IgnoreItemsPrice());
    }
};

// The FlyCamera on the player tells whether the player flies. The button can't, because it may be a new one.
class DebugOptionsActionFlyCamera : public NamedAction
{
public:
    DebugOptionsActionFlyCamera(std::string name, float speed) : NamedAction(std::move(name)), _speed(speed) {}
    void DoAction() override
    {
        const auto player = Core::Model<PlayerEventHandler>();
        const auto body = player->GetComponent<CharacterController>();
        // A FlyCamera on the player means that this press ends the flight. Without one, the press
        // starts it.
        if (const auto flyCamera = player->GetComponent<FlyCamera>())
        {
            // With nothing to stand on, the player would fall once the controller is back, so they
            // return to where the flight began. This must come before the FlyCamera is destroyed,
            // because Start() is read from it, and before the controller is enabled, so that the
            // move isn't made against an active body.
            if (!HasGroundBelow(player->GetTransform().Position()))
                player->SetPosition(flyCamera->Start());
            DestroyNow(flyCamera);
            body->SetEnabled(true);
            // This is the identity rotation. It removes any tilt, and also the direction in which
            // the player was facing.
            player->SetRotation(Quaternion(1, 0, 0, 0));
            return;
        }
        // The controller is off during the flight so that it doesn't compete with the FlyCamera
        // for the player's position.
        body->SetEnabled(false);
        player->GetGameObject().AddComponent<FlyCamera>().speed = _speed;
    }

private:
    static bool HasGroundBelow(const Vector3& place)
    {
        // The ray starts one unit above the place, because a ray that starts exactly on the ground
        // could miss it. Its length is unlimited, so ground far below counts too and the player
        // then drops to it. Triggers are ignored since they can't hold anybody up.
        return Physics::Raycast(
            {place + Vector3(0, 1, 0), Vector3(0, -1, 0)}, Physics::Endless, Layers::Visible, Triggers::Ignore);
    }
    float _speed;
};

class DebugOptionsActionFlyCameraChangeSpeed : public NamedAction
{
public:
    DebugOptionsActionFlyCameraChangeSpeed(std::string name, float increment)
        : NamedAction(std::move(name)),
          _increment(increment)
    {
    }
    void DoAction() override
    {
        // Does nothing unless the player is flying. The change lives in the component and ends
        // with it, so the next flight begins again at the speed of the button that starts it. For
        // example, 1 becomes 3 after two presses of \"speed +1\", and the flight after that starts
        // at 1.
        if (const auto flyCamera = Core::Model<PlayerEventHandler>()->GetComponent<FlyCamera>())
            flyCamera->speed += _increment;
    }

private:
    float _increment;
};

// Would show the sizes of the program's files, which this build doesn't know.
class PerfomanceActionDisplayAssetFileSizeToConsole : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override { Log::Error("Cant display profile info. Create build with Profiling enabled"); }
};

// Moves the panel of time and cheats above the popups, so that it can be used while popups are open.
class ViewActionMoveToPopup : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override
    {
        const Ref<Game::Views::ViewsSystem> views = Game::Views::ViewsSystem::Instance();
        // find is used because the panel may never have been shown. The list is checked as well,
        // since a key can remain with no views under it.
        const auto shown = views->ActiveViews().find(ViewConfigID::DebugTime);
        if (shown == views->ActiveViews().end() || shown->second.empty())
            return;
        const std::string filter[] = {"Popups"};
        // The search is by name below the object of the views system. If several objects match,
        // the first is used, and if none does, the panel stays where it is.
        const auto popups = CustomeEditorTools::GameObjectsUtil::GetObjectsByFilter(views->GetGameObject(), filter);
        if (popups.empty())
            return;
        // A view isn't known to be a Component by its static type, hence the cast. On a reference
        // it throws std::bad_cast if the view is of another kind.
        Transform& panel = dynamic_cast<Component&>(*shown->second.front()).GetTransform();
        panel.SetParent(popups.front()->GetTransform());
        // Later siblings are drawn over earlier ones, so the panel goes to the end of the popups'
        // children.
        panel.SetAsLastSibling();
    }
};

class ViewActionResetObjectives : public NamedAction
{
public:
    using NamedAction::NamedAction;
    void DoAction() override { Core::Model<Game::Models::ObjectivesWindowModel>()->Reset(); }
};

class FrameRateActionVsync : public NamedAction
{
public:
    FrameRateActionVsync(std::string name, int vCount) : NamedAction(std::move(name)), _vCount(vCount) {}
    // The window either waits for the screen or doesn't, so the frame rate does the rest.
    void DoAction() override
    {
        static constexpr int screenRate = 60;
        Quality& quality = Drawing::Current().quality;
        quality.waitsForScreen = _vCount > 0;
        // A count of 0 only stops the waiting and keeps the earlier target, which also avoids a
        // division by zero. Otherwise the rate is a fraction of 60: a count of 1 gives 60, 2 gives
        // 30, 3 gives 20 and 4 gives 15.
        if (_vCount > 0)
            quality.targetFrameRate = screenRate / _vCount;
    }

private:
    int _vCount;
};

class FrameRateActionGeneric : public NamedAction
{
public:
    FrameRateActionGeneric(std::string name, int targetFrameRate)
        : NamedAction(std::move(name)),
          _targetFrameRate(targetFrameRate)
    {
    }
    // Waiting for the screen is left as it was. To test a bare target rate, press \"vSyncCount 0\"
    // first.
    void DoAction() override { Drawing::Current().quality.targetFrameRate = _targetFrameRate; }

private:
    int _targetFrameRate;
};

class AddressablesActionSetWeaponPoolSize : public NamedAction
{
public:
    AddressablesActionSetWeaponPoolSize(std::string name, int poolMaxSize)
        : NamedAction(std::move(name)),
          _poolMaxSize(poolMaxSize)
    {
    }
    void DoAction() override
    {
        // The search covers the player's object and its children at each press. The player must
        // have an FPManager there, since the result is used directly.
        Core::Model<PlayerEventHandler>()->GetGameObject().GetComponentInChildren<Sundrift::FPManager>()->SetPoolLimit(
            _poolMaxSize);
    }

private:
    int _poolMaxSize;
};

class DragTimeActionSetTime : public NamedAction
{
public:
    DragTimeActionSetTime(std::string name, float time) : NamedAction(std::move(name)), _time(time) {}
    void DoAction() override { Core::Model<Game::Models::InventoryDragAndDropModel>()->SetSelectCellTime(_time); }

private:
    float _time;
};
} // namespace

ActionsList DebugConfigSection::Actions() const
{
    ActionsList list;
    // The name \"Benchmark\" is the key of the setting and must be the same in both lines, or the
    // two buttons would no longer control one prefab.
    Add<DebugConfigActionSetActiveDebugPrefab>(list, "Spawn benchmark on start: true", "Benchmark", true);
    Add<DebugConfigActionSetActiveDebugPrefab>(list, "Spawn benchmark on start: false", "Benchmark", false);
    return list;
}

ActionsList QuestSection::Actions() const
{
    ActionsList list;
    Add<QuestActionSwitchSkeletonTestConfig>(list, "Switch Skeleton config");
    Add<QuestActionSwitchShowTrigger>(list, "Switch Show Trigger");
    // A set keeps the stages sorted and drops duplicates. These nine are there even if no quest
    // uses them. If a quest has stages 20 and 35, the 20 adds nothing and the 35 lands between 30
    // and 40.
    std::set<int> stages{10, 20, 30, 40, 50, 60, 70, 80, 90};
    const auto quests = Core::Model<Game::Providers::MainQuestsProvider>();
    for (const int quest : quests->QuestsIndexes())
    {
        Add<QuestActionSetQuest>(list, "Quest" + std::to_string(quest), quest);
        for (const auto& stage : quests->Item(quest)->stages)
            stages.insert(stage.num);
    }
    // The division is done in float because integers would label both 30 and 35 as 3. The action
    // gets the undivided number.
    for (const int stage : stages)
        Add<QuestActionSetStage>(list, "Stage " + Text::ToString(static_cast<float>(stage) / 10), stage); // "3.5" is 35
    return list;
}

ActionsList DebugOptionsSection::Actions() const
{
    ActionsList list;
    Add<DebugOptionsActionSwitchDebugObjectivesTime>(list, "Switch  Debug objectives time");
    Add<DebugOptionsActionSwitchTreasure>(list, "Switch  Treasure Debug");
    Add<DebugOptionsActionSwitchIgnoreItemsPrice>(list, "Switch Upgrade price condition");
    Add<DebugOptionsActionFlyCamera>(list, "Switch  FlyCam", 1.0f);
    Add<DebugOptionsActionFlyCameraChangeSpeed>(list, "speed +1", 1.0f);
    Add<DebugOptionsActionFlyCameraChangeSpeed>(list, "speed -1", -1.0f);
    return list;
}

ActionsList EncountersSection::Actions() const
{
    ActionsList list;
    Add<EncountersActionReset>(list, "Reset");
    return list;
}

ActionsList PerfomanceSection::Actions() const
{
    ActionsList list;
    // The names only change the labels: each of these buttons writes the same error to the log.
    for (const char* name : {"Textures", "AudioClip", "Mesh", "Textures Full", "AudioClip Full", "Mesh Full"})
        Add<PerfomanceActionDisplayAssetFileSizeToConsole>(list, name);
    return list;
}

ActionsList ViewSection::Actions() const
{
    ActionsList list;
    Add<ViewActionMoveToPopup>(list, "debug buttons on top");
    Add<ViewActionResetObjectives>(list, "Reset objectives");
    return list;
}

ActionsList FrameRateSection::Actions() const
{
    ActionsList list;
    for (int count = 0; count <= 4; ++count)
        Add<FrameRateActionVsync>(list, "vSyncCount " + std::to_string(count), count);
    // Gives the even rates from 10 to 198, which makes 95 buttons. The limit of 200 is not
    // included.
    for (int rate = 10; rate < 200; rate += 2)
        Add<FrameRateActionGeneric>(list, std::to_string(rate), rate);
    return list;
}

ActionsList AddressablesSection::Actions() const
{
    ActionsList list;
    for (int size = 0; size < 10; ++size)
        Add<AddressablesActionSetWeaponPoolSize>(list, "pool size" + std::to_string(size), size);
    return list;
}

ActionsList DragTimeSection::Actions() const
{
    ActionsList list;
    // Each time is computed from the step and not by adding 0.02 repeatedly, so rounding errors
    // don't pile up. The steps run from 0 to 15, which gives times from 0 to 0.3.
    for (int step = 0; step < 16; ++step)
        Add<DragTimeActionSetTime>(list, Text::ToString(0.02f * float(step)), 0.02f * float(step));
    return list;
}
} // namespace DebugActions
