#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

// Shows one of several texts; a press opens the list of all, in the looks of the control itself.
class Dropdown : public Selectable, public IPointerClickHandler
{
public:
    BoundEvent<int> OnValueChanged;

    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    int Value() const { return _value; } // the index of the option
    void SetValue(int value, Notify notify = Notify::No);
    void SetCaption(Ref<Label> caption);

    bool IsOpen() const { return static_cast<bool>(_list); }
    void Open();
    void Close();

    void OnPointerClick(PointerData& pointer) override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    friend class DropdownItem;
    void SetBound(int value) { SetValue(value); }
    void Show();
    void MakeItem(Transform& parent, int index, Vector2 size);

    std::vector<std::string> _options;
    int _value = 0;
    int _shownItems = 7; // the others are scrolled to
    Ref<Label> _caption;
    Ref<GameObject> _list;
};
