/*
 * Turns JSON text into a JsonDocument, a flat array of nodes plus one string that holds all keys
 * and texts, and converts between JSON and described fields. JsonBuilder fills the document,
 * driven first by the quick PlainJsonParser and, if that gives up, by the library's parser.
 * JsonValue is a light view of one node, and JsonReader walks such views with a stack of frames,
 * one for each open object or list. JsonWriter appends to a text under the same calls, so one
 * description of the fields can serve both directions. In both, each successful Begin, BeginList
 * or BeginMap needs its End.
 */
#include "engine/files/Json.h"

#include "engine/files/Palette.h"
#include "engine/scene/Asset.h"
#include "engine/text/Utf8.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace
{
// Limits reading and writing alike, so that the writer doesn't nest deeper than the reader
// accepts. It also bounds the recursion of PlainJsonParser.
constexpr std::size_t maxDepth = 100;
// 268435456 bytes, a sixteenth of what the 32-bit positions in the nodes can reach.
constexpr std::size_t maxBytes = 1u << 28;

// The names stand in the order of JsonValue::Kind, which serves as the index; a new kind needs its
// entry at the same place.
const char* NameOf(JsonValue::Kind kind)
{
    static constexpr const char* names[] = {"nothing",  "true or false", "a whole number", "a huge number",
                                            "a number", "a text",        "a list",         "an object"};
    return names[static_cast<std::size_t>(kind)];
}
} // namespace

// ---- The document ----

// Takes the parser's events and stores the values one after the other.
struct JsonBuilder final : nlohmann::json_sax<nlohmann::json>
{
    using Kind = JsonValue::Kind;
    using Node = JsonDocument::Node;

    explicit JsonBuilder(JsonDocument& document) : document(document) {}

    // Appends a node and links it into the innermost open container: the previous child gets its
    // index as `next`, and the container's count in text.size grows. Index 0 can mean "none" in
    // these links because node 0 is the root, which is nobody's child.
    Node& Add(Kind kind)
    {
        auto& nodes = document._nodes;
        const auto index = static_cast<std::uint32_t>(nodes.size());
        if (!open.empty())
        {
            Open& around = open.back();
            if (around.last != 0)
                nodes[around.last].next = index;
            around.last = index;
            ++nodes[around.node].text.size;
        }
        // This may move the whole array, so references to nodes from before are invalid now. The
        // one returned holds only until the next Add.
        Node& node = nodes.emplace_back();
        node.kind = kind;
        node.keyAt = keyAt;
        // A key counts for one value only. Resetting its size leaves list entries, which follow
        // without a key, unnamed.
        node.keySize = std::exchange(keySize, 0);
        return node;
    }
    std::uint32_t Keep(std::string_view text)
    {
        const auto at = static_cast<std::uint32_t>(document._texts.size());
        document._texts += text;
        return at;
    }
    void AddText(std::string_view text)
    {
        const std::uint32_t at = Keep(text);
        Add(Kind::Text).text = {at, static_cast<std::uint32_t>(text.size())};
    }
    void AddKey(std::string_view key)
    {
        keyAt = Keep(key);
        keySize = static_cast<std::uint32_t>(key.size());
    }
    // The container is added before it is opened, so that it becomes a child of the one around it
    // and not of itself. Its first child, if any, then lands directly behind it, on which
    // JsonValue::First relies.
    bool Enter(Kind kind)
    {
        if (open.size() == maxDepth)
        {
            error = "it is nested too deep";
            return false;
        }
        Add(kind).text = {};
        open.push_back({static_cast<std::uint32_t>(document._nodes.size() - 1), 0});
        return true;
    }
    bool Leave()
    {
        open.pop_back();
        return true;
    }

