/*
 * Shows the station's section of the window and passes on its switch. Pressing a button reaches
 * ActionTurnOn or ActionTurnOff, which only raise an event; the buttons and glows change when
 * SetIsWorking is called with the new state. The campfire's view model also announces when its
 * window opens or closes.
 */
#include "crafting/stations/StationViews.h"

#include "core/Order.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "ui/hud/CommonViews.h"

namespace Game::Views
{
REGISTER_TYPE(StationSectionView)
REGISTER_TYPE(StationView)
REGISTER_TYPE(CampFireView)
REGISTER_TYPE(FurnaceView)
REGISTER_TYPE(LoomView)

void StationSectionView::SetIsWorking(bool isWorking)
{
    // One of the two buttons is active at a time, so the switch offers just the opposite state.
    _turnOnButton->SetActive(!isWorking);
    _turnOffButton->SetActive(isWorking);
    for (const Ref<Image>& glow : _glows)
        glow->SetColor(isWorking ? _workingColor : _restingColor);
}

void StationSectionView::SetRefusal(const MaybeRefusal& refusal)
{
    // Only switching on can be refused; the button must carry a GreyButton.
    _turnOnButton->GetComponent<GreyButton>()->SetRefusal(refusal);
}

void StationSectionView::SetIsVisibleCookingProcess(bool isVisible)
{
    _cookingProcessObject->SetActive(isVisible);
}

void StationSectionView::Describe(Fields& fields)
{
    fields("_turnOnButton", _turnOnButton);
    fields("_turnOffButton", _turnOffButton);
    fields("_containerboostButton", _containerboostButton);
    fields("_container", _container);
    fields("_cookingProcessObject", _cookingProcessObject);
    fields("_cookCells", _cookCells);
    fields("_containerExpandLootCell", _containerExpandLootCell);
    fields("_glows", _glows);
    fields("_workingColor", _workingColor);
    fields("_restingColor", _restingColor);
}

void StationSectionView::Methods(MethodList& list)
{
    // The base class's methods stay in the list, and these two become callable by name.
    Component::Methods(list);
    list("ActionTurnOn", &StationSectionView::ActionTurnOn);
    list("ActionTurnOff", &StationSectionView::ActionTurnOff);
}

void StationView::Describe(Fields& fields)
{
    ContainerWindowView::Describe(fields);
    fields("_section", _section);
}
} // namespace Game::Views

namespace Game::Models
{
REGISTER_TYPE(CampFireViewModel, Order::Model)
REGISTER_TYPE(FurnaceViewModel, Order::Model)
REGISTER_TYPE(LoomViewModel, Order::Model)

void CampFireViewModel::Show(bool isShown)
{
    // Set before the event, so listeners that ask IsShow get the new value.
    _isShow = isShown;
    OnShowChanged();
}
} // namespace Game::Models
