#include "control/combat/DamageReceivers.h"
#include "control/combat/ranged/ShaftedProjectile.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokenTarget.h"

namespace Game
{
using Models::EnemyHealthModel;
using Models::TokensModel;

// On the player: a marker above each enemy that attacks him, or would if he came near, and at the edge of the picture
// for those that come from outside it. After a blow, a marker tells for a moment who has struck and how hard, wherever
// that enemy is. It also names the sleeper at whom he looks, who is hard to know in the grass, and says of those who
// run from him that they are afraid. A beast's own marker serves as well.
class AttackerMarks : public Component
{
public:
    void Start() override
    {
        _player = GetComponent<Target>();
        Listen(GetComponent<PlayerDamageReceiver>()->OnTakeDamage, &AttackerMarks::OnBlow);
        Listen(Core::Model<Models::PlayerDeathModel>()->OnPreRevival, &AttackerMarks::Clear);
    }
    void OnDisable() override { Clear(); }
    void Update() override
    {
        constexpr float habit = 1;      // seconds for which a marker stays when the enemy is in the picture
        constexpr float passing = 0.3f; // seconds behind a tree; nobody knows who is meant who has left the picture
        for (const Ref<EnemyHealthModel>& enemy : EnemyHealthModel::All())
        {
            if (!IsNear(*enemy))
                continue;
            const Transform& body = enemy->GetTransform();
            if (!IsInPicture(body))
            {
                if (IsHunting(*enemy, *_player))
                    Warn(enemy, habit);
            }
            else if (IsAfraid(*enemy))
            {
                if (!HasSign(*enemy) && RunsAway(*enemy) && IsInSight(body)) // a task tells how to catch it
                    TellFear(enemy, passing);
            }
            else if ((!HasSign(*enemy) || HasPaw(*enemy)) && Threatens(*enemy, *_player) && IsInSight(body))
                Warn(enemy, habit);
        }
        NameSleeper();
        std::erase_if(_marks, [this](Mark& mark) { return !Follow(mark); });
    }
    void Describe(Fields& fields) override
    {
        fields("_tokenConfigId", _tokenConfigId);
        fields("_fleeingConfigId", _fleeingConfigId);
        fields("_pawConfigId", _pawConfigId);
    }

private:
    struct Mark
    {
        Ref<EnemyHealthModel> enemy;
        std::string key;
        bool isOwn = false; // not the beast's
        double end = 0, endOfWords = 0;

        // Whoever is killed after his blow is no longer of interest, but one who has blown himself up is.
        bool IsOver() const { return !enemy || (enemy->IsDead() && enemy->DeathTime() > endOfWords - timeToRead); }
    };
    static constexpr float timeToRead = 3; // seconds

    bool IsNear(const EnemyHealthModel& enemy) const
    {
        constexpr float near = 22; // metres; well beyond what most of them see
        return Math::Distance(enemy.GetTransform().Position(), GetTransform().Position()) < near;
    }

    // The game marks beasts and the guards of a quest anyway.
    static bool HasSign(const EnemyHealthModel& enemy)
    {
        return bool(enemy.GetGameObject().GetComponentInChildren<TokenTarget>(true));
    }

    // It is a beast that hasn't noticed the player.
    bool HasPaw(const EnemyHealthModel& enemy) const
    {
        const auto sign = enemy.GetGameObject().GetComponentInChildren<TokenTarget>();
        return sign && sign->IsEnabled() && sign->TokenConfigId == _pawConfigId;
    }

    // The first one is named, so that nobody takes it for a neighbour, and a beast for tame.
    void Warn(const Ref<EnemyHealthModel>& enemy, float seconds)
    {
        const bool hasPaw = HasPaw(*enemy); // what that means is told beside the names of others
        const auto tells = [&](const Mark& mark)
        { return mark.endOfWords > 0 && (!hasPaw || (mark.enemy && HasPaw(*mark.enemy))); };
        const bool isNamed =
            std::ranges::any_of(_marks, [&](const Mark& mark) { return mark.enemy == enemy || tells(mark); });
        MarkOf(enemy, _tokenConfigId).end = Time::Now() + seconds;
        const auto creature = enemy->GetComponent<AI::Behaviours::CreatureDamageReceiver>();
        if (!creature || isNamed)
            return;
        if (hasPaw)
            Tell(MarkOf(enemy, _tokenConfigId), timeToRead, About(*creature, LocalizationKeyID::Text_Beast));
        else
            Name(*creature);
    }

    void TellFear(const Ref<EnemyHealthModel>& enemy, float seconds)
    {
        const auto creature = enemy->GetComponent<AI::Behaviours::CreatureDamageReceiver>();
        if (creature)
            Tell(MarkOf(enemy, _fleeingConfigId), seconds, About(*creature, LocalizationKeyID::Text_Afraid));
    }