    bool null() override { return Add(Kind::None), true; }
    bool boolean(bool value) override { return Add(Kind::Bool).flag = value, true; }
    bool number_integer(std::int64_t value) override { return Add(Kind::Whole).whole = value, true; }
    bool number_unsigned(std::uint64_t value) override
    {
        // Values up to INT64_MAX count as Whole, so a positive number has the same kind whichever
        // parser read it. 9223372036854775808 is the first to become Unsigned.
        Add(value > static_cast<std::uint64_t>(INT64_MAX) ? Kind::Unsigned : Kind::Whole).number = value;
        return true;
    }
    bool number_float(double value, const std::string&) override { return Add(Kind::Float).real = value, true; }
    bool string(std::string& value) override { return AddText(value), true; }
    // JSON text has no binary values; only the library's other formats report them.
    bool binary(nlohmann::json::binary_t&) override { return false; }
    bool start_object(std::size_t) override { return Enter(Kind::Object); }
    bool key(std::string& value) override { return AddKey(value), true; }
    bool end_object() override { return Leave(); }
    bool start_array(std::size_t) override { return Enter(Kind::List); }
    bool end_array() override { return Leave(); }
    bool parse_error(std::size_t, const std::string&, const nlohmann::json::exception& exception) override
    {
        error = exception.what();
        if (const auto end = error.find("] "); end != error.npos)
            error.erase(0, end + 2); // the library's own error number
        return false;
    }

    // A container whose end hasn't come yet: the index of its node and that of its latest child, 0
    // while it is empty.
    struct Open
    {
        std::uint32_t node;
        std::uint32_t last;
    };
    JsonDocument& document;
    std::vector<Open> open;
    std::uint32_t keyAt = 0;
    std::uint32_t keySize = 0;
    std::string error;
};

namespace
{
// Reads plain JSON in a fraction of the library's time. It gives up at a fault and at everything unusual, such as an
// escape, a comment in /* */ or a number that doesn't fit; the library then reads that text from its beginning.
class PlainJsonParser
{
public:
    PlainJsonParser(std::string_view text, JsonBuilder& builder)
        : _at(text.data()),
          _end(text.data() + text.size()),
          _builder(builder)
    {
    }
    // Next also returns `end` for a zero character within the text, so the position has to be
    // checked as well.
    bool Read() { return ReadValue() && Next() == end && _at == _end; }

private:
    using Kind = JsonValue::Kind;
    static constexpr char end = '\0';

    // The first character of what comes next, after spaces and comments.
    char Next()
    {
        for (; _at != _end; ++_at)
            if (*_at == '/')
            {
                if (_end - _at < 2 || _at[1] != '/')
                    return '/';
                // Stops on the line break, which the loop then steps over. A comment may also be
                // the last thing in the text.
                _at = std::find_if(_at, _end, [](char c) { return c == '\n' || c == '\r' || c == end; });
                if (_at == _end || *_at == end)
                    return end;
            }
            else if (*_at != ' ' && *_at != '\n' && *_at != '\r' && *_at != '\t')
                return *_at;
        return end;
    }
    // Skips spaces and comments first, and moves on only if the expected character is there.
    // TakeWord and TakeDigits skip nothing, since the parts of a number must touch each other.
    bool Take(char expected) { return Next() == expected && (++_at, true); }
    bool TakeWord(std::string_view word)
    {
        // What follows the word isn't checked here. In "truely" the rest fails later, where a
        // comma, a closing bracket or the end is expected.
        const bool isHere = std::string_view(_at, _end).starts_with(word);
        _at += isHere ? word.size() : 0;
        return isHere;
    }
    bool TakeText(std::string_view& text)
    {
        if (!Take('"'))
            return false;
        const char* const begin = _at;
        // The cast matters where char is signed: the bytes of a character beyond ASCII would be
        // negative there and pass for control characters. Stopping at a backslash or control
        // character makes the method fail, so the text never needs decoding and can point into the
        // source.
        while (_at != _end && *_at != '"' && *_at != '\\' && static_cast<unsigned char>(*_at) >= ' ')
            ++_at;
        text = {begin, _at};
        return _at != _end && *_at++ == '"';
    }
    bool TakeDigits()
    {
        const char* const begin = _at;
        while (_at != _end && *_at >= '0' && *_at <= '9')
            ++_at;
        return _at != begin;
    }

