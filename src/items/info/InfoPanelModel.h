#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class ItemData;
}

namespace Game::Models
{
// Asks for the panel that describes an item. Windows first set the place where it is shown.
class InfoPanelModel : public Component
{
public:
    const Ref<Transform>& ViewContainer() const { return _viewContainer; }
    void SetViewContainer(Ref<Transform> container) { _viewContainer = container; }
    void UpdateItemInfo(Ref<const ItemData> item) { OnUpdateItemInfo(item); }
    void HideItemInfo() { OnHideItemInfo(); }

    Event<Ref<const ItemData>> OnUpdateItemInfo;
    Event<> OnHideItemInfo;

private:
    Ref<Transform> _viewContainer;
};
} // namespace Game::Models
