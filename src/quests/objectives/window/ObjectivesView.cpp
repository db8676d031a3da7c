/*
 * Carries texts, visibility, scrolling and sorting from the controller to the widgets of the task
 * window, which are looked up by enum value or, for the tutorial's rewards, by number. It decides
 * nothing itself; presses leave as events through the action names in Methods.
 */
#include "quests/objectives/window/ObjectivesView.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "ui/views/ViewExtensions.h"

namespace Game::Views
{
REGISTER_TYPE(ObjectivesView)

void ObjectivesView::SetText(Text element, std::string_view text)
{
    _texts[element]->SetText(text);
}

void ObjectivesView::SetIsVisible(Part part, bool isVisible)
{
    _parts[part]->SetActive(isVisible);
}

void ObjectivesView::SetReward(int reward, std::string_view text, std::string_view buttonText)
{
    // Rewards count from 1, so reward 1 is _rewards[0]. A reward of 0 wraps to a huge index, and
    // at() throws.
    Reward(reward).description->SetText(text);
    Reward(reward).descriptionButton->SetText(buttonText);
}

void ObjectivesView::SetIsVisibleReward(int reward, bool isVisible)
{
    Reward(reward).object->SetActive(isVisible);
}

void ObjectivesView::SetOverrideSorting(bool isOnTop)
{
    for (const RewardSlot& slot : _rewards)
        Extensions::SetOverrideSorting(*slot.canvas, isOnTop);
}

void ObjectivesView::ScrollTasksTo(float position)
{
    _tasksScroll->SetNormalizedPosition(1, position);
}

void ObjectivesView::RewardSlot::Describe(Fields& fields)
{
    // RewardSlot is a plain struct, so it brings its own Describe for the entries of _rewards.
    fields("object", object);
    fields("canvas", canvas);
    fields("description", description);
    fields("descriptionButton", descriptionButton);
}

void ObjectivesView::Describe(Fields& fields)
{
    fields("_texts", _texts);
    fields("_parts", _parts);
    fields("_rewards", _rewards);
    fields("_tasksContainer", _tasksContainer);
    fields("_tasksScroll", _tasksScroll);
    fields("_resourceCells", _resourceCells);
    fields("_questItemCells", _questItemCell);
}

void ObjectivesView::Methods(MethodList& list)
{
    list("ActionClose", &ObjectivesView::OnClose);
    // OnPickUp is the one event here with an argument, so its action has to supply the reward's
    // number.
    list("ActionPickUp", &ObjectivesView::OnPickUp);
    list("ActionGetFree", &ObjectivesView::OnGetFree);
    list("ActionGetWatch", &ObjectivesView::OnGetWatch);
    list("ActionGetGold", &ObjectivesView::OnGetGold);
    list("ActionClickGlobalObjectives", &ObjectivesView::OnClickGlobalObjectives);
}
} // namespace Game::Views
