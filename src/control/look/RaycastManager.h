#pragma once

#include "control/look/RaycastData.h"
#include "control/look/UsableThings.h"
#include "control/player/PlayerEventHandler.h"
#include "engine/physics/Layers.h"

class Camera;
class IWeaponInteractor;
class OutlineManager;
class ThirdPersonMeleeDamager;
namespace Game::Models
{
class CinematicModel;
class PlayerHealthModel;
} // namespace Game::Models

// Finds out in every frame what the player looks at, reports it to the player's event hub, and outlines it, except in
// cinematics and for the dead. In a fight it outlines whom a blow would strike, or who has just hurt him, instead.
//
// The first of these that there is counts:
// 1. the creature in the middle of the view, or else an enemy in front of the player, within the weapon's reach
// 2. what a task wants struck, unless he looks at something else or stands right before it
// 3. the thing in the middle of the view that can be used or worked on, unless he stands at another before it
// 4. whatever can be used before him, the nearest first
// 5. what he can work at there with the tool in hand
// 6. the first thing that the line of sight hits
class RaycastManager : public Sundrift::PlayerBehaviour
{
public:
    RaycastManager();

    float MeleeOrDefaultRayLength() const;
    void UpdateOutline(const Ref<IOutlineTarget>& target);
    void SetCurrentTarget(const Ref<Transform>&, const Vector3&) {} // the player's eyes alone decide

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    float WorkReach() const;
    Vector3 GetRaycastStartPoint() const;
    bool IsInReach(const RaycastHit& hit) const;
    Ref<Collider> FindAimed() const;
    bool FindBattered();
    Ref<Collider> FindEnemy() const;
    Ref<Collider> FindThing(const Ref<Collider>& aimed);
    Ref<Collider> ChooseAtDot(const Ref<Collider>& aimed, const Ref<Collider>& usable, const Ray& sight);
    bool IsLootAtFeet(const Collider& thing, const Collider& aimed, const Ray& sight) const;
    Ref<Collider> FindWanted(const Ref<Collider>& aimed, const Ref<Collider>& usable, const Ray& sight);
    Ref<Collider> FindNearSight(const Ray& sight);
    Ref<Collider> FindWorkable(const Ray& sight);
    Ref<Collider> FindBefore(const Collider& thing, const Ray& sight);
    Ref<Collider> FindBarrelAtFeet(const Ray& sight);
    bool IsPassedOver(const Collider& thing) const;
    bool StandsBefore(const Collider& thing, const Collider& aimed, const Ray& sight);
    bool IsInMidView(const Ref<Collider>& thing, const Ref<Collider>& aimed, const Ray& sight) const;
    bool IsMeantBefore(const Collider& other, const Collider& usable, const Ray& sight, bool isAimed) const;
    bool AimsAtCreature();
    Ref<GameObject> Foe() const;
    bool Cast(const Ref<Collider>& target, float length);

    Ref<Camera> m_WorldCamera;
    float m_interactionRayLength = 1.5f;
    LayerMask m_LayerMask;
    Ref<OutlineManager> m_outlineManager;
    Ref<ThirdPersonMeleeDamager> meleeDamager;
    float m_interactionRadius = 1;

    Ref<IWeaponInteractor> _weaponInteractor;
    Ref<Game::Models::CinematicModel> _cinematicModel;
    Ref<Game::Models::PlayerHealthModel> _playerHealthModel;
    Ray _ray;
    RaycastHit _hitInfo;
    // The one object that the hub is given in each frame. While nothing is hit, it keeps the last hit.
    std::shared_ptr<Sundrift::RaycastData> _raycastData = Share<Sundrift::RaycastData>();
    std::array<Ref<Collider>, 10> _targetColliders;
    UsableThings _usableThings, _workableThings;
    double _huntsUntil = -60;
};
