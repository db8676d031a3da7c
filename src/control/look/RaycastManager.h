#pragma once

#include "control/look/MeantThing.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "engine/physics/Layers.h"

class Camera;
class IWeaponInteractor;
class LastStep;
class OutlineManager;
class ThirdPersonMeleeDamager;
namespace Game::Models
{
class CinematicModel;
class PlayerHealthModel;
} // namespace Game::Models

// Finds out in every frame what the player looks at, reports it to the player's event hub, and outlines it, except in
// cinematics and for the dead. At his house it outlines the part that a blow would damage. In a fight it outlines whom
// a blow would strike, or who has just hurt him, instead.
//
// What counts first is the creature in the middle of the view, or else an enemy in front of the player, within the
// weapon's reach; then what he means among the things around him; then the first thing that the line of sight hits.
class RaycastManager : public Sundrift::PlayerBehaviour
{
public:
    float MeleeOrDefaultRayLength() const;
    void UpdateOutline(const Ref<IOutlineTarget>& target);
    void SetCurrentTarget(const Ref<Transform>&, const Vector3&) {} // the player's eyes alone decide

    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    float WorkReach() const;
    Vector3 GetRaycastStartPoint() const;
    bool IsInReach(const RaycastHit& hit, float toHouse = 0) const;
    RaycastHit FindAtDot() const;
    bool IsAtHouse(const RaycastHit& dot) const;
    RaycastHit FindBattered() const;
    Ref<Collider> FindEnemy() const;
    bool AimsAtCreature();
    bool IsWork(const Ref<Collider>& thing) const;
    Ref<GameObject> Foe() const;
    Ref<IOutlineTarget> FindWallToStrike() const;
    bool Cast(const Ref<Collider>& target, float length);

    Ref<Camera> m_WorldCamera;
    float m_interactionRayLength = 1.5f;
    LayerMask m_LayerMask;
    Ref<OutlineManager> m_outlineManager;
    Ref<ThirdPersonMeleeDamager> meleeDamager;
    float m_interactionRadius = 1;

    Ref<IWeaponInteractor> _weaponInteractor;
    Ref<LastStep> _lastStep;
    Ref<Game::Models::CinematicModel> _cinematicModel;
    Ref<Game::Models::PlayerHealthModel> _playerHealthModel;
    Ray _ray;
    RaycastHit _hitInfo;
    // The one object that the hub is given in each frame. While nothing is hit, it keeps the last hit.
    std::shared_ptr<Sundrift::RaycastData> _raycastData = Share<Sundrift::RaycastData>();
    MeantThing _meantThing{*this};
    double _huntsUntil = -60;
};
