/*
 * Two kinds of things that can be used through ItemsRelatedInteractableBase. One asks for no items
 * and turns itself off with its first use. The other keeps no state of use: it passes the
 * questions and the use on to its target, so that several parts can stand for one thing. A blow
 * may reach the target by the same way, past the items.
 */
#include "control/combat/IDamageable.h"
#include "engine/scene/SceneEvent.h"
#include "items/definitions/SavableItem.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

REGISTER_TYPE(ItemsRelatedInteractableBase)

namespace Game
{
// Needs no items, and works once.
class InteractableRod : public ItemsRelatedInteractableBase
{
public:
    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override { return {}; }
    bool CanUse() const override { return !_used; }
    void Use() override
    {
        // Set before the event, so a listener that asks CanUse already gets false. Use doesn't ask
        // CanUse itself; the caller has to.
        _used = true;
        _onUsed();
    }
    void Describe(Fields& fields) override { fields("_onUsed", _onUsed); }

private:
    SceneEvent _onUsed;
    bool _used = false;
};
REGISTER_TYPE(InteractableRod)

// A part of another interactable that the player can look at or hit in its place.
class ItemsRelatedInteractableWrapper : public ItemsRelatedInteractableBase, public IOutlineTarget, public IDamageable
{
public:
    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override
    {
        // The target has to be set in the scene, as it is followed here without a check.
        return itemsRelatedInteractable->RequiredItems();
    }
    bool CanUse() const override { return itemsRelatedInteractable->CanUse(); }
    void Use() override { itemsRelatedInteractable->Use(); }

    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return false; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }

    void Damage(float, Ref<GameObject>) override
    {
        // The strength and the source of the blow don't matter. CanUse is asked here because Use
        // passes straight on to the target.
        if (_useByHit && CanUse())
            Use();
    }
    void Describe(Fields& fields) override
    {
        fields("itemsRelatedInteractable", itemsRelatedInteractable);
        fields("_renderers", _renderers);
        fields("_useByHit", _useByHit);
    }

private:
    Ref<ItemsRelatedInteractableBase> itemsRelatedInteractable;
    std::vector<Ref<Renderer>> _renderers;
    bool _useByHit = false; // a hit uses it, without any items
};
REGISTER_TYPE(ItemsRelatedInteractableWrapper)
} // namespace Game
