#pragma once

#include "core/providers/ValueProvider.h"

namespace Game::AI::Behaviours::Kraken
{
// All settings of the kraken.
class KrakenConfig : public Core::Providers::ValueProviderScriptable, public Core::Providers::IDamageValueProvider
{
public:
    float HealthOnStart() const { return healthOnStart; }    // when it is woken
    float MaxHealth() const { return maxHealth; }
    float ThrowForce() const { return throwForce; }          // of a leg that hits the player
    float ShakeScale() const { return shakeScale; }          // of the camera, at each smash
    float Damage() const { return damage; }                  // of a leg
    bool UseWarningSmash() const { return useWarningSmash; } // the first ones miss the player
    int WarningSmashesCount() const { return warningSmashesCount; }
    float HoldLegOnGroundTime() const { return holdLegOnGroundTime; } // seconds
    // Damage that makes the kraken lift a leg from the ground at once.
    float DamageToCancelHoldLegOnGround() const { return damageToCancelHoldLegOnGround; }
    bool RunAway() const { return runAway; } // at little health
    float HealthPercentageToRun() const { return healthPercentageToRunAway; }
    float HealthToRunAway() const { return maxHealth * healthPercentageToRunAway; }

    float DamageValue() const override { return damage; }
    void ShowInConsoleHealthToRunAway() const;
    void Describe(Fields& fields) override;

private:
    float healthOnStart = 400;
    float maxHealth = 800;
    float throwForce = 50;
    float shakeScale = 2;
    float damage = 30;
    bool useWarningSmash = true;
    int warningSmashesCount = 1;
    float holdLegOnGroundTime = 15;
    float damageToCancelHoldLegOnGround = 25;
    bool runAway = false;
    float healthPercentageToRunAway = 0.3f;
};

// A part of the kraken that gets its settings.
class IKrakenConfigurable
{
public:
    virtual ~IKrakenConfigurable() = default;
    virtual void Configurate(const Ref<KrakenConfig>& config) = 0;
};
} // namespace Game::AI::Behaviours::Kraken
