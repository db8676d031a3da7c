/*
 * Keeps a chosen index and its caption, and builds the list of options anew each time it opens.
 * Open makes a canvas as a child of the control, with a closer over the screen and a masked window
 * of rows. Each row, like the closer, holds a DropdownItem that leads the click back to its owner,
 * which closes the list and takes the value. Close destroys all of it, so nothing of a list
 * outlives its use, and OpenOne lets CloseOpen find the dropdown without knowing it.
 */
#include "engine/ui/Dropdown.h"

#include "engine/input/Screen.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"

REGISTER_TYPE(Dropdown)

namespace
{
constexpr int listSortOrder = 30000; // above everything else
constexpr float listMargin = 12;     // around a list that has a template

// The open dropdown; only one list can be open at a time.
Ref<Dropdown>& OpenOne()
{
    static Ref<Dropdown> dropdown;
    return dropdown;
}
} // namespace

// A row of an open list. Row -1 fills the screen below the list and only closes it.
class DropdownItem : public Component, public IPointerClickHandler
{
public:
    void OnPointerClick(PointerData& pointer) override
    {
        if (!owner || pointer.button != MouseButton::Left)
            return;
        // Closes first, so that a handler of OnValueChanged finds the dropdown closed.
        owner->Close();
        if (index >= 0)
            owner->SetValue(index, Notify::Yes);
    }

    Ref<Dropdown> owner;
    int index = -1;
};

void Dropdown::SetOptions(std::vector<std::string> options)
{
    _options = std::move(options);
    // Brings the index into the new range without telling anyone. Show must follow, as SetValue
    // returns early if the index stays the same, though its text may be another.
    SetValue(_value);
    Show();
}

