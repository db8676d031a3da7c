#pragma once

#include "core/IHealth.h"
#include "creatures/spawning/SpawnedCreature.h"
#include "ui/views/ViewBase.h"

class Image;
class RectTransform;

namespace Game
{
namespace Views
{
// The bar over a wounded creature's head. The view fills the whole HUD, and the bar moves within it.
class CreatureHealthView : public ViewBase
{
public:
    void SetFillAmount(float value); // 0..1
    void SetAnchoredPosition(const Vector2& position);
    void SetScale(float scale);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _amountImage;
    Ref<RectTransform> _healthbarTransform;
};
} // namespace Views

namespace Controllers
{
// Shows the bar while its creature is hurt, alive, visible and not too far away. The bar stays away from the edges of
// the screen, and becomes smaller with the distance.
class CreatureHealthController : public Component
{
public:
    const Ref<Views::CreatureHealthView>& View() const { return _view; } // while it is shown

    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    void Refresh();
    void Show();
    void Hide();
    void OnHide(Ref<Views::IView> view);
    void Place();

    Ref<Transform> _pivot; // a point over the creature's head
    float _maxDistance = 15;
    float _nearDistance = 4;
    float _baseScale = 1;
    float _scaleNear = 1;                                   // up to the near distance
    float _scaleMax = 0.3f;                                 // at the greatest distance
    float _vertivalSpacing = 150, _horisontalSpacing = 150; // margins
    Ref<IHealth> _health;
    Ref<Views::CreatureHealthView> _view;
};

// Puts a copy of the template over the creature, and above the place of its health bar.
GameObject& PutAboveHealthBar(const Ref<GameObject>& source, const GameObject& creature);

// Destroys its object after a while.
class DestroyAfterLifeTimeController : public Component
{
public:
    void Start() override;
    void Describe(Fields& fields) override { fields("_lifeTime", _lifeTime); }

private:
    float _lifeTime = 0; // seconds
};
} // namespace Controllers
} // namespace Game
