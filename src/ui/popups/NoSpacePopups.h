#pragma once

#include "ui/views/ViewBase.h"

class Button;
class Label;

namespace Game::Views
{
// Tells the player that the device has no room for saves. Its only button works after a countdown of real time, so that
// the player reads the text first.
class NoSpacePopupView : public ViewBase
{
public:
    void SetTextMessageText(std::string_view text);
    void SetTextButtonText(std::string_view text);
    void StartCountdown();

    Event<> OnPress;

    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _messageText;
    Ref<Label> _buttonText;
    Ref<Label> _timerText;
    Ref<Button> _button;
    float _waitTime = 10;
    float _timePassed = 0;
    bool _isCounting = false;
};

// For little space.
class NoSpaceForSavePopupView : public NoSpacePopupView
{
};

// For no space at all: the button ends the game.
class NoSpaceForSaveExitPopupView : public NoSpacePopupView
{
};
} // namespace Game::Views
