#pragma once

#include "engine/scene/Component.h"

// On a button in the HUD: shows the key that does the same. While the controls on the screen are shown, it is hidden,
// and the hint for fingers is shown instead, if there is one.
class KeyHint : public Component
{
public:
    void OnEnable() override { Update(); }
    void Update() override;
    void Describe(Fields& fields) override
    {
        fields("_key", _key);
        fields("_finger", _finger);
    }

private:
    Ref<GameObject> _key, _finger;
};
