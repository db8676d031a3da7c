/*
 * Implements the typed values of items, where Type tells which member of a Value counts. GetValue
 * wraps that member in a Content variant, and ToString passes it to the visitor Writer. SetValue
 * goes the other way through the visitor Setter and then raises Changed. UseLike carries wear over
 * from an earlier value and raises nothing. Lists hold their values by pointer, so two lists share
 * them until Clone makes copies.
 */
#include "items/definitions/ItemProperty.h"

#include "engine/Application.h"
#include "engine/audio/AudioClip.h"
#include "engine/object/Fields.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"

namespace Game::ItemProperty
{
template <class Number>
std::string Amount<Number>::ToString() const
{
    return Text::ToString(Current);
}

// Integers keep the number used up: 3 of 5 becomes 8 of 10, as 10 - 5 + 3 = 8. Floats keep the
// share: 50 of 100 becomes 100 of 200.
template <class Number>
void Amount<Number>::UseLike(const Amount& earlier)
{
    // With the same Default, Current is simply taken over, and an unused amount becomes full at
    // the new size. If an integer Default shrinks from 5 to 2 with 1 left, 2 - 5 + 1 = -2 is
    // raised to 1; with 0 left it would become 0. A float with an earlier Default of 0 or less
    // keeps its Current, since it has no usable ratio.
    if (earlier.Default == Default)
        Current = earlier.Current;
    else if (earlier.Current == earlier.Default)
        Current = Default;
    else if constexpr (std::is_integral_v<Number>) // the last one isn't lost
        Current = std::max(Default - earlier.Default + earlier.Current, std::min(earlier.Current, 1));
    else
        Current = earlier.Default > 0 ? Default * earlier.Ratio() : earlier.Current;
}

template <class Number>
void Amount<Number>::Describe(Fields& fields)
{
    fields("Current", Current);
    fields("Default", Default);
}

template <class Number>
std::string AmountRange<Number>::ToString() const
{
    return Text::Format("{0} / {1}", _current, Max);
}

template <class Number>
void AmountRange<Number>::Describe(Fields& fields)
{
    fields("Current", _current);
    fields("Min", Min);
    fields("Max", Max);
}

template <class Number>
Number RandomAmount<Number>::RandomValue() const
{
    return Application::Current().GetRandom().Range(Min, Max);
}

template <class Number>
std::string RandomAmount<Number>::ToString() const
{
    return Text::Format("{0} - {1}", Min, Max);
}

template <class Number>
void RandomAmount<Number>::Describe(Fields& fields)
{
    fields("Min", Min);
    fields("Max", Max);
}

// The member templates are defined here and not in the header, so other files can link only to the
// number types listed here. Another one, such as Amount<double>, needs its own line.
template struct Amount<int>;
template struct Amount<float>;
template struct AmountRange<int>;
template struct AmountRange<float>;
template struct RandomAmount<int>;
template struct RandomAmount<float>;

namespace
{
// The content's own type selects the overload, not the Type of the target. A bool given to a value
// of the type Int sets Bool, and GetValue(Type) still returns the old Int.
struct Setter
{
    Value& target;
    // std::visit must be able to call the visitor with every alternative of Content, so those that
    // can't be stored need overloads too, which throw.
    void operator()(std::monostate) const { throw std::invalid_argument("an item property can't hold this"); }
    void operator()(::ConstructionCategoryID) const { (*this)(std::monostate()); }
    void operator()(bool value) const { target.Bool = value; }
    void operator()(const ItemProperty::Int& value) const { target.Int = value; }
    void operator()(const ItemProperty::IntRange& value) const { target.IntRange = value; }
    void operator()(const ItemProperty::RandomInt& value) const { target.RandomInt = value; }
    void operator()(const ItemProperty::Float& value) const { target.Float = value; }
    void operator()(const ItemProperty::FloatRange& value) const { target.FloatRange = value; }
    void operator()(const ItemProperty::RandomFloat& value) const { target.RandomFloat = value; }
    void operator()(const std::string& value) const { target.String = value; }
    void operator()(const Ref<GameObject>& value) const { target.Prefab = value; }
    void operator()(::AudioID value) const { target.AudioID = value; }
    void operator()(::ItemCategoryID value) const { target.ItemCategoryID = value; }
    void operator()(::AbilityID value) const { target.AbilityID = value; }
    void operator()(::PlayerWeaponID value) const { target.PlayerWeaponID = value; }
    void operator()(::PrefabID value) const { target.PrefabID = value; }
    void operator()(::EquipmentCategory value) const { target.EquipmentCategory = value; }
    void operator()(::EquipmentSet value) const { target.EquipmentSet = value; }
};

struct Writer
{
    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(const std::string& value) const { return value; }
    // A missing prefab gives an empty text, which ItemDatabase reports as a mistake.
    std::string operator()(const Ref<GameObject>& value) const { return value ? value->Name() : std::string(); }
    std::string operator()(bool value) const { return Text::ToString(value); }
    // For enums with names this template is more constrained than the one below and wins. The last
    // one takes the number structs, which have their own ToString.
    template <NamedEnum T>
    std::string operator()(const T& value) const
    {
        return std::string(NameOf(value));
    }
    template <class T>
    std::string operator()(const T& value) const
    {
        return value.ToString();
    }
};
} // namespace

Value::Value() = default;
Value::Value(std::string name, enum Type type) : Name(std::move(name)), Type(type) {}
Value::Value(const Value& other) = default;
Value& Value::operator=(const Value& other) = default;
Value::~Value() = default;

void Value::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("Type", Type);
    fields("Bool", Bool);
    fields("Int", Int);
    fields("IntRange", IntRange);
    fields("RandomInt", RandomInt);
    fields("Float", Float);
    fields("FloatRange", FloatRange);
    fields("RandomFloat", RandomFloat);
    fields("String", String);
    fields("Sound", Sound);
    fields("Prefab", Prefab);
    fields("AudioID", AudioID);
    fields("ItemCategoryID", ItemCategoryID);
    fields("AbilityID", AbilityID);
    fields("PlayerWeaponID", PlayerWeaponID);
    // The name in the data differs from that of the member, so keep the underscore.
    fields("_prefabID", PrefabID);
    fields("ConstructionCategoryID", ConstructionCategoryID);
    fields("EquipmentCategory", EquipmentCategory);
    fields("EquipmentSet", EquipmentSet);
}

