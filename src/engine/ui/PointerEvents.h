#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Vectors.h"
#include "engine/object/Enumeration.h"
#include "engine/object/Object.h"

class Canvas;
class GameObject;

// What a finger or mouse button is doing. One lives from down to up; handlers may rewrite its press and drag objects,
// and so take over what another element began.
struct PointerData
{
    static constexpr int Mouse = 101; // id of the left button; 102 is the right, 103 the middle one

    int id = 0; // fingers are 1 and up, as in Input::Touches; never 0
    MouseButton button = MouseButton::Left;
    Vector2 position{0, 0};
    Vector2 pressPosition{0, 0};
    Vector2 delta{0, 0};           // since the last frame
    Vector2 scroll{0, 0};          // in OnScroll
    Ref<GameObject> currentObject; // under the pointer now, whatever it handles
    Ref<GameObject> enterObject;   // the one last told that the pointer entered it
    Ref<GameObject> pressObject;   // gets the up, and the click if it is released over it
    Ref<GameObject> dragObject;    // gets the drags
    Ref<Canvas> enterCanvas;       // of the object under the pointer; translates positions
    Ref<Canvas> pressCanvas;       // of the object that was pressed
    bool isPressed = false;
    bool isDragging = false;
    bool canClick = false;         // a drag that leaves the pressed object to others ends it
    bool usesDragThreshold = true; // false set in OnPointerDown: the drag begins with the first movement
    int clickCount = 0;            // 2 for the second click in quick succession
    double pressTime = 0;          // unscaled
};

NAMED_ENUM(PointerEvent, Enter, Exit, Down, Up, Click, BeginDrag, Drag, EndDrag, Drop, Scroll)

// Implemented by components. An event goes to the nearest object, from the touched one upwards, that handles it; enter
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
POINTER_HANDLER(IDropHandler, OnDrop, Drop) // something dragged is let go over it
POINTER_HANDLER(IScrollHandler, OnScroll, Scroll)
#undef POINTER_HANDLER

// Told when its object becomes the selected one, and when it no longer is.
class ISelectHandler
{
public:
    virtual ~ISelectHandler() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};
