/*
 * Edits a line of UTF-8 text from the window's events. While editing, Update passes text to Type
 * and keys to PressKey; these change _text at the byte offset _place and call Show, which brings
 * label, placeholder and caret up to date. BeginEdit and EndEdit enclose this and switch the
 * input's typing mode on and off. _isMarked stands for a selection of the whole text, as there are
 * no partial ones.
 */
#include "engine/ui/InputField.h"

#include "engine/input/Input.h"
#include "engine/render/Fonts.h"
#include "engine/text/Utf8.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(InputField)

void InputField::SetText(std::string_view text, Notify notify)
{
    if (_text == text)
        return;
    _text = text;
    _place = _text.size();
    // As the text no longer counts as typed, the next BeginEdit marks it for replacement.
    _isMarked = _isTyped = false;
    Show();
    if (notify == Notify::Yes)
        OnValueChanged(_text);
}

void InputField::SetContent(Content content)
{
    _content = content;
    Show();
}

void InputField::SetParts(Ref<Label> label, Ref<Graphic> placeholder)
{
    _label = label;
    _placeholder = placeholder;
    Show();
}

void InputField::OnPointerClick(PointerData& pointer)
{
    if (CanReact(pointer))
        BeginEdit();
}

void InputField::BeginEdit()
{
    if (_isEditing || !IsActiveAndEnabled())
        return;
    // Comes before SetTyping(true): if selecting this object deselects another field, that field's
    // EndEdit switches typing off.
    EventSystem::Current().Select(GetGameObject());
    _isEditing = true;
    _textBefore = _text;
    _isMarked = !_isTyped && !_text.empty();
    _place = _text.size();
    _blinkStart = Time::UnscaledNow();
    Input::Current().SetTyping(true);
    Show();
}

void InputField::EndEdit()
{
    // Handlers of OnEndEdit may deselect or disable the field, which calls EndEdit again; the flag
    // is already cleared then, so the event isn't raised twice.
    if (!std::exchange(_isEditing, false))
        return;
    _isMarked = false;
    Input::Current().SetTyping(false);
    Show();
    OnEndEdit(_text);
}

void InputField::Update()
{
    if (!_isEditing)
        return;
    using Kind = WindowEvent::Kind;
    const std::vector<WindowEvent>& events = Input::Current().Events();
    // Enter or Escape can end the input in the middle of the list, and the events behind it must
    // not change the text any more.
    for (std::size_t i = 0; i < events.size() && _isEditing; ++i)
        if (events[i].kind == Kind::Text)
            Type(events[i].text);
        else if (events[i].kind == Kind::KeyDown && !(events[i].repeated && events[i].key == Key::Enter))
            PressKey(events[i].key); // an Enter key held down since before doesn't end the input
    // Half a second visible, half a second hidden. A mark keeps the steady alpha that Show gave
    // it.
    if (_caret && !_isMarked)
        _caret->SetAlpha(std::fmod(Time::UnscaledNow() - _blinkStart, 1.0) < 0.5 ? 1.f : 0.f);
}

void InputField::Type(std::string_view characters)
{
    std::string accepted;
    // The limit counts characters, not bytes. Marked text counts as 0 because it is about to be
    // replaced.
    std::size_t length = _isMarked ? 0 : Text::Length(_text);
    while (!characters.empty())
    {
        const char32_t character = Text::TakeCharacter(characters);
        const bool isNumber = (character >= '0' && character <= '9') || character == '-' || character == '.';
        if (character < ' ' || (_content == Content::Number && !isNumber) ||
            (_characterLimit > 0 && length >= static_cast<std::size_t>(_characterLimit)))
            continue;
        Text::AppendCharacter(accepted, character);
        ++length;
    }
    // Leaves before the mark is touched, so a refused character, such as a letter in a number
    // field, doesn't delete the marked text.
    if (accepted.empty())
        return;
    _isTyped = true;
    if (std::exchange(_isMarked, false))
    {
        _text.clear();
        _place = 0;
    }
    _text.insert(_place, accepted);
    _place += accepted.size();
    Show();
    OnValueChanged(_text);
}

void InputField::PressKey(Key key)
{
    const auto erase = [this](std::size_t from, std::size_t to)
    {
        // Backspace at the start or Delete at the end changes nothing and raises no event.
        if (from == to)
            return;
        _text.erase(from, to - from);
        _place = from;
        Show();
        OnValueChanged(_text);
    };
    // Deletes marked text as a whole. The mark is tested last, so that other keys don't clear it
    // here.
    if ((key == Key::Backspace || key == Key::Delete) && std::exchange(_isMarked, false))
        return erase(0, _text.size());
    switch (key)
    {
    case Key::Backspace:
        erase(Before(_place), _place);
        return;
    case Key::Delete:
        erase(_place, Behind(_place));
        return;
    case Key::Left:
        _place = Before(_place);
        break;
    case Key::Right:
        _place = Behind(_place);
        break;
    case Key::Home:
        _place = 0;
        break;
    case Key::End:
        _place = _text.size();
        break;
    case Key::Enter:
        // Ends the input first, so that a handler of OnSubmit can call BeginEdit again; during an
        // edit that call would return at once.
        EndEdit();
        OnSubmit(_text);
        return;
    case Key::Escape:
        SetText(_textBefore, Notify::Yes);
        // SetText clears this flag when it restores a different text. Set again, it keeps the next
        // BeginEdit from marking the text.
        _isTyped = true;
        EndEdit();
        return;
    default:
        return;
    }
    _isMarked = false;
    Show();
}

