/*
 * Steers the player to a target by pushing key and mouse events, one Step a frame. Each Step finds
 * the place anew, as it may move or vanish, then heads for the next corner of a path or, within
 * reach, looks at the target and hits it or finishes. Moments are kept as values of _time, which
 * sums up the seconds passed. When Step returns false, the keys and the button have been released.
 */
#include "game/ScriptedWalk.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Scene.h"
#include "world/markers/TokensModel.h"

namespace Game
{
namespace
{
constexpr float reach = 1.7f; // metres, from which things are used and hit
constexpr float pixelsOfDegree = 10;

Vector2 Flat(const Vector3& vector)
{
    return {vector.x, vector.z};
}
} // namespace

bool ScriptedWalk::Step(double seconds)
{
    _time += seconds;
    const auto player = Core::ModelsSystem::Instance()->Get<Sundrift::PlayerEventHandler>();
    const std::optional<Vector3> place = _time < _target.seconds && player ? FindPlace() : std::nullopt;
    if (place)
        _goneSince = _time;
    if (!place || !Camera::Main())
    {
        LetGo();
        // If just the camera is missing, _goneSince is fresh and the walk waits on. A target that
        // is hit ends here too, one second after it is gone.
        return _time < _target.seconds && player && _time - _goneSince < 1; // the next marker may be about to come
    }
    const Vector3 from = player->GetTransform().Position();
    const bool isThere = glm::distance(Flat(from), Flat(*place)) < reach;
    // Moves along while out of reach, so _time - _arrivedAt is the time spent within reach.
    if (!isThere)
        _arrivedAt = _time;
    Hold(Key::W, !isThere, _walks);
    if (_time - _triedAt > 0.7) // who doesn't get on jumps
    {
        // Less than 0.5 m since the last check counts as stuck; Space then stays down until the
        // next check.
        Hold(Key::Space, !isThere && glm::distance(_stuckAt, from) < 0.5f, _jumps);
        _stuckAt = from;
        _triedAt = _time;
    }
    if (!isThere)
    {
        Face(NextCorner(from, *place), false);
        return true;
    }
    // Looks it up and down, as nobody knows where it begins.
    const float height = 0.9f + 0.8f * static_cast<float>(std::sin((_time - _arrivedAt) * 2));
    // For a hit, the gaze swings between 0.1 and 1.7 m above the player's position, about once in
    // 3 seconds. Otherwise it goes at most 1 m above, which also limits the huge height of a place
    // without a name.
    Face({place->x, _target.isHit ? from.y + height : std::min(place->y, from.y + 1), place->z}, true);
    if (_target.isHit)
        Hit();
    else if (_time - _arrivedAt > 0.7)
    {
        LetGo();
        return false;
    }
    return true;
}

std::optional<Vector3> ScriptedWalk::FindPlace()
{
    // No height is known, so the largest number is given; Step and NextCorner cap it with
    // std::min.
    if (_target.name.empty())
        return Vector3(_target.place.x, std::numeric_limits<float>::max(), _target.place.y);
    if (_target.name != "marker")
    {
        const auto object = SceneManager::Current().FindByName(_target.name);
        return object && object->IsActiveInHierarchy() ? std::optional(object->GetTransform().Position())
                                                       : std::nullopt;
    }
    const auto models = Core::ModelsSystem::Instance();
    const Vector3 from = models->Get<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    const TokenData* nearest = nullptr;
    for (const TokenData& token : models->Get<Models::TokensModel>()->Tokens())
        if ((_kind < 0 || token.configIdx == _kind) &&
            (!nearest || glm::distance(token.position, from) < glm::distance(nearest->position, from)))
            nearest = &token;
    if (!nearest)
        return {};
    // From now on only markers of this kind count, so the walk doesn't switch to a nearer one of
    // another kind.
    _kind = nearest->configIdx;
    return nearest->position;
}

Vector3 ScriptedWalk::NextCorner(const Vector3& from, const Vector3& to)
{
    Navigation& navigation = Navigation::Current();
    NavMeshPath path;
    const auto end = navigation.SamplePosition({to.x, std::min(to.y, from.y + 50), to.z}, 60);
    if (!navigation.IsReady() || !end || !navigation.CalculatePath(from, *end, path))
        return to;
    // A corner where the player already stands gives no direction.
    for (const Vector3& corner : path.corners)
        if (glm::distance(Flat(corner), Flat(from)) > 0.4f)
            return corner;
    return to;
}

void ScriptedWalk::Face(const Vector3& place, bool isLooking) const
{
    const Transform& eye = Camera::Main()->GetTransform();
    const auto player = Core::ModelsSystem::Instance()->Get<Sundrift::PlayerEventHandler>();
    const Vector3 way = place - (isLooking ? eye.Position() : player->GetTransform().Position());
    const Vector3 ahead = eye.Forward();
    const auto angle = [](float y, float x) { return glm::degrees(std::atan2(y, x)); };
    const float turn = std::remainder(angle(way.x, way.z) - angle(ahead.x, ahead.z), 360.0f);
    const float wanted = isLooking ? angle(way.y, glm::length(Flat(way))) : -10;
    const float rise = wanted - angle(ahead.y, glm::length(Flat(ahead)));
    // Two pixels per degree: 90 degrees to the side give 180 pixels.
    Input::Current().Push(
        {.kind = WindowEvent::Kind::MouseMove,
         .position = Screen::Current().Size() / 2.0f,
         .movement = Vector2(turn, -rise) * (0.2f * pixelsOfDegree)});
}

void ScriptedWalk::Hold(Key key, bool isHeld, bool& wasHeld) const
{
    if (std::exchange(wasHeld, isHeld) != isHeld)
        Input::Current().Push({.kind = isHeld ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp, .key = key});
}

void ScriptedWalk::Hit()
{
    constexpr double tap = 0.15;
    // The button flips after each 0.15 s, so a press and its release take about 0.3 s.
    if (_time - _tappedAt < tap)
        return;
    _tappedAt = _time;
    _isPressed = !_isPressed;
    Input::Current().Push(
        {.kind = _isPressed ? WindowEvent::Kind::MouseDown : WindowEvent::Kind::MouseUp,
         .position = Screen::Current().Size() / 2.0f});
}

void ScriptedWalk::LetGo()
{
    Hold(Key::W, false, _walks);
    Hold(Key::Space, false, _jumps);
    // Hit would otherwise wait for the tap to end and leave the button down.
    _tappedAt = 0;
    if (_isPressed)
        Hit();
}
} // namespace Game
