#pragma once

#include "engine/math/Vectors.h"
#include "engine/ui/PointerEvents.h"
#include "ui/messages/Refusal.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

// Small views that several features use.
namespace Game::Views
{
// Covers the screen with one colour.
class BlackView : public ViewBase
{
public:
    void SetColor(const Color& color);
    void Describe(Fields& fields) override { fields("_image", _image); }

private:
    Ref<Image> _image;
};

// Covers the screen while the player goes from one scene to another.
class EnvironmentLoadingView : public ViewBase
{
public:
    bool filled() const;
    bool empty() const;
    void Increase();
    void Decrease();
    void Describe(Fields& fields) override;

private:
    Ref<Image> _circle;
    float _step = 0.1f;
};

// A button with an enabled and a disabled look, of which the disabled one tells why when it is pressed. It is part of
// other views.
class DisablableButtonView : public ViewBase, public IPointerClickHandler
{
public:
    void SetRefusal(const MaybeRefusal& refusal); // none enables it
    void SetText(std::string_view text);
    void OnPointerClick(PointerData& pointer) override;
    void Describe(Fields& fields) override;

private:
    void SetIsVisibleActiveObject(bool isVisible);
    void SetIsVisiblePassiveObject(bool isVisible);
    void SetIsVisible(bool isActive); // shows one of the two looks

    MaybeRefusal _refusal;
    Ref<GameObject> _activeObject, _passiveObject;
    Ref<Label> _activeButtonText, _passiveButtonText;
};

// Beside a button: a press tells why the button is grey.
class GreyButton : public Component, public IPointerDownHandler, public IPointerClickHandler
{
public:
    void SetRefusal(const MaybeRefusal& refusal); // none enables the button
    void OnPointerDown(PointerData&) override { _wasGrey = _refusal.has_value(); }
    void OnPointerClick(PointerData& pointer) override;

private:
    MaybeRefusal _refusal;
    bool _wasGrey = false; // a press that does something may turn the button grey
};
} // namespace Game::Views
