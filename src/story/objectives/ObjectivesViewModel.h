#pragma once

#include "persistence/InitableModel.h"

#include <set>

namespace Game::Models
{
// State shared by the window of tasks and the views around it: the tutorial's rewards that wait there, the slots whose
// new task gets an animation, and whether the main quest is unfolded.
class ObjectivesViewModel : public Core::Storage::InitableModel
{
public:
    static constexpr int RewardsCount = 6; // one for each task of the tutorial

    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        std::array<bool, RewardsCount> IsHas{}; // saved as IsHas1 to IsHas6
        void Describe(Fields& fields) override;
    };

    // Rewards are numbered from 1.
    bool IsHas(int reward) const { return _data->IsHas.at(static_cast<std::size_t>(reward - 1)); }
    void SetIsHas(int reward, bool isWaiting);
    bool IsHasAny() const { return std::ranges::count(_data->IsHas, true) > 0; }
    // Does nothing if the reward doesn't wait. The window gives its contents.
    void PickUpTutorialStep(int reward);
    Event<> OnPickUpAnyTutorialStep;
    Event<int> OnPickUpTutorialStep; // raised after the other

    bool IsOpenGlobalObjectives = false;
    void ChangeIsOpenGlobalObjectives();
    void CloseGlobalObjectives();
    Event<> OnChangeIsOpenGlobalObjectives;

    void ShowTutorialButtonsOnTop() { OnShowTutorialButtonsOnTop(); }
    Event<> OnShowTutorialButtonsOnTop;
    void RedirectedFromPushNotification() { OnRedirectedFromPushNotification(); }
    Event<> OnRedirectedFromPushNotification;

    bool BlockPlayAnimation = false; // holds the animations back; the marked slots stay marked
    void SetAnimationMustPlay(int slot) { _indexesToPlayRerollAnimations.insert(slot); }
    bool GetAnimationMustPlay(int slot) const
    {
        return !BlockPlayAnimation && _indexesToPlayRerollAnimations.contains(slot);
    }
    void SetAnimationPlayed(int slot) { _indexesToPlayRerollAnimations.erase(slot); }

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::set<int> _indexesToPlayRerollAnimations;
};
} // namespace Game::Models
