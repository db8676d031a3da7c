/*
 * Converts points between the world, the viewport and the screen, builds the camera's matrices and
 * tests whether boxes are in view. The conversions share HalfView, the size of the picture one
 * metre away, and scale it with depth; the screen versions only add the camera's part of the
 * picture. Enabling and disabling enter the camera in Cameras and take it out, and Main and Top
 * choose from the enabled ones there.
 */
#include "engine/camera/Camera.h"

#include "engine/camera/Cameras.h"
#include "engine/input/Screen.h"

#include <glm/gtc/matrix_transform.hpp>

REGISTER_TYPE(Camera)

Ref<Camera> Camera::Main()
{
    for (const Ref<Camera>& camera : Cameras::Current().Enabled())
        if (camera->GetGameObject().Tag() == "MainCamera")
            return camera;
    return {};
}

Ref<Camera> Camera::Top()
{
    Ref<Camera> top;
    // Among cameras of equal depth the first one listed stays.
    for (const Ref<Camera>& camera : Cameras::Current().Enabled())
        if (!top || camera->depth > top->depth)
            top = camera;
    return top;
}

Vector2 Camera::PixelSize() const
{
    // At least one pixel each way: a screen of size zero would otherwise make the aspect ratio a
    // division by zero.
    return glm::max(Screen::Current().Size() * viewport.Size(), Vector2(1));
}

Vector2 Camera::HalfView() const
{
    const Vector2 size = PixelSize();
    // With a field of view of 60 degrees this is tan(30°), about 0.577; a picture of 1920 by 1080
    // then has a half width of about 1.026.
    const float height = std::tan(glm::radians(fieldOfView) / 2);
    return {height * size.x / size.y, height};
}

Matrix4 Camera::WorldToCamera() const
{
    const Transform& place = GetTransform();
    // The inverse of the object's placement: first the shift, then the opposite rotation. The
    // conjugate is the inverse only for a unit quaternion. The object's scale plays no part.
    return glm::mat4_cast(glm::conjugate(place.Rotation())) * glm::translate(Matrix4(1), -place.Position());
}

Matrix4 Camera::Projection() const
{
    const Vector2 size = PixelSize();
    return glm::perspective(glm::radians(fieldOfView), size.x / size.y, nearClip, farClip);
}

Vector3 Camera::WorldToViewport(const Vector3& world) const
{
    const Vector3 local = glm::conjugate(GetTransform().Rotation()) * (world - GetTransform().Position());
    // A point beside the eye has no depth: it lies infinitely far to the side of the screen.
    const float depth = std::abs(local.z) < 1e-6f ? 1e-6f : local.z;
    // In a square view of 90 degrees, a point 1 to the right and 2 ahead lands at 1 / 1 / 2 / 2 +
    // 0.5 = 0.75. Behind the camera the depth is negative, which mirrors x and y, so callers have
    // to check z.
    return {Vector2(local) / HalfView() / depth / 2.0f + 0.5f, local.z};
}

Vector3 Camera::ViewportToWorld(const Vector3& point) const
{
    // Undoes WorldToViewport: 0.75 at depth 2 in that same view gives 0.5 * 1 * 2 = 1 to the
    // right.
    const Vector2 across = (Vector2(point) * 2.0f - 1.0f) * HalfView() * point.z;
    return GetTransform().Position() + GetTransform().Rotation() * Vector3(across, point.z);
}

Vector3 Camera::WorldToScreen(const Vector3& world) const
{
    const Vector3 point = WorldToViewport(world);
    return {(viewport.Min() + Vector2(point) * viewport.Size()) * Screen::Current().Size(), point.z};
}

Vector3 Camera::ScreenToWorld(const Vector3& screen) const
{
    const Vector2 share = (Vector2(screen) / Screen::Current().Size() - viewport.Min()) / viewport.Size();
    // z has to be the wanted depth: at 0, every screen point gives the camera's own position.
    return ViewportToWorld({share, screen.z});
}

Ray Camera::ScreenRay(Vector2 screenPoint) const
{
    return ViewportRay((screenPoint / Screen::Current().Size() - viewport.Min()) / viewport.Size());
}

Ray Camera::ViewportRay(Vector2 viewportPoint) const
{
    const Vector3 origin = GetTransform().Position();
    return {origin, glm::normalize(ViewportToWorld({viewportPoint, 1}) - origin)};
}

bool Camera::Sees(const Bounds& bounds) const
{
    const Matrix4 view = WorldToCamera();
    const Vector3 center = Vector3(view * Vector4(bounds.center, 1));
    // How far the box reaches along a direction of the camera's space.
    const auto reach = [&](const Vector3& direction)
    { return glm::dot(glm::abs(direction * glm::mat3(view)), bounds.extents); };
    const Vector2 half = HalfView();
    // Each row is the inward normal of a plane through the eye. For the first, a point is inside
    // while x + half.x * z >= 0. The normals needn't have length 1, since only the sign of the sum
    // counts and `reach` scales along with them.
    const Vector3 sides[] = {{1, 0, half.x}, {-1, 0, half.x}, {0, 1, half.y}, {0, -1, half.y}};
    for (const Vector3& side : sides)
        if (glm::dot(center, side) + reach(side) < 0)
            return false;
    const float depth = reach({0, 0, 1});
    // The box has to overlap the range between the near and far planes, touching included.
    return center.z + depth >= nearClip && center.z - depth <= farClip;
}

void Camera::OnEnable()
{
    Cameras::Current().Add(*this);
}

void Camera::OnDisable()
{
    Cameras::Current().Remove(*this);
}

void Camera::Describe(Fields& fields)
{
    fields("fieldOfView", fieldOfView);
    fields("nearClip", nearClip);
    fields("farClip", farClip);
    fields("depth", depth);
    fields("cullingMask", cullingMask);
    fields("clear", clear);
    fields("backgroundColor", backgroundColor);
    fields("depthTextureMode", depthTextureMode);
}
