#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/object/Types.h"

#include <array>
#include <limits>
#include <span>
#include <string>

// Each class has one function that lists its data by name, in order:
//     void Describe(Fields& fields) { fields("coins", _coins); fields("purse", _purse); }
// Saved records, scene files, templates and copies all use it. Fields that are absent when reading keep their value;
// lists are replaced. Values may be bools, whole numbers, enumerations, floats, strings, vectors, rotations, colours,
// references, any class with a Describe, and lists, arrays and shared pointers of these.
class Fields
{
public:
    virtual ~Fields() = default;
    virtual bool IsReading() const = 0;

    void operator()(const char* name, bool& value) { Value(name, value); }
    void operator()(const char* name, float& value) { Value(name, value); }
    void operator()(const char* name, double& value) { Value(name, value); }
    void operator()(const char* name, std::string& value) { Value(name, value); }
    void operator()(const char* name, std::uint64_t& value) { Value(name, value); }
    void operator()(const char* name, Vector2& value) { Value(name, {&value.x, 2}, "xy"); }
    void operator()(const char* name, Vector3& value) { Value(name, {&value.x, 3}, "xyz"); }
    void operator()(const char* name, Vector4& value) { Value(name, {&value.x, 4}, "xyzw"); }
    void operator()(const char* name, Quaternion& value) { Value(name, {&value.x, 4}, "xyzw"); }
    void operator()(const char* name, Color& value) { Value(name, {&value.r, 4}, "rgba"); }
    // None, a bool, a number, a text or a reference.
    void operator()(const char* name, Constant& value) { Value(name, value); }

    // A class that is described as one other value, such as a list with its own rules.
    template <class T>
    requires requires(T& value) { value.DescribedAs(); }
    void operator()(const char* name, T& value) { (*this)(name, value.DescribedAs()); }
    // A class that chooses its own form: Table, Dictionary and Curve.
    template <class T>
    requires requires(T& value, Fields& fields) { value.DescribeMember("", fields); }
    void operator()(const char* name, T& value) { value.DescribeMember(name, *this); }

    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T>
    void operator()(const char* name, T& value)
    {
        using Number =
            typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type;
        const EnumNames* names = nullptr;
        if constexpr (NamedEnum<T>)
            names = &NamesOf(value);
        auto number = static_cast<std::int64_t>(value);
        Value(name, number, {std::numeric_limits<Number>::min(), std::numeric_limits<Number>::max(), names});
        value = static_cast<T>(number);
    }

    template <class T>
    requires requires(T& value, Fields& fields) { value.Describe(fields); }
    void operator()(const char* name, T& value)
    {
        if (!Begin(name))
            return;
        value.Describe(*this);
        End();
    }

    // A missing object is written as a default one.
    template <class T>
    void operator()(const char* name, std::shared_ptr<T>& value)
    {
        if (!Begin(name))
            return;
        if (!value)
            value = Share<T>();
        value->Describe(*this);
        End();
    }

    // An object of one of several registered classes with a common base; "type" names the class. May be none.
    template <class T>
    requires std::is_base_of_v<Object, T>
    void operator()(const char* name, std::unique_ptr<T>& value)
    {
        if (!Begin(name))
            return;
        std::unique_ptr<Object> made = MakeOfType(value.get());
        if (IsReading())
        {
            value.reset(dynamic_cast<T*>(made.get()));
            if (value)
                made.release();
            else if (made)
                Fail("this class has no place here");
        }
        if (value)
            value->Describe(*this);
        End();
    }

    template <class T>
    void operator()(const char* name, std::vector<T>& values)
    {
        std::size_t size = values.size();
        if (!BeginList(name, size))
            return;
        if (IsReading())
            values = std::vector<T>(size); // replaced, never merged
        for (std::size_t i = 0; i < size; ++i)
        {
            if constexpr (std::is_same_v<T, bool>)
            {
                bool value = values[i];
                (*this)(nullptr, value);
                values[i] = value;
            }
            else
                (*this)(nullptr, values[i]);
        }
        End();
    }

    // Values by text keys, in stored order, for Table and Dictionary. The keys are given when writing, and replaced by
    // the stored ones when reading. If it returns true, pass the value of each key, then call End.
    virtual bool BeginMap(const char* name, std::vector<std::string>& keys) = 0;
    virtual void End() = 0;

    template <class T, std::size_t N>
    void operator()(const char* name, std::array<T, N>& values)
    {
        std::size_t size = N;
        if (!BeginList(name, size))
            return;
        for (std::size_t i = 0; i < std::min(size, N); ++i)
            (*this)(nullptr, values[i]);
        End();
    }

    // A reference to an object or component of the same scene or template, or to an asset. T need only be declared
    // here, and registered somewhere.
    template <class T>
    void operator()(const char* name, Ref<T>& value)
    {
        Life* const life = value.Identity();
        Ref<Object> object(life ? life->object : nullptr, life);
        if (!Reference(name, object, &TypeKey<T>) || !IsReading())
            return;
        value = object ? Ref<T>(static_cast<T*>(Types::Cast(object.Get(), &TypeKey<T>)), object.Identity()) : Ref<T>();
    }
    template <class T, class Mode>
    void operator()(const char* name, Injected<T, Mode>& value) = delete; // the injector fills it

    // The form of the value to be read next, for classes that have several.
    enum class Form
    {
        List, // also when there is no value, or its form isn't known
        Object,
        Number,
    };
    virtual Form FormOf(const char* /*name*/) const { return Form::List; }

    // Reports what is wrong with the value being read; a reader adds where the value is.
    virtual void Fail(const std::string& what) = 0;

protected:
    struct Whole // the range or the names that a whole number may have
    {
        std::int64_t min;
        std::int64_t max;
        const EnumNames* names; // none for a plain number
    };

    virtual void Value(const char* name, bool& value) = 0;
    virtual void Value(const char* name, std::int64_t& value, const Whole& kind) = 0;
    virtual void Value(const char* name, std::uint64_t& value) = 0;
    virtual void Value(const char* name, Constant& value) = 0;
    virtual void Value(const char* name, float& value) = 0;
    virtual void Value(const char* name, double& value) = 0;
    virtual void Value(const char* name, std::string& value) = 0;
    // A vector, rotation or colour; letters holds a name for each of its numbers.
    virtual void Value(const char* name, std::span<float> value, const char* letters) = 0;
    // False if there is no object to read; call End only after true. The name is null inside a list.
    virtual bool Begin(const char* name) = 0;
    virtual bool BeginList(const char* name, std::size_t& size) = 0;
    // False if there is no reference to read.
    virtual bool Reference(const char* name, Ref<Object>& object, TypeId type) = 0;

private:
    // Writes the class's name, or reads it and makes an object of that class.
    std::unique_ptr<Object> MakeOfType(const Object* current);
};