    bool ReadValue()
    {
        std::string_view text;
        switch (Next())
        {
        case '{':
            return ReadMembers(Kind::Object, '}');
        case '[':
            return ReadMembers(Kind::List, ']');
        case '"':
            return TakeText(text) && (_builder.AddText(text), true);
        case 't':
            return TakeWord("true") && _builder.boolean(true);
        case 'f':
            return TakeWord("false") && _builder.boolean(false);
        case 'n':
            return TakeWord("null") && _builder.null();
        default:
            return ReadNumber();
        }
    }
    bool ReadMembers(Kind kind, char closing)
    {
        ++_at;
        if (!_builder.Enter(kind))
            return false;
        // An empty container is closed at once. After a comma another value must follow, so "[1,]"
        // fails here and goes to the library.
        if (Next() != closing)
            do
            {
                std::string_view key;
                if (kind == Kind::Object)
                {
                    if (!TakeText(key) || !Take(':'))
                        return false;
                    _builder.AddKey(key);
                }
                if (!ReadValue())
                    return false;
            } while (Take(','));
        return Take(closing) && _builder.Leave();
    }
    bool ReadNumber()
    {
        const char* const begin = _at;
        TakeWord("-");
        const char* const digits = _at;
        // "0" and "0.5" pass, "-" and "007" don't.
        if (!TakeDigits() || (*digits == '0' && _at - digits > 1))
            return false;
        if (_at == _end || (*_at != '.' && *_at != 'e' && *_at != 'E'))
        {
            std::int64_t value = 0;
            // 9223372036854775808 doesn't fit and fails here; the library then reads it again and
            // reports it as unsigned.
            return std::from_chars(begin, _at, value).ec == std::errc() && _builder.number_integer(value);
        }
        if (TakeWord(".") && !TakeDigits())
            return false;
        if (TakeWord("e") || TakeWord("E"))
        {
            if (!TakeWord("-"))
                TakeWord("+");
            if (!TakeDigits())
                return false;
        }
        double value = 0;
        return std::from_chars(begin, _at, value).ec == std::errc() && _builder.number_float(value, {});
    }

    const char* _at;
    const char* const _end;
    JsonBuilder& _builder;
};
} // namespace

// Keys and texts are copied into _texts, so neither the caller's text nor the repaired one has to
// outlive this constructor.
JsonDocument::JsonDocument(std::string_view text)
{
    if (text.size() > maxBytes)
        throw JsonError("it is too large");
    std::string repaired;
    if (!Text::IsValid(text))
        text = repaired = Text::Repair(text);
    // Estimates only, to save repeated growing; both containers still grow when needed.
    _nodes.reserve(text.size() / 12 + 1);
    _texts.reserve(text.size() / 2);
    if (JsonBuilder plain(*this); PlainJsonParser(text, plain).Read())
        return;
    // The first attempt may have left half a document. The root must be node 0, and the old
    // builder may still have containers open, so both start anew.
    _nodes.clear();
    _texts.clear();
    JsonBuilder builder(*this);
    // The last two arguments demand that nothing follows the value and let comments pass.
    if (!nlohmann::json::sax_parse(
            text.begin(), text.end(), &builder, nlohmann::json::input_format_t::json, true, true))
        throw JsonError(Text::Repair(builder.error));
}

// A view without a document stands for a missing value and has the same kind as null. Code that
// must tell them apart compares with JsonValue() instead.
JsonValue::Kind JsonValue::GetKind() const
{
    return _document ? _document->_nodes[_index].kind : Kind::None;
}

std::size_t JsonValue::Size() const
{
    return IsObject() || IsList() ? _document->_nodes[_index].text.size : 0;
}

std::string_view JsonValue::Key() const
{
    if (!_document)
        return {};
    const auto& node = _document->_nodes[_index];
    return std::string_view(_document->_texts).substr(node.keyAt, node.keySize);
}

std::string_view JsonValue::Text() const
{
    if (!IsText())
        return {};
    const auto& node = _document->_nodes[_index];
    return std::string_view(_document->_texts).substr(node.text.at, node.text.size);
}

bool JsonValue::Bool(bool otherwise) const
{
    return GetKind() == Kind::Bool ? _document->_nodes[_index].flag : otherwise;
}

std::int64_t JsonValue::Whole() const
{
    return GetKind() == Kind::Whole ? _document->_nodes[_index].whole : 0;
}

// Accepts both kinds of whole number. The caller must rule out negative ones, as JsonReader::Value
// does.
std::uint64_t JsonValue::Unsigned() const
{
    return GetKind() == Kind::Whole || GetKind() == Kind::Unsigned ? _document->_nodes[_index].number : 0;
}

// Whole numbers beyond 2^53 may be rounded here; use Whole or Unsigned where each digit counts.
double JsonValue::Number() const
{
    switch (GetKind())
    {
    case Kind::Whole:
        return static_cast<double>(_document->_nodes[_index].whole);
    case Kind::Unsigned:
        return static_cast<double>(_document->_nodes[_index].number);
    case Kind::Float:
        return _document->_nodes[_index].real;
    default:
        return 0;
    }
}

