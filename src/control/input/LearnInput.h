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
// One page for each lesson; a tap anywhere opens the next one. So does looking around, as the page asks for it.
class LearnInputView : public ViewBase
{
public:
    const std::vector<Ref<GameObject>>& Steps() const { return _steps; }
    Event<> OnClick;

    void OnEnable() override { _shownFor = _looked = 0; }
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    float _shownFor = 0, _looked = 0; // seconds, pixels
    std::vector<Ref<GameObject>> _steps;
};
} // namespace Game::Views
