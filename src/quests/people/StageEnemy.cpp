#include "control/player/PlayerEventHandler.h"
#include "core/ids/EnemyID.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/death/INightAttacks.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/enemies/EnemyDamageReciver.h"
#include "creatures/enemies/EnemyRegenHP.h"
#include "creatures/health/CreatureHealthBar.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/spawning/Initable.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "creatures/states/Targets.h"
#include "engine/scene/Template.h"
#include "persistence/DataBase.h"
#include "quests/map/Quest.h"
#include "story/quests/data/QuestData.h"
#include "story/quests/QuestsModel.h"

namespace Game::QuestSystem::Map::Extra
{
// Remembers which enemies of the present stages are dead, until their stage ends.
class StageEnemiesModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<std::string> Fallen; // quest, stage and name of each
        void Describe(Fields& fields) override
        {
            DataBase::Describe(fields);
            fields("Fallen", Fallen);
        }
    };

    void Awake() override { Core::Storage::LoadRecord(_data); }
    bool HasFallen(const std::string& enemy) const { return std::ranges::count(_data->Fallen, enemy) > 0; }
    void SetFallen(const std::string& enemy, bool hasFallen)
    {
        if (HasFallen(enemy) == hasFallen)
            return;
        if (hasFallen)
            _data->Fallen.push_back(enemy);
        else
            std::erase(_data->Fallen, enemy);
        _data->ChangeData();
    }
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
REGISTER_TYPE(StageEnemiesModel, Order::Model)
REGISTER_TYPE_AS("StageEnemiesModel.Data", StageEnemiesModel::Data)

// An enemy in a stage. It appears unhurt when the stage begins or the player comes back to its place, and disappears
// when the stage ends. If it is killed, it stays dead in this stage, and its body lies there as long as other bodies
// do, even if the stage ends.
class StageEnemy : public Component
{
public:
    void OnEnable() override
    {
        if (_enemy)
            _enemy->GetTransform().SetParent(GetTransform(), KeepWorld::Yes); // it has waited for its stage
        else
            Appear(GetTransform());
        if (_enemy && marker)
            _marker = Controllers::PutAboveHealthBar(marker, *_enemy);
        if (_enemy && flees)
            RunAway();
    }
    // Puts the enemy at its place unless it is dead. Before its stage begins, it needs another parent.
    void Appear(Transform& parent)
    {
        if (Core::Model<StageEnemiesModel>()->HasFallen(SavedName()))
            return;
        const Ref<Initable> source = (*Core::Model<EnemiesProvider>())[enemyID];
        _enemy = Instantiate(source->GetGameObject(), GetTransform().Position(), GetTransform().Rotation(), parent);
        StandGuard();
        if (const auto healing = _enemy->GetComponentInChildren<AI::Arborix::EnemyRegenHP>(true))
            healing->share = healthShare;
        _enemy->GetComponent<Initable>()->Init(true);
        _enemy->AddComponent<DestroyController>().RemoveWhenDead(enemyID);
        const auto health = _enemy->GetComponentInChildren<IHealth>(true);
        _health = health;
        Listen(health->OnChangeHealth, &StageEnemy::Weaken);
        Weaken();
        Listen(health->OnDeath, &StageEnemy::OnDeath);
    }
    void OnDisable() override
    {
        if (_enemy)
            Destroy(*std::exchange(_enemy, nullptr));
        if (const auto enemies = Core::Model<StageEnemiesModel>(); enemies && IsStageLeft(*this))
            enemies->SetFallen(SavedName(), false);
    }
    void Describe(Fields& fields) override
    {
        fields("enemyID", enemyID);
        fields("attacks", attacks);
        fields("flees", flees);
        fields("healthShare", healthShare);
        fields("marker", marker);
        fields("loses", loses);
    }

private:
    static constexpr int blowsToCatch = 3; // for an enemy that flees

    std::string SavedName() const
    {
        const auto quest = GetGameObject().GetComponentInParent<Quest>();
        const auto stage = GetGameObject().GetComponentInParent<QuestStage>();
        return (quest ? quest->Data()->Name() : "") + "/" + (stage ? stage->Name() : "") + "/" + Name();
    }

