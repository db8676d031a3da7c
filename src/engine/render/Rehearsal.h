#pragma once

#include "engine/render/Picture.h"

namespace Render
{

// Small scenes that together need every shader of the world in every way. A driver builds what it needs when it is
// first drawn with; who has drawn them all once, unseen, is held up by nothing later.
constexpr int rehearsalScenes = 19;
World RehearsalScene(int index);

} // namespace Render
