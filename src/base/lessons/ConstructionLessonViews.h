#pragma once

#include "ui/views/ViewBase.h"

class Button;
class Label;

namespace Game::Views
{
// Offers to begin with building.
class ConstructionInfoPopupView : public ViewBase
{
public:
    Event<> OnBuildingButton;
    void SetTextBuilding(std::string_view text);
    void SetTextDescription(std::string_view text);

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ActionBuilding() { OnBuildingButton(); }

    Ref<Label> _buildingText;
    Ref<Label> _descriptionText;
};

// Points at what is to be chosen in the building hot bar. It covers the screen and takes a tap or a hold anywhere.
class ConstructionTutorialView : public ViewAnimateBase
{
public:
    Event<> OnClick;
    Event<> OnHold;
    void Click() { OnClick(); }
    void Hold() { OnHold(); }

    // Each shows its own marker alone.
    void SetActiveFoundationStep() { ShowOnly(_foundationStep); }
    void SetActiveWallsStep() { ShowOnly(_wallsStep); }
    void SetActiveRoofStep() { ShowOnly(_roofStep); }
    void SetActiveDoorStep(int index) { ShowOnly(_doorSteps.at(std::size_t(index))); }

    void SetTextFoundation(std::string_view text);
    void SetTextWalls(std::string_view text);
    void SetTextRoof(std::string_view text);
    void SetTextDoor1(std::string_view text);
    void SetTextDoor2(std::string_view text);

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void ShowOnly(const Ref<GameObject>& marker);

    Ref<GameObject> _foundationStep, _wallsStep, _roofStep;
    std::vector<Ref<GameObject>> _doorSteps;
    Ref<Label> _foundationText, _wallsText, _roofText, _doorText1, _doorText2;
};
} // namespace Game::Views
