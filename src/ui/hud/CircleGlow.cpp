#include "engine/camera/Camera.h"
#include "engine/render/Renderer.h"

// Keeps a glow turned towards the camera that draws it, just behind the glowing object.
class CircleGlow : public Component
{
public:
    void OnEnable() override { Listen(GetComponent<Renderer>()->OnWillRender, &CircleGlow::Face); }

private:
    void Face(Camera& camera)
    {
        Transform& transform = GetTransform();
        transform.SetLocalPosition({0, 0, 0});
        transform.LookAt(camera.GetTransform().Position());
        transform.SetPosition(transform.Position() - transform.Forward() * 0.1f);
    }
};
REGISTER_TYPE(CircleGlow)
