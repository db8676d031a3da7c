#pragma once

#include "engine/object/Fields.h"

class GameObject;

// A named value of a behaviour tree, which its tasks share with the game.
class BehaviourVariable : public Object
{
public:
    std::string name;
    virtual void Describe(Fields& fields) { fields("name", name); }
};

// A list that several variables may share: a change through one of them shows in all.
template <class T>
using SharedList = std::shared_ptr<std::vector<T>>;

// Games can add kinds: REGISTER_TYPE_AS("SharedSound", SharedVariable<Sound>)
template <class T>
class SharedVariable : public BehaviourVariable
{
public:
    T value{};

    void Describe(Fields& fields) override
    {
        BehaviourVariable::Describe(fields);
        DescribeValue(fields, value);
    }
    template <class U>
    static void DescribeValue(Fields& fields, U& value)
    {
        fields("value", value);
    }
    template <class U>
    static void DescribeValue(Fields& fields, SharedList<U>& value)
    {
        auto list = value ? *value : std::vector<U>();
        fields("value", list);
        if (fields.IsReading())
            value = std::make_shared<std::vector<U>>(std::move(list));
    }
};

using SharedBool = SharedVariable<bool>;
using SharedInt = SharedVariable<int>;
using SharedFloat = SharedVariable<float>;
using SharedVector = SharedVariable<Vector3>;
using SharedString = SharedVariable<std::string>;
using SharedObject = SharedVariable<Ref<GameObject>>;
using SharedObjectList = SharedVariable<SharedList<Ref<GameObject>>>;

// Variables by name.
class BehaviourVariables
{
public:
    // None if there is no variable of this name and kind.
    template <class T>
    Ref<SharedVariable<T>> Find(std::string_view name) const
    {
        return dynamic_cast<SharedVariable<T>*>(FindAny(name));
    }
    // Makes the variable if there is none. A variable of another kind stays as it is.
    template <class T>
    void Set(std::string_view name, T value)
    {
        BehaviourVariable* variable = FindAny(name);
        if (!variable)
        {
            variable = _all.emplace_back(new SharedVariable<T>).get();
            variable->name = name;
        }
        if (auto* const known = dynamic_cast<SharedVariable<T>*>(variable))
            known->value = std::move(value);
    }
    auto& DescribedAs() { return _all; }
    // Takes over the variables of another set; where both have one of the same name, the other's replaces ours.
    void Take(BehaviourVariables&& others);

    // The variables that all trees see.
    static BehaviourVariables& Global();

private:
    BehaviourVariable* FindAny(std::string_view name) const;

    std::vector<std::unique_ptr<BehaviourVariable>> _all;
};

// A setting of a task: a plain value, or a named variable of the task's tree, or else of the global ones. In data
// {"value": 3} or {"variable": "Speed"}. A variable that doesn't exist reads as an empty value.
template <class T>
class Setting
{
public:
    Setting() = default;
    Setting(T value) : _value(std::move(value)) {}
    static Setting Of(std::string_view variable)
    {
        Setting setting;
        setting._name = variable;
        return setting;
    }

    const T& Get() const
    {
        if (_name.empty())
            return _value;
        if (const auto* const variable = Variable())
            return variable->value;
        static const T none{};
        return none;
    }
    void Set(T value)
    {
        if (_name.empty())
            _value = std::move(value);
        else if (auto* const variable = Variable())
            variable->value = std::move(value);
    }

    void Describe(Fields& fields);

private:
    SharedVariable<T>* Variable() const
    {
        if (!_variable)
            _variable = BehaviourVariables::Global().Find<T>(_name);
        return _variable.Get();
    }

    T _value{};
    std::string _name;
    mutable Ref<SharedVariable<T>> _variable;
};

// Walks through the settings of tasks and ties them to the variables that they name.
class SettingBinder : public Fields
{
public:
    explicit SettingBinder(const BehaviourVariables& variables) : variables(variables) {}
    const BehaviourVariables& variables;

    bool IsReading() const override { return false; }
    void Fail(const std::string&) override {}
    bool BeginMap(const char*, std::vector<std::string>&) override { return true; }
    void End() override {}

protected:
    void Value(const char*, bool&) override {}
    void Value(const char*, std::int64_t&, const Whole&) override {}
    void Value(const char*, std::uint64_t&) override {}
    void Value(const char*, float&) override {}
    void Value(const char*, double&) override {}
    void Value(const char*, std::string&) override {}
    void Value(const char*, Constant&) override {}
    void Value(const char*, std::span<float>, const char*) override {}
    bool Begin(const char*) override { return true; }
    bool BeginList(const char*, std::size_t&) override { return true; }
    bool Reference(const char*, Ref<Object>&, TypeId) override { return false; }
};

template <class T>
void Setting<T>::Describe(Fields& fields)
{
    if (const auto* const binder = dynamic_cast<SettingBinder*>(&fields))
        _variable = binder->variables.template Find<T>(_name);
    fields("variable", _name);
    SharedVariable<T>::DescribeValue(fields, _value);
}
