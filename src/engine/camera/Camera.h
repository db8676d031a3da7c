#pragma once

#include "engine/math/Shapes.h"
#include "engine/physics/Layers.h"
#include "engine/scene/GameObject.h"

// An eye in the world: it looks along its object's forward direction.
//
// Points on the screen are pixels from the lower left corner; z is the depth, in metres in front of the camera, and
// negative behind it. In the viewport the same point is a share of the picture, 0..1.
class Camera : public Component
{
public:
    NAMED_ENUM_IN_CLASS(Clear, Sky, Color)
    NAMED_ENUM_IN_CLASS(DepthMode, None, Depth)

    // The enabled camera on an active object tagged "MainCamera", or none.
    static Ref<Camera> Main();
    // The enabled camera of the highest depth, which shows what the player sees.
    static Ref<Camera> Top();

    float fieldOfView = 60; // vertical, in degrees
    float nearClip = 0.1f, farClip = 500;
    float depth = 0;
    int cullingMask = Layers::All;
    Clear clear = Clear::Sky;
    Color backgroundColor{0.1f, 0.12f, 0.15f, 1};
    std::optional<Vector3> subject; // the middle of a figure that must be seen: objects that hide it fade
    Rect viewport{0, 0, 1, 1};      // the part of the picture it fills
    // Whether materials may ask how far away objects are, as clear water does.
    DepthMode depthTextureMode = DepthMode::None;

    Vector2 PixelSize() const;
    Matrix4 WorldToCamera() const;
    Matrix4 Projection() const;
    Vector3 WorldToViewport(const Vector3& world) const;
    Vector3 ViewportToWorld(const Vector3& viewport) const;
    Vector3 WorldToScreen(const Vector3& world) const;
    Vector3 ScreenToWorld(const Vector3& screen) const;
    // The ray through a point of the screen or the viewport; ViewportRay({0.5f, 0.5f}) goes through the middle.
    Ray ScreenRay(Vector2 screenPoint) const;
    Ray ViewportRay(Vector2 viewportPoint) const;
    // Whether any part of the box is inside the view. Objects in front of it don't count.
    bool Sees(const Bounds& bounds) const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Vector2 HalfView() const; // half the view's width and height, one metre away
};