// The first child directly follows its container, so no link to it is stored. The size must be
// checked, since behind an empty container comes some other node.
JsonValue JsonValue::First() const
{
    return Size() > 0 ? JsonValue(_document, _index + 1) : JsonValue();
}

JsonValue JsonValue::Next() const
{
    const std::uint32_t next = _document ? _document->_nodes[_index].next : 0;
    return next != 0 ? JsonValue(_document, next) : JsonValue();
}

// Searches the members in turn; of several with the same key the first one wins. Finding it marks
// it as read, even through a const view, so ReportUnread won't complain about it.
JsonValue JsonValue::operator[](std::string_view key) const
{
    if (IsObject())
        for (JsonValue member = First(); member._document; member = member.Next())
            if (member.Key() == key)
            {
                member.MarkRead();
                return member;
            }
    return {};
}

void JsonValue::MarkRead() const
{
    if (_document)
        _document->_nodes[_index].isRead = true;
}

bool JsonValue::IsRead() const
{
    return !_document || _document->_nodes[_index].isRead;
}

// ---- Reading ----

JsonValue JsonReader::Peek(const char* name) const
{
    const Frame& frame = _frames.back();
    // Without a name, as for list entries, the next value is taken. With one, the next member is
    // tried before the slower search, so fields read in file order cost one comparison each.
    if (name && !(frame.next != JsonValue() && frame.next.Key() == name)) // members mostly come in the expected order
        return frame.node[name];
    return frame.next;
}

JsonValue JsonReader::Take(const char* name)
{
    const JsonValue found = Peek(name);
    if (found == JsonValue())
        return found;
    found.MarkRead();
    // Goes on behind the value found, even if it was out of order. If nothing was found, the place
    // stays as it was.
    _frames.back().next = found.Next();
    return found;
}

// Looks at the value without moving on, so that it can still be read afterwards. The range test
// relies on Whole, Unsigned and Float being neighbours in Kind. A missing value counts as a list.
Fields::Form JsonReader::FormOf(const char* name) const
{
    const JsonValue node = Peek(name);
    const bool isNumber = node.GetKind() >= JsonValue::Kind::Whole && node.GetKind() <= JsonValue::Kind::Float;
    return node.IsObject() ? Form::Object : isNumber ? Form::Number : Form::List;
}

// Builds the path to the node from the open frames, such as "items[2].count" for the member
// "count" in the third entry of "items". The node must be the current frame's own or a direct
// child of it, or the search for its index finds no match.
void JsonReader::FailAt(JsonValue node, const std::string& what)
{
    std::string field;
    const auto add = [&](JsonValue value, JsonValue around)
    {
        if (around.IsList())
        {
            std::size_t index = 0;
            for (JsonValue entry = around.First(); !(entry == value); entry = entry.Next())
                ++index;
            field += "[" + std::to_string(index) + "]";
        }
        else
            field.append(field.empty() ? "" : ".").append(value.Key());
    };
    // Frame 0 is the root, which has no name.
    for (std::size_t i = 1; i < _frames.size(); ++i)
        add(_frames[i].node, _frames[i - 1].node);
    if (!(node == _frames.back().node))
        add(node, _frames.back().node);
    Report(field, what);
}

void JsonReader::Fail(const std::string& what)
{
    FailAt(_frames.back().node, what);
}

void JsonReader::Finish()
{
    // Covers the root, whose frame no End removes.
    ReportUnread();
}

void JsonReader::ReportUnread()
{
    if (_unknown == Unknown::Ignore || !_frames.back().node.IsObject())
        return;
    // Looks only at direct members; an inner object is checked by its own End. An unread object is
    // reported once, without its contents.
    for (JsonValue member = _frames.back().node.First(); !(member == JsonValue()); member = member.Next())
        if (!member.IsRead())
            FailAt(member, "there is no such field");
}

bool JsonReader::ReadNumber(JsonValue node, double& number)
{
    using Kind = JsonValue::Kind;
    // False for a missing value and for null, neither of which is an error: the caller then keeps
    // what it had.
    if (!node)
        return false;
    const Kind kind = node.GetKind();
    if (kind != Kind::Whole && kind != Kind::Unsigned && kind != Kind::Float)
    {
        FailAt(node, std::string("expected a number, found ") + NameOf(kind));
        return false;
    }
    number = node.Number();
    return true;
}

