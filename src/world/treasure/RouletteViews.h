#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Vectors.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <optional>

class Button;
class Image;
class Label;
class RectTransform;

namespace Game
{
class SavableItem;
}

namespace Game::Views
{
struct RouletteCellData
{
    std::string Icon;
    std::optional<int> Count;
    enum ItemRarity ItemRarity = {};
    bool IsComponent = false;
    bool IsSpecial = false;
};

// An item on a wheel.
class RouletteCellView : public Component
{
public:
    void SetData(const RouletteCellData& data);
    void SetTextCountItems(std::string_view text);
    void SetImageItem(std::string_view sprite);
    void SetBackgroundColor(const Color& color);
    void SetIsVisibleCount(bool isVisible);
    void SetIsVisible(bool isVisible);
    void SetIsVisibleMidRarityIcon(bool isVisible);
    void SetIsVisibleRareRarityIcon(bool isVisible);
    const Color& BackgroundColorDefault() const { return _backgroundColorDefault; }
    const Color& BackgroundColorComponent() const { return _backgroundColorComponent; }
    const Color& BackgroundColorSpecial() const { return _backgroundColorSpecial; }
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> _countItemsObject;
    Ref<Label> _countItemsText;
    Ref<Image> _itemIcon;
    Ref<Image> _background;
    Color _backgroundColorDefault, _backgroundColorComponent, _backgroundColorSpecial;
    Ref<GameObject> _midRarityIconObject;
    Ref<GameObject> _rareRarityIconObject;
};

// One wheel of a treasure: it shows an item, or rolls through many until it stops at the one that was drawn.
class RouletteSlotView : public Component
{
public:
    using Item = std::shared_ptr<SavableItem>;
    NAMED_ENUM_IN_CLASS(RollState, NOT_MOVING, RUN_UP, ROLLING, SLOW_DOWN)

    Event<Ref<RouletteSlotView>> Click; // the player wants another item

    bool IsSpecial() const { return _isSpecial; }
    void SetIsSpecial(bool isSpecial); // a special item can't be turned again
    RollState State() const { return _state; }

    void SetItem(const SavableItem& item); // shows an item without rolling
    // The items that the wheel rolls through. firstItem is the one seen before; it may be none.
    void SetItems(std::vector<Item> items, const Item& targetItem, const Item& firstItem = {});
    void StartSpin(float stopDelay); // seconds until the wheel stops; 0: it rolls until StopSpin
    void StopSpin();

    void SetRespinGoldPrice(int price);
    void SetIsVisible(bool isVisible);
    void SetIsSpinButtonVisible(bool isVisible);
    void SetIsSpinButtonInteractable(bool isInteractable);
    RouletteCellData GetData(const SavableItem& item) const;

    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void OnClick() { Click(this); }
    Routine StopLater(float seconds);
    void SlowDown();
    void Roll();
    void DestroyCells();

    Ref<RouletteCellView> _cell; // shown at rest, and the template of all others
    Ref<Button> _spinButton;
    Ref<Transform> _cellsContainer;
    Ref<Image> _slotBackground;
    Ref<GameObject> _plusImage; // the mark of a special item
    float _cellHeight = 100;
    float _spacing = 0;
    float _maxSpeed = 0, _minSpeed = 0;
    float _startAcceleration = 0, _stopAcceleration = 0;
    Color _normalColor, _speciallColor;
    Ref<Label> _respinGoldPrice;

    float _speed = 0;
    float _topBound = 0, _bottomBound = 0; // cells that leave at the bottom come in again at the top
    std::vector<Ref<RectTransform>> _cells;
    Ref<RectTransform> _targetSlot;
    bool _needToStop = false;
    bool _isSpecial = false;
    RollState _state = RollState::NOT_MOVING;
};
} // namespace Game::Views
