#pragma once

#include "engine/render/Picture.h"

namespace Render
{

// Small scenes that together use every shader of the world in every way. A driver finishes a shader only when it is
// first used; drawing all these scenes once, unseen, avoids such delays later.
constexpr int rehearsalScenes = 19;
World RehearsalScene(int index);

} // namespace Render
