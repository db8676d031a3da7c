/*
 * Shows an icon at the pivot of a house and keeps it placed, scaled and turned to suit the camera.
 * LateUpdate decides each time whether the token is wanted, gets it from ViewsSystem when needed
 * and gives it back otherwise. _view is both the handle and the sign that the token is shown, so
 * Show and Hide can be called again and again without effect. The colour isn't part of that loop:
 * it is set when the token appears and when houses, citizens or items change.
 */
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game
{
namespace Views
{
// An icon that floats in the world.
class BuildingTokenView : public ViewBase
{
public:
    void SetIcon(std::string_view sprite) { _icon->SetSprite(sprite); }
    void SetIsUnlockedColor(bool isUnlocked) { _icon->SetColor(isUnlocked ? _unlockedColor : _lockedColor); }
    void SetPosition(const Vector3& position) { GetTransform().SetPosition(position); }
    void SetScale(float scale) { GetTransform().SetLocalScale(Vector3(scale)); }
    // The position must differ from the token's own, or there is no direction to look in.
    void LookAt(const Vector3& position, const Vector3& up)
    {
        GetTransform().SetRotation(Math::LookRotation(position - GetTransform().Position(), up));
    }

    // Ends the previous tween first, so that two never pull at the same icon, and starts from the
    // same place each time. Only the height changes; x and z stay those of the start position.
    void PlayBouncingAnimation()
    {
        StopBouncingAnimation();
        Transform& icon = _icon->GetTransform();
        icon.SetLocalPosition(_startIconPosition);
        _tween =
            Tween::LocalMove(icon, {_startIconPosition.x, _upIconPosition.y, _startIconPosition.z}, _animationDuration)
                .SetEase(_animationEase)
                .SetLoops(-1, Loop::YoYo);
    }
    // Leaves the icon where it happens to be; PlayBouncingAnimation puts it back. The loop has no
    // end of its own, so this has to be called before the view is given back.
    void StopBouncingAnimation()
    {
        if (_tween)
            _tween->Kill();
    }

    void Describe(Fields& fields) override
    {
        fields("icon", _icon);
        fields("startIconPosition", _startIconPosition);
        fields("upIconPosition", _upIconPosition);
        fields("animationDuration", _animationDuration);
        fields("animationEase", _animationEase);
        fields("unlockedColor", _unlockedColor);
        fields("lockedColor", _lockedColor);
    }

private:
    Ref<SpriteRenderer> _icon;
    Vector3 _startIconPosition{}, _upIconPosition{};
    float _animationDuration = 1.5f;
    Ease _animationEase = Ease::InOutQuad;
    Color _unlockedColor, _lockedColor;
    Ref<Tween> _tween;
};
REGISTER_TYPE(BuildingTokenView)
} // namespace Views

// Shows the token of a house while the player is near and can use it. Its colour tells whether the house can be
// upgraded.
class BuildingTokenController : public Component
{
public:
    void OnEnable() override
    {
        _village = Core::Model<Models::VillageBuildingModel>();
        _tutorial = Core::Model<Models::TutorialModel>();
        _cinematic = Core::Model<Models::CinematicModel>();
        _playerHealth = Core::Model<Models::PlayerHealthModel>();
        Listen(_village->OnHouseStateChanged, &BuildingTokenController::UpdateColor);
        Listen(_village->OnCitizensCountChanged, &BuildingTokenController::UpdateColor);
        Listen(
            Core::Model<Models::InventoryModel>()->ItemsContainer().OnChangeCell,
            &BuildingTokenController::OnChangeCell);
        Listen(
            Core::Model<Models::HotBarModel>()->ItemsContainer().OnChangeCell, &BuildingTokenController::OnChangeCell);
    }
    // LateUpdate no longer runs on a disabled component, so the token must be taken away here.
    void OnDisable() override { Hide(); }

    void LateUpdate() override
    {
        const Ref<Camera> camera = Camera::Main();
        if (!camera)
            return;
        const Transform& eye = camera->GetTransform();
        const Vector3 way = eye.Position() - GetTransform().Position();
        // Compares squares, which saves a root. With a limit of 20, an offset of (12, 0, 16) gives
        // 400 against 400, and the token is still shown.
        if (glm::dot(way, way) > _maxDistance * _maxDistance || !_tutorial->IsComplete() ||
            _cinematic->CinematicStarted() || _playerHealth->IsDead())
            return Hide();
        Show();
        // Show can fail to get a view; the next LateUpdate then tries again.
        if (!_view)
            return;
        // The position is set first, because LookAt below starts from it.
        _view->SetPosition(BelowTheHud(_pivot->Position(), *camera));
        // Nearer than _nearDistance, it doesn't grow any more on the screen.
        _view->SetScale(_baseScale * std::min(glm::length(way) / _nearDistance, 1.0f));
        // Looks along the camera's direction and not at the camera itself, which keeps the icon
        // parallel to the screen even near its edges.
        _view->LookAt(_view->GetTransform().Position() + eye.Forward(), eye.Rotation() * Vector3(0, 1, 0));
    }

    void Describe(Fields& fields) override
    {
        fields("houseBuilding", _houseBuilding);
        fields("pivot", _pivot);
        fields("maxDistance", _maxDistance);
        fields("baseScale", _baseScale);
        fields("nearDistance", _nearDistance);
    }

private:
    // Seen from nearby, the token would be behind the HUD at the top of the screen.
    static Vector3 BelowTheHud(const Vector3& place, const Camera& camera)
    {
        constexpr float top = 0.78f; // share of the screen's height
        const Vector3 up = camera.GetTransform().Up();
        const Vector3 onScreen = camera.WorldToScreen(place);
        const float above = onScreen.y - top * Screen::Current().Size().y;
        // Shifts the place down along the camera's up axis, which leaves its depth unchanged, so
        // the pixels per metre measured by the second projection hold for the whole way. On a
        // screen 1000 high the limit is 780: a token at 880 is 100 too high, and at 50 pixels per
        // metre it moves down by 2 metres. Places behind the camera are left alone.
        return onScreen.z > 0 && above > 0 ? place - up * (above / (camera.WorldToScreen(place + up).y - onScreen.y))
                                           : place;
    }
    void Show()
    {
        if (_view)
            return;
        _view =
            Views::ViewsSystem::Instance()->Show<Views::BuildingTokenView>(ViewConfigID::BuildingTokenConfig, _pivot);
        if (!_view)
            return;
        if (const Ref<HouseBuildingInfo>& info = _village->GetHouseBuildingInfo(_houseBuilding->Type()))
            _view->SetIcon(info->icon);
        _view->PlayBouncingAnimation();
        // The events tell only of changes, so a new token needs its first colour from here.
        UpdateColor();
    }
    void Hide()
    {
        // _view is cleared before the system is told, so a second Hide in the meantime finds
        // nothing to do.
        const Ref<Views::BuildingTokenView> view = std::exchange(_view, nullptr);
        if (!view)
            return;
        view->StopBouncingAnimation();
        if (const auto views = Views::ViewsSystem::Instance()) // none while the game shuts down
            views->Hide(Ref<Views::IView>(view));
    }
    void UpdateColor()
    {
        if (_view)
            _view->SetIsUnlockedColor(_village->CanUpgradeBuilding(_houseBuilding));
    }
    void OnChangeCell(CellModel&) { UpdateColor(); }

    Ref<HouseBuilding> _houseBuilding;
    Ref<Transform> _pivot;
    float _maxDistance = 20; // metres
    float _baseScale = 1;
    // Also a divisor, so it must not be 0. With 14, a token seen from 7 metres has half of
    // _baseScale.
    float _nearDistance = 14; // metres
    Ref<Views::BuildingTokenView> _view;
    Ref<Models::VillageBuildingModel> _village;
    Ref<Models::TutorialModel> _tutorial;
    Ref<Models::CinematicModel> _cinematic;
    Ref<Models::PlayerHealthModel> _playerHealth;
};
REGISTER_TYPE(BuildingTokenController)
} // namespace Game
