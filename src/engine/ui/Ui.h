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

// How much room an element wants along one axis. Below zero: it doesn't say.
struct LayoutSize
{
    float min = -1;
    float preferred = -1;
    float flexible = -1; // its share of what is left over
};

// Implemented by components that tell how big they want to be. The answer of the highest priority counts.
class ILayoutElement
{
public:
    virtual ~ILayoutElement() = default;
    virtual LayoutSize WantedSize(int axis) = 0; // 0 is x; y is asked for when x is settled
    virtual int LayoutPriority() const { return 0; }
};

// Implemented by components that size or place elements: their own or its children.
class ILayoutController
{
public:
    virtual ~ILayoutController() = default;
    virtual void Arrange(int axis) = 0;
};

// All that the player sees on top of the world. It keeps the elements in the order in which they are drawn, lays them
// out once a frame when something changed, finds what lies under a point, and draws.
class Ui : public System
{
public:
    static constexpr int Order = 50;
    static Ui& Current() { return Application::Current().Get<Ui>(); }

    // The topmost element there that catches pointers, or none.
    Ref<Graphic> Raycast(Vector2 screenPoint);
    void UpdateLayout();
    void Paint(Render::UiList& list);
    void Draw() override; // fades and layouts, ready to be painted

    static LayoutSize WantedSize(const RectTransform& rect, int axis);

    // For labels with a text key: what such a key says, answered by whoever knows the player's language. He raises the
    // event when the language changes.
    Hook<std::string(std::string)> TextOfKey;
    Event<> OnChangeTexts;

    // For components of the UI.
    static void MarkTree();                      // elements came, went, or changed their order
    static void MarkLayout(RectTransform& rect); // it changed its size, or the one it wants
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
        Ref<Canvas> canvas; // that sorts it
        int parent = -1;
        int sortOrder = 0;
        bool isFree = false; // of the masks above
        float alpha = 1;
        Rect clip; // of its children
    };

    void UpdateTree();
    void AddNodes(GameObject& object, int parent, Ref<Canvas> canvas, int sortOrder);
    bool IsReachable(int node, Vector2 screenPoint) const;

    std::vector<Ref<Canvas>> _canvases;
    std::vector<Node> _nodes; // parents before their children
    std::vector<int> _order;  // as drawn
    std::vector<Ref<RectTransform>> _layouts, _layoutRoots;
    std::vector<Ref<Graphic>> _fades;
    bool _isTreeValid = false;
};
