#pragma once

#include "ui/views/ViewBase.h"

namespace Game::Models
{
// When the player may close the loading circle.
class LoadingCircleViewModel : public Component
{
public:
    float ButtonAppearTime() const { return _buttonAppearTime; } // real seconds until it can be closed
    void Describe(Fields& fields) override { fields("_buttonAppearTime", _buttonAppearTime); }

private:
    float _buttonAppearTime = 5;
};
} // namespace Game::Models

namespace Game::Views
{
// Turns while the game waits for something outside, such as an advert that is loading. Time stands still meanwhile. The
// caller that shows it has to hide it again, and should listen to OnClose in case the player gives up.
class LoadingCircleView : public ViewBase
{
public:
    Event<> OnClose;

    const Ref<GameObject>& CloseButton() const { return _closeButton; }
    void SetVisibleCloseButton(bool isVisible);

    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<GameObject> _closeButton;
    Ref<Transform> _circle;
    float _turnsPerSecond = 0.8f;
};
} // namespace Game::Views
