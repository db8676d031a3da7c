#pragma once

#include "engine/object/Event.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
// The lessons about the controls: whether they are shown, and how far the player is.
class LearnInputViewModel : public Component
{
public:
    bool IsShow = false;
    int Step = 1; // the page; it isn't set back when the lessons end
    int MaxStep = 0;

    void SetShow(bool value);
    void SetStep(int step);
    bool IsLastStep() const { return Step >= MaxStep; }
    void SetFinish() { OnFinish(); }

    Event<> OnShowChanged;
    Event<> OnStepChanged;
    Event<> OnFinish;
};
} // namespace Game::Models

namespace Game::Views
{
// One page for each lesson; a tap anywhere opens the next one.
class LearnInputView : public ViewBase
{
public:
    const std::vector<Ref<GameObject>>& Steps() const { return _steps; }
    Event<> OnClick;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    std::vector<Ref<GameObject>> _steps;
};
} // namespace Game::Views
