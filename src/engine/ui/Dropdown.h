#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

// Shows one of several texts; a press opens the list of all. Two templates can set its look: the background of the
// list, and an item, which has a Toggle and a Label on it or below. Without them the list looks like the control.
class Dropdown : public Selectable, public IPointerClickHandler
{
public:
    BoundEvent<int> OnValueChanged;

    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    int Value() const { return _value; } // the index of the option
    void SetValue(int value, Notify notify = Notify::No);

    bool IsOpen() const { return static_cast<bool>(_list); }
    void Open();
    void Close();
    static bool CloseOpen(); // closes whichever dropdown is open; false if none is

    void OnPointerClick(PointerData& pointer) override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    friend class DropdownItem;
    void SetBound(int value) { SetValue(value); }
    void Show();
    void MakeItem(Transform& parent, int index, float height);
    GameObject& MakePlainItem(Transform& parent, int index, float height);

    std::vector<std::string> _options;
    int _value = 0;
    float _shownItems = 7; // the others must be scrolled to; half an item hints at them
    Ref<Label> _caption;
    Ref<GameObject> _listTemplate, _itemTemplate;
    Ref<GameObject> _list; // none while closed
};
