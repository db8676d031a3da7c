#pragma once

#include "engine/math/Vectors.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

// Describes an item and its uses, beside the cells of a window.
namespace Game::Views
{
class InfoPanelView : public ViewBase
{
public:
    void SetItemName(std::string_view text);
    void SetItemDescription(std::string_view text); // not all panels have one
    void SetDescriptionActive(bool isActive);
    void SetDecorActive(bool isActive);       // shown instead of a description
    void SetPicture(std::string_view sprite); // of the decor
    void Describe(Fields& fields) override;

private:
    Ref<Label> _itemName;
    Ref<Label> _itemDescription;
    Ref<GameObject> _decor;
    Ref<Image> _picture;
};

class InfoPanelDefenceView : public InfoPanelView
{
public:
    void SetDefenceHealth(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _defenceHealth;
};

// A panel that describes two abilities.
class InfoPanelAbilitiesView : public InfoPanelView
{
public:
    struct AbilityRow
    {
        Ref<GameObject> object;
        Ref<Image> icon;
        Ref<Label> text;
        void Describe(Fields& fields);
    };
    // An empty ability is hidden.
    void SetFirstAbility(std::string_view sprite, std::string_view text) { Set(_firstAbility, sprite, text); }
    void SetSecondAbility(std::string_view sprite, std::string_view text) { Set(_secondAbility, sprite, text); }
    void Describe(Fields& fields) override;

private:
    static void Set(const AbilityRow& ability, std::string_view sprite, std::string_view text);

    AbilityRow _firstAbility, _secondAbility;
};

class InfoPanelFoodView : public InfoPanelAbilitiesView
{
public:
    struct Stat
    {
        Ref<Label> value;
        Ref<Image> icon;
        void Describe(Fields& fields);
    };
    void SetHealthValue(int value) { Set(_health, value); }
    void SetHungerValue(int value) { Set(_hunger, value); }
    void SetThirstValue(int value) { Set(_thirst, value); }
    void Describe(Fields& fields) override;

private:
    void Set(const Stat& stat, int value) const;

    Stat _health, _hunger, _thirst;
    Color _grey, _green, _red;
};

class InfoPanelMedicineView : public InfoPanelAbilitiesView
{
public:
    void SetHealthAddon(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _healthAddon;
};

// Shows two values as bars of four parts: the strength of the item, and its durability.
class InfoPanelStrengthView : public InfoPanelAbilitiesView
{
public:
    void SetStrength(float value) { Fill(_strength, _strengthGroups, value); }
    void SetDurability(float value) { Fill(_durability, _durabilityGroups, value); }
    void SetNoStrength();
    void SetNoDurability();
    void Describe(Fields& fields) override;

    // The index of the range that contains the value; the thresholds are the ends of the ranges.
    static int GetGroup(float value, const std::vector<float>& thresholds);

private:
    static void Fill(const Ref<Image>& image, const std::vector<float>& thresholds, float value);

    Ref<Image> _strength;
    Ref<Image> _durability;
    std::vector<float> _strengthGroups;
    std::vector<float> _durabilityGroups;
};

class InfoPanelToolView : public InfoPanelStrengthView
{
public:
    void SetItemIconWood() { SetToolIcon(true); }
    void SetItemIconStone() { SetToolIcon(false); }
    void Describe(Fields& fields) override;

private:
    void SetToolIcon(bool isForWood);

    Ref<GameObject> _toolIconWood;
    Ref<GameObject> _toolIconStone;
    Ref<GameObject> _toolIconGather; // shown until the player knows what the tool is for
};

// Also shows both as numbers, since many weapons fill the same part of a bar.
class InfoPanelWeaponView : public InfoPanelStrengthView
{
public:
    void SetNumbers(std::string_view damage, std::string_view durability);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _damageNumber;
    Ref<Label> _durabilityNumber;
};

class InfoPanelEquipmentView : public InfoPanelView
{
public:
    struct Bonus
    {
        Ref<GameObject> object;
        Ref<Image> icon;
        Ref<Label> value;
        Ref<Label> description;
        void Show(std::string_view sprite, std::string_view valueText, std::string_view descriptionText) const;
        void Hide() const;
        void Describe(Fields& fields);
    };
    const Bonus& ItemBonus() const { return _bonus; }
    const Bonus& SetBonus() const { return _setBonus; }
    void SetEquipmentSetBonusActive(bool isActive);
    void Describe(Fields& fields) override;

private:
    Bonus _bonus;
    Bonus _setBonus; // of the complete set
    Color _activeBonusColor;
    Color _disableBonusColor;
};
} // namespace Game::Views
