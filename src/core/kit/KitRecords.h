#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

class Button;
class Dropdown;
class InputField;
class RectTransform;

// Small records and markers that designers can fill in scenes. No rule of the game reads them.
namespace Sundrift
{
namespace InputSystem
{
// A name for a key.
class Button
{
public:
    explicit Button(std::string name = {}, ::Key key = {}) : Name(std::move(name)), m_Key(key) {}
    std::string Name;
    ::Key Key() const { return m_Key; }
    void Describe(Fields& fields)
    {
        fields("m_ButtonName", Name);
        fields("m_Key", m_Key);
    }

private:
    ::Key m_Key;
};
} // namespace InputSystem

// A list in a member of its own type.
template <class T>
class ReorderableGenericList
{
public:
    decltype(auto) operator[](int index) { return m_List.at(static_cast<std::size_t>(index)); }
    int Count() const { return static_cast<int>(m_List.size()); }
    std::vector<T>& List() { return m_List; }
    auto begin() const { return m_List.begin(); }
    auto end() const { return m_List.end(); }
    void Describe(Fields& fields) { fields("m_List", m_List); }

private:
    std::vector<T> m_List;
};
using ReorderableBoolList = ReorderableGenericList<bool>;
using ReorderableIntList = ReorderableGenericList<int>;
using ReorderableFloatList = ReorderableGenericList<float>;
using ReorderableStringList = ReorderableGenericList<std::string>;
using ReorderableVector2List = ReorderableGenericList<Vector2>;
using ReorderableVector3List = ReorderableGenericList<Vector3>;
using ReorderableQuaternionList = ReorderableGenericList<Quaternion>;
using ReorderableTransformList = ReorderableGenericList<Ref<Transform>>;
using ReorderableRectTransformList = ReorderableGenericList<Ref<RectTransform>>;

// A number of items of one kind, by name.
struct ItemMeta
{
    std::string Name;
    int Count = 1;
    void Describe(Fields& fields)
    {
        fields("m_Name", Name);
        fields("m_Count", Count);
    }
};
using ItemsList = ReorderableGenericList<ItemMeta>;

namespace Tags
{
inline constexpr const char* LADDER = "Ladder";
inline constexpr const char* WAYPOINT = "WP";
inline constexpr const char* SPAWN_POINT = "Spawn Point";
} // namespace Tags

// Would show designers where an object's origin is; nothing draws it.
class PivotDisplayer : public Component
{
public:
    void Describe(Fields& fields) override
    {
        fields("m_Color", m_Color);
        fields("m_Radius", m_Radius);
    }

private:
    Color m_Color{1, 0, 0, 1};
    float m_Radius = 0.06f;
};

namespace Debugging
{
// The controls of a developers' panel.
class ItemAddHandler : public Component
{
public:
    void Describe(Fields& fields) override
    {
        fields("m_ItemDropdown", m_ItemDropdown);
        fields("m_AmountInput", m_AmountInput);
        fields("m_AddButton", m_AddButton);
    }

private:
    Ref<Dropdown> m_ItemDropdown;
    Ref<InputField> m_AmountInput;
    Ref<::Button> m_AddButton;
};
} // namespace Debugging
} // namespace Sundrift