    // Keeps the health at or below its share of the maximum, also when the enemy starts anew.
    void Weaken()
    {
        if (const float most = _health->HealthMax() * healthShare; healthShare < 1 && _health->Health() > most)
            _health->SetHealth(most);
    }
    // Lets the enemy stay by day, and sets its target.
    void StandGuard()
    {
        if (const auto skeleton = _enemy->GetComponentInChildren<INightCreature>(true))
            skeleton->StayByDay();
        for (const auto& target : _enemy->GetComponentsInChildren<StateMachine::TargetProvider>(true))
            if (target->TargetID() == TargetID::Main)
                target->SetTargetID(attacks ? TargetID::Player : TargetID::None);
    }
    void RunAway()
    {
        const auto context = _enemy->GetComponent<AI::Arborix::EnemyContext>();
        context->SetAfraidPlayer(true);
        context->SetHaveRightToAttackPlayer(false);
        if (const auto healing = _enemy->GetComponentInChildren<AI::Arborix::EnemyRegenHP>(true))
            healing->SetEnabled(false); // its health shows how many blows are left
        _blowsLeft = blowsToCatch;
        Listen(_enemy->GetComponent<AI::Arborix::EnemyDamageReciver>()->OnReceiveDamage, &StageEnemy::OnStruck);
    }
    // Each hit takes the same share of the health, whatever the weapon, so that bare hands will do.
    void OnStruck(Ref<AI::Arborix::EnemyDamageReciver> thief)
    {
        if (_health->IsDead())
            return;
        const float left = _health->HealthMax() * static_cast<float>(--_blowsLeft) / blowsToCatch;
        if (_blowsLeft == 0)
            thief->Damage(_health->Health(), Core::Model<Sundrift::PlayerEventHandler>()->GetGameObject());
        else if (_health->Health() > left)
            _health->SetHealth(left);
    }
    void OnDeath()
    {
        if (_marker)
            Destroy(*_marker);
        if (loses && IsActiveAndEnabled()) // before its stage, the player doesn't know what to look for
            loses->SetPosition(_enemy->GetTransform().Position());
        _enemy->GetTransform().SetParent({}, KeepWorld::Yes);
        _enemy = nullptr;
        Core::Model<StageEnemiesModel>()->SetFallen(SavedName(), true);
    }

    EnemyID enemyID = EnemyID::None;
    bool attacks = false;   // attacks the player from any distance; others wait
    bool flees = false;     // only runs from the player; needs an enemy with a behaviour tree
    float healthShare = 1;  // 0.5: the enemy starts with half its health
    Ref<GameObject> marker; // a template that follows the living enemy, or none
    Ref<Transform> loses;   // is moved to the place of its death in the stage; may be none
    Ref<IHealth> _health;
    Ref<GameObject> _enemy; // none after its death
    Ref<GameObject> _marker;
    int _blowsLeft = 0;
};
REGISTER_TYPE(StageEnemy, Order::Model) // before the components that count enemies

// Lets the enemies of a stage stand at their places before it begins, so that nobody sees them come: those of a side
// quest always, those of a main quest from its first stage on.
class EnemiesBeforeStage : public Component
{
public:
    void Start() override
    {
        Listen(Core::Model<Models::QuestsModel>()->OnActivateStage, &EnemiesBeforeStage::Prepare);
        Prepare();
    }
    void Describe(Fields& fields) override { fields("_stage", _stage); }

private:
    void Prepare()
    {
        if (_areThere || !_stage->GetGameObject().GetComponentInParent<Quest>()->IsAhead(_stage))
            return;
        _areThere = true;
        for (const Ref<StageEnemy>& enemy : _stage->GetGameObject().GetComponentsInChildren<StageEnemy>(true))
            enemy->Appear(GetTransform());
    }

    Ref<QuestStage> _stage;
    bool _areThere = false;
};
REGISTER_TYPE(EnemiesBeforeStage)
} // namespace Game::QuestSystem::Map::Extra
