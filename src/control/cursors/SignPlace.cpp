#include "control/cursors/SignPlace.h"

#include "base/building/BuildingModeModel.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"

namespace Game::Views
{
namespace
{
// The upright rectangle around a body on the screen, in pixels; none if all of it is behind the camera. A building site
// may reach from before the player to behind the camera, so only what can be seen counts.
std::optional<Rect> OnScreen(const Bounds& body, const Camera& camera)
{
    constexpr int steps = 6;     // along each edge
    constexpr float near = 0.5f; // metres before the camera
    Vector2 least(std::numeric_limits<float>::max()), most = -least;
    for (int i = 0; i <= steps; ++i)
        for (int k = 0; k <= steps; ++k)
            for (const float height : {-1.0f, 1.0f})
            {
                const Vector3 place(2.0f * i / steps - 1, height, 2.0f * k / steps - 1);
                const Vector3 point = camera.WorldToScreen(body.center + body.extents * place);
                if (point.z < near)
                    continue;
                least = glm::min(least, Vector2(point));
                most = glm::max(most, Vector2(point));
            }
    return least.x > most.x ? std::nullopt : std::optional(Rect{least.x, least.y, most.x - least.x, most.y - least.y});
}
} // namespace

void SignPlace::Begin(const Ref<RectTransform>& sign)
{
    End();
    _sign = sign;
    if (_sign)
        _usual = _sign->AnchoredPosition();
    _isNew = true;
    _isLeft = false;
}

void SignPlace::End()
{
    if (const Ref<RectTransform> last = std::exchange(_sign, nullptr))
        last->SetAnchoredPosition(_usual);
}

void SignPlace::Follow(const Bounds& thing, const Vector3& player, const Camera& camera)
{
    constexpr float speed = 1800; // units a second
    const Ref<RectTransform> layer = _sign ? _sign->ParentRect() : nullptr;
    if (!layer)
        return;
    const Rect all = layer->WorldRect();
    const float scale = layer->Size().y / all.height;
    const auto seen = OnScreen(thing, camera);
    Vector2 place = _usual;
    if (seen)
    {
        const Vector2 corner = (seen->Min() - all.Center()) * scale, size = seen->Size() * scale;
        place = Beside({corner.x, corner.y, size.x, size.y}, (camera.WorldToScreen(player).x - all.Center().x) * scale);
    }
    const Vector2 way = place - _place;
    const float distance = glm::length(way), step = speed * Time::UnscaledDeltaTime();
    _place = std::exchange(_isNew, false) || distance <= step ? place : _place + way * (step / distance);
    _sign->SetAnchoredPosition(_place);
}

// All in units of the layer, from its middle, where the dot is.
Vector2 SignPlace::Beside(const Rect& thing, float player)
{
    constexpr float half = 48, gap = 70; // of the sign; from the thing to its middle
    constexpr float widest = 150;        // of a thing that it goes round
    constexpr float figure = 110;        // from the player's middle, so that the sign doesn't cover him
    // Beyond are the stick and the buttons for fingers, and above them the words about what he tries.
    // While he builds, so are the words about the part and its place.
    const bool isBuilding = Core::Model<Models::BuildingModeModel>()->BuildingActive();
    const Vector2 least{-420, isBuilding ? -20 : -280}, most{420, 190};
    const Vector2 nearest = glm::clamp(Vector2(0, 0), thing.Min(), thing.Max());
    if (nearest == Vector2(0, 0))
        return _usual;
    constexpr float sure = 40; // a thing straight ahead of him doesn't make it waver
    _isLeft = thing.Center().x < player + (_isLeft ? sure : -sure);
    const float x = _isLeft ? std::min(std::max(thing.x, nearest.x - widest) - gap, player - figure)
                            : std::min(thing.Max().x, nearest.x + widest) + gap;
    const Vector2 beside = glm::clamp(Vector2(x, std::clamp(_usual.y, thing.y, thing.Max().y)), least, most);
    // Large things aren't hidden by it, and what is above them may be far from what shows of them.
    const bool isLarge = std::min(thing.width, thing.height) > 2 * widest;
    const bool isCovered = !isLarge && glm::distance(beside, glm::clamp(beside, thing.Min(), thing.Max())) < half;
    return isCovered ? glm::clamp(Vector2(beside.x, thing.Max().y + gap), least, most) : beside;
}
} // namespace Game::Views
