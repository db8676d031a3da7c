#include "control/cursors/KeyAnswer.h"

#include "control/cursors/ThingCursor.h"
#include "control/look/AimRay.h"
#include "control/look/UsableThings.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/drops/DropsOnDeath.h"
#include "world/environment/CoreEnvironmentModel.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"
#include "world/treasure/CoastChests.h"

namespace Game
{
namespace
{
using enum LocalizationKeyID;

constexpr float reach = 2.5f, far = 5.5f; // metres; seen from behind, things look nearer to the player than they are
constexpr float widest = 20;              // degrees to each side; beyond that, he means something else

// How little he means a thing. What he looks at counts more than what is near, as trees stand everywhere.
float Effort(float distance, float aside)
{
    constexpr float least = 0.3f, twiceAsFar = 8; // metres, degrees
    return (distance + least) * (1 + aside / twiceAsFar);
}

bool IsEmpty(GameObject& thing)
{
    const auto loot = thing.GetComponent<LootObject>();
    return (loot && loot->IsUsedUp()) || NeedsTime(thing);
}

bool IsForBlows(GameObject& thing)
{
    return thing.GetComponent<Sundrift::MineableObject>() || thing.GetComponent<Sundrift::DestroyableObject>();
}

bool IsNotForTheKey(GameObject& thing)
{
    return IsForBlows(thing) || IsEmpty(thing);
}

void TellWhyNotForTheKey(GameObject& thing)
{
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    if (const auto mineable = thing.GetComponent<Sundrift::MineableObject>())
        mineable->TellTool();
    else if (thing.GetComponent<CoastLootObject>())
        messages->Refuse("clock", Why_Shore, Why_Shore_Help);
    else if (NeedsTime(thing))
        messages->Refuse("clock", Why_Wait, Why_Wait_Help);
    else if (IsEmpty(thing))
        messages->Refuse("chest", Why_Empty);
    else
        messages->Refuse("hammer", Why_Smash, Why_Smash_Help);
}

bool IsLoot(GameObject& thing)
{
    const auto pickup = thing.GetComponent<ItemPickup>();
    return pickup && pickup->IsLoot() && OffersItself(thing);
}

// An animal, or a body that he wants to search.
Ref<Models::EnemyHealthModel> FindCreature(const Transform& player, const Ray& sight)
{
    constexpr float farthestAside = 60; // degrees; those who lie at his feet are hardly ever straight ahead
    const auto isMeant = [&](const Ref<Models::EnemyHealthModel>& creature)
    {
        const Vector3 way = creature->GetTransform().Position() - player.Position();
        return glm::length(way) < reach &&
               Math::Angle(sight.direction * Vector3(1, 0, 1), way * Vector3(1, 0, 1)) < farthestAside;
    };
    const auto& all = Models::EnemyHealthModel::All();
    const auto found = std::ranges::find_if(all, isMeant);
    return found == all.end() ? nullptr : *found;
}

// Whoever is thirsty tries the sea, from its shore or while he wades.
bool IsAtWater(const Transform& player, const Ray& sight)
{
    constexpr float farthest = 6; // metres
    if (!Core::Model<Models::CoreEnvironmentModel>()->WaterActive)
        return false;
    const float sea = Core::Model<Models::PlayerMovementModel>()->WaterOffset();
    const float way = sight.direction.y < 0 ? (sea - sight.origin.y) / sight.direction.y : Physics::Endless;
    RaycastHit hit;
    return player.Position().y < sea ||
           (way < farthest && !Physics::Raycast(sight, hit, way, Layers::Visible, Triggers::Ignore));
}

// The remark that he stands before, and how little he means it.
std::pair<Ref<Remark>, float> FindRemark(const Transform& player, const Ray& sight)
{
    constexpr float skin = 0.25f; // metres; things aren't as round as their remarks
    constexpr float last = 100;
    std::pair<Ref<Remark>, float> best{nullptr, Physics::Endless};
    const Vector3 eyes = player.Position() + Math::Up * 1.6f;
    for (const Ref<Remark>& remark : SceneManager::Current().FindObjectsOfType<Remark>())
    {
        const auto look = remark->GetComponent<MeshRenderer>();
        const bool isSeen = !look || look->IsEnabled(); // floors hide what grows below
        const Vector3 place = remark->GetTransform().Position() + Math::Up, way = place - eyes;
        const float away = glm::length(way), distance = std::max(away - remark->Radius(), 0.0f);
        if (distance > reach || !isSeen)
            continue;
        const float wide = glm::degrees(std::atan2(remark->Radius(), away));
        const float aside =
            std::max(Math::Angle(sight.direction * Vector3(1, 0, 1), way * Vector3(1, 0, 1)) - wide, 0.0f);
        const float effort = Effort(distance, aside) + (remark->IsLast() ? last : 0);
        RaycastHit hit;
        if (aside < widest && effort < best.second &&
            (distance <= skin ||
             !Physics::Raycast({eyes, way / away}, hit, distance - skin, Layers::Visible, Triggers::Ignore)))
            best = {remark, effort};
    }
    return best;
}
} // namespace

Ref<Collider> FindForKey(const Transform& player)
{
    return UsableThings(OffersItself).FindAhead(player, AimRay(player), reach, widest, Layers::MaskOf({"Default"}));
}

bool TellWhyNothingIsUsed(const Transform& player)
{
    constexpr float atFeet = 1.2f, allRound = 180; // metres, degrees
    constexpr float rather = 0.4f;                 // the key is for such things, not for trees
    constexpr float widestForLoot = 100;           // degrees; whoever has killed something wants what it has left
    const Ray sight = AimRay(player);
    const LayerMask things = Layers::MaskOf({"Default"});
    const auto effort = [&](const Ref<Collider>& thing)
    {
        return thing ? Effort(UsableThings::Distance(player, *thing), UsableThings::Aside(player, sight, *thing))
                     : Physics::Endless;
    };
    const Ref<Collider> useless = UsableThings(IsNotForTheKey).FindAhead(player, sight, reach, widest, things);
    const Ref<Collider> farther = UsableThings(OffersItself).FindAhead(player, sight, far, widest, things);
    const auto [remark, effortOfRemark] = FindRemark(player, sight);
    if (!farther && useless && useless->GetComponent<Sundrift::MineableObject>() &&
        UsableThings(IsLoot).FindAhead(player, sight, far, widestForLoot, things))
    {
        Core::Model<Models::SpesialMessagesModel>()->Refuse("hand", Why_TooFar, Why_TooFar_Help);
        return true;
    }
    const float effortOfFarther = rather * effort(farther);
    const float least = std::min({effort(useless), effortOfFarther, effortOfRemark});
    if (least == Physics::Endless)
    {
        const Ref<Collider> beside = UsableThings(IsEmpty).FindAhead(player, sight, atFeet, allRound, things);
        const auto creature = beside ? nullptr : FindCreature(player, sight);
        const bool isAtWater = !beside && !creature && IsAtWater(player, sight);
        if (beside)
            TellWhyNotForTheKey(beside->GetGameObject());
        else if (creature && creature->IsDead())
            Core::Model<Models::SpesialMessagesModel>()->Refuse("hand", Why_Empty);
        else if (creature)
            Core::Model<Models::SpesialMessagesModel>()->Refuse("sword", Why_Smash);
        else if (isAtWater)
            Core::Model<Models::SpesialMessagesModel>()->Refuse("water", Why_Well, Why_Well_Help);
        return beside || creature || isAtWater;
    }
    if (least == effortOfRemark)
        remark->Tell();
    else if (least == effortOfFarther)
        Core::Model<Models::SpesialMessagesModel>()->Refuse("hand", Why_TooFar, Why_TooFar_Help);
    else
        TellWhyNotForTheKey(useless->GetGameObject());
    return true;
}

bool TellWhyTouchIsVain(const Transform& player, const Vector3& place)
{
    constexpr float wide = 8;           // degrees; fingers are blunt
    constexpr float farthestTouch = 10; // metres; it is plain what a finger means
    const Ray sight{player.Position() + Math::Up, Math::Normalize(place - player.Position() - Math::Up)};
    const LayerMask things = Layers::MaskOf({"Default"});
    if (UsableThings(IsForBlows).FindAhead(player, sight, reach, wide, things))
        return false;
    const Ref<Collider> empty = UsableThings(IsEmpty).FindAhead(player, sight, reach, wide, things);
    const Ref<Collider> usable = UsableThings(OffersItself).FindAhead(player, sight, farthestTouch, wide, things);
    const Ref<Remark> found = FindRemark(player, sight).first;
    const Ref<Remark> remark = found && !found->IsLast() ? found : nullptr;
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    if (empty)
        TellWhyNotForTheKey(empty->GetGameObject());
    else if (usable && UsableThings::Distance(player, *usable) > reach)
        messages->Refuse("hand", Why_TooFar, Why_TooFar_Help);
    else if (usable)
        messages->Refuse("aim", Why_NotAiming, Tutorial_Tap_Attack);
    else if (remark)
        remark->Tell();
    return empty || usable || remark;
}
} // namespace Game