// The type asked for needn't be the value's own. The result is a copy: changing a number in it has
// no effect until it is passed to SetValue. `enum` is needed because the member Type hides the
// enum's name.
Content Value::GetValue(enum Type type) const
{
    switch (type)
    {
    case Type::Bool:
        return Bool;
    case Type::Int:
        return Int;
    case Type::IntRange:
        return IntRange;
    case Type::RandomInt:
        return RandomInt;
    case Type::Float:
        return Float;
    case Type::FloatRange:
        return FloatRange;
    case Type::RandomFloat:
        return RandomFloat;
    case Type::String:
        return String;
    case Type::Prefab:
        return Prefab;
    case Type::AudioID:
        return AudioID;
    case Type::ItemCategoryID:
        return ItemCategoryID;
    case Type::AbilityID:
        return AbilityID;
    case Type::PlayerWeaponID:
        return PlayerWeaponID;
    case Type::PrefabID:
        return PrefabID;
    case Type::ConstructionCategoryID:
        return ConstructionCategoryID;
    case Type::EquipmentCategory:
        return EquipmentCategory;
    case Type::EquimpentSet:
        return EquipmentSet;
    case Type::None:
    case Type::Sound:
        break;
    }
    // An empty Content holds std::monostate, which Writer turns into an empty text and Setter
    // refuses.
    return {};
}

void Value::UseLike(const Value& earlier)
{
    if (earlier.Type != Type)
        return;
    Int.UseLike(earlier.Int);
    Float.UseLike(earlier.Float);
    // Min and Max stay those of this value, and SetCurrent clamps to them: an earlier 80 becomes
    // 50 if Max is now 50.
    IntRange.SetCurrent(earlier.IntRange.Current());
    FloatRange.SetCurrent(earlier.FloatRange.Current());
}

void Value::SetValue(const Content& value)
{
    std::visit(Setter{*this}, value);
    // Listeners such as the cell that holds the item see the new content, as it is set first.
    // Changed is raised even if the content is the same, but not if Setter throws. Writing to a
    // member directly doesn't raise it.
    Changed(*this);
}

std::string Value::ToString() const
{
    return std::visit(Writer(), GetValue(Type));
}

// The list keeps ownership, so the pointer is valid only as long as the value lives.
Value* Find(const Values& values, std::string_view name)
{
    for (const auto& value : values)
        if (value->Name == name)
            return value.get();
    return nullptr;
}

Values Clone(const Values& values)
{
    Values copies;
    copies.reserve(values.size());
    // Copying only the pointers would let two stacks wear out together. Each pointer is
    // dereferenced, so none may be null.
    for (const auto& value : values)
        copies.push_back(Share<Value>(*value));
    return copies;
}

void Definition::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("Type", Type);
}
} // namespace Game::ItemProperty
