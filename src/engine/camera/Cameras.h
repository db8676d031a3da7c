#pragma once

#include "engine/Application.h"

class Camera;
class CameraBrain;
class VirtualCamera;

// Knows all enabled cameras, and lets the brains place theirs after everything has moved.
class Cameras : public System
{
public:
    static constexpr int Order = 40;
    static Cameras& Current() { return Application::Current().Get<Cameras>(); }

    const std::vector<Ref<Camera>>& Enabled() const { return _cameras; } // the oldest first
    // The virtual camera of the highest priority; among equal ones, the one enabled last. Or none.
    Ref<VirtualCamera> Live() const;
    // Shakes all views by this many metres, for this long.
    void Shake(const Vector3& push, float seconds = 0.4f);
    Vector3 ShakeOffset() const;

    void Animate() override;

    // Cameras register themselves here.
    void Add(Camera& camera);
    void Remove(Camera& camera);
    void Add(VirtualCamera& camera);
    void Remove(VirtualCamera& camera);
    void Add(CameraBrain& brain);
    void Remove(CameraBrain& brain);

private:
    struct Push
    {
        Vector3 way;
        double startedAt;
        float seconds;
    };

    std::vector<Ref<Camera>> _cameras;
    std::vector<Ref<VirtualCamera>> _virtualCameras;
    std::vector<Ref<CameraBrain>> _brains;
    std::vector<Push> _pushes;
};
