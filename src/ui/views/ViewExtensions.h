#pragma once

#include "ui/views/IView.h"

class Canvas;

namespace Game::Views
{
class ViewsSystem;
}

// Small functions for code that handles views.
namespace Extensions
{
// Lifts an element above all others, or puts it back.
void SetOverrideSorting(Canvas& canvas, bool isOverridden);
// Returns whether there was a view to hide.
bool TryHideView(Game::Views::ViewsSystem& viewsSystem, const Ref<Game::Views::IView>& view);
} // namespace Extensions
