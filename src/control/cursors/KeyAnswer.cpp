#include "control/cursors/KeyAnswer.h"

#include "control/cursors/ThingCursor.h"
#include "control/look/AimRay.h"
#include "control/look/UsableThings.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/world/LootObject.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/drops/DropsOnDeath.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"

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
    constexpr float least = 0.3f, twiceAsFar = 5; // metres, degrees
    return (distance + least) * (1 + aside / twiceAsFar);
}

bool IsUsedUp(const GameObject& thing)
{
    const auto loot = thing.GetComponent<LootObject>();
    return loot && loot->IsUsedUp();
}

bool IsNotForTheKey(GameObject& thing)
{
    return thing.GetComponent<Sundrift::MineableObject>() || thing.GetComponent<Sundrift::DestroyableObject>() ||
           IsUsedUp(thing);
}

void TellWhyNotForTheKey(const GameObject& thing)
{
    const auto messages = Core::Model<Models::SpesialMessagesModel>();
    if (const auto mineable = thing.GetComponent<Sundrift::MineableObject>())
        mineable->TellTool();
    else if (IsUsedUp(thing))
        messages->Refuse("chest", Why_Empty);
    else
        messages->Refuse("hammer", Why_Smash, Why_Smash_Help);
}

// The remark that he stands before, and how little he means it.
std::pair<Ref<Remark>, float> FindRemark(const Transform& player, const Ray& sight)
{
    std::pair<Ref<Remark>, float> best{nullptr, Physics::Endless};
    const Vector3 eyes = player.Position() + Math::Up * 1.6f;
    for (const Ref<Remark>& remark : SceneManager::Current().FindObjectsOfType<Remark>())
    {
        const Vector3 place = remark->GetTransform().Position() + Math::Up, way = place - eyes;
        const float away = glm::length(way), distance = std::max(away - remark->Radius(), 0.0f);
        if (distance > reach)
            continue;
        const float wide = glm::degrees(std::atan2(remark->Radius(), away));
        const float aside =
            std::max(Math::Angle(sight.direction * Vector3(1, 0, 1), way * Vector3(1, 0, 1)) - wide, 0.0f);
        const float effort = Effort(distance, aside);
        RaycastHit hit;
        if (aside < widest && effort < best.second &&
            !Physics::Raycast({eyes, way / away}, hit, distance, Layers::Visible, Triggers::Ignore))
            best = {remark, effort};
    }
    return best;
}
} // namespace

bool TellWhyNothingIsUsed(const Transform& player)
{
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
    const float least = std::min({effort(useless), effort(farther), effortOfRemark});
    if (least == Physics::Endless)
        return false;
    if (least == effortOfRemark)
        remark->Tell();
    else if (least == effort(farther))
        Core::Model<Models::SpesialMessagesModel>()->Refuse("hand", Why_TooFar, Why_TooFar_Help);
    else
        TellWhyNotForTheKey(useless->GetGameObject());
    return true;
}
} // namespace Game
