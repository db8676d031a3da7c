#pragma once

#include "engine/Application.h"
#include "engine/object/Event.h"
#include "engine/ui/Canvas.h"

class Graphic;
class Mask;

namespace Render
{
class UiList;
}

// How much room an element wants along one axis. Below zero: no wish.
struct LayoutSize
{
    float min = -1;
    float preferred = -1;
    float flexible = -1; // its share of the remaining room
};

// Implemented by components that want a certain size. Of several, the highest priority counts.
class ILayoutElement
{
public:
    virtual ~ILayoutElement() = default;
    virtual LayoutSize WantedSize(int axis) = 0; // 0 is x; y is asked for once x is settled
    virtual int LayoutPriority() const { return 0; }
};

// Implemented by components that size or place elements: their own or its children.
class ILayoutController
{
public:
    virtual ~ILayoutController() = default;
    virtual void Arrange(int axis) = 0;
};

// Everything that the player sees on top of the world. It keeps the elements in the order in which they are drawn, lays
// them out once a frame if something changed, finds the element under a point, and draws.
class Ui : public System
{
public:
    static constexpr int Order = 50;
    static Ui& Current() { return Application::Current().Get<Ui>(); }

    // The topmost element at this point that catches pointers, or none.
    Ref<Graphic> Raycast(Vector2 screenPoint);
    void UpdateLayout();
    void Paint(Render::UiList& list);
    void Draw() override; // updates fades and layouts for Paint

    static LayoutSize WantedSize(const RectTransform& rect, int axis);

    // The text of a key, for labels with a "textKey". It is answered by the code that knows the player's language,
    // which raises the event when the language changes.
    Hook<std::string(std::string)> TextOfKey;
    Event<> OnChangeTexts;

    // Components of the UI report themselves and their changes here.
    static void MarkTree();                      // call it when elements were added, removed or reordered
    static void MarkLayout(RectTransform& rect); // call it when its size has changed, or the size it wants
    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    void AddFade(Graphic& graphic);

private:
    struct Node
    {
        Ref<RectTransform> rect;
        Ref<Graphic> graphic;
        Ref<CanvasGroup> group;
        Ref<Mask> mask;
        Ref<Canvas> canvas; // the canvas that sorts it
        int parent = -1;
        int sortOrder = 0;
        bool isFree = false; // ignores the masks above it
        float alpha = 1;
        Rect clip; // for its children
    };

    void UpdateTree();
    void AddNodes(GameObject& object, int parent, Ref<Canvas> canvas, int sortOrder);
    bool IsReachable(int node, Vector2 screenPoint) const;

    std::vector<Ref<Canvas>> _canvases;
    std::vector<Node> _nodes; // parents before their children
    std::vector<int> _order;  // in the order in which they are drawn
    std::vector<Ref<RectTransform>> _layouts, _layoutRoots;
    std::vector<Ref<Graphic>> _fades;
    bool _isTreeValid = false;
};
