#pragma once

#include "crafting/craft/CraftViews.h"
#include "engine/object/Table.h"
#include "ui/views/ViewBase.h"

class Canvas;
class ScrollRect;

namespace Game::Views
{
// The window of the daily tasks, with the tutorial's rewards and the current task of the main quest.
class ObjectivesView : public ViewBase
{
public:
    NAMED_ENUM_IN_CLASS(
        Text, None, Title, Coins, Blueprints, ReminingTimeTask, ReminingTimeTimer, RemainingDescription0,
        RemainingDescription1, GlobalObjectivesDescription, ShipLevel, DescriptionQuest, FreeButton, FreeWatchButton,
        FreeGoldButton, FreeGoldButtonValue)
    // Layer1 unfolds the main quest.
    NAMED_ENUM_IN_CLASS(
        Part, None, TasksPanel, RemainingTimePanel, TimerPanel, NoInternetTimePanel, NoInternetContentPanel, Layer1,
        GetFreeButton, GetWatchButton, GetGoldButton)

    void SetText(Text element, std::string_view text);
    void SetIsVisible(Part part, bool isVisible);

    // Sets one of the tutorial's rewards; they are numbered from 1.
    void SetReward(int reward, std::string_view text, std::string_view buttonText);
    void SetIsVisibleReward(int reward, bool isVisible);
    void SetOverrideSorting(bool isOnTop); // of all rewards

    const Ref<Transform>& TasksContainer() const { return _tasksContainer; }
    void ScrollTasksTo(float position); // 1 is the top
    const std::vector<Ref<ResourceCellView>>& ResourceCells() const { return _resourceCells; }
    const Ref<ResourceCellView>& QuestItemCell() const { return _questItemCell; }

    Event<> OnClose;
    Event<int> OnPickUp; // the number of the reward
    Event<> OnGetFree;
    Event<> OnGetWatch;
    Event<> OnGetGold;
    Event<> OnClickGlobalObjectives;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    struct RewardSlot
    {
        Ref<GameObject> object;
        Ref<Canvas> canvas;
        Ref<Label> description;
        Ref<Label> descriptionButton;
        void Describe(Fields& fields);
    };
    RewardSlot& Reward(int reward) { return _rewards.at(static_cast<std::size_t>(reward - 1)); }

    Table<Text, Ref<Label>> _texts;
    Table<Part, Ref<GameObject>> _parts;
    std::vector<RewardSlot> _rewards;
    Ref<Transform> _tasksContainer;
    Ref<ScrollRect> _tasksScroll;
    std::vector<Ref<ResourceCellView>> _resourceCells;
    Ref<ResourceCellView> _questItemCell;
};
} // namespace Game::Views
