#pragma once

#include "ui/views/IView.h"

class Canvas;

namespace Game::Views
{
class ViewsSystem;
}

// Small functions for those who deal with views.
namespace Extensions
{
// Lifts an element above all others, or puts it back.
void SetOverrideSorting(Canvas& canvas, bool isOverridden);
// Tells whether there was one to hide.
bool TryHideView(Game::Views::ViewsSystem& viewsSystem, const Ref<Game::Views::IView>& view);
} // namespace Extensions
