#pragma once

#include "control/look/RaycastData.h"
#include "core/ids/Ids.h"
#include "core/player/HubValues.h"
#include "core/pools/Cachepool.h"
#include "engine/scene/SceneEvent.h"
#include "items/world/LootItem.h"
#include "world/mineables/ExtractionSetting.h"

namespace Sundrift
{
// A resource of the world, such as a tree: each blow with a fitting tool takes some of its amount, which flies to the
// player as a bag of items. When nothing is left, its remains replace it: a stump, rubble.
class MineableObject : public Component
{
public:
    ToolPurpose RequiredToolPurpose() const { return _toolPurpose; }
    Ref<GameObject> Root() const { return _root; } // the object that disappears when the resource is used up
    float Amount() const { return _amountResources; }
    void SetAmount(float amount) { _amountResources = amount; }
    const Vector3& OffsetObjectDestroyed() const { return _offsetObjectDestroyed; }
    Vector3 DropLootPoint() const;

    // Applies a blow with a tool of these settings.
    virtual void OnToolHit(
        const Ray& cameraRay, const RaycastHit& hitInfo, const std::vector<ExtractionSetting>& settings);
    virtual void DestroyObject();

    // Tells a player who tries to use it, or works at it in vain, which tool it needs, and where to get that.
    void TellTool(bool isInHand) const;
    LocalizationKeyID NeededTool() const; // in a few words
    // Offers a larger bag to a player whose bag is full. Blows don't call this: items without room lie on the ground.
    void OfferMoreSpace() const;

    Message<> Destroyed;

    void Describe(Fields& fields) override;

protected:
    // The amount that one blow with a tool of these settings takes; none if the tool doesn't fit.
    std::optional<float> Extraction(const std::vector<ExtractionSetting>& settings) const;
    void DecreaseAllAmount(float amount);
    // The last extraction may bring a bonus, if the right tool is in hand.
    void DropLoot(int count, bool isLastExtraction);
    void LeaveRemains();

private:
    void DropItems(const std::string& name, int count);
    bool IsBonusToolEquipped() const;

    ToolPurpose _toolPurpose{};
    Ref<GameObject> _root;
    Ref<Transform> _dropLootPoint;
    Ref<GameObject> m_DestroyedObject;
    Vector3 _offsetObjectDestroyed;
    LootItem m_Loot;
    float _amountResources = 0;
    std::string _itemName; // the bonus
    int _bonusCount = 0;
    std::vector<std::string> Items; // tools that earn the bonus
    SceneEvent _onAmountDecreased;
};

class MineableTree : public MineableObject
{
};

class MineableStone : public MineableObject
{
};

// The resources that can be cut from a dead creature. Their full amount is restored when the creature is reused.
class MineableEnemy : public MineableObject, public Core::Pools::IResettable, public IOutlineTarget
{
public:
    void DestroyObject() override;
    void ResetObject() override;
    int GetColor() const override { return 1; }
    bool IsUseWeaponRange() const override { return true; }
    const std::vector<Ref<Renderer>>& GetRenderers() override;
    void Describe(Fields& fields) override;

private:
    float _intialAmountResources = 0;
    std::vector<Ref<Renderer>> _renderers; // empty: all renderers of its root
};
} // namespace Sundrift
