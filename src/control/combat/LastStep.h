#pragma once

#include "control/combat/IWayToThings.h"
#include "engine/scene/Component.h"

class Collider;
class IWeaponInteractor;
class ThirdPersonMeleeDamager;

// Takes the last steps for the player who strikes at a tree, a rock or a barrel, or wants to use a thing, that is a
// little out of reach, and turns the blow to one that stands beside him. Whatever else he does ends it, and so does a
// danger.
class LastStep : public Component, public IWayToThings
{
public:
    // Whether a blow has to wait, as the figure goes to what it is for.
    bool Begin();
    Event<> OnArrive; // now the blow falls
    bool BeginUse(const Collider& thing) override;
    Event<const Collider&> OnReach; // now it can be used
    void End();

    Vector2 MoveInput() const; // as the player would give it to go there: right and ahead of the figure
    Ref<Collider> Thing() const { return _thing; } // what the blow is for, if it is for anything beside the dot

    void Awake() override;
    void OnEnable() override;
    void Update() override;

private:
    void Use(bool isThere);
    bool IsFreeToGo() const;
    bool IsFoeNear() const;
    bool IsAtCreature() const;
    bool IsCalledOff() const;
    bool IsWithin(const Collider& thing, float distance) const;
    float ReachOf(const Collider& thing) const;
    bool IsOpen(const Vector3& way) const;
    Vector3 Way() const;
    Ref<Collider> FindSpentPrey() const;
    Ref<Collider> FindMeant() const;
    Ref<Collider> FindHeld() const;
    Ref<Collider> FindTaskWork(const Ref<Collider>& struck, const Ref<Collider>& seen) const;
    Ref<Collider> FindWork(float farthest) const;
    void OnStrike(const GameObject& thing);
    void OnHurt(float, Ref<GameObject>) { End(); }

    Ref<IWeaponInteractor> _weapon;
    Ref<ThirdPersonMeleeDamager> _blow;
    Ref<Collider> _thing;
    Ref<Collider> _struck; // the latest, and the press that it was struck with
    int _struckPress = -1;
    bool _isOnWay = false;
    bool _isToUse = false; // and not to strike
    int _usePress = 0;     // the latest one when he set out to use the thing
    double _until = 0;     // when the blow has fallen
    float _nearest = 0;    // metres to the thing so far
    double _nearestAt = 0; // when that was
    int _vainPress = -1;   // the latest press for which there was no way
};
