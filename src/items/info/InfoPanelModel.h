#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game
{
class ItemData;
class SavableItem;
} // namespace Game

namespace Game::Models
{
// Asks for the panel that describes an item. Windows first set the place where it is shown.
class InfoPanelModel : public Component
{
public:
    const Ref<Transform>& ViewContainer() const { return _viewContainer; }
    void SetViewContainer(Ref<Transform> container) { _viewContainer = container; }
    // Recipes tell of sets without counting the pieces that the player wears.
    void UpdateItemInfo(Ref<const ItemData> item, bool countsWornPieces = true);
    void UpdateItemInfo(const SavableItem& stack); // with its own wear
    void HideItemInfo() { OnHideItemInfo(); }

    Event<Ref<const ItemData>> OnUpdateItemInfo;
    Event<> OnHideItemInfo;

    // The stack that is described, or none for an item that nobody holds yet.
    const Ref<const SavableItem>& Stack() const { return _stack; }
    bool CountsWornPieces() const { return _countsWornPieces; }

private:
    Ref<Transform> _viewContainer;
    Ref<const SavableItem> _stack;
    bool _countsWornPieces = true;
};
} // namespace Game::Models
