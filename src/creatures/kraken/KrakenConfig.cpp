/*
 * Binds the kraken's settings to their field names, and can log the health at which it flees.
 */
#include "creatures/kraken/KrakenConfig.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"

namespace Game::AI::Behaviours::Kraken
{
REGISTER_TYPE(KrakenConfig)

void KrakenConfig::ShowInConsoleHealthToRunAway() const
{
    // With the defaults the threshold is 800 * 0.3 = 240, a share of the maximum and not of the
    // 400 it starts with. It is logged only if runAway is set, which it isn't by default.
    Log::Info(runAway ? "health to run away: " + Text::ToString(HealthToRunAway()) : "Run away disabled");
}

void KrakenConfig::Describe(Fields& fields)
{
    fields("healthOnStart", healthOnStart);
    fields("maxHealth", maxHealth);
    fields("throwForce", throwForce);
    fields("shakeScale", shakeScale);
    fields("damage", damage);
    fields("useWarningSmash", useWarningSmash);
    fields("warningSmashesCount", warningSmashesCount);
    fields("holdLegOnGroundTime", holdLegOnGroundTime);
    fields("damageToCancelHoldLegOnGround", damageToCancelHoldLegOnGround);
    fields("runAway", runAway);
    fields("healthPercentageToRunAway", healthPercentageToRunAway);
}
} // namespace Game::AI::Behaviours::Kraken
