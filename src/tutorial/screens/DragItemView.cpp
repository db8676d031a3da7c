/*
 * Shows a tutorial hand that loops through a drag or a tap, and decides when it appears. One
 * controller ties the view's visibility to the model's show flag; the other reads the model and
 * starts the matching animation, again at each data change. Each animation is a ring of tweens in
 * which the completion of one step starts the next, until StopTweens breaks it. Both share the
 * hand, so each round stops the old tweens first, and _clickPoint tells Update whether the hand
 * must follow a point.
 */
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "ui/hud/HudModels.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Views
{
// A hand that repeatedly shows how to drag an item, or where to tap.
class DragItemView : public ViewBase
{
public:
    void PlayDragAnimation(Ref<Transform> from, Ref<Transform> to);
    void PlayClickAnimation(Ref<Transform> position); // none: the default place
    void Awake() override;
    void Update() override;
    void OnDisable() override { StopTweens(); }
    void Describe(Fields& fields) override;

private:
    using Self = DragItemView;
    static constexpr float timeToClick = 0.3f;
    static constexpr float restTimeAfterClick = 0.7f;
    static constexpr Vector3 raised{0.2f, 0.2f, 0.2f}; // added to the hand's scale before it touches

    void DragLoop();
    void MoveThere();
    void FadeAway();
    void MoveBack();
    void ClickLoop();
    void Release();
    void StopTweens();
    // If the element has disappeared with its window, the hand stays where it is.
    static Vector3 PlaceOf(const Ref<Transform>& point, const Vector3& otherwise)
    {
        return point ? point->Position() : otherwise;
    }
    Transform& Hand() const { return _image->GetTransform(); }
    static Tween& Fade(Image& image, float alpha, float seconds)
    {
        Color color = image.GetColor();
        color.a = alpha;
        return Tween::To(image, &Image::GetColor, &Image::SetColor, color, seconds);
    }
    static void SetAlpha(Image& image, float alpha)
    {
        Color color = image.GetColor();
        color.a = alpha;
        image.SetColor(color);
    }

    Ref<Image> _image, _circleImage;
    float _duration = 1; // seconds for the way
    Ref<Transform> _dragStartPoint, _dragEndPoint, _clickPoint, _defaultClickPoint;
    Vector3 _defaultImageScale{}, _defaultCircleScale{};
};
REGISTER_TYPE(DragItemView)

void DragItemView::Awake()
{
    // Taken before the loops change the scales. Each round starts from these values, so raised
    // doesn't add up: a hand of scale 1 shrinks from 1.2 to 1 each time and never reaches 1.4.
    _defaultImageScale = Hand().LocalScale();
    _defaultCircleScale = _circleImage->GetTransform().LocalScale();
}

// Buttons of things in the world move with those.
void DragItemView::Update()
{
    // Empty during a drag, where setting the position here would fight the movement tweens.
    if (!_clickPoint)
        return;
    Hand().SetPosition(_clickPoint->Position());
    _circleImage->GetTransform().SetPosition(_clickPoint->Position());
}

void DragItemView::StopTweens()
{
    for (const Ref<Image>& image : {_image, _circleImage})
        if (image)
        {
            // Fades run on the image, scaling and movement on its transform, so both have to be
            // stopped.
            Tween::KillAll(*image);
            Tween::KillAll(image->GetTransform());
        }
}

void DragItemView::PlayDragAnimation(Ref<Transform> from, Ref<Transform> to)
{
    _clickPoint = nullptr;
    _dragStartPoint = std::move(from);
    _dragEndPoint = std::move(to);
    Hand().SetPosition(PlaceOf(_dragStartPoint, Hand().Position()));
    DragLoop();
}

// Unscaled, because windows stop the game's time.
void DragItemView::DragLoop()
{
    // PlayDragAnimation may interrupt a running round, whose completion would otherwise keep a
    // second chain going.
    StopTweens();
    SetAlpha(*_circleImage, 0);
    Hand().SetLocalScale(_defaultImageScale + raised);
    Tween::Scale(Hand(), _defaultImageScale, 1).SetUnscaled();
    // Scaling and fading both take a second, but only the fade carries the chain on. With the
    // default _duration, a round takes 1 + 1 + 0.1 + 1 = 3.1 seconds.
    Fade(*_image, 1, 1).SetUnscaled().OnComplete(this, &Self::MoveThere);
}

void DragItemView::MoveThere()
{
    // The end point is read once, as the movement begins. Without one, the target is the hand's
    // own position.
    Tween::WorldMove(Hand(), PlaceOf(_dragEndPoint, Hand().Position()), _duration)
        .SetUnscaled()
        .OnComplete(this, &Self::FadeAway);
}

void DragItemView::FadeAway()
{
    Fade(*_image, 0, 0.1f).SetUnscaled().OnComplete(this, &Self::MoveBack);
}

void DragItemView::MoveBack()
{
    // The hand is transparent by now, so its way back looks like a pause between rounds.
    Tween::WorldMove(Hand(), PlaceOf(_dragStartPoint, Hand().Position()), 1)
        .SetUnscaled()
        .OnComplete(this, &Self::DragLoop);
}

void DragItemView::PlayClickAnimation(Ref<Transform> position)
{
    _clickPoint = position ? std::move(position) : _defaultClickPoint;
    ClickLoop();
}

void DragItemView::ClickLoop()
{
    StopTweens();
    SetAlpha(*_image, 1);
    // Places hand and circle at once instead of waiting for the next frame.
    Update();
    // Without size, the circle stays unseen despite its full alpha until Release lets it grow.
    _circleImage->GetTransform().SetLocalScale({});
    SetAlpha(*_circleImage, 1);
    Hand().SetLocalScale(_defaultImageScale + raised);
    Tween::Scale(Hand(), _defaultImageScale, timeToClick).OnComplete(this, &Self::Release);
}

void DragItemView::Release()
{
    Tween::Scale(_circleImage->GetTransform(), _defaultCircleScale, restTimeAfterClick);
    Fade(*_circleImage, 0, restTimeAfterClick);
    // The hand lifts while the circle grows and fades. Together with the touch, a round takes 0.3
    // + 0.7 = 1 second.
    Tween::Scale(Hand(), _defaultImageScale + raised, restTimeAfterClick).OnComplete(this, &Self::ClickLoop);
}

void DragItemView::Describe(Fields& fields)
{
    fields("image", _image);
    fields("circleImage", _circleImage);
    fields("duration", _duration);
    fields("defaultClickPoint", _defaultClickPoint);
}

class DragItemViewController : public ViewControllerBase<DragItemView>
{
    void Show() override
    {
        Listen(_viewModel->OnDataChanged, &DragItemViewController::UpdateView);
        // The event tells only of later changes, so the present data is applied here.
        UpdateView();
    }
    void UpdateView()
    {
        if (_viewModel->Animation() == Models::DragItemViewModel::AnimationType::Click)
            View()->PlayClickAnimation(_viewModel->ClickPosition());
        else
            View()->PlayDragAnimation(_viewModel->From(), _viewModel->To());
    }

    Injected<Models::DragItemViewModel> _viewModel;
};
REGISTER_TYPE(DragItemViewController)
} // namespace Game::Views

namespace Game::Controllers
{
class ActivateDragItemViewController : public ViewEnableController<Views::DragItemView>
{
public:
    void Enable() override
    {
        Listen(_viewModel->OnShowChanged, &ActivateDragItemViewController::UpdateViewVisible);
        UpdateViewVisible();
    }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::DragItemConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow(); }

private:
    Injected<Models::DragItemViewModel> _viewModel;
};
REGISTER_TYPE(ActivateDragItemViewController)
} // namespace Game::Controllers
