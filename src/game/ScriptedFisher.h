#pragma once

#include "engine/object/Object.h"

namespace Game
{
namespace Models
{
class FishingModel;
}

// Watches the float and the gauge, and tells when to press the fishing key, from the cast to the catch.
class ScriptedFisher : public Object
{
public:
    ScriptedFisher();
    ~ScriptedFisher() override;
    bool WantsKey(float seconds);
    bool HasCaught() const { return _hasCaught; }

private:
    bool Tap(); // a short press, with a pause after it
    void OnBiting(bool isBiting) { _isBiting = isBiting; }
    void OnTension(float tension);
    void OnEndOfFishing() { _hasCaught = true; }

    Ref<Models::FishingModel> _fishing;
    float _tension = 0.5f, _before = 0.5f, _pause = 0;
    bool _isBiting = false, _hasCaught = false;
};
} // namespace Game
