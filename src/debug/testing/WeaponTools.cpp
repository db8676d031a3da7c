#include "base/village/HouseViews.h"
#include "control/combat/WeaponInteractor.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Collision.h"
#include "engine/scene/GameObject.h"

// For test scenes with a figure.

// Puts a weapon into the figure's hand at the start.
class TestWeaponController : public Component
{
public:
    void Start() override
    {
        if (equipOnStart)
            GetComponent<IWeaponInteractor>()->Equip(defaultWeapon);
    }
    void Describe(Fields& fields) override
    {
        fields("equipOnStart", equipOnStart);
        fields("defaultWeapon", defaultWeapon);
    }

private:
    bool equipOnStart = false;
    PlayerWeaponID defaultWeapon{};
};
REGISTER_TYPE(TestWeaponController)

// Shows a model in one of the figure's hands.
class TestWeaponPresenter : public Component
{
public:
    void Start() override
    {
        if (testOnStart)
            GetComponent<IWeaponPresenter>()->Present({.model = weapon, .RightHand = holdInRightHand});
    }
    void Describe(Fields& fields) override
    {
        fields("testOnStart", testOnStart);
        fields("holdInRightHand", holdInRightHand);
        fields("weapon", weapon);
    }

private:
    bool testOnStart = false;
    bool holdInRightHand = true;
    Ref<GameObject> weapon;
};
REGISTER_TYPE(TestWeaponPresenter)

// Sits on an arrow, and shakes the objects that the arrow hits.
class ArrowTestDamager : public Component
{
public:
    void OnCollisionEnter(const Collision& collision) override
    {
        const GameObject& hit = collision.collider->GetGameObject();
        if (hit.Name() == "Player")
            return;
        if (const auto effect = hit.GetComponentInParent<Game::DamagedEffectAnimation>())
            effect->PlayAnimation();
    }
};
REGISTER_TYPE(ArrowTestDamager)
