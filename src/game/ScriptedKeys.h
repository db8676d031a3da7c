#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Shapes.h"

#include <vector>

class GameObject;

namespace Game
{
// The keys, the mouse and the view of a player who follows a script.
class ScriptedKeys
{
public:
    ~ScriptedKeys() { LetGo(); }
    void Play(float seconds); // at the beginning of each frame

    void Hold(Key key, bool isHeld);
    void Stop() // walking
    {
        Hold(Key::W, false);
        Hold(Key::LeftShift, false);
    }
    void Click();
    void Aim(bool aims);
    void CloseWindow(); // one that a blow has opened
    void LetGo();

    // Turns the view towards a place; returns true once it is reached.
    bool LookAt(const Vector3& place);
    void Turn(const Vector3& direction, bool alsoUp);
    // Where to look at an object: the bounds of its solid or visible part.
    static Bounds BoundsOf(const GameObject& object);

    float pause = 0; // seconds until the next deliberate press

private:
    void Press(MouseButton button, bool isHeld);

    std::vector<Key> _held;
    float _clicking = 0; // seconds until a click ends
    bool _isAiming = false;
};
} // namespace Game