void JsonReader::Value(const char* name, bool& value)
{
    const JsonValue node = Take(name);
    if (node && node.GetKind() != JsonValue::Kind::Bool)
        FailAt(node, std::string("expected true or false, found ") + NameOf(node.GetKind()));
    // Missing, null or of a wrong kind, the node gives back the value passed in.
    value = node.Bool(value);
}

void JsonReader::Value(const char* name, std::int64_t& value, const Whole& kind)
{
    const JsonValue node = Take(name);
    // A value with names may be given by name or by number; the number goes through the same
    // checks as any other.
    if (kind.names && node.IsText())
    {
        if (!kind.names->Find(node.Text(), value))
            FailAt(node, "there is no value \"" + std::string(node.Text()) + "\"");
        return;
    }
    double number = 0;
    if (!ReadNumber(node, number))
        return;
    std::int64_t whole = node.Whole();
    // 3.0 is accepted as 3, while 2.5 is refused. Below 1e15 a double holds each whole number
    // exactly, so the conversion loses nothing; larger ones in this notation are refused.
    if (node.GetKind() == JsonValue::Kind::Float && std::abs(number) < 1e15 && number == std::floor(number))
        whole = static_cast<std::int64_t>(number); // 3.0
    else if (node.GetKind() != JsonValue::Kind::Whole)
        return FailAt(node, "expected a whole number");
    if (whole < kind.min || whole > kind.max)
        return FailAt(node, "the number is out of range");
    value = whole;
}

void JsonReader::Value(const char* name, std::uint64_t& value)
{
    const JsonValue node = Take(name);
    double number = 0;
    if (!ReadNumber(node, number))
        return;
    if (node.GetKind() == JsonValue::Kind::Float || number < 0)
        return FailAt(node, "expected a whole number that isn't negative");
    // The double above served only for the checks; it would round large numbers, so the value is
    // fetched again as it is.
    value = node.Unsigned();
}

void JsonReader::ReadFloat(JsonValue node, float& value)
{
    double number = 0;
    if (!ReadNumber(node, number))
        return;
    // Checked before the conversion, whose result is undefined for a number such as 1e39 that no
    // float can hold.
    if (std::abs(number) > static_cast<double>(std::numeric_limits<float>::max()))
        return FailAt(node, "the number is out of range");
    value = static_cast<float>(number);
}

void JsonReader::Value(const char* name, float& value)
{
    ReadFloat(Take(name), value);
}

void JsonReader::Value(const char* name, double& value)
{
    ReadNumber(Take(name), value);
}

void JsonReader::Value(const char* name, std::string& value)
{
    const JsonValue node = Take(name);
    if (node.IsText())
        value = node.Text();
    else if (node)
        FailAt(node, std::string("expected a text, found ") + NameOf(node.GetKind()));
}

// The JSON kind decides which type the constant gets. Thus 3 becomes a whole number and 3.0 a
// float, and null leaves the value alone.
void JsonReader::Value(const char* name, Constant& value)
{
    using Kind = JsonValue::Kind;
    const JsonValue node = Take(name);
    switch (node.GetKind())
    {
    case Kind::None:
        break;
    case Kind::Bool:
        value = node.Bool(false);
        break;
    case Kind::Whole:
        value = node.Whole();
        break;
    case Kind::Unsigned:
    case Kind::Float:
    {
        float number = 0;
        ReadFloat(node, number);
        value = number;
        break;
    }
    case Kind::Text:
        value = std::string(node.Text());
        break;
    case Kind::Object:
        try
        {
            // An object names an asset, as in {"asset": "..."}, which sets it apart from a plain
            // text.
            value = Find(node, &TypeKey<Object>);
        }
        catch (const std::exception& error)
        {
            FailAt(node, error.what());
        }
        break;
    case Kind::List:
        FailAt(node, "a list can't be handed to a method");
    }
}

// Reads a group of numbers in one of three forms: a list of exactly that length, an object with
// one member for each letter, or the name of a palette colour if the letters are "rgba". Letters
// that an object leaves out keep their old values. There must be a letter for each number.
void JsonReader::Value(const char* name, std::span<float> value, const char* letters)
{
    const JsonValue node = Take(name);
    if (!node)
        return;
    if (Color color; node.IsText() && std::string_view(letters) == "rgba")
    {
        if (Palette::Find(node.Text(), color))
            std::ranges::copy(std::array{color.r, color.g, color.b, color.a}, value.begin());
        else
            FailAt(node, "there is no colour \"" + std::string(node.Text()) + "\"");
        return;
    }
    const bool isList = node.IsList() && node.Size() == value.size();
    if (!isList && !node.IsObject())
        return FailAt(node, "expected " + std::to_string(value.size()) + " numbers");
    // The group gets a frame of its own, so that errors name the single number and End reports
    // unknown letters.
    _frames.push_back({node, node.First()});
    for (std::size_t i = 0; i < value.size(); ++i)
    {
        const char letter[] = {letters[i], 0};
        Value(isList ? nullptr : letter, value[i]);
    }
    End();
}

