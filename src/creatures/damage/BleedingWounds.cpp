/*
 * Listens for the damage that a creature's attack does and, by chance, starts the player's
 * bleeding. The attack may be a state or a node of a behaviour tree; whichever is on the same
 * object is heard.
 */
#include "core/ModelsSystem.h"
#include "creatures/states/Hit.h"
#include "creatures/trees/Attacks.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::AI
{
// Beside an attack with teeth or claws: makes the player bleed after some of its hits.
class BleedingWounds : public Component
{
public:
    void OnEnable() override
    {
        if (const auto hit = GetComponent<StateMachine::Hit>())
            Listen(hit->OnTargetDamaged, &BleedingWounds::OnTargetDamaged);
        if (const auto attack = GetComponent<Arborix::AttackBase>())
            Listen(attack->OnTargetDamaged, &BleedingWounds::OnTargetDamaged);
    }
    void Describe(Fields& fields) override { fields("_chance", _chance); }

private:
    void OnTargetDamaged(Ref<Target> target)
    {
        const auto bleeding = Core::Model<Models::PlayerBleedingDamagerModel>();
        // Checked before the draw: other targets, a player who already bleeds or is immune, and
        // one whose health is at or below the threshold are spared.
        if (target->ID() != TargetID::Player || bleeding->IsBleeding() ||
            Core::Model<Models::PlayerDeathModel>()->IsImmunable() ||
            Core::Model<Models::PlayerHealthModel>()->Health() <= bleeding->LowerHealthThreshold())
            return;
        // With 0.4, a draw of 0.39 starts the bleeding and 0.4 doesn't.
        if (Application::Current().GetRandom().Range(0.0f, 1.0f) < _chance)
            bleeding->SetBleeding(true);
    }

    float _chance = 0.4f;
};
REGISTER_TYPE(BleedingWounds)
} // namespace Game::AI
