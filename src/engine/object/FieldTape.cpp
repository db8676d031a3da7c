/*
 * Records the fields of an object as raw bytes in the order in which Describe passes them, then
 * replays them into other objects. References go into a list of their own, where remap can
 * exchange them on reading. Names aren't stored and only serve error messages, so reader and
 * writer must pass the same fields in the same order.
 */
#include "engine/object/FieldTape.h"

#include <cstring>

namespace
{
constexpr int deepest = 100; // reached only by data that contains itself
}

void FieldTape::Clear()
{
    _bytes.clear();
    _references.clear();
    _isReading = false;
    _depth = 0;
}

// Needed before each reader, since reading moves both positions forward.
void FieldTape::Rewind()
{
    _isReading = true;
    _at = 0;
    _nextReference = 0;
    _depth = 0;
}

void FieldTape::Fail(const std::string& what)
{
    throw std::logic_error("can't copy: " + what);
}

void FieldTape::Pass(const char* name, void* value, std::size_t size)
{
    if (!_isReading)
    {
        const char* const bytes = static_cast<const char*>(value);
        _bytes.insert(_bytes.end(), bytes, bytes + size);
        return;
    }
    if (_bytes.size() - _at < size)
        Fail(
            std::string("the class tells other fields when it is read than when it is written, see ") +
            (name ? name : "a list"));
    if (size > 0)
        std::memcpy(value, _bytes.data() + _at, size);
    _at += size;
}

void FieldTape::Value(const char* name, std::string& value)
{
    // The length goes first, then the characters: "gold" is stored as 4 and four bytes.
    std::size_t size = value.size();
    Pass(name, size);
    if (_isReading)
    {
        // Checked before resizing, so that a misread length can't demand a huge text.
        if (size > _bytes.size() - _at)
            Fail(std::string("unlike texts at ") + (name ? name : "a list"));
        value.resize(size);
    }
    Pass(name, value.data(), size);
}

void FieldTape::Value(const char* name, Constant& value)
{
    std::size_t kind = value.index();
    Pass(name, kind);
    if (_isReading)
    {
        // The value must hold the stored kind before visit runs, because visit picks the type to
        // read from it. An empty constant stores nothing but its kind.
        static const Constant kinds[] = {{}, false, std::int64_t(), 0.0f, std::string(), Ref<Object>()};
        value = kinds[std::min<std::size_t>(kind, 5)];
    }
    const auto pass = [&]<class T>(T& held)
    {
        if constexpr (std::is_same_v<T, std::string>)
            Value(name, held);
        else if constexpr (std::is_same_v<T, Ref<Object>>)
            Reference(name, held, nullptr);
        else if constexpr (!std::is_same_v<T, std::monostate>)
            Pass(name, held);
    };
    std::visit(pass, value);
}

void FieldTape::Value(const char* name, std::span<float> value, const char*)
{
    Pass(name, value.data(), value.size_bytes());
}

bool FieldTape::Begin(const char*)
{
    // Writing and reading stop at the same depth, which keeps the tape in step; the caller then
    // skips the contents and End.
    if (_depth == deepest)
        return false;
    ++_depth;
    return true;
}

bool FieldTape::BeginList(const char* name, std::size_t& size)
{
    if (!Begin(name))
        return false;
    Pass(name, size);
    return true;
}

bool FieldTape::BeginMap(const char* name, std::vector<std::string>& keys)
{
    if (!Begin(name))
        return false;
    // When reading, the count from the tape replaces the caller's, and the keys are then
    // overwritten one by one.
    std::size_t size = keys.size();
    Pass(name, size);
    keys.resize(size);
    for (std::string& key : keys)
        Value(name, key);
    return true;
}

bool FieldTape::Reference(const char* name, Ref<Object>& object, TypeId)
{
    if (!_isReading)
    {
        _references.push_back(object);
        return true;
    }
    if (_nextReference == _references.size())
        Fail(std::string("unlike references at ") + (name ? name : "a list"));
    const Ref<Object>& kept = _references[_nextReference++];
    // An empty reference stays empty and never reaches remap.
    object = kept && remap ? remap(kept) : kept;
    return true;
}