// False means that no frame was opened, so End must not be called then. That goes for a missing
// value and null as well as for a wrong kind.
bool JsonReader::Begin(const char* name)
{
    const JsonValue node = Take(name);
    if (node && !node.IsObject())
        FailAt(node, std::string("expected an object, found ") + NameOf(node.GetKind()));
    if (!node.IsObject())
        return false;
    _frames.push_back({node, node.First()});
    return true;
}

bool JsonReader::BeginList(const char* name, std::size_t& size)
{
    const JsonValue node = Take(name);
    if (node && !node.IsList())
        FailAt(node, std::string("expected a list, found ") + NameOf(node.GetKind()));
    if (!node.IsList())
        return false;
    size = node.Size();
    _frames.push_back({node, node.First()});
    return true;
}

bool JsonReader::BeginMap(const char* name, std::vector<std::string>& keys)
{
    if (!Begin(name))
        return false;
    keys.clear();
    // Walks along a copy of the position, so reading the members afterwards in the order of `keys`
    // starts at the first one and needs no search.
    for (JsonValue member = _frames.back().next; !(member == JsonValue()); member = member.Next())
        keys.emplace_back(member.Key());
    return true;
}

void JsonReader::End()
{
    ReportUnread();
    _frames.pop_back();
}

// A missing field returns false and leaves the object untouched. Null or an empty text returns
// true and clears it. Anything else is looked up, and if that fails, the object stays empty.
bool JsonReader::Reference(const char* name, Ref<Object>& object, TypeId type)
{
    const JsonValue node = Take(name);
    if (node == JsonValue())
        return false;
    object = {};
    if (!node || (node.IsText() && node.Text().empty()))
        return true;
    try
    {
        if (!node.IsText() && !node.IsObject())
            throw JsonError(std::string("expected a name, found ") + NameOf(node.GetKind()));
        object = Find(node, type);
    }
    catch (const std::exception& error)
    {
        FailAt(node, error.what());
    }
    return true;
}

Ref<Object> JsonReader::Find(JsonValue reference, TypeId type)
{
    return Assets::Current().Resolve(reference.IsObject() ? reference["asset"].Text() : reference.Text(), type);
}

// ---- Writing ----

std::string JsonWriter::Take()
{
    // Closes the outermost object, so all inner ones must have been closed before. The text is
    // moved out, which ends the use of this writer.
    End();
    return std::move(_text);
}

void JsonWriter::Name(const char* name)
{
    // The last character tells whether this is the first entry, which needs no comma. A text that
    // ends in a bracket can't mislead it, because its closing quote comes after.
    if (_text.back() != '{' && _text.back() != '[')
        _text += ',';
    if (name)
    {
        WriteText(name);
        _text += ':';
    }
}

void JsonWriter::WriteText(std::string_view text)
{
    std::string repaired;
    if (!Text::IsValid(text))
        text = repaired = Text::Repair(text);
    _text += '"';
    for (const char c : text)
        switch (c)
        {
        case '"':
            _text += "\\\"";
            break;
        case '\\':
            _text += "\\\\";
            break;
        case '\n':
            _text += "\\n";
            break;
        case '\r':
            _text += "\\r";
            break;
        case '\t':
            _text += "\\t";
            break;
        default:
            if (static_cast<unsigned char>(c) < 0x20)
            {
                constexpr const char* digits = "0123456789abcdef";
                _text += "\\u00";
                _text += digits[c >> 4];
                _text += digits[c & 15];
            }
            else
                _text += c;
        }
    _text += '"';
}

