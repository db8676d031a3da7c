#pragma once

#include "core/providers/Provider.h"
#include "engine/object/Event.h"
#include "engine/physics/Layers.h"

class Collider;

NAMED_ENUM(CrewMemberId, None, Fisher, TreeMan, JumpPirate)

namespace Game
{
class ColliderTriggerModel;

namespace QuestSystem::Data
{
class QuestData;
}

struct CrewMemberData
{
    Ref<QuestSystem::Data::QuestData> relatedQuest; // the side quest by which he joins
    void Describe(Fields& fields);
};

class CrewMemberDataProvider : public Core::Providers::ProviderScriptable<CrewMemberId, CrewMemberData>
{
};

namespace Models
{
// The friends who joined the player, and which of them are away.
class CrewModel : public Component
{
public:
    bool MemberUnlocked(CrewMemberId id) const;
    bool MemberInTravel(CrewMemberId id) const;
    bool AnyMemberInTravel() const { return !_membersInTravel.empty(); }
    void SetMemberTraveling(CrewMemberId id, bool isTraveling);
    void CompleateTravel() { _membersInTravel.clear(); } // all are back; raises no event
    Event<> OnMemberInTravelChanged;

private:
    std::vector<CrewMemberId> _membersInTravel;
};
} // namespace Models

// Shows the friends at the player's base while he is near, unless it is under attack.
class CrewController : public Component
{
public:
    bool PlayerCanSeeCrewMembers() const { return _playerCanSeeCrewMembers; }
    Event<> OnPlayerCanSeeCrewMembersChanged;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void OnEnteredTrigger(Collider& other) { SetNear(other, true); }
    void OnExitedTrigger(Collider& other) { SetNear(other, false); }
    void SetNear(const Collider& other, bool isNear);
    void Refresh();
    void Show(const Ref<GameObject>& member, CrewMemberId id);

    Ref<GameObject> _treeMan, _fisher, _jumper;
    Ref<ColliderTriggerModel> _colliderTriggerModel;
    LayerMask _activatorLayer; // layers that count as the player
    bool _playerCanSeeCrewMembers = false;
};
} // namespace Game