    static std::string About(const AI::Behaviours::CreatureDamageReceiver& creature, LocalizationKeyID words)
    {
        const auto texts = Core::Model<Models::LocalizationModel>();
        return Text::Format(texts->GetString(words), texts->GetString(NameOfDanger(creature)));
    }

    // Those who only stroll about will do so when he comes close.
    bool RunsAway(const EnemyHealthModel& enemy) const
    {
        constexpr float run = 2; // metres a second; faster than anybody strolls
        const auto agent = enemy.GetComponent<NavMeshAgent>();
        const Vector3 way = enemy.GetTransform().Position() - GetTransform().Position();
        return agent && glm::dot(agent->Velocity(), Math::Normalize(way)) > run;
    }

    Mark& MarkOf(const Ref<EnemyHealthModel>& enemy, int looks)
    {
        if (const auto found = std::ranges::find(_marks, enemy, &Mark::enemy); found != _marks.end())
            return *found;
        const auto tokens = Core::Model<TokensModel>();
        const auto sign = enemy->GetGameObject().GetComponentInChildren<TokenTarget>();
        const bool hasSign = sign && sign->IsEnabled() && tokens->Find(sign->Key());
        Mark mark{enemy, hasSign ? sign->Key() : "Attacker" + std::to_string(++_count), !hasSign};
        if (mark.isOwn)
            tokens->ShowToken(mark.key, looks, PlaceOf(*enemy));
        return _marks.emplace_back(std::move(mark));
    }

    static Vector3 PlaceOf(const EnemyHealthModel& enemy)
    {
        const Vector3 feet = enemy.GetTransform().Position();
        const auto body = enemy.GetComponent<Collider>();
        return {feet.x, body ? body->GetBounds().Max().y : feet.y, feet.z};
    }

    // False when it is over. An enemy that has blown itself up is still told of where it was.
    static bool Follow(Mark& mark)
    {
        const auto tokens = Core::Model<TokensModel>();
        const double now = Time::Now();
        const bool isAlive = mark.enemy && !mark.enemy->IsDead();
        if (mark.endOfWords > 0 && now > mark.endOfWords)
        {
            tokens->SetWords(mark.key, "");
            mark.endOfWords = 0;
        }
        const bool isShown = !mark.IsOver() && (mark.endOfWords > 0 || (isAlive && now < mark.end));
        if (isShown && isAlive && mark.isOwn)
            tokens->UpdateToken(mark.key, PlaceOf(*mark.enemy));
        else if (!isShown && mark.isOwn)
            tokens->HideToken(mark.key);
        return isShown;
    }

    void OnBlow(float damage, Ref<GameObject> from)
    {
        const std::string loss = "-" + std::to_string(static_cast<int>(std::ceil(damage))) + "  ";
        if (!from) // only a fall is nobody's doing
            return Core::Model<Models::SpesialMessagesModel>()->Refuse(
                "heart", loss + Core::Model<Models::LocalizationModel>()->GetString(LocalizationKeyID::Death_Fall),
                Core::Model<Models::LocalizationModel>()->GetString(LocalizationKeyID::Death_Fall_Help));
        if (const auto creature = AI::Behaviours::CreatureDamageReceiver::Of(*from))
            Name(*creature, loss);
    }

    void NameSleeper()
    {
        const auto look = Core::Model<Sundrift::PlayerEventHandler>()->RaycastData.Value();
        const auto seen = look ? look->HitObject() : nullptr;
        const auto creature = seen ? AI::Behaviours::CreatureDamageReceiver::Of(*seen) : nullptr;
        if (creature && IsFoe(*creature) && !IsStirring(*creature) && !IsAfraid(*creature))
            Name(*creature);
    }

    // Does nothing for those that have no name.
    void Name(const AI::Behaviours::CreatureDamageReceiver& creature, const std::string& before = {})
    {
        const auto enemy = creature.GetGameObject().GetComponentInParent<EnemyHealthModel>();
        const LocalizationKeyID name = enemy ? NameOfDanger(creature) : LocalizationKeyID::None;
        if (name == LocalizationKeyID::None)
            return;
        Tell(
            MarkOf(enemy, _tokenConfigId), timeToRead,
            before + Core::Model<Models::LocalizationModel>()->GetString(name));
    }

    static void Tell(Mark& mark, float seconds, const std::string& words)
    {
        mark.endOfWords = Time::Now() + seconds;
        Core::Model<TokensModel>()->SetWords(mark.key, words);
    }

    void Clear()
    {
        if (const auto tokens = Core::Model<TokensModel>())
            for (const Mark& mark : _marks)
                mark.isOwn ? tokens->HideToken(mark.key) : tokens->SetWords(mark.key, "");
        _marks.clear();
    }

    Ref<Target> _player;
    std::vector<Mark> _marks;
    int _tokenConfigId = 0, _fleeingConfigId = 0, _pawConfigId = 0; // of TokensModel
    int _count = 0;
};
REGISTER_TYPE(AttackerMarks)
} // namespace Game
