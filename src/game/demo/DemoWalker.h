#pragma once

#include "engine/scene/GameObject.h"

class FreeLookCamera;

namespace Game::Demo
{

// Walks its figure with the keys, or a finger on the left half of the screen, and turns the camera with a drag.
class DemoWalker : public Component
{
public:
    void Awake() override;
    void Update() override;
    void Wave(); // with its right arm
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    struct Limb
    {
        Ref<Transform> transform;
        Vector3 rest;
    };
    enum LimbIndex
    {
        LeftArm,
        RightArm,
        LeftLeg,
        RightLeg,
    };

    Vector2 ReadWay(); // right and ahead, at most of length 1
    void TurnCamera();
    void Walk(const Vector3& velocity);
    void SwingLimbs(float speed);

    Ref<FreeLookCamera> _camera;
    float _walkSpeed = 2.8f;
    float _runSpeed = 5.6f;
    float _jumpSpeed = 4.6f;
    std::array<Limb, 4> _limbs;
    bool _isTurning = false;
    float _fall = 0;
    float _speed = 0;
    float _stride = 0;
    float _wave = 0; // seconds left
};
} // namespace Game::Demo
