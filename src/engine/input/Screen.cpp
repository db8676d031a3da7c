/*
 * Stores a new size or safe area before telling the listeners, and ignores values that change
 * nothing.
 */
#include "engine/input/Screen.h"

void Screen::SetSize(Vector2 size)
{
    if (size == _size || size.x < 1 || size.y < 1)
        return;
    _size = size;
    // The old area may not fit the new size.
    _safeArea = {0, 0, size.x, size.y};
    OnChanged();
}

void Screen::SetSafeArea(const Rect& area)
{
    if (area == _safeArea)
        return;
    _safeArea = area;
    OnChanged();
}
