#pragma once

#include "engine/scene/SceneEvent.h"
#include "ui/views/ViewBase.h"

class Label;
class Slider;

namespace Game::Views
{
// The developers' panel: the clocks, a slider for the time of day, and cheats.
class DebugTimeView : public ViewBase
{
public:
    Event<bool> OnChangeGodMode;
    Event<> OnAdjustHealth;
    Event<> OnAdjustHunger;
    Event<> OnAdjustWater;
    Event<> OnKillPlayer;
    Event<> OnAddCoins;
    Event<> OnBuildShelter;
    Event<> OnKillShelter;
    Event<bool> OnSwitchControllerActions;
    Event<> OnSkipTutorial;
    Event<> OnNextTier;
    Event<> OnTimeNormal;
    Event<> OnTimeFaster;

    void SetButtonText(std::string_view text);
    void SetTitleText(std::string_view text);
    void SetWaterfallResetTime(std::string_view text);

    float Value() const; // of the slider
    // The time of day on the game clock, from 0 to 1.
    float TimeOfDayNormalized() const;
    void SetTimeOfDayNormalized(float value);
    void SetTime(float t) { SetTimeOfDayNormalized(std::clamp(t, 0.0f, 1.0f)); }

    // While the slider is held, it stops both clocks and moves them together.
    void BeginDrag();
    void Drag();
    void EndDrag() { IsDrag = false; }
    void StopTimeButton();

    bool IsStopedTime = false; // this panel has stopped the environment clock
    bool IsDrag = false;

    void Update() override;
    void OnDisable() override { EndDrag(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ShowClocks();

    Ref<Slider> _timeline;
    Ref<Label> _buttonText;
    Ref<Label> _titleText;
    Ref<Label> _waterfallResetTime;
    std::uint64_t ticks = 0; // both clocks when the drag began
    std::uint64_t envTicks = 0;
    double lastValue = 0;
};
} // namespace Game::Views