// A template, so that a float isn't widened first: 0.1f is written as 0.1 and not as
// 0.10000000149011612. to_chars gives the shortest digits that read back as the same value.
template <class T>
void JsonWriter::WriteFloat(T value)
{
    if (!std::isfinite(value)) // JSON has no such number; reading null keeps the default
    {
        _text += "null";
        return;
    }
    char digits[40];
    const std::string_view text(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    _text += text;
    // Marks the number as a float, so that a Constant of 3 comes back as a float and not as a
    // whole number. "1e+20" is marked already and would be broken by an addition.
    if (text.find_first_of(".e") == text.npos)
        _text += ".0";
}

void JsonWriter::Value(const char* name, bool& value)
{
    Name(name);
    _text += value ? "true" : "false";
}

// Values with names are written as numbers too; the reader takes either.
void JsonWriter::Value(const char* name, std::int64_t& value, const Whole&)
{
    Name(name);
    _text += std::to_string(value);
}

void JsonWriter::Value(const char* name, std::uint64_t& value)
{
    Name(name);
    _text += std::to_string(value);
}

void JsonWriter::Value(const char* name, float& value)
{
    Name(name);
    WriteFloat(value);
}

void JsonWriter::Value(const char* name, double& value)
{
    Name(name);
    WriteFloat(value);
}

void JsonWriter::Value(const char* name, std::string& value)
{
    Name(name);
    WriteText(value);
}

void JsonWriter::Value(const char* name, Constant& value)
{
    if (auto* const flag = std::get_if<bool>(&value))
        Value(name, *flag);
    else if (auto* const whole = std::get_if<std::int64_t>(&value))
        Value(name, *whole, {});
    else if (auto* const number = std::get_if<float>(&value))
        Value(name, *number);
    else if (auto* const text = std::get_if<std::string>(&value))
        Value(name, *text);
    else if (auto* const object = std::get_if<Ref<Object>>(&value))
    {
        // The object around the path lets the reader tell a reference from a text constant.
        if (!Begin(name))
            return;
        Reference("asset", *object, &TypeKey<Object>);
        End();
    }
    else
    {
        Name(name);
        _text += "null";
    }
}

// Writes the object form, such as {"x":1.0,"y":2.0}, which the reader accepts for each set of
// letters.
void JsonWriter::Value(const char* name, std::span<float> value, const char* letters)
{
    if (!Begin(name))
        return;
    for (std::size_t i = 0; i < value.size(); ++i)
    {
        const char letter[] = {letters[i], 0};
        Value(letter, value[i]);
    }
    End();
}

bool JsonWriter::Begin(const char* name)
{
    // Nothing is written then, not even the name, so the text stays well-formed as long as the
    // caller skips End.
    if (_closing.size() == maxDepth) // only data that contains itself gets here
        return false;
    Name(name);
    _text += '{';
    // The brackets still to be written are kept as a stack, from which End takes the last.
    _closing += '}';
    return true;
}

bool JsonWriter::BeginList(const char* name, std::size_t&)
{
    if (_closing.size() == maxDepth)
        return false;
    Name(name);
    _text += '[';
    _closing += ']';
    return true;
}

bool JsonWriter::BeginMap(const char* name, std::vector<std::string>&)
{
    return Begin(name);
}

void JsonWriter::End()
{
    _text += _closing.back();
    _closing.pop_back();
}

bool JsonWriter::Reference(const char* name, Ref<Object>& object, TypeId)
{
    Name(name);
    // An empty reference, or an object that is no asset, is written as an empty text, which the
    // reader takes for no object.
    const auto* const asset = dynamic_cast<const Asset*>(object.Get());
    WriteText(asset ? asset->Path() : std::string());
    return true;
}

// ---- Saved records ----

void Json::Read(std::string_view text, const std::function<void(Fields&)>& describe, std::string& error)
{
    struct Reader : JsonReader
    {
        // Members that the description doesn't ask for are ignored, not reported.
        Reader(JsonValue root, std::string& error) : JsonReader(root, Unknown::Ignore), error(error) {}
        void Report(const std::string& field, const std::string& what) override
        {
            // Keeps the first error only. Reading goes on after it, and fields that can't be read
            // generally keep what they held.
            if (error.empty())
                error = field + ": " + what;
        }
        std::string& error;
    };
    // An empty error means success, so one left from an earlier call must go.
    error.clear();
    try
    {
        // The reader's values point into this document, so it has to live until `describe` is
        // done.
        const JsonDocument document(text);
        if (!document.Root().IsObject())
            throw JsonError("it holds no object");
        Reader reader(document.Root(), error);
        describe(reader);
    }
    catch (const JsonError& unreadable)
    {
        error = unreadable.what();
    }
}
