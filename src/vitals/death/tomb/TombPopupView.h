/*
 * Declares the tomb window and the data it is opened with. Whoever opens it wraps the tomb in
 * TombPopupData; the view controller reads that tomb, fills the view through its setters and
 * answers its events. The view itself has no link to the tomb.
 */
#pragma once

#include "engine/scene/GameObject.h"
#include "ui/views/ViewBase.h"

// The header holds only Refs to these types, so their names are enough here.
class Image;
class Label;

namespace Game
{
class TombModel;
}

namespace Game::Views
{
struct TombPopupData : IDataViewController
{
    explicit TombPopupData(Ref<TombModel> value) : tomb(std::move(value)) {}
    Ref<TombModel> tomb;
};

// Shows the life that ended at a tomb, and the things it left.
class TombPopupView : public ViewBase
{
public:
    // One slot for an item. Set fills the icon and the count but doesn't touch object, so the
    // caller must switch the cell on or off itself.
    struct ItemCell
    {
        Ref<GameObject> object;
        Ref<Image> icon;
        Ref<Label> count;
        void Describe(Fields& fields);
        void Set(std::string_view sprite, int number) const;
    };
    // How many cells there are depends on the view's data, so callers must compare the size with
    // the number of items.
    const std::vector<ItemCell>& TombItemCellViews() const { return _tombItemCells; }

    void SetPlayer(std::string_view name, std::string_view sprite);
    void SetTextTimeAliveValue(std::string_view text);
    void SetTextKilledValue(std::string_view text);
    void SetShelter(std::string_view name, std::string_view level); // hidden if there is none
    void SetTextTakeGoldButton(std::string_view text);
    void SetTextTakeGoldButtonValue(std::string_view text);
    void SetImageBonusItem(std::string_view sprite);
    void SetTextBonus(std::string_view text);
    void SetTextOtherItemsCountValue(std::string_view text); // the number of items without a cell

    Event<> OnTakeWatch;
    Event<> OnTakeGold;
    Event<> OnClose;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _playerName;
    Ref<Image> _playerImage;
    Ref<Label> _timeAliveValueText, _killedValueText, _shelterText, _shelterValueText;
    Ref<GameObject> _shelterInfoObject;
    Ref<Label> _takeGoldButtonText, _takeGoldValueButtonText, _bonusText, _otherItemsCountValueText;
    Ref<Image> _bonusItemIcon;
    std::vector<ItemCell> _tombItemCells;
};
} // namespace Game::Views
