/*
 * Passes kills from a creature's hit state on to the models that announce them. The base class
 * listens to the hit and looks for the killer; the two derived classes differ only in which model
 * they tell and which of the killer's IDs they give it.
 */
#include "core/ModelsSystem.h"
#include "creatures/AnimalsModel.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/states/Hit.h"

// These report what a creature's attack has killed.
namespace Game::AI::Events
{
class KillReport : public Component
{
public:
    void OnEnable() override { Listen(_hit->OnKillTarget, &KillReport::OnKillTarget); }
    void Describe(Fields& fields) override { fields("_hit", _hit); }

protected:
    virtual void Tell(const Behaviours::CreatureDamageReceiver& killer, const Ref<Target>& target) = 0;

private:
    void OnKillTarget(Ref<Target> target)
    {
        // The receiver may sit on a parent of this object. If there is none, the kill goes
        // unreported.
        if (const auto killer = GetGameObject().GetComponentInParent<Behaviours::CreatureDamageReceiver>())
            Tell(*killer, target);
    }

    Ref<StateMachine::Hit> _hit;
};

namespace Enemies
{
class OnTargetDeath : public KillReport
{
    void Tell(const Behaviours::CreatureDamageReceiver& killer, const Ref<Target>& target) override
    {
        Core::Model<Models::EnemiesModel>()->EnemyKillTarget(killer.EnemyID(), target);
    }
};
// Both derived classes have the same name, so the registered name carries the namespace to tell
// them apart.
REGISTER_TYPE_AS("Enemies::OnTargetDeath", OnTargetDeath)
} // namespace Enemies

namespace Animals
{
class OnTargetDeath : public KillReport
{
    void Tell(const Behaviours::CreatureDamageReceiver& killer, const Ref<Target>& target) override
    {
        Core::Model<Models::AnimalsModel>()->AnimalKillTarget(killer.AnimalID(), target);
    }
};
REGISTER_TYPE_AS("Animals::OnTargetDeath", OnTargetDeath)
} // namespace Animals
} // namespace Game::AI::Events
