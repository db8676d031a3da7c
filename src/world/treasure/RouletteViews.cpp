/*
 * Rolls a strip of item cells like a wheel and stops it on a chosen one. SetItems builds the strip
 * and must come before StartSpin, which does nothing without a target cell. From then on Update
 * drives the states: run up, roll, slow down, stand still. StopSpin only leaves a request, which
 * Roll picks up when the target cell wraps from the bottom to the top, so that braking begins near
 * the same place each time. Movement uses unscaled time, so it goes on while game time is stopped.
 */
#include "world/treasure/RouletteViews.h"

#include "core/ids/AudioID.h"
#include "core/ids/ItemIDs.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "ui/audio/AudioSystem.h"

namespace Game::Views
{
REGISTER_TYPE(RouletteCellView)
REGISTER_TYPE(RouletteSlotView)

void RouletteCellView::SetData(const RouletteCellData& data)
{
    SetImageItem(data.Icon);
    // A missing count is taken as 0, so neither that nor a single item shows a number.
    SetIsVisibleCount(data.Count.value_or(0) > 1);
    SetTextCountItems(std::to_string(data.Count.value_or(0)));
    SetIsVisibleMidRarityIcon(data.ItemRarity == ItemRarity::Mid);
    SetIsVisibleRareRarityIcon(data.ItemRarity == ItemRarity::Rare);
    // A component keeps its own colour even in a special slot.
    SetBackgroundColor(
        data.IsComponent ? _backgroundColorComponent
        : data.IsSpecial ? _backgroundColorSpecial
                         : _backgroundColorDefault);
}

void RouletteCellView::SetTextCountItems(std::string_view text)
{
    _countItemsText->SetText(text);
}

void RouletteCellView::SetImageItem(std::string_view sprite)
{
    _itemIcon->SetSprite(sprite);
}

void RouletteCellView::SetBackgroundColor(const Color& color)
{
    _background->SetColor(color);
}

void RouletteCellView::SetIsVisibleCount(bool isVisible)
{
    _countItemsObject->SetActive(isVisible);
}

void RouletteCellView::SetIsVisible(bool isVisible)
{
    GetGameObject().SetActive(isVisible);
}

void RouletteCellView::SetIsVisibleMidRarityIcon(bool isVisible)
{
    _midRarityIconObject->SetActive(isVisible);
}

void RouletteCellView::SetIsVisibleRareRarityIcon(bool isVisible)
{
    _rareRarityIconObject->SetActive(isVisible);
}

void RouletteCellView::Describe(Fields& fields)
{
    fields("_countItemsObject", _countItemsObject);
    fields("_countItemsText", _countItemsText);
    fields("_itemIcon", _itemIcon);
    fields("_background", _background);
    fields("_backgroundColorDefault", _backgroundColorDefault);
    fields("_backgroundColorComponent", _backgroundColorComponent);
    fields("_backgroundColorSpecial", _backgroundColorSpecial);
    fields("_midRarityIconObject", _midRarityIconObject);
    fields("_rareRarityIconObject", _rareRarityIconObject);
}

void RouletteSlotView::SetIsSpecial(bool isSpecial)
{
    // GetData copies this flag into each cell, so set it before the items; cells that exist
    // already keep their colour.
    _isSpecial = isSpecial;
    SetIsSpinButtonVisible(!isSpecial);
    _plusImage->SetActive(isSpecial);
    _slotBackground->SetColor(isSpecial ? _speciallColor : _normalColor);
}

void RouletteSlotView::SetRespinGoldPrice(int price)
{
    _respinGoldPrice->SetText(std::to_string(price));
}

void RouletteSlotView::SetIsVisible(bool isVisible)
{
    GetGameObject().SetActive(isVisible);
}

void RouletteSlotView::SetIsSpinButtonVisible(bool isVisible)
{
    _spinButton->GetGameObject().SetActive(isVisible);
}

void RouletteSlotView::SetIsSpinButtonInteractable(bool isInteractable)
{
    _spinButton->SetInteractable(isInteractable);
}

RouletteCellData RouletteSlotView::GetData(const SavableItem& item) const
{
    const ItemData& data = *item.ItemData;
    return {data.Icon, item.Count(), data.ItemRarity, data.Category == "Components", _isSpecial};
}

void RouletteSlotView::SetItem(const SavableItem& item)
{
    SetIsSpinButtonInteractable(true);
    _state = RollState::NOT_MOVING;
    DestroyCells();
    _cell->SetIsVisible(true);
    _cell->SetData(GetData(item));
}

void RouletteSlotView::SetItems(std::vector<Item> items, const Item& targetItem, const Item& firstItem)
{
    static constexpr std::size_t fewestThatRoll = 3;
    SetItem(*targetItem);
    if (items.size() < fewestThatRoll)
        return;
    // From here on _cell serves as the hidden template for the copies. With fewer than three items
    // it stays visible and shows the target, and no spin is possible.
    _cell->SetIsVisible(false);
    if (firstItem)
    {
        // Removed first, so that it isn't in the strip twice. The second place from the end is the
        // one that lands at height 0.
        std::erase(items, firstItem);
        items.insert(items.end() - 1, firstItem); // the cell in view when the wheel starts
    }
    const float pitch = _cellHeight + _spacing;
    // The strip begins one and a half cells below the middle. With a pitch of 100 and 5 items the
    // bounds are -150 and 350, and the cells start at 300, 200, 100, 0 and -100.
    _bottomBound = -1.5f * pitch;
    _topBound = _bottomBound + static_cast<float>(items.size()) * pitch;
    _needToStop = false;
    float height = _topBound - 0.5f * pitch;
    for (const Item& item : items)
    {
        RouletteCellView& cell = Instantiate(_cell, _cellsContainer);
        cell.SetIsVisible(true);
        cell.SetData(GetData(*item));
        const Ref<RectTransform> place = cell.GetComponent<RectTransform>();
        place->SetAnchoredPosition({0, height});
        height -= pitch;
        _cells.push_back(place);
        // If the target is listed more than once, the last one counts; if it isn't listed,
        // StartSpin will refuse.
        if (item == targetItem)
            _targetSlot = place;
    }
}

void RouletteSlotView::StartSpin(float stopDelay)
{
    if (!_targetSlot || _state != RollState::NOT_MOVING)
        return;
    _speed = 0;
    _state = RollState::RUN_UP;
    SetIsSpinButtonInteractable(false);
    StopAllRoutines(); // an earlier spin may still have been waiting for its end
    // With a delay of 0 the wheel rolls until StopSpin is called.
    if (stopDelay != 0)
        StartRoutine(StopLater(stopDelay));
}

Routine RouletteSlotView::StopLater(float seconds)
{
    co_await RealSeconds(seconds);
    StopSpin();
}

void RouletteSlotView::StopSpin()
{
    if (_state == RollState::RUN_UP || _state == RollState::ROLLING)
        _needToStop = true;
}

void RouletteSlotView::Update()
{
    if (_state == RollState::NOT_MOVING)
        return;
    if (_state == RollState::RUN_UP)
    {
        _speed = std::min(_speed + _startAcceleration * Time::CappedUnscaledDeltaTime(), _maxSpeed);
        // The exact comparison works because std::min returns _maxSpeed itself once it is reached.
        if (_speed == _maxSpeed)
            _state = RollState::ROLLING;
    }
    else if (_state == RollState::SLOW_DOWN)
        SlowDown();
    Roll();
}

void RouletteSlotView::SlowDown()
{
    // A positive _minSpeed keeps the wheel moving until the target has arrived in the middle.
    _speed = std::max(_speed - _stopAcceleration * Time::CappedUnscaledDeltaTime(), _minSpeed);
    const float over = _targetSlot->AnchoredPosition().y;
    if (over > 0)
        return;
    // The last step may have gone too far. With the target at -4, all cells move up by 4, so it
    // stands at 0 and the spacing is kept.
    for (const Ref<RectTransform>& cell : _cells)
        cell->SetAnchoredPosition(cell->AnchoredPosition() - Vector2(0, over));
    _speed = 0;
    _state = RollState::NOT_MOVING;
    SetIsSpinButtonInteractable(true);
    AudioSystem::Instance()->PlayOnce(AudioID::Count);
}

void RouletteSlotView::Roll()
{
    for (const Ref<RectTransform>& cell : _cells)
    {
        Vector2 place = cell->AnchoredPosition() - Vector2(0, _speed * Time::CappedUnscaledDeltaTime());
        if (place.y < _bottomBound)
        {
            // Lifts the cell by the length of the strip, which keeps its distance to the others:
            // with bounds of -150 and 350, -160 becomes 340.
            place.y += _topBound - _bottomBound;
            // The order of the conditions matters: only the target cell may use up the request. It
            // is now near the top, above 0, so SlowDown won't take it for arrived.
            if (cell == _targetSlot && std::exchange(_needToStop, false))
                _state = RollState::SLOW_DOWN;
        }
        cell->SetAnchoredPosition(place);
    }
}

void RouletteSlotView::DestroyCells()
{
    for (const Ref<RectTransform>& cell : _cells)
        Destroy(cell->GetGameObject());
    // Roll goes through this list and SlowDown reads the target, so neither may keep a destroyed
    // cell.
    _cells.clear();
    _targetSlot = nullptr;
}

void RouletteSlotView::Describe(Fields& fields)
{
    fields("_cell", _cell);
    fields("_spinButton", _spinButton);
    fields("_cellsContainer", _cellsContainer);
    fields("_slotBackground", _slotBackground);
    fields("_plusImage", _plusImage);
    fields("_cellHeight", _cellHeight);
    fields("_spacing", _spacing);
    fields("_maxSpeed", _maxSpeed);
    fields("_minSpeed", _minSpeed);
    fields("_startAcceleration", _startAcceleration);
    fields("_stopAcceleration", _stopAcceleration);
    fields("_normalColor", _normalColor);
    fields("_speciallColor", _speciallColor);
    fields("_respinGoldPrice", _respinGoldPrice);
}

void RouletteSlotView::Methods(MethodList& list)
{
    Component::Methods(list);
    list("OnClick", &RouletteSlotView::OnClick);
}
} // namespace Game::Views
