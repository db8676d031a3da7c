#pragma once

#include "engine/scene/Component.h"

// On a button in the HUD: the key that does the same. A player with controls on the screen doesn't see it, but what is
// meant for fingers, if there is such a thing.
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
