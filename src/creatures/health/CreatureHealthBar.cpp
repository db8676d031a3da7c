/*
 * Shows a health bar on the HUD over a wounded creature near the camera. Refresh runs on every
 * late update and on health and revival events, and either hides the bar or gets a view from the
 * views system, then fills, places and scales it. The controller lets go of its view only in
 * OnHide, when the view reports that it is hidden. PutAboveHealthBar borrows the bar's offset for
 * other objects, and a separate component removes its object after a lifetime.
 */
#include "creatures/health/CreatureHealthBar.h"

#include "control/cameras/PlayerCameras.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "creatures/death/DeadBody.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"

namespace Game
{
namespace Views
{
REGISTER_TYPE(CreatureHealthView)

void CreatureHealthView::SetFillAmount(float value)
{
    _amountImage->SetFillAmount(value);
}

void CreatureHealthView::SetAnchoredPosition(const Vector2& position)
{
    _healthbarTransform->SetAnchoredPosition(position);
}

void CreatureHealthView::SetScale(float scale)
{
    _healthbarTransform->GetTransform().SetLocalScale(Vector3(scale));
}

void CreatureHealthView::Describe(Fields& fields)
{
    fields("_amountImage", _amountImage);
    fields("_healthbarTransform", _healthbarTransform);
}
} // namespace Views

namespace Controllers
{
REGISTER_TYPE(CreatureHealthController)
REGISTER_TYPE(DestroyAfterLifeTimeController)

namespace
{
Ref<Camera> WorldCamera()
{
    return Core::Model<Models::WorldCameraModel>()->WorldCamera;
}
} // namespace

GameObject& PutAboveHealthBar(const Ref<GameObject>& source, const GameObject& creature)
{
    GameObject& object = Instantiate(source, creature.GetTransform());
    Transform& place = object.GetTransform();
    // The bar's offset is added to the object's own: heights of 0.5 and 2 give 2.5. Without a bar
    // the object keeps its own position.
    if (const auto bar = creature.GetComponentInChildren<CreatureHealthController>(true))
        place.SetLocalPosition(place.LocalPosition() + bar->GetTransform().LocalPosition());
    return object;
}

void CreatureHealthController::OnEnable()
{
    // Looked up once and then kept. Some parent must provide it, since it is used unchecked from
    // here on.
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    const auto death = Core::Model<Models::PlayerDeathModel>();
    Listen(_health->OnChangeHealth, &CreatureHealthController::Refresh);
    Listen(death->OnRevivalPrelim, &CreatureHealthController::Refresh);
    Listen(death->OnRevival, &CreatureHealthController::Refresh);
    Refresh();
}

void CreatureHealthController::OnDisable()
{
    Hide();
}

void CreatureHealthController::LateUpdate()
{
    // The creature and the camera move without any health event, so the place must be worked out
    // anew each time.
    Refresh();
}

void CreatureHealthController::Refresh()
{
    const Ref<Camera> eye = Camera::Main();
    const Ref<Camera> camera = WorldCamera();
    // The null checks must stay ahead of the tests that use the cameras. Distance is taken from
    // the main camera, but the projection from the world camera, where a negative z means that the
    // pivot is behind it.
    const bool isWanted = !_health->IsDead() && _health->Health() < _health->HealthMax() && eye && camera &&
                          Math::Distance(eye->GetTransform().Position(), GetTransform().Position()) <= _maxDistance &&
                          camera->WorldToViewport(_pivot->Position()).z >= 0;
    if (!isWanted)
        return Hide();
    if (!_view)
        Show();
    // The views system may give no view; the next refresh then asks again.
    if (!_view)
        return;
    _view->SetFillAmount(_health->Health() / _health->HealthMax());
    Place();
}

void CreatureHealthController::Show()
{
    _view = Views::ViewsSystem::Instance()->Show<Views::CreatureHealthView>(ViewConfigID::CreatureHealth);
    if (!_view)
        return;
    _view->OnHide.Add(this, &CreatureHealthController::OnHide);
    _view->GetTransform().SetAsFirstSibling(); // behind the rest of the HUD
}

void CreatureHealthController::Hide()
{
    // The reference isn't cleared here but in OnHide, which also covers a view that is hidden by
    // others.
    if (_view)
        Views::ViewsSystem::Instance()->Hide(_view);
}

void CreatureHealthController::OnHide(Ref<Views::IView> view)
{
    // Without this the controller would stay subscribed to a view that it has let go.
    view->OnHide.Remove(this, &CreatureHealthController::OnHide);
    _view = nullptr;
}

void CreatureHealthController::Place()
{
    constexpr float nearMiddle = 1000; // squared
    const Ref<Camera> camera = WorldCamera();
    const Vector2 size = _view->GetComponent<RectTransform>()->Size();
    const Vector2 middle = size / 2.0f;
    const Vector3 onScreen = camera->WorldToScreen(_pivot->Position());
    // Turns screen pixels into HUD units by the ratio of heights, for both axes: with a HUD 1080
    // high on a screen 2160 high, pixel 1000 becomes 500.
    const Vector2 point = Vector2(onScreen) * (size.y / Screen::Current().Size().y);

    // Points far out are moved onto an ellipse within the margins.
    const Vector2 reach =
        glm::abs(Math::Normalize(point - middle)) * (middle - Vector2(_horisontalSpacing, _vertivalSpacing));
    // With a middle of (960, 540) and margins of 60 and 40, a point far to the right gets a reach
    // of (900, 0) and lands on (1860, 540). In the direction (0.6, 0.8) the reach is (540, 400).
    _view->SetAnchoredPosition(glm::clamp(point, middle - reach, middle + reach));

    const float distance = Math::Distance(_pivot->Position(), camera->GetTransform().Position());
    const Vector2 aside = point - middle;
    // With a near distance of 5 and a maximum of 25, a distance of 10 gives 0.25. The two settings
    // must differ, or this divides by zero.
    const float share = Math::Clamp((distance - _nearDistance) / (_maxDistance - _nearDistance), 0.0f, 1.0f);
    // Within about 32 units of the middle, the root of 1000, the scale is 1 however far the
    // creature is. Elsewhere it runs from _scaleNear to _scaleMax. The distance here is to the
    // world camera, so it can reach the maximum although Refresh, which measures from the main
    // camera, still wants the bar.
    const float scale = distance >= _maxDistance              ? 0
                        : glm::dot(aside, aside) < nearMiddle ? 1
                                                              : Math::Lerp(_scaleNear, _scaleMax, share);
    _view->SetScale(scale * _baseScale);
}

void CreatureHealthController::Describe(Fields& fields)
{
    fields("_pivot", _pivot);
    fields("_maxDistance", _maxDistance);
    fields("_nearDistance", _nearDistance);
    fields("_baseScale", _baseScale);
    fields("_scaleNear", _scaleNear);
    fields("_scaleMax", _scaleMax);
    fields("_vertivalSpacing", _vertivalSpacing);
    fields("_horisontalSpacing", _horisontalSpacing);
}

void DestroyAfterLifeTimeController::Start()
{
    // Both calls must get the same time, or the object could be gone before it has sunk.
    DeadBody::SinkWithin(GetGameObject(), _lifeTime);
    Destroy(GetGameObject(), _lifeTime);
}
} // namespace Controllers
} // namespace Game