// Steps back over UTF-8 continuation bytes (10xxxxxx) to the byte that starts a character. In
// "aé", which has 3 bytes, 3 leads past byte 2 to 1; 0 stays 0.
std::size_t InputField::Before(std::size_t place) const
{
    while (place > 0 && (static_cast<unsigned char>(_text[--place]) & 0xC0) == 0x80)
        ;
    return place;
}

// The counterpart of Before: in "aé" 1 leads to 3, and the end of the text stays where it is.
std::size_t InputField::Behind(std::size_t place) const
{
    if (place < _text.size())
        while (++place < _text.size() && (static_cast<unsigned char>(_text[place]) & 0xC0) == 0x80)
            ;
    return place;
}

void InputField::Show()
{
    // Reading the fields can bring in a shorter text, and substr below throws if the place lies
    // behind its end.
    _place = std::min(_place, _text.size());
    if (_placeholder)
        _placeholder->SetEnabled(_text.empty() && !_isEditing);
    if (!_label)
        return;
    const bool isHidden = _content == Content::Password;
    const std::string_view before = std::string_view(_text).substr(0, _place);
    // One star for each character, not for each byte, so that the caret's place fits the stars.
    std::string shown = isHidden ? std::string(Text::Length(_text), '*') : _text;
    std::string front = isHidden ? std::string(Text::Length(before), '*') : std::string(before);

    // If the text is too long, shows the part around the caret.
    RectTransform& area = _label->Rect();
    const float size = _label->FontSize();
    // Drops whole characters from the start until the part before the caret fits: 130 wide in a
    // room of 100, with characters of 10, loses three. front is the beginning of shown, so the
    // same bytes go from both.
    while (_isEditing && !front.empty() && Render::TextWidth(front, size) > area.Size().x)
    {
        std::string_view rest = front;
        Text::TakeCharacter(rest);
        const std::size_t cut = front.size() - rest.size();
        front.erase(0, cut);
        shown.erase(0, cut);
    }
    _label->SetMarkup(false);
    _label->SetWrapping(false);
    _label->SetText(shown);

    if (!_isEditing)
    {
        if (_caret)
            _caret->SetEnabled(false);
        return;
    }
    if (!_caret)
    {
        GameObject& object = GameObject::Make("Caret", _label->GetTransform());
        RectTransform& rect = object.AddComponent<RectTransform>();
        // Anchored at the middle of the label's left edge, so that a text width serves directly as
        // the caret's x.
        rect.SetAnchors({0, 0.5f}, {0, 0.5f});
        _caret = object.AddComponent<Image>();
        _caret->SetRaycastTarget(false);
    }
    _caret->SetEnabled(true);
    _caret->SetColor(_label->GetColor());
    const float width = Render::TextWidth(front, size);
    // The caret doubles as the mark: for a marked text 80 wide it becomes a bar of 80, placed at
    // 40. Otherwise it is a thin line, 4 wide at font size 56 and at least 2.
    _caret->Rect().SetSize({_isMarked ? width : std::max(2.f, size / 14), size});
    _caret->Rect().SetAnchoredPosition({_isMarked ? width / 2 : width, 0});
    if (_isMarked)
        _caret->SetAlpha(0.3f);
    // Restarts the blinking, so the caret is visible right after a key or a change.
    _blinkStart = Time::UnscaledNow();
}

void InputField::OnEnable()
{
    Selectable::OnEnable();
    Show();
}

void InputField::OnDisable()
{
    // Ends the input while disabling, or the typing mode would stay on for a field that no longer
    // gets updates.
    EndEdit();
    Selectable::OnDisable();
}

void InputField::Describe(Fields& fields)
{
    Selectable::Describe(fields);
    fields("text", _text);
    fields("content", _content);
    fields("characterLimit", _characterLimit);
    fields("label", _label);
    fields("placeholder", _placeholder);
    fields("onValueChanged", OnValueChanged);
    fields("onEndEdit", OnEndEdit);
    fields("onSubmit", OnSubmit);
    // An inactive field is left alone here, as OnEnable calls Show later.
    if (fields.IsReading() && IsActiveAndEnabled())
        Show();
}

void InputField::Methods(MethodList& list)
{
    Selectable::Methods(list);
    list("SetText", &InputField::SetBound);
}
