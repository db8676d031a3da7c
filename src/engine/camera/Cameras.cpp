/*
 * Keeps the lists of enabled cameras and brains and drives them each frame. Animate drops finished
 * shakes, moves the virtual cameras and then places the brains, which read Live and ShakeOffset;
 * in another order they would trail behind by a frame.
 */
#include "engine/camera/Cameras.h"

#include "engine/camera/Camera.h"
#include "engine/camera/CameraBrain.h"
#include "engine/camera/VirtualCamera.h"

namespace
{
constexpr float swings = 50; // radians a second
}

void Cameras::Add(Camera& camera)
{
    _cameras.emplace_back(camera);
}

void Cameras::Add(VirtualCamera& camera)
{
    _virtualCameras.emplace_back(camera);
}

void Cameras::Add(CameraBrain& brain)
{
    _brains.emplace_back(brain);
}

void Cameras::Remove(Camera& camera)
{
    std::erase_if(_cameras, [&](const auto& known) { return known.Get() == &camera; });
}

void Cameras::Remove(VirtualCamera& camera)
{
    std::erase_if(_virtualCameras, [&](const auto& known) { return known.Get() == &camera; });
}

void Cameras::Remove(CameraBrain& brain)
{
    std::erase_if(_brains, [&](const auto& known) { return known.Get() == &brain; });
}

Ref<VirtualCamera> Cameras::Live() const
{
    Ref<VirtualCamera> live;
    for (const Ref<VirtualCamera>& camera : _virtualCameras)
        if (!live || camera->priority >= live->priority)
            live = camera;
    return live;
}

void Cameras::Shake(const Vector3& push, float seconds)
{
    // ShakeOffset divides by the duration, so zero must not get in.
    if (seconds > 0)
        _pushes.push_back({push, Time::Now(), seconds});
}

Vector3 Cameras::ShakeOffset() const
{
    Vector3 sum;
    for (const Push& push : _pushes)
    {
        const float time = static_cast<float>(Time::Now() - push.startedAt), left = 1 - time / push.seconds;
        // The swing starts at the full push and fades with the square of the time left: halfway,
        // its reach is a quarter. Without the check, a finished push would grow again, because the
        // square of a negative share is positive.
        if (left > 0)
            sum += push.way * (std::cos(time * swings) * left * left);
    }
    return sum;
}

void Cameras::Animate()
{
    std::erase_if(_pushes, [](const Push& push) { return Time::Now() - push.startedAt >= push.seconds; });
    for (const Ref<VirtualCamera>& camera : _virtualCameras)
        camera->Move(Time::DeltaTime());
    for (const Ref<CameraBrain>& brain : _brains)
        brain->Place(Time::DeltaTime());
}
