/*
 * Decides, frame by frame, what a scripted player does about enemies. LookAround collects them,
 * Play stores the frame's length and takes medicine, and Fight picks one enemy and then runs,
 * retreats, shoots or strikes. Play has to come before Fight, because a retreat counts down by the
 * stored length. No method waits: delays are kept in _retreat and in the pause of the keys, which
 * other users of the same ScriptedKeys share.
 */
#include "game/ScriptedFighter.h"

#include "control/combat/FPManager.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "game/ScriptedKeys.h"
#include "game/ScriptedWalker.h"
#include "items/containers/HotBarModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game
{
using Manner = ScriptedManner;

namespace
{
constexpr float tooNear = 4.5f; // an enemy is ignored beyond this distance

Ref<Sundrift::PlayerEventHandler> Player()
{
    return Core::Model<Sundrift::PlayerEventHandler>();
}

// Compares the beginnings of names, so "deer" also covers "deer_2". Fight asks IsOfTheStory first,
// so an animal of the story still counts as an enemy.
bool IsHarmless(const Component& creature)
{
    constexpr std::string_view kinds[] = {"deer", "fox", "rabbit", "animal_chicken", "crab_normal_chestbody"};
    return std::ranges::any_of(kinds, [&](auto kind) { return creature.GetGameObject().Name().starts_with(kind); });
}

bool IsOfTheStory(const Component& enemy)
{
    Ref<Transform> root = &enemy.GetTransform();
    while (root->Parent())
        root = root->Parent();
    return root->GetGameObject().Name() == "Quests";
}
} // namespace

void ScriptedFighter::Play(float seconds)
{
    _frame = seconds;
    _quiet += seconds;
    Heal();
}

void ScriptedFighter::LookAround()
{
    _enemies = Application::Current().Scenes().FindObjectsOfType<Models::EnemyHealthModel>();
}

// The index of the cell in the hot bar, or -1.
int ScriptedFighter::FindMedicine()
{
    const auto& cells = Core::Model<Models::HotBarModel>()->ItemsContainer().Cells();
    const auto found = std::ranges::find_if(
        cells, [](const auto& cell) { return cell->IsHasItem() && cell->Item()->Name().starts_with("medical"); });
    return found == cells.end() ? -1 : static_cast<int>(found - cells.begin());
}

// Whether the player is badly hurt and has medicine, but needs time to take it.
bool ScriptedFighter::IsInDanger()
{
    constexpr float badly = 0.4f;
    const auto health = Core::Model<Models::PlayerHealthModel>();
    return health->Health() < badly * health->HealthMax() && FindMedicine() >= 0;
}

// Takes medicine at 60 of 100 health or less, earlier than IsInDanger makes the player flee. The
// key is released here before any return, so it stays down for one frame.
void ScriptedFighter::Heal()
{
    _keys.Hold(_medicine, false);
    const auto health = Core::Model<Models::PlayerHealthModel>();
    const int cell = FindMedicine();
    _sick += _frame;
    if (cell < 0 || _sick < 1.5f || !Core::Model<Models::PlayerConsumeModel>()->IsCanConsume() ||
        health->Health() > health->HealthMax() * 0.6f)
        return;
    _sick = 0;
    // Cell 2 gives Digit3, so the digit keys have to follow one another in Key.
    _medicine = static_cast<Key>(static_cast<int>(Key::Digit1) + cell);
    _keys.Hold(_medicine, true);
}

bool ScriptedFighter::FightNear()
{
    const bool isWary = style.manner == Manner::RunsFrom || IsInDanger();
    return Fight(style.manner == Manner::Guards ? 16 : isWary ? 12 : tooNear);
}

bool ScriptedFighter::Fight(float range)
{
    const Vector3 here = Player()->GetTransform().Position();
    Ref<Models::EnemyHealthModel> nearest;
    // The loop counts the current foe as one metre nearer: at 5 m it counts as 4 and is kept over
    // another at 4.5. An enemy that no longer exists gets the distance least itself and so fails
    // the test. For range 0 the story's enemies count up to 300 m, others up to 12 or 4.5.
    float least = range > 0 ? range : 300;
    for (const auto& enemy : _enemies)
        if (const float away = enemy ? glm::distance(here, enemy->GetTransform().Position()) - (enemy == _foe) : least;
            away < least && !enemy->IsDead() && enemy->GetGameObject().IsActiveInHierarchy() &&
            (range > 0 || away < (style.shoots ? 12 : tooNear) || IsOfTheStory(*enemy)) &&
            (IsOfTheStory(*enemy) || !IsHarmless(*enemy)))
        {
            nearest = enemy;
            least = away;
        }
    if (!nearest)
    {
        if (!style.walks)
            for (const Key key : {Key::W, Key::LeftShift, Key::A, Key::D, Key::Space, Key::E})
                _keys.Hold(key, false);
        // A seeker needs 1.5 seconds without an enemy before nobody is left, so a short gap
        // between two enemies doesn't end the fight.
        return style.manner != Manner::Seeks || _quiet > 1.5f;
    }
    _foe = nearest; // keep to one enemy: changing between several would hit none of them
    _keys.CloseWindow();
    _quiet = 0;
    const Vector3 place = nearest->GetTransform().Position();
    if (style.manner == Manner::RunsFrom)
    {
        _walker.RunFrom(place);
        return true;
    }
    if (IsInDanger())
    {
        _keys.Aim(false);
        _walker.RunFrom(place);
        return false;
    }
    if (_retreat > 0)
    {
        _keys.Aim(false);
        _retreat -= _frame;
        _walker.RunFrom(place);
        return false;
    }
    if (style.shoots)
    {
        Shoot(nearest->GetGameObject());
        return false;
    }
    const Vector3 size = ScriptedKeys::BoundsOf(nearest->GetGameObject()).extents;
    // Measures from the enemy's side instead of its centre. With extents of 1.2 and 2, 0.8 is
    // taken off, so a distance of 2.4 counts as 1.6 and is within reach.
    const float away = ScriptedWalker::Distance(here, place) - std::clamp(std::min(size.x, size.z) - 0.4f, 0.0f, 1.5f);
    if (away > 1.7f)
    {
        _walker.WalkTowards(place);
        if (away > 2.3f)
            return false;
    }
    else
        _keys.Hold(Key::W, false);
    _keys.Turn(place - here, false);
    if (_keys.pause < 0)
    {
        constexpr float strong = 90; // health; don't stay within reach of such an enemy
        const bool isStrong = nearest->HealthMax() > strong;
        const float health = nearest->Health();
        // Counts blows within reach that left the enemy's health as it was at the blow before. The
        // exchange stores the new health in either case.
        _inVain = std::exchange(_foesHealth, health) == health && away < 1.7f ? _inVain + 1 : 0;
        if (isStrong && ++_blows % 3 == 0)
            _retreat = 1.5f;
        else if (_inVain > 0 && _inVain % 8 == 0) // for example, when the player stands too high above a crab
            _retreat = 1;
        else
            _keys.Click();
        _keys.pause = isStrong ? 0.5f : 0.3f;
    }
    return false;
}

// Shoots from out of the enemy's reach. If the enemy comes near, the player runs, but stays near the fight.
void ScriptedFighter::Shoot(const GameObject& enemy)
{
    if (Sundrift::FPManager::IsPlayerInWater()) // nobody can shoot in water
    {
        _keys.Aim(false);
        _walker.WalkTowards(_walker.Post());
        return;
    }
    const Vector3 here = Player()->GetTransform().Position();
    const Vector3 place = ScriptedKeys::BoundsOf(enemy).center;
    const float away = glm::distance(place, here);
    constexpr float near = 8, far = 18;
    // Farther than 18 from the post the player no longer runs, but shoots even at close range.
    // Fight carries out _retreat, which it checks before it calls Shoot.
    const bool isTooNear = away < near && ScriptedWalker::Distance(here, _walker.Post()) < far;
    _keys.Aim(!isTooNear && away < far);
    if (isTooNear)
        _retreat = 2;
    else if (away > far)
        _walker.WalkTowards(place);
    else
    {
        _keys.Stop();
        if (_keys.LookAt(place) && _keys.pause < 0)
        {
            _keys.Click();
            _keys.pause = 1.3f;
        }
    }
}
} // namespace Game
