#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "ui/localization/LocalizationModel.h"
#include "world/markers/TokensModel.h"
#include "world/markers/TokenTarget.h"

namespace Game
{
using Models::EnemyHealthModel;

// On the player: a red sign at the edge of the picture for each enemy that comes for him from outside it. The foe that
// he looks at has its name, and a red sign, too, if it attacks him, or will when he comes near. Those that a task marks
// have their own sign.
class AttackerMarks : public Component
{
public:
    void Start() override { _player = GetComponent<Target>(); }
    void OnDisable() override { Show({}); }
    void Update() override
    {
        std::vector<Mark> marks;
        bool isOneNamed = false;
        for (const Ref<EnemyHealthModel>& enemy : EnemyHealthModel::All())
        {
            if (!IsNear(*enemy))
                continue;
            const bool isInPicture = IsInPicture(enemy->GetTransform());
            const bool isMeant = isInPicture ? !isOneNamed && IsAtDot(enemy->GetTransform()) && CanStrike(*enemy)
                                             : IsHunting(*enemy, *_player);
            if (!isMeant || enemy->GetGameObject().GetComponentInChildren<TokenTarget>())
                continue;
            const bool attacks = !isInPicture || Threatens(*enemy, *_player);
            marks.push_back({enemy, attacks ? _attackConfigId : _calmConfigId, isInPicture});
            isOneNamed |= isInPicture;
        }
        Show(std::move(marks));
    }
    void Describe(Fields& fields) override
    {
        fields("_attackConfigId", _attackConfigId);
        fields("_calmConfigId", _calmConfigId);
    }

private:
    struct Mark
    {
        Ref<EnemyHealthModel> enemy;
        int looks;
        bool isNamed;
        std::string key = {};

        bool operator==(const Mark& other) const
        {
            return enemy == other.enemy && looks == other.looks && isNamed == other.isNamed;
        }
    };

    static bool IsInPicture(const Transform& enemy)
    {
        constexpr Vector3 half(0.3f, 0.5f, 0.3f); // metres
        const Ref<Camera> camera = Camera::Main();
        return camera && camera->Sees({enemy.Position() + Vector3(0, half.y, 0), half});
    }

    // Whether he has the dot on it, give or take, and no hill or house hides it.
    static bool IsAtDot(const Transform& enemy)
    {
        constexpr float aside = 7, above = 15;   // degrees; few look up or down while they fight
        constexpr float breast = 0.5f, skin = 1; // metres
        const Transform& eye = Camera::Main()->GetTransform();
        const Vector3 toEnemy = enemy.Position() + Math::Up * breast - eye.Position();
        const float distance = glm::length(toEnemy);
        const Vector3 sight = eye.Forward(), way = toEnemy / distance, level(1, 0, 1);
        RaycastHit hit;
        return Math::Angle(sight * level, way * level) < aside &&
               std::abs(glm::degrees(std::asin(sight.y) - std::asin(way.y))) < above &&
               !Physics::Raycast(
                   {eye.Position(), way}, hit, std::max(distance - skin, 0.0f), Layers::MaskOf({"Scenery", "Terrain"}),
                   Triggers::Ignore);
    }

    bool IsNear(const EnemyHealthModel& enemy) const
    {
        constexpr float near = 22; // metres; well beyond what most of them see
        return !enemy.IsDead() && Math::Distance(enemy.GetTransform().Position(), GetTransform().Position()) < near;
    }

    static Vector3 PlaceOf(const EnemyHealthModel& enemy)
    {
        constexpr float above = 1.2f; // metres; the enemy stays in sight
        const Vector3 feet = enemy.GetTransform().Position();
        const auto body = enemy.GetComponent<Collider>();
        return {feet.x, (body ? body->GetBounds().Max().y : feet.y) + above, feet.z};
    }

    static std::string NameOf(const EnemyHealthModel& enemy)
    {
        const auto body = enemy.GetComponent<AI::Behaviours::CreatureDamageReceiver>();
        const LocalizationKeyID name = body ? NameOfDanger(*body) : LocalizationKeyID::None;
        return name == LocalizationKeyID::None ? "" : Core::Model<Models::LocalizationModel>()->GetString(name);
    }

    // Instead of those that are shown.
    void Show(std::vector<Mark> marks)
    {
        const auto tokens = Core::Model<Models::TokensModel>();
        if (!tokens)
            return; // the game closes
        for (const Mark& old : _marks)
            if (std::ranges::find(marks, old) == marks.end())
                tokens->HideToken(old.key);
        for (Mark& mark : marks)
        {
            if (const auto old = std::ranges::find(_marks, mark); old != _marks.end())
            {
                mark.key = old->key;
                tokens->UpdateToken(mark.key, PlaceOf(*mark.enemy));
            }
            else
            {
                mark.key = "Attacker" + std::to_string(++_count);
                tokens->ShowToken(mark.key, mark.looks, PlaceOf(*mark.enemy));
            }
            if (mark.isNamed) // the language may have changed
                tokens->SetWords(mark.key, NameOf(*mark.enemy));
        }
        _marks = std::move(marks);
    }

    Ref<Target> _player;
    std::vector<Mark> _marks;
    int _attackConfigId = 0, _calmConfigId = 0; // of TokensModel
    int _count = 0;
};
REGISTER_TYPE(AttackerMarks)
} // namespace Game
