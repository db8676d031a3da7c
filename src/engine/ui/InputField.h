#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

// A line of text that the player types. A press or BeginEdit starts the input, and marks the existing text, which the
// first typed letter replaces; Enter, Escape or a press elsewhere ends it.
class InputField : public Selectable, public IPointerClickHandler
{
public:
    NAMED_ENUM_IN_CLASS(Content, Standard, Password, Number)

    BoundEvent<std::string> OnValueChanged;
    BoundEvent<std::string> OnEndEdit; // also when the player gives up
    BoundEvent<std::string> OnSubmit;  // only by Enter

    const std::string& GetText() const { return _text; }
    void SetText(std::string_view text, Notify notify = Notify::No);
    void SetContent(Content content);
    void SetCharacterLimit(int limit) { _characterLimit = limit; } // 0: no limit
    // The placeholder shows while the text is empty.
    void SetParts(Ref<Label> label, Ref<Graphic> placeholder = {});

    void BeginEdit();
    void EndEdit();

    void OnPointerClick(PointerData& pointer) override;
    void OnDeselect() override { EndEdit(); }
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void SetBound(std::string text) { SetText(text); }
    void Type(std::string_view characters);
    void PressKey(Key key);
    void Show();
    std::size_t Before(std::size_t place) const; // the start of the previous character
    std::size_t Behind(std::size_t place) const;

    std::string _text, _textBefore;
    Content _content = Content::Standard;
    int _characterLimit = 0;
    Ref<Label> _label;
    Ref<Graphic> _placeholder;
    Ref<Graphic> _caret;
    std::size_t _place = 0; // of the caret, in bytes
    bool _isEditing = false;
    bool _isMarked = false; // the whole text is marked
    bool _isTyped = false;  // the player has typed in it
    double _blinkStart = 0;
};
