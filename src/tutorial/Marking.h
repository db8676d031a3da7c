#pragma once

#include "engine/render/Outline.h"

namespace Game
{
class MinebleElement;
}

namespace Game::Tutorial
{
// Adds a marker on the screen that follows the object. If the object already has a marker, that one stays.
void GiveMarker(GameObject& object, int tokenConfigId);
void RemoveMarker(GameObject& object);

// Has its own type, so that it isn't confused with the outline that an object gets while the player looks at it.
constexpr int guideColor = 1;
class GuideOutline : public Outline
{
};

// Outlines one rock or tree after another.
class ResourceOutline
{
public:
    void Show(const Ref<MinebleElement>& resource); // none removes it

private:
    Ref<MinebleElement> _resource;
    std::vector<Ref<Outline>> _outlines;
};
} // namespace Game::Tutorial
