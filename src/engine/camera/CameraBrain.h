#pragma once

#include "engine/scene/GameObject.h"

class VirtualCamera;

// Stands where the live VirtualCamera does, and glides when another one nearby becomes live. Its Camera is on the same
// object or on one below, which may shake.
class CameraBrain : public Component
{
public:
    float blendSeconds = 1; // 0: cuts to the new camera

    bool IsBlending() const { return _blend < 1; }
    void Place(float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("blendSeconds", blendSeconds); }

private:
    Ref<VirtualCamera> _live;
    float _blend = 1; // 0..1, from the place where the camera was when the live one changed
    Vector3 _fromPosition, _position;
    Quaternion _fromRotation;
    float _fromFieldOfView = 60;
};
