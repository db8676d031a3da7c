#pragma once

#include "engine/ui/Slider.h"

// Lets the player move content that is bigger than its window, by dragging, wheel and scroll bars. Disabling it stops
// the scrolling and leaves the content where it is. The window needs a Mask to hide the overhanging parts.
class ScrollRect : public Component,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IPointerDownHandler,
                   public IScrollHandler
{
public:
    NAMED_ENUM_IN_CLASS(Movement, Elastic, Clamped, Unrestricted)

    BoundEvent<> OnScrolled; // by the player

    // Without a window, this element is the window.
    void SetParts(Ref<RectTransform> content, Ref<RectTransform> window = {});
    void SetScrollbars(Ref<Scrollbar> horizontal, Ref<Scrollbar> vertical);
    Ref<RectTransform> Content() const { return _content; }

    // 0..1 from the left and from the bottom: (0, 1) is the upper left corner. Setting it stops the content.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void SetNormalizedPosition(int axis, float position);

    void OnPointerDown(PointerData& pointer) override;
    void OnBeginDrag(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnEndDrag(PointerData& pointer) override;
    void OnScroll(PointerData& pointer) override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void Describe(Fields& fields) override;

private:
    RectTransform& Window() const;
    Rect ContentArea() const; // in the window's coordinates
    // How far the content would have to move to fill the window again, after it was moved by this much.
    Vector2 Overhang(Vector2 moved = {0, 0}) const;
    void MoveContent(Vector2 position); // along the allowed directions
    void ShowScrollbars();
    void MoveByHorizontal(float value) { MoveByBar(0, value); }
    void MoveByVertical(float value) { MoveByBar(1, value); }
    void MoveByBar(int axis, float value);

    Ref<RectTransform> _content, _window;
    std::array<Ref<Scrollbar>, 2> _bars;
    std::array<bool, 2> _directions{false, true};
    Movement _movement = Movement::Elastic;
    float _elasticity = 0.1f; // seconds until it is back
    bool _inertia = true;
    float _deceleration = 0.135f; // share of the speed that is left after a second
    float _wheelStep = 60;
    bool _isDragging = false;
    Vector2 _pointerStart{0, 0}, _contentStart{0, 0};
    Vector2 _velocity{0, 0}, _last{0, 0};
};
