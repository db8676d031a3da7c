/*
 * Decides which friends are visible at the base. The crew model derives membership from completed
 * side quests and keeps a list of those who travel. The controller listens to the scenes, the
 * quests, the attack mode, the travels and its own trigger, and each of these events ends in the
 * same full refresh, so their order does not matter.
 */
#include "base/village/crew/Crew.h"

#include "base/shelter/ShelterAttackModeModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/extensions/Extensions.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/physics/Collider.h"
#include "story/quests/SideQuestsModel.h"
#include "world/activators/ColliderTriggerModel.h"

namespace Game
{

REGISTER_TYPE(CrewMemberDataProvider)
REGISTER_TYPE(CrewController)

void CrewMemberData::Describe(Fields& fields)
{
    fields("relatedQuest", relatedQuest);
}

namespace Models
{
REGISTER_TYPE(CrewModel, Order::Model)

bool CrewModel::MemberUnlocked(CrewMemberId id) const
{
    // Asked anew each time, so there is no separate flag to keep in step with the quest.
    return Core::Model<SideQuestsModel>()->IsQuestCompleated((*Core::Model<CrewMemberDataProvider>())[id].relatedQuest);
}

bool CrewModel::MemberInTravel(CrewMemberId id) const
{
    return std::ranges::find(_membersInTravel, id) != _membersInTravel.end();
}

void CrewModel::SetMemberTraveling(CrewMemberId id, bool isTraveling)
{
    // Keeps an id in the list at most once. A repeated departure ends here without an event, while
    // a return raises the event even if the member was not away.
    if (isTraveling && MemberInTravel(id))
        return;
    if (isTraveling)
        _membersInTravel.push_back(id);
    else
        std::erase(_membersInTravel, id);
    OnMemberInTravelChanged();
}
} // namespace Models

void CrewController::Awake()
{
    // Nobody is seen before the first refresh has checked the conditions.
    for (const Ref<GameObject>& object : {_treeMan, _fisher, _jumper})
        object->SetActive(false);
    _colliderTriggerModel->GetGameObject().SetActive(false);
}

void CrewController::OnEnable()
{
    Listen(Core::Model<Models::PlayerScenesModel>()->OnEnvironmentLoaded, &CrewController::Refresh);
    Listen(Core::Model<Models::SideQuestsModel>()->OnDataChanged, &CrewController::Refresh);
    Listen(Core::Model<Models::ShelterAttackModeModel>()->OnAttackModeActiveChanged, &CrewController::Refresh);
    Listen(Core::Model<Models::CrewModel>()->OnMemberInTravelChanged, &CrewController::Refresh);
    Listen(OnPlayerCanSeeCrewMembersChanged, &CrewController::Refresh);
    Listen(_colliderTriggerModel->OnEnteredTrigger, &CrewController::OnEnteredTrigger);
    Listen(_colliderTriggerModel->OnExitedTrigger, &CrewController::OnExitedTrigger);
    // Comes after the listeners, so that an entry reported as soon as the trigger is switched on
    // is not missed.
    _colliderTriggerModel->GetGameObject().SetActive(true);
}

void CrewController::OnDisable()
{
    if (const auto crew = Core::Model<Models::CrewModel>()) // none while the game shuts down
        crew->CompleateTravel();
    if (_colliderTriggerModel)
        _colliderTriggerModel->GetGameObject().SetActive(false);
}

void CrewController::SetNear(const Collider& other, bool isNear)
{
    // Other colliders also pass through the trigger; only those on the chosen layers may change
    // what the player sees.
    if (!Extensions::InsideLayerMask(other.GetGameObject(), _activatorLayer))
        return;
    _playerCanSeeCrewMembers = isNear;
    // Leads to the refresh through this object's own listener, so the flag has to be set before
    // it.
    OnPlayerCanSeeCrewMembersChanged();
}

void CrewController::Refresh()
{
    Show(_fisher, CrewMemberId::Fisher);
    Show(_jumper, CrewMemberId::JumpPirate);
    Show(_treeMan, CrewMemberId::TreeMan);
}

void CrewController::Show(const Ref<GameObject>& member, CrewMemberId id)
{
    const Ref<Models::CrewModel> crew = Core::Model<Models::CrewModel>();
    // All four conditions must hold. A member whose quest is done but who is travelling stays
    // hidden until his return raises the travel event.
    member->SetActive(
        !Core::Model<Models::ShelterAttackModeModel>()->AttackModeActive() && _playerCanSeeCrewMembers &&
        crew->MemberUnlocked(id) && !crew->MemberInTravel(id));
}

void CrewController::Describe(Fields& fields)
{
    fields("treeMan", _treeMan);
    fields("fisher", _fisher);
    fields("jumper", _jumper);
    fields("colliderTriggerModel", _colliderTriggerModel);
    fields("_activatorLayer", _activatorLayer);
}
} // namespace Game
