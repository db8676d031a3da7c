#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/object/Object.h"

class Canvas;
class GameObject;

// The state of a finger or mouse button from press to release. Handlers may change its press and drag objects, and so
// take over an action that another element began.
struct PointerData
{
    static constexpr int Mouse = 101; // id of the left button; 102 is the right, 103 the middle one

    int id = 0; // fingers are 1 and up, as in Input::Touches; never 0
    MouseButton button = MouseButton::Left;
    Vector2 position{0, 0};
    Vector2 pressPosition{0, 0};
    Vector2 delta{0, 0};           // since the last frame
    Vector2 scroll{0, 0};          // set only during OnScroll
    Ref<GameObject> currentObject; // under the pointer now, whatever events it handles
    Ref<GameObject> enterObject;   // the last object that got the enter event
    Ref<GameObject> pressObject;   // gets the up event, and the click if the pointer is released over it
    Ref<GameObject> dragObject;    // gets the drag events
    Ref<Canvas> enterCanvas;       // of the object under the pointer; converts positions
    Ref<Canvas> pressCanvas;       // of the pressed object
    bool isPressed = false;
    bool isDragging = false;
    bool canClick = false;         // false once another object than the pressed one is dragged
    bool usesDragThreshold = true; // if OnPointerDown sets it to false, the drag begins with the first movement
    int clickCount = 0;            // 2 for the second click in quick succession
    double pressTime = 0;          // unscaled
};

NAMED_ENUM(PointerEvent, Enter, Exit, Down, Up, Click, BeginDrag, Drag, EndDrag, Drop, Scroll)

// Implemented by components. An event goes to the nearest object that handles it, from the touched one upwards; enter
// and exit go to all of them.
#define POINTER_HANDLER(Interface, Method, Event)                                                                      \
    class Interface                                                                                                    \
    {                                                                                                                  \
    public:                                                                                                            \
        static constexpr PointerEvent Kind = PointerEvent::Event;                                                      \
        virtual ~Interface() = default;                                                                                \
        virtual void Method(PointerData& pointer) = 0;                                                                 \
        void Handle(PointerData& pointer) { Method(pointer); }                                                         \
    };
POINTER_HANDLER(IPointerEnterHandler, OnPointerEnter, Enter)
POINTER_HANDLER(IPointerExitHandler, OnPointerExit, Exit)
POINTER_HANDLER(IPointerDownHandler, OnPointerDown, Down)
POINTER_HANDLER(IPointerUpHandler, OnPointerUp, Up)
POINTER_HANDLER(IPointerClickHandler, OnPointerClick, Click)
POINTER_HANDLER(IBeginDragHandler, OnBeginDrag, BeginDrag)
POINTER_HANDLER(IDragHandler, OnDrag, Drag)
POINTER_HANDLER(IEndDragHandler, OnEndDrag, EndDrag)
POINTER_HANDLER(IDropHandler, OnDrop, Drop) // a dragged object is dropped on it
POINTER_HANDLER(IScrollHandler, OnScroll, Scroll)
#undef POINTER_HANDLER

// Called when its object becomes the selected one, and when it ceases to be.
class ISelectHandler
{
public:
    virtual ~ISelectHandler() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};
