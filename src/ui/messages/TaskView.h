#pragma once

#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class CanvasGroup;
class Image;
class Label;
class RectTransform;
enum class Ease;

namespace Game::Views
{
// The line with the present task. It slides in from above and out again.
class TaskView : public ViewBase
{
public:
    void SetMessage(std::string_view text);
    void SetCountField(std::string_view text);
    void SetIcon(std::string_view icon); // empty: the icon of the template
    void ShowFill(bool show);
    void SetFillAmount(float amount, bool animate);

    // Windows leave only a narrow strip above them.
    void SetIsAboveWindow(bool isAboveWindow);

    void PlayShowAnimation();
    void PlayHideAnimation();
    void SetAnimationTimeOnce(float time); // for the next show animation; 0 and less are ignored
    void StopAnimations();
    void Test_PlayShowAnimation() { PlayShowAnimation(); } // these two are for designers who try the view out
    void TestPlay() { PlayHideAnimation(); }
    // True from the end of a show animation until the next hide animation.
    bool IsShowing() const { return _isShowing; }
    Event<> OnHideAnimationEnd; // not raised if another animation has interrupted it

    void Awake() override;
    void OnEnable() override { _isShowing = false; }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    // How far it is out of its place, while it slides.
    float Shift() const { return _shift; }
    void SetShift(float shift);
    void Slide(bool isIn, float seconds, Ease fade, Ease move, void (TaskView::*end)());
    void EndShow() { _isShowing = true; }
    void EndHide() { OnHideAnimationEnd(); }

    Ref<Label> _message;
    Ref<Label> _countField;
    Ref<Image> _icon;
    Ref<Image> _amountImage;
    Ref<GameObject> _fillObject;
    float _animationTime = 0.3f;
    float _fillAnimationTime = 0.05f;
    float _yAxisAnimationShift = 100;
    float _heightAboveWindow = 72;
    float _yAboveWindow = -4;

    Ref<CanvasGroup> _canvas;
    Ref<RectTransform> _rect;
    std::string _defaultIcon;
    Color _defaultIconColor;
    Vector2 _place{0, 0}; // its position between animations
    float _shift = 0;
    Vector2 _usualPlace{0, 0};
    float _usualHeight = 0;
    std::optional<float> _oneShotAnimationTime;
    bool _isShowing = false;
};
} // namespace Game::Views
