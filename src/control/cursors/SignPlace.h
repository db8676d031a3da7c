#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"

class Camera;
class RectTransform;

namespace Game::Views
{
// Keeps the sign of what the player can use beside that thing, which need not be in the middle of the screen.
class SignPlace
{
public:
    void Begin(const Ref<RectTransform>& sign); // or none
    void End();                                 // puts it back where its template has it
    // Called once a frame. The player's figure stands left of the dot, and the sign on the same side of it as the
    // thing.
    void Follow(const Bounds& thing, const Vector3& player, const Camera& camera);

private:
    Vector2 Beside(const Rect& thing, float player);

    Ref<RectTransform> _sign;
    Vector2 _usual{0, 0}, _place{0, 0};
    bool _isNew = false, _isLeft = false;
};
} // namespace Game::Views
