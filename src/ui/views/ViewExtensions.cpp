#include "ui/views/ViewExtensions.h"

#include "engine/ui/Canvas.h"
#include "ui/views/ViewsSystem.h"

namespace Extensions
{
void SetOverrideSorting(Canvas& canvas, bool isOverridden)
{
    canvas.SetOverridesSorting(isOverridden);
    canvas.SetSortOrder(isOverridden ? 100 : 0);
}

bool TryHideView(Game::Views::ViewsSystem& viewsSystem, const Ref<Game::Views::IView>& view)
{
    const bool isThere = static_cast<bool>(view); // its owner may drop the reference during Hide
    viewsSystem.Hide(view);
    return isThere;
}
} // namespace Extensions
