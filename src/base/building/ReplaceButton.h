#pragma once

#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// Moves the thing that the player looks at, for a price. The button must be held for a while.
class ReplaceButtonView : public ViewBase
{
public:
    Event<> OnClick; // after the button was held long enough
    void SetPriceText(std::string_view text);
    void Press();
    void Release();

    void OnEnable() override { Release(); }
    void OnDisable() override { Release(); }
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Image> _fillImage;
    Ref<Label> _priceText;
    float _fillTime = 0.5f; // seconds
    bool _isPressed = false;
    double _startFillTime = 0;
};
} // namespace Game::Views
