#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Whether the device has room for saves. The loading scene and the core scene each hold one; limits are in megabytes.
class EnoughSpaceModel : public Component
{
public:
    // Each check raises an event if there isn't enough space. If space is critically short, only the event for that is
    // raised.
    bool HasEnoughSpace(bool& isCritical) const;
    bool HasEnoughSpace() const
    {
        bool isCritical;
        return HasEnoughSpace(isCritical);
    }
    // These check one limit each.
    bool HasEnoughSpaceForSave() const { return HasEnoughCheck(_requiredSpaceForSave, OnNotEnoughSpace); }
    bool HasEnoughSpaceForSaveCritical() const
    {
        return HasEnoughCheck(_requiredSpaceForSaveCritical, OnNotEnoughSpaceCritical);
    }
    float RequiredSpaceForSave() const { return _requiredSpaceForSave; }
    float RequiredSpaceForSaveCritical() const { return _requiredSpaceForSaveCritical; }

    Event<> OnEnoughSpace;
    Event<float> OnNotEnoughSpace; // the free megabytes
    Event<float> OnNotEnoughSpaceCritical;

    // Called by the code that opens the popups.
    void ShowNotEnoughSpaceView() const { OnShowNotEnoughSpaceView(); }
    void ShowNotEnoughSpaceCriticalView() const { OnShowNotEnoughSpaceCriticalView(); }
    Event<> OnShowNotEnoughSpaceView;
    Event<> OnShowNotEnoughSpaceCriticalView;

    void Describe(Fields& fields) override;

private:
    static bool HasEnoughCheck(float spaceForSave, const Event<float>& notEnoughEvent);

    float _requiredSpaceForSave = 0;
    float _requiredSpaceForSaveCritical = 0;
};
} // namespace Game::Models
