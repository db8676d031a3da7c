#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class HouseBuilding;
}

namespace Game::Models
{
// The window of a village house: which house it is about, and what the tutorial points at. To open it, set the house,
// then SetShow(true). Each setter raises its event, even if nothing changes.
class HouseBuildingViewModel : public Component
{
public:
    bool IsShow() const { return _isShow; } // stays true from the first house on; the window follows the target
    void SetShow(bool value) { Set(_isShow, value, OnShowChanged); }
    const Ref<HouseBuilding>& Target() const { return _target; }
    void SetTarget(const Ref<HouseBuilding>& house);
    bool IsSkipButtonHilight() const { return _isSkipButtonHilight; }
    void SetSkipButtonHilight(bool value) { Set(_isSkipButtonHilight, value, OnSkipButtonHilightChanged); }
    bool IsBuildButtonHilight() const { return _isBuildButtonHilight; }
    void SetBuildButtonHilight(bool value) { Set(_isBuildButtonHilight, value, OnIsBuildButtonHilightChanged); }
    void RemoveAllHilight();
    const std::string& CitizensIconSprite() const { return _citizensIconSprite; }

    // The player pressed the button, whatever came of it.
    void BuildClick() { OnUpgradeClicked(); }
    void SkipClick() { OnSkipClicked(); }

    Event<> OnShowChanged;
    Event<> OnTargetChanged;
    Event<> OnSkipButtonHilightChanged;
    Event<> OnIsBuildButtonHilightChanged;
    Event<> OnUpgradeClicked;
    Event<> OnSkipClicked;

    void Describe(Fields& fields) override;

private:
    static void Set(bool& member, bool value, const Event<>& event)
    {
        member = value;
        event();
    }

    std::string _citizensIconSprite;
    bool _isShow = false;
    Ref<HouseBuilding> _target;
    bool _isSkipButtonHilight = false;
    bool _isBuildButtonHilight = false;
};
} // namespace Game::Models
