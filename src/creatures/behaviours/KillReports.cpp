#include "core/ModelsSystem.h"
#include "creatures/AnimalsModel.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/states/Hit.h"

// Tell whom a creature's attack killed.
namespace Game::AI::Events
{
template <class Kind, class Model, void (Model::*report)(Kind, const Ref<Target>&)>
class KillReport : public Component
{
public:
    explicit KillReport(const char* kindName) : _kindName(kindName) {}
    void OnEnable() override { Listen(_hit->OnKillTarget, &KillReport::OnKillTarget); }
    void Describe(Fields& fields) override
    {
        fields("_hit", _hit);
        fields(_kindName, _kind);
    }

private:
    void OnKillTarget(Ref<Target> target) { (*Core::ModelsSystem::Instance()->Get<Model>().*report)(_kind, target); }

    const char* _kindName;
    Ref<StateMachine::Hit> _hit;
    Kind _kind{};
};

namespace Enemies
{
class OnTargetDeath : public KillReport<EnemyID, Models::EnemiesModel, &Models::EnemiesModel::EnemyKillTarget>
{
public:
    OnTargetDeath() : KillReport("_enemyID") {}
};
REGISTER_TYPE_AS("Enemies::OnTargetDeath", OnTargetDeath)
} // namespace Enemies

namespace Animals
{
class OnTargetDeath : public KillReport<AnimalID, Models::AnimalsModel, &Models::AnimalsModel::AnimalKillTarget>
{
public:
    OnTargetDeath() : KillReport("_animalID") {}
};
REGISTER_TYPE_AS("Animals::OnTargetDeath", OnTargetDeath)
} // namespace Animals
} // namespace Game::AI::Events
