#pragma once

#include "engine/object/Fields.h"

#include <functional>

// Keeps the fields of an object in memory and hands them to other objects of the same class, to make copies.
class FieldTape : public Fields
{
public:
    // An object's Describe first writes the tape; after Rewind, any number of other objects can read it.
    void Clear();
    void Rewind();
    bool IsReading() const override { return _isReading; }

    // Maps each reference to the one that the copy gets; unset: the same.
    std::function<Ref<Object>(const Ref<Object>&)> remap;

    void Fail(const std::string& what) override;
    bool BeginMap(const char* name, std::vector<std::string>& keys) override;
    void End() override { --_depth; }

protected:
    void Value(const char* name, bool& value) override { Pass(name, value); }
    void Value(const char* name, std::int64_t& value, const Whole&) override { Pass(name, value); }
    void Value(const char* name, std::uint64_t& value) override { Pass(name, value); }
    void Value(const char* name, float& value) override { Pass(name, value); }
    void Value(const char* name, double& value) override { Pass(name, value); }
    void Value(const char* name, Constant& value) override;
    void Value(const char* name, std::string& value) override;
    void Value(const char* name, std::span<float> value, const char* letters) override;
    bool Begin(const char* name) override;
    bool BeginList(const char* name, std::size_t& size) override;
    bool Reference(const char* name, Ref<Object>& object, TypeId type) override;

private:
    template <class T>
    void Pass(const char* name, T& value)
    {
        Pass(name, &value, sizeof value);
    }
    void Pass(const char* name, void* value, std::size_t size);

    std::vector<char> _bytes;
    std::size_t _at = 0;
    std::vector<Ref<Object>> _references;
    std::size_t _nextReference = 0;
    int _depth = 0;
    bool _isReading = false;
};

// Gives an object, component or asset the settings of another one of its class. References stay the same.
template <class T>
void CopySettings(const T& from, T& to)
{
    FieldTape tape;
    const_cast<T&>(from).Describe(tape); // one function describes both ways
    tape.Rewind();
    to.Describe(tape);
}
