#pragma once

#include "ui/views/ViewBase.h"

class Image;

namespace Game::Views
{
// A dark screen with hints. A tap anywhere shows the next one.
class HintsView : public ViewBase
{
public:
    Event<> OnClick;
    void Click() { OnClick(); }
    virtual void SetActiveStep(int index) = 0;
    void SetAsLast(); // above its siblings

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void ShowOnly(int index);
    std::vector<Ref<GameObject>> _stepObjects;
};

// Explains the controls. Hints stay visible when the next one appears.
class TutorialDarkView : public HintsView
{
public:
    void SetActiveStep(int index) override;
};

// Explains the window of tasks.
class TutorialObjectivesDarkScreenView : public HintsView
{
public:
    void SetActiveStep(int index) override { ShowOnly(index); }
};

// Explains the building hot bar.
class TutorialFoundationView : public HintsView
{
public:
    void SetActiveStep(int index) override { ShowOnly(index); }
};

// Darkens the screen behind the control that the tutorial points at.
class TutorialSimpleDarkView : public ViewBase
{
public:
    void PlayFadeAnimation();
    void Awake() override;
    void Describe(Fields& fields) override;

private:
    static constexpr float animationDuration = 0.2f;

    float Alpha() const;
    void SetAlpha(float alpha);

    Ref<Image> _backgroundImage;
    float _defaultAlpha = 1;
};
} // namespace Game::Views
