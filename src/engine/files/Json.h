#pragma once

#include "engine/object/Fields.h"

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct JsonError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

class JsonDocument;

// A value of a parsed JSON text, or none; members of none are none again. It is valid for as long as its document.
class JsonValue
{
public:
    enum class Kind : std::uint8_t
    {
        None, // also null
        Bool,
        Whole,
        Unsigned, // a whole number beyond 63 bits
        Float,
        Text,
        List,
        Object,
    };

    JsonValue() = default;
    explicit operator bool() const { return GetKind() != Kind::None; }
    Kind GetKind() const;
    bool IsObject() const { return GetKind() == Kind::Object; }
    bool IsList() const { return GetKind() == Kind::List; }
    bool IsText() const { return GetKind() == Kind::Text; }
    std::size_t Size() const;      // of a list or object
    std::string_view Key() const;  // its name in the surrounding object
    std::string_view Text() const; // empty if it isn't a text
    bool Bool(bool otherwise) const;
    std::int64_t Whole() const;
    std::uint64_t Unsigned() const;
    double Number() const; // of any kind of number

    // A member of an object; it counts as read from then on.
    JsonValue operator[](std::string_view key) const;
    // Walk the members of an object or the entries of a list; none at the end.
    JsonValue First() const;
    JsonValue Next() const;
    void MarkRead() const;
    bool IsRead() const;

    friend bool operator==(const JsonValue&, const JsonValue&) = default;

private:
    friend class JsonDocument;
    JsonValue(const JsonDocument* document, std::uint32_t index) : _document(document), _index(index) {}

    const JsonDocument* _document = nullptr;
    std::uint32_t _index = 0;
};

// A JSON text, fully parsed. Comments are allowed; broken UTF-8 is repaired; a text that is cut off, nested more than a
// hundred levels deep or otherwise unreadable throws a JsonError that names the line.
class JsonDocument
{
public:
    explicit JsonDocument(std::string_view text);
    JsonDocument(const JsonDocument&) = delete; // values keep its address
    JsonDocument& operator=(const JsonDocument&) = delete;
    JsonValue Root() const { return {this, 0}; }

private:
    friend class JsonValue;
    friend struct JsonBuilder;

    struct Node
    {
        JsonValue::Kind kind = JsonValue::Kind::None;
        mutable bool isRead = false;
        std::uint32_t keyAt = 0;
        std::uint32_t keySize = 0;
        std::uint32_t next = 0; // the next sibling, 0 at the end; a value's own members come right after it
        union
        {
            bool flag;
            std::int64_t whole = 0;
            std::uint64_t number;
            double real;
            struct
            {
                std::uint32_t at;
                std::uint32_t size; // of a list or object too
            } text;
        };
    };
    std::vector<Node> _nodes;
    std::string _texts;
};

// Reads a JSON object into existing data. Absent or null members keep their value, lists are replaced, and values that
// don't fit are reported and ignored. Enumerations may be numbers or names, vectors {"x":..} or [x,y,z], colours
// "#ff8000".
class JsonReader : public Fields
{
public:
    enum class Unknown
    {
        Ignore,
        Report,
    };
    JsonReader(JsonValue object, Unknown unknown) : _unknown(unknown) { _frames.push_back({object, object.First()}); }

    // Reports the members that weren't read.
    void Finish();

    bool IsReading() const override { return true; }
    Form FormOf(const char* name) const override;
    void Fail(const std::string& what) override;
    bool BeginMap(const char* name, std::vector<std::string>& keys) override;
    void End() override;

protected:
    // Says what is wrong, and with which field: "items[3].count".
    virtual void Report(const std::string& field, const std::string& what) = 0;
    // A reference is the name of an asset or template. Throws if there is none of this name.
    virtual Ref<Object> Find(JsonValue reference, TypeId type);

    void Value(const char* name, bool& value) override;
    void Value(const char* name, std::int64_t& value, const Whole& kind) override;
    void Value(const char* name, std::uint64_t& value) override;
    void Value(const char* name, Constant& value) override;
    void Value(const char* name, float& value) override;
    void Value(const char* name, double& value) override;
    void Value(const char* name, std::string& value) override;
    void Value(const char* name, std::span<float> value, const char* letters) override;
    bool Begin(const char* name) override;
    bool BeginList(const char* name, std::size_t& size) override;
    bool Reference(const char* name, Ref<Object>& object, TypeId type) override;

private:
    struct Frame
    {
        JsonValue node;
        JsonValue next; // the member expected next
    };
    JsonValue Peek(const char* name) const;
    JsonValue Take(const char* name);
    bool ReadNumber(JsonValue node, double& number);
    void ReadFloat(JsonValue node, float& value);
    void FailAt(JsonValue node, const std::string& what);
    void ReportUnread();

    std::vector<Frame> _frames;
    Unknown _unknown;
};

// Writes compact JSON, with members in the order in which they are described.
class JsonWriter : public Fields
{
public:
    std::string Take();

    bool IsReading() const override { return false; }
    void Fail(const std::string&) override {}
    bool BeginMap(const char* name, std::vector<std::string>& keys) override;
    void End() override;

protected:
    void Value(const char* name, bool& value) override;
    void Value(const char* name, std::int64_t& value, const Whole& kind) override;
    void Value(const char* name, std::uint64_t& value) override;
    void Value(const char* name, Constant& value) override;
    void Value(const char* name, float& value) override;
    void Value(const char* name, double& value) override;
    void Value(const char* name, std::string& value) override;
    void Value(const char* name, std::span<float> value, const char* letters) override;
    bool Begin(const char* name) override;
    bool BeginList(const char* name, std::size_t& size) override;
    bool Reference(const char* name, Ref<Object>& object, TypeId type) override;

private:
    void Name(const char* name);
    void WriteText(std::string_view text);
    template <class T>
    void WriteFloat(T value);

    std::string _text = "{";
    std::string _closing = "}"; // the closing brackets of everything that is open
};

// Saved records: std::string text = Json::Write(record);  if (!Json::Read(text, record, error)) …
namespace Json
{
void Read(std::string_view text, const std::function<void(Fields&)>& describe, std::string& error);

template <class T>
std::string Write(const T& object)
{
    JsonWriter writer;
    const_cast<T&>(object).Describe(writer); // one function describes both ways
    return writer.Take();
}

// False if the text isn't a whole JSON object; then nothing has changed. The error says why. After true it names the
// first member that didn't fit and so kept its value, or is empty.
template <class T>
bool Read(std::string_view text, T& object, std::string& error)
{
    bool isRead = false;
    Read(
        text,
        [&](Fields& fields)
        {
            isRead = true;
            object.Describe(fields);
        },
        error);
    return isRead;
}
} // namespace Json
