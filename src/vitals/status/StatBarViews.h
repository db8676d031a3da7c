#pragma once

#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// A statistic of the player in the HUD, with two buttons that refill it.
class StatBarView : public ViewBase
{
public:
    void SetValue(std::string_view value);
    void SetIsVisibleWatchVideoButton(bool isVisible);
    void SetIsVisibleBuyAddonButton(bool isVisible);
    void SetTextWatchGain(std::string_view gain); // what the first button adds
    void SetTextBuyCoinsCount(std::string_view count);
    void SetIsVisibleValueAddon(bool isVisible); // the part above the maximum
    void SetValueAddonFillAmount(float amount);

    void AddAddon() { OnAddAddon(); } // called by both buttons
    Event<> OnAddAddon;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    const Ref<Label>& ValueText() const { return _valueText; }

private:
    Ref<Label> _valueText;
    Ref<GameObject> _watchVideoButton;
    Ref<Label> _watchGain; // not all have one
    Ref<GameObject> _buyAddonButton;
    Ref<Label> _buyCoinsCount;
    Ref<Image> _addonFill;
};

class HealthBarView : public StatBarView
{
public:
    void SetValueFillAmount(float amount);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _fill;
};

// A bar that warns by its colour.
class ColouredBarView : public StatBarView
{
public:
    void SetValueTextColor(const Color& color);
    void SetIconColor(const Color& color);
    const Color& NormalColor() const { return _normalColor; }
    const Color& LowColor() const { return _lowColor; }
    const Color& NormalIconColor() const { return _normalIconColor; }
    const Color& LowIconColor() const { return _lowIconColor; }
    void Describe(Fields& fields) override;

private:
    Ref<Image> _icon;
    Color _normalColor;
    Color _lowColor;
    Color _normalIconColor{1, 1, 1, 1}; // white keeps the colours of the picture
    Color _lowIconColor;
};
class FoodBarView : public ColouredBarView
{
};
class WaterBarView : public ColouredBarView
{
};
class WarmBarView : public ColouredBarView
{
};

class StaminaBarView : public ViewBase
{
public:
    void SetAmount(float amount);
    void Describe(Fields& fields) override { fields("_fill", _fill); }

private:
    Ref<Image> _fill;
};
} // namespace Game::Views
