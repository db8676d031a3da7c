#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"

class Camera;
class GameObject;
class Transform;
namespace Game
{
class SavableItem;
}

struct LaunchProjectileRequest
{
    Ref<GameObject> projectile; // a template
    float damage = 0;
    Vector3 weapon; // where one sees it leave
};

struct LaunchProjectileResponse
{
    bool Success = false;
};

class IProjectileLauncher
{
public:
    virtual ~IProjectileLauncher() = default;
    // Fails while the last shot isn't over.
    virtual LaunchProjectileResponse Launch(const LaunchProjectileRequest& request) = 0;
    virtual bool CanShoot() const = 0;
};

// Shoots a projectile at the thing in the middle of the screen, and wears the weapon a moment later.
class ProjectileLauncher : public Component, public IProjectileLauncher
{
public:
    LaunchProjectileResponse Launch(const LaunchProjectileRequest& request) override;
    bool CanShoot() const override { return _canShoot; }

    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    static constexpr float MAX_DISTANCE = 100;
    static constexpr const char* DURABILITY = "Durability";
    static constexpr double shotSeconds = 0.2;

    Ray FindWay() const;
    void Place(const GameObject& projectile, const GameObject& shooter, const Ray& way) const;
    void EndShot();
    void DecreaseDurability();

    Ref<Transform> _fireTransform; // the muzzle
    Ref<Transform> _aimFollow;     // what the aim turns about
    AudioID _audioBroken = {};

    bool _canShoot = true;
    double _shotAt = 0;
    Ref<Game::SavableItem> _weapon; // the one that has shot
};
