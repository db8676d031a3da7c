#pragma once

#include "control/cursors/CursorViews.h"
#include "control/cursors/RequiredItemRows.h"

namespace Game::Views
{
// The cursor of objects that take items when they are used. Its rows are shown among the messages.
class ItemsRelatedInteractableCursorView : public CursorViewExtended
{
public:
    const Ref<RequiredItemView>& Template() const { return requiredItemView; }
    const Ref<Transform>& ItemsContainer() const { return _itemsContainer; } // for the rows if there are no messages
    void Describe(Fields& fields) override;

private:
    Ref<RequiredItemView> requiredItemView;
    Ref<Transform> _itemsContainer;
};
} // namespace Game::Views
