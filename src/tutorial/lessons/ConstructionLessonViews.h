#pragma once

#include "ui/views/ViewBase.h"

class Button;

namespace Game::Views
{
class DisablableButtonView;

// Offers to begin building. A panel with news can cover the button until the player presses OK.
class ConstructionInfoPopupView : public ViewBase
{
public:
    Event<> OnOkButton;
    Event<> OnBuildingButton;
    void SetIsVisiblePopup(bool isVisible);
    void SetOkButtonInteractable(bool isInteractable);
    void SetBuildingButtonInteractable(bool isInteractable);

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ActionOK() { OnOkButton(); }
    void ActionBuilding() { OnBuildingButton(); }

    Ref<DisablableButtonView> _okButton;
    Ref<Button> _buildingButton;
    Ref<GameObject> _popup;
};

// Points at the part to choose in the building hot bar. It covers the screen, and a tap or a hold anywhere counts.
class ConstructionTutorialView : public ViewAnimateBase
{
public:
    Event<> OnClick;
    Event<> OnHold;
    void Click() { OnClick(); }
    void Hold() { OnHold(); }

    // Each shows one marker and hides the others.
    void SetActiveFoundationStep() { ShowOnly(_foundationStep); }
    void SetActiveWallsStep() { ShowOnly(_wallsStep); }
    void SetActiveRoofStep() { ShowOnly(_roofStep); }
    void SetActiveDoorStep(int index) { ShowOnly(_doorSteps.at(std::size_t(index))); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ShowOnly(const Ref<GameObject>& marker);

    Ref<GameObject> _foundationStep, _wallsStep, _roofStep;
    std::vector<Ref<GameObject>> _doorSteps;
};
} // namespace Game::Views
