#pragma once

#include "engine/Application.h"
#include "engine/math/Shapes.h"

// The picture in which the player sees the game. The window sets its size, or a test does. All positions on it are
// pixels from its lower left corner, y running up.
class Screen : public System
{
public:
    static Screen& Current() { return Application::Current().Get<Screen>(); }

    Vector2 Size() const { return _size; }
    void SetSize(Vector2 size);
    // How many pixels lie side by side where a screen of 1280 x 720 has one.
    float Fineness() const { return std::min(_size.x / 1280, _size.y / 720); }
    // The part that no notch or rounded corner hides.
    Rect SafeArea() const { return _safeArea; }
    void SetSafeArea(const Rect& area);

    Event<> OnChanged;

private:
    Vector2 _size{1280, 720};
    Rect _safeArea{0, 0, 1280, 720};
};
