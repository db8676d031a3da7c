#pragma once

#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "engine/physics/Layers.h"

class IWeaponInteractor;
class MeantThings;
class OutlineManager;
class ThirdPersonMeleeDamager;
namespace Game::Models
{
class CinematicModel;
class PlayerHealthModel;
} // namespace Game::Models

// Finds out in every frame what the player looks at, reports it to the player's event hub, and outlines it, except in
// cinematics and for the dead. An enemy within the weapon's reach comes first, then what he means among the things
// around him, then whatever the dot is on.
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
    Ref<Collider> FindEnemy() const;
    bool ReachesCreature() const;
    bool CanUseWeapon();

    float m_interactionRayLength = 1.5f;
    LayerMask m_LayerMask;
    Ref<OutlineManager> m_outlineManager;
    Ref<ThirdPersonMeleeDamager> meleeDamager;

    Ref<IWeaponInteractor> _weaponInteractor;
    Ref<Game::Models::CinematicModel> _cinematicModel;
    Ref<Game::Models::PlayerHealthModel> _playerHealthModel;
    Ref<MeantThings> _things;
    // The one object that the hub is given in each frame. While nothing is hit, it keeps the last hit.
    std::shared_ptr<Sundrift::RaycastData> _raycastData = Share<Sundrift::RaycastData>();
};
