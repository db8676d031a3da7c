#pragma once

#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// Shows both sets with their prices.
class StarterPackView : public ViewBase
{
public:
    // One item of a set.
    struct Cell
    {
        Ref<Image> icon;
        Ref<Label> count;
        void Describe(Fields& fields);
        void Set(const std::string& sprite, int number) const;
    };
    std::vector<Cell> survivalCells, dominationCells;
    Ref<GameObject> survivalButton, dominationButton;
    void SetTextPrices(std::string_view survival, std::string_view domination);
    void SetTextRemainingTime(std::string_view text);

    Event<> OnBuySurvival;
    Event<> OnBuyDominant;
    Event<> OnClose;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _survivalPrice, _dominationPrice, _remainingTime;
};
class StarterPackPopupView : public StarterPackView
{
};

// The offer's icon in the HUD: it shows the remaining time and opens the popup.
class StarterPackIconView : public ViewBase
{
public:
    Event<> OnClick;
    void SetTextTime(std::string_view text);
    void SetIsOnline(bool isOnline); // without the server's time the offer can't be opened

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _time;
    Ref<GameObject> _timer, _noInternet, _button;
};
} // namespace Game::Views
