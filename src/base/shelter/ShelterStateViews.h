#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

class Button;
class Image;
class Label;

// Views of a shelter that the game doesn't open by itself: scenes and features can.
namespace Game::Views
{
// Shows the health of the shelter.
class ShelterHealthBarView : public ViewAnimateBase
{
public:
    void SetHealthAmount(float fraction);
    void PlayUp(); // the health has grown
    void Describe(Fields& fields) override;

private:
    Ref<Image> _healthImage;
};

// Selects the shelter whose table the player looks at.
class ShelterCursorActivateView : public ViewBase, public IPointerDownHandler
{
public:
    Event<> OnDownPoint;
    void OnPointerDown(PointerData&) override { OnDownPoint(); }
};

// Asks whether to bring on the attack that the next level needs.
class ProtectShelterPopupView : public ViewBase, public IBackView
{
public:
    Event<> OnOk;
    Event<> OnCancel;
    void SetTexts(std::string_view question, std::string_view yes, std::string_view no);
    void Back() override { OnCancel(); }

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Ok() { OnOk(); }

    Ref<Button> ok;
    Ref<Button> cancel;
    Ref<Label> _question;
};
} // namespace Game::Views