void Dropdown::SetValue(int value, Notify notify)
{
    // With 3 options, 5 becomes 2 and -1 becomes 0. The inner max keeps the upper limit at 0 when
    // there are no options.
    const int fitting = std::clamp(value, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
    if (fitting == _value)
        return;
    _value = fitting;
    Show();
    if (notify == Notify::Yes)
        OnValueChanged(_value);
}

void Dropdown::Show()
{
    // Without options the value is 0, which is no valid index, so the caption becomes empty.
    if (_caption)
        _caption->SetText(_value < static_cast<int>(_options.size()) ? _options[static_cast<std::size_t>(_value)] : "");
}

void Dropdown::OnPointerClick(PointerData& pointer)
{
    if (CanReact(pointer))
        IsOpen() ? Close() : Open();
}

void Dropdown::Open()
{
    const Ref<RectTransform> own = GetComponent<RectTransform>();
    if (IsOpen() || _options.empty() || !own || !IsActiveAndEnabled())
        return;
    const Vector2 row = own->Size();
    const auto count = static_cast<float>(_options.size());
    const float shown = std::min(count, _shownItems);
    const float margin = _listTemplate ? listMargin : 0;
    // Ten options in rows of 40 units, 7 of them shown, need 280 units, or 304 with the margins of
    // a template.
    const float height = row.y * shown + 2 * margin;

    GameObject& list = GameObject::Make("Dropdown list", GetTransform());
    _list = list;
    OpenOne() = this;
    RectTransform& place = list.AddComponent<RectTransform>();
    Canvas& canvas = list.AddComponent<Canvas>();
    canvas.SetSortOrder(listSortOrder);
    canvas.SetOverridesSorting(true);
    const float pixels = height * canvas.ScaleFactor();
    // Opens upwards only if the list doesn't fit below but does above. On a screen 720 high, a
    // control from y 100 to 140 with a list of 280 pixels lacks room below, but ends at 420 above.
    const bool isBelow = own->WorldRect().y >= pixels || own->WorldRect().Max().y + pixels > Screen::Current().Size().y;
    // Anchors and pivot meet at the control's lower or upper edge, so the list grows away from it.
    place.SetAnchors({0, isBelow ? 0 : 1}, {1, isBelow ? 0 : 1});
    place.SetPivot({0.5f, isBelow ? 1 : 0});
    place.SetSizeDelta({0, height});
    place.SetAnchoredPosition({0, 0});

    GameObject& closer = GameObject::Make("Closer", list.GetTransform());
    closer.AddComponent<RectTransform>().SetSize({1e5f, 1e5f});
    // Pointers find graphics only, so the closer needs an image even though it is fully
    // transparent.
    closer.AddComponent<Image>().SetColor({0, 0, 0, 0});
    closer.AddComponent<Selectable>(); // takes the press, which would otherwise go to the control
    closer.AddComponent<DropdownItem>().owner = this;

    if (_listTemplate)
        Instantiate(_listTemplate, list.GetTransform()).GetComponent<RectTransform>()->Stretch();
    GameObject& window = GameObject::Make("Window", list.GetTransform());
    window.AddComponent<RectTransform>().Stretch(margin);
    window.AddComponent<Mask>();
    GameObject& content = GameObject::Make("Content", window.GetTransform());
    RectTransform& rows = content.AddComponent<RectTransform>();
    rows.SetAnchors({0, 1}, {1, 1});
    rows.SetPivot({0.5f, 1});
    rows.SetSizeDelta({0, row.y * count});
    // Scrolls the chosen row near the middle: with 10 options, 7 shown and value 5, the content
    // moves up by 1.5 rows. Value 9 would give 5.5, but 3 is the end of the list. As shown is
    // never above count, the limits stay in order, which std::clamp requires.
    rows.SetAnchoredPosition({0, row.y * std::clamp(static_cast<float>(_value) - shown / 2, 0.0f, count - shown)});
    if (count > shown)
        window.AddComponent<ScrollRect>().SetParts(rows);
    for (int i = 0; i < static_cast<int>(_options.size()); ++i)
        MakeItem(content.GetTransform(), i, row.y);
}

void Dropdown::MakeItem(Transform& parent, int index, float height)
{
    GameObject& item = _itemTemplate ? Instantiate(_itemTemplate, parent) : MakePlainItem(parent, index, height);
    item.SetName("Item " + std::to_string(index));
    const Ref<RectTransform> rect = item.GetComponent<RectTransform>();
    rect->SetAnchors({0, 1}, {1, 1});
    rect->SetPivot({0.5f, 1});
    rect->SetSizeDelta({0, height});
    // Rows hang from the top of the content, so row 2 with a height of 40 lies at -80.
    rect->SetAnchoredPosition({0, -height * static_cast<float>(index)});

    if (const Ref<Toggle> toggle = item.GetComponent<Toggle>())
        toggle->SetIsOn(index == _value);
    // An item template must have a Label on it or below, since the result is used without a check.
    item.GetComponentInChildren<Label>()->SetText(_options[static_cast<std::size_t>(index)]);
    DropdownItem& row = item.AddComponent<DropdownItem>();
    row.owner = this;
    row.index = index;
}

GameObject& Dropdown::MakePlainItem(Transform& parent, int index, float height)
{
    GameObject& item = GameObject::Make("", parent);
    item.AddComponent<RectTransform>();
    const Ref<Graphic> ownLook = GetComponent<Graphic>();
    const Color color = ownLook ? ownLook->GetColor() : Color{0.2f, 0.2f, 0.2f, 1};
    const float light = index == _value ? 1.4f : 1;
    item.AddComponent<Image>().SetColor({color.r * light, color.g * light, color.b * light, 1});
    item.AddComponent<Selectable>();

    GameObject& text = GameObject::Make("Text", item.GetTransform());
    text.AddComponent<RectTransform>().Stretch(height / 4);
    Label& label = text.AddComponent<Label>();
    label.SetRaycastTarget(false);
    label.SetAlignment(TextAlignment::MiddleLeft);
    label.SetWrapping(false);
    label.SetFontSize(_caption ? _caption->FontSize() : height / 2);
    label.SetColor(_caption ? _caption->GetColor() : Color());
    return item;
}

void Dropdown::Close()
{
    if (_list)
        _list->SetActive(false);
    // The exchange empties _list before the call, so IsOpen is already false while the list is
    // destroyed.
    Destroy(std::exchange(_list, nullptr));
}

bool Dropdown::CloseOpen()
{
    const Ref<Dropdown> dropdown = OpenOne();
    // OpenOne still names the last dropdown after its list has closed, so IsOpen has to be asked
    // as well.
    if (!dropdown || !dropdown->IsOpen())
        return false;
    dropdown->Close();
    return true;
}

void Dropdown::OnEnable()
{
    Selectable::OnEnable();
    Show();
}

void Dropdown::OnDisable()
{
    Selectable::OnDisable();
    // The list is a child of the control and would otherwise still count as open when the control
    // is enabled again.
    Close();
}

void Dropdown::Describe(Fields& fields)
{
    Selectable::Describe(fields);
    fields("options", _options);
    fields("value", _value);
    fields("shownItems", _shownItems);
    fields("caption", _caption);
    fields("list", _listTemplate);
    fields("item", _itemTemplate);
    fields("onValueChanged", OnValueChanged);
    if (!fields.IsReading())
        return;
    // Loaded values skip SetValue, so they are limited here, and OnValueChanged isn't called. Less
    // than one shown row would leave the list without a usable height.
    _shownItems = std::max(_shownItems, 1.0f);
    _value = std::clamp(_value, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
    if (IsActiveAndEnabled())
        Show();
}

void Dropdown::Methods(MethodList& list)
{
    Selectable::Methods(list);
    // Default arguments aren't part of a method's type, so SetBound supplies a method with one
    // parameter. It doesn't raise OnValueChanged.
    list("SetValue", &Dropdown::SetBound);
}
