#pragma once

#include "engine/ui/Graphic.h"

NAMED_ENUM(
    TextAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
    LowerRight)

// A text. It understands the marks <b>, <size=30> and <color=#ff8800> (or a plain name such as red), each closed by
// </b>, </size>, </color>; anything else in angle brackets is shown unchanged. In data, a "textKey" in place of the
// text makes it follow the player's language.
class Label : public Graphic, public ILayoutElement
{
public:
    const std::string& GetText() const { return _text; }
    const std::string& PlainText() const; // as shown on the screen, without marks
    void SetText(std::string_view text);  // also replaces the text of a key
    float FontSize() const { return _fontSize; }
    void SetFontSize(float size);
    void SetAlignment(TextAlignment alignment);
    void SetWrapping(bool wraps); // breaks lines that are wider than the element
    // Shrinks the font as far as needed, down to this size; 0 turns it off.
    void SetBestFit(float minSize);
    // False shows marks as they are written, for passwords and typed texts.
    void SetMarkup(bool understandsMarks);

    // Sizes in units of the canvas, for the current layout.
    Vector2 TextSize();
    float ShownFontSize();

    void OnEnable() override;
    void Paint(const Brush& brush) override;
    LayoutSize WantedSize(int axis) override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    struct Style
    {
        std::size_t first; // in _plain
        bool isBold;
        bool hasColor;
        Color color;
        float size; // 0: the label's size
    };
    struct Line
    {
        std::size_t first, last;
        float width, height;
    };
    struct Piece
    {
        std::size_t first, count, style;
        Vector2 position; // upper left, from the element's upper left
        float size;
    };

    void SetBoundText(std::string text) { SetText(text); }
    void ShowTextOfKey();
    void Change();
    void Parse() const;
    void BreakLines(float fontSize, float width, std::vector<Line>& lines) const;
    static Vector2 SizeOf(const std::vector<Line>& lines);
    void Arrange();

    std::string _text;
    std::string _textKey;
    float _fontSize = 24;
    bool _bold = false;
    bool _wrap = true;
    bool _truncate = false; // hides lines below its element instead of letting them hang over
    bool _markup = true;
    float _bestFitMin = 0;
    TextAlignment _alignment = TextAlignment::UpperLeft;
    Color _shadow{0, 0, 0, 0};
    bool _outlined = false; // the shadow lies on all sides, for texts over pictures

    mutable bool _isParsed = false;
    mutable std::string _plain;
    mutable std::vector<Style> _styles;
    bool _isArranged = false;
    Vector2 _arrangedFor{0, 0};
    float _shownSize = 24;
    Vector2 _textSize{0, 0};
    std::vector<Line> _lines;
    std::vector<Piece> _pieces;
};
