#pragma once

#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// A dark screen with hints. A tap anywhere leads on.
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

// The controls. Hints that were shown stay.
class TutorialDarkView : public HintsView
{
public:
    void SetActiveStep(int index) override;
    void SetTextAttack(std::string_view text);
    void SetMoveAttack(std::string_view text);
    void SetJumpAttack(std::string_view text);
    void SetRunAttack(std::string_view text);
    void SetMissionAttack(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _attackText, _moveText, _jumpText, _runText, _missionText;
};

// The window of tasks.
class TutorialObjectivesDarkScreenView : public HintsView
{
public:
    void SetActiveStep(int index) override { ShowOnly(index); }
    void SetObjectivesButtonText(std::string_view text);
    void SetTextTakeReward(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _objectivesButtonText, _takeRewardText;
};

// The building hot bar.
class TutorialFoundationView : public HintsView
{
public:
    void SetActiveStep(int index) override { ShowOnly(index); }
    void SetTextDescription(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _descriptionText;
};

// Lies between the screen and what the tutorial points at.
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
