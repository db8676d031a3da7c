/*
 * Follows each finger and mouse button with a PointerData and turns its movements into calls of
 * handlers. BeforeFrame takes the window events in order, then looks again under the pointers that
 * remain and finally drops the released ones. Press picks the objects that will get the press and
 * the drag; Drag, Release and Cancel work with that choice until they clear it. Look and Hover
 * keep track of what lies under a pointer. The last click is shared by all pointers, so that the
 * next press can tell a double click.
 */
#include "engine/ui/EventSystem.h"

#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"

#include <glm/geometric.hpp>

namespace
{
constexpr double multiClickSeconds = 0.3;
constexpr double slowDoubleClickSeconds = 0.5;
constexpr float dragThreshold = 10;     // pixels that a pressed pointer may move before it drags
constexpr float doubleTapDistance = 40; // a finger doesn't return to a place as exactly as a mouse

// Ids from PointerData::Mouse upwards are mouse buttons, those below are fingers.
bool IsFinger(const PointerData& pointer)
{
    return pointer.id < PointerData::Mouse;
}

// The two distances fit a screen of 1280 x 720 or less. A finger strays over more pixels where these are finer; a mouse
// doesn't.
float Strays(const PointerData& pointer)
{
    return IsFinger(pointer) ? std::max(1.0f, Screen::Current().Fineness()) : 1;
}
} // namespace

void EventSystem::Guarded(const std::function<void()>& call)
{
    try
    {
        // An exception ends here, so one failing handler neither stops the others nor leaves a
        // pointer half updated.
        call();
    }
    catch (...)
    {
        Log::Exception("A handler of a pointer event failed: ");
    }
}

bool EventSystem::Accepts(Component& component, PointerEvent kind)
{
    if (!component.IsActiveAndEnabled())
        return false;
    // A PointerTrigger has handlers for kinds of events that it may not use. Without this question
    // it would take them away from the objects above it.
    const auto* const trigger = dynamic_cast<const PointerTrigger*>(&component);
    return !trigger || trigger->Handles(kind);
}

Ref<GameObject> EventSystem::ParentOf(const GameObject& object)
{
    const Ref<Transform> parent = object.GetTransform().Parent();
    return parent ? Ref<GameObject>(parent->GetGameObject()) : nullptr;
}

PointerData& EventSystem::Pointer(int id)
{
    for (const auto& pointer : _pointers)
        if (pointer->id == id)
            return *pointer;
    // Each record has its own allocation, so references to it survive when the vector grows, for
    // instance while a handler runs.
    PointerData& pointer = *_pointers.emplace_back(std::make_unique<PointerData>(MakePointerData()));
    pointer.id = id;
    if (id >= PointerData::Mouse)
        pointer.button = static_cast<MouseButton>(id - PointerData::Mouse);
    return pointer;
}

PointerData EventSystem::MakePointerData() const
{
    PointerData pointer;
    pointer.id = PointerData::Mouse;
    pointer.position = pointer.pressPosition = Input::Current().PointerPosition();
    return pointer;
}

bool EventSystem::IsPointerOverUi(int pointerId) const
{
    // Answers from the latest Look, without a new raycast. A pointer that has no record is over
    // nothing.
    for (const auto& pointer : _pointers)
        if (pointer->id == pointerId)
            return static_cast<bool>(pointer->currentObject);
    return false;
}

void EventSystem::Select(Ref<GameObject> object)
{
    if (object == _selected)
        return;
    // The selection changes before anyone is told, so handlers of both events already see the new
    // object, and selecting it once more from there does nothing.
    const Ref<GameObject> before = std::exchange(_selected, object);
    const auto tell = [](const Ref<GameObject>& selected, void (ISelectHandler::*method)())
    {
        if (selected)
            for (const Ref<ISelectHandler>& handler : selected->GetComponents<ISelectHandler>())
                Guarded([&] { ((*handler).*method)(); });
    };
    tell(before, &ISelectHandler::OnDeselect);
    tell(object, &ISelectHandler::OnSelect);
    Guarded([&] { OnSelectionChanged(object, before); });
}

void EventSystem::BeforeFrame()
{
    using Kind = WindowEvent::Kind;
    Input& input = Input::Current();
    // An object that was hidden or destroyed can't stay selected; its handlers still learn of the
    // change if it exists.
    if (_selected && !_selected->IsActiveInHierarchy())
        Select({});
    for (const auto& pointer : _pointers)
        pointer->delta = {0, 0};
    // Must come before the events, since raycasts need the places that elements have in this
    // frame.
    Ui::Current().UpdateLayout();

    // Between press and release, all movements of a frame count as one.
    for (std::size_t i = 0; i < input.Events().size(); ++i)
    {
        // A copy, so that it stays valid even if the list of events changes while handlers run.
        const WindowEvent event = input.Events()[i];
        const bool isFinger =
            event.kind == Kind::FingerDown || event.kind == Kind::FingerMove || event.kind == Kind::FingerUp;
        const int id = isFinger ? static_cast<int>(event.finger) : PointerData::Mouse + static_cast<int>(event.button);
        switch (event.kind)
        {
        case Kind::MouseMove:
            if (input.IsPointerLocked())
                break;
            // Makes sure that the free mouse has a record, so that hovering works before the first
            // press.
            Pointer(PointerData::Mouse);
            // All buttons share one mouse, so each pressed one has to move along.
            for (const auto& pointer : _pointers)
                if (pointer->id >= PointerData::Mouse)
                    MoveTo(*pointer, event.position);
            break;
        case Kind::FingerMove:
            MoveTo(Pointer(id), event.position);
            break;
        case Kind::MouseDown:
        case Kind::FingerDown:
            if (!isFinger && input.IsPointerLocked())
            {
                // The press belongs to the world. Its time keeps a mouse press within the next
                // half second from clicking a control.
                _lastBlowTime = Time::UnscaledNow();
                break;
            }
            MoveTo(Pointer(id), event.position);
            // The way to the place of the press is no drag. A new finger even starts at the
            // mouse's position, so its first delta would be a large jump.
            Pointer(id).delta = {0, 0};
            Press(Pointer(id));
            break;
        case Kind::MouseUp:
        case Kind::FingerUp:
            MoveTo(Pointer(id), event.position);
            // Delivers the movement of this frame before the release, as the loop below no longer
            // drags a released pointer.
            Drag(Pointer(id));
            Release(Pointer(id));
            break;
        case Kind::MouseWheel:
            Scroll(event.movement);
            break;
        case Kind::FocusLost:
            for (std::size_t k = 0; k < _pointers.size(); ++k)
                Cancel(*_pointers[k]);
            break;
        default:
            break;
        }
    }
    for (std::size_t i = 0; i < _pointers.size(); ++i)
    {
        // Runs even without events, since elements can move or appear under a pointer that rests.
        PointerData& pointer = *_pointers[i];
        if (pointer.id >= PointerData::Mouse && input.IsPointerLocked())
            Cancel(pointer);
        else if (pointer.isPressed || pointer.id >= PointerData::Mouse)
        {
            Look(pointer);
            Drag(pointer);
        }
    }
    // The left mouse button stays in the list, since it also stands for the free pointer.
    std::erase_if(
        _pointers, [](const auto& pointer) { return !pointer->isPressed && pointer->id != PointerData::Mouse; });
}

void EventSystem::MoveTo(PointerData& pointer, Vector2 position)
{
    // Adds up over the frame: moves by 3 and then 4 pixels reach the handlers as one drag by 7.
    pointer.delta += position - pointer.position;
    pointer.position = position;
}

void EventSystem::Look(PointerData& pointer)
{
    const Ref<Graphic> under = Ui::Current().Raycast(pointer.position);
    pointer.currentObject = under ? Ref<GameObject>(under->GetGameObject()) : nullptr;
    pointer.enterCanvas = under ? under->GetGameObject().GetComponentInParent<Canvas>() : nullptr;
    Hover(pointer, pointer.currentObject);
}

// Tells only the objects that the pointer left or entered. Common parents have it all along.
void EventSystem::Hover(PointerData& pointer, const Ref<GameObject>& object)
{
    const Ref<GameObject> before = pointer.enterObject;
    if (before == object)
        return;
    const auto contains = [](const Ref<GameObject>& outer, const Ref<GameObject>& inner)
    { return inner && inner->GetTransform().IsChildOf(outer->GetTransform()); };
    // Set before the handlers run, so that they see the new object. From cell A to cell B in the
    // same panel, A is left and B is entered, while the panel hears nothing.
    pointer.enterObject = object;
    for (Ref<GameObject> left = before; left && !contains(left, object);)
    {
        // Read before the call, as a handler may move or destroy the object.
        const Ref<GameObject> parent = ParentOf(*left);
        Execute<IPointerExitHandler>(left, pointer);
        left = parent;
    }
    for (Ref<GameObject> entered = object; entered && !(before && contains(entered, before));)
    {
        const Ref<GameObject> parent = ParentOf(*entered);
        Execute<IPointerEnterHandler>(entered, pointer);
        entered = parent;
    }
}

void EventSystem::Press(PointerData& pointer)
{
    Look(pointer);
    pointer.isPressed = true;
    pointer.isDragging = false;
    pointer.usesDragThreshold = true;
    pointer.pressPosition = pointer.position;
    pointer.pressTime = Time::UnscaledNow();
    pointer.pressCanvas = pointer.enterCanvas;

    const Ref<GameObject> touched = pointer.currentObject;
    // Kept apart from currentObject, which changes as soon as the pointer moves on or the window
    // closes.
    if (pointer.id == PointerData::Mouse)
        _wasPressOnUi = static_cast<bool>(touched);
    const Ref<Selectable> control = touched ? touched->GetComponentInParent<Selectable>() : nullptr;
    const Ref<GameObject> selectable = control ? Ref<GameObject>(control->GetGameObject()) : nullptr;
    // A press beside all controls, or on one that can't react, clears the selection. Pressing the
    // selected control again leaves it as it is.
    if (!(selectable == _selected))
        Select(control && control->IsInteractable() ? selectable : nullptr);

    const Ref<GameObject> clickable = FindHandler<IPointerClickHandler>(touched);
    pointer.dragObject = FindHandler<IDragHandler>(touched);
    pointer.pressObject = clickable;
    const Ref<GameObject> pressed = FindHandler<IPointerDownHandler>(touched);
    // The nearest handler of the down event wins over that of the click. If they are different
    // objects, Release finds that they don't match, and no click follows.
    if (pressed)
        pointer.pressObject = pressed;
    const bool isSame = pointer.pressObject && pointer.pressObject == _lastClicked;
    const double pause = pointer.pressTime - _lastClickTime;
    // Presses on the same object 0.2 s after its last click count as 2, after 0.4 s as 1 again. On
    // another object, a mouse press 0.2 s later and 5 pixels away counts as 1 but can't click; 0.6
    // s later or 15 pixels away it can.
    pointer.clickCount = _clickCount = isSame && pause < multiClickSeconds ? _clickCount + 1 : 1;
    // An element that appeared under the pointer after the first click doesn't get the second one of a double click.
    pointer.canClick = isSame || pause >= slowDoubleClickSeconds ||
                       glm::distance(pointer.position, _lastClickPosition) >
                           (IsFinger(pointer) ? doubleTapDistance : dragThreshold) * Strays(pointer);
    // Nor does a control get the second of two blows if the first one opened its window.
    pointer.canClick &= IsFinger(pointer) || pointer.pressTime >= _lastBlowTime + slowDoubleClickSeconds;
    Execute<IPointerDownHandler>(pressed, pointer); // last, as it may change any of these values
}

bool EventSystem::HasStrayed(const PointerData& pointer)
{
    // The threshold is 10 pixels for a mouse; for a finger on a screen with a fineness of 2 it is
    // 20.
    return glm::distance(pointer.position, pointer.pressPosition) >= dragThreshold * Strays(pointer);
}

void EventSystem::Drag(PointerData& pointer)
{
    if (!pointer.isPressed || pointer.delta == Vector2(0, 0) || !pointer.dragObject)
        return;
    if (!pointer.isDragging)
    {
        // Press sets usesDragThreshold before the down handlers run, so one of them can clear it
        // to drag from the first pixel.
        if (pointer.usesDragThreshold && !HasStrayed(pointer))
            return;
        pointer.isDragging = true;
        Execute<IBeginDragHandler>(pointer.dragObject, pointer);
    }
    // The drag belongs to another object, such as the list around the pressed cell, so the press ends.
    if (pointer.isDragging && !(pointer.pressObject == pointer.dragObject))
    {
        // Emptied at once, so the up event comes only once: later calls pass no object, and
        // Execute ignores that. If the same object takes press and drag, it keeps the press and
        // can still be clicked.
        const Ref<GameObject> pressed = std::exchange(pointer.pressObject, nullptr);
        pointer.canClick = false;
        Execute<IPointerUpHandler>(pressed, pointer);
    }
    Execute<IDragHandler>(pointer.dragObject, pointer);
}

void EventSystem::Release(PointerData& pointer)
{
    if (!pointer.isPressed)
        return;
    // Elements may have moved since the last look, and both click and drop depend on what is under
    // the pointer now.
    Look(pointer);
    const Ref<GameObject> pressed = pointer.pressObject;
    Execute<IPointerUpHandler>(pressed, pointer);
    // Searched after the up event, whose handlers may have switched off or changed the object.
    const Ref<GameObject> clicked = FindHandler<IPointerClickHandler>(pointer.currentObject);
    if (pressed && pointer.canClick && clicked == pressed)
    {
        // Stored before the click handlers run, so that LastClickTime already gives this click to
        // them.
        _lastClicked = pressed;
        _lastClickTime = Time::UnscaledNow();
        _lastClickPosition = pointer.position;
        Execute<IPointerClickHandler>(pressed, pointer);
    }
    else if (pointer.isDragging)
        ExecuteUpwards<IDropHandler>(pointer.currentObject, pointer);
    // Comes after click or drop, and before the state is cleared, so handlers can still read what
    // was dragged.
    if (pointer.isDragging)
        Execute<IEndDragHandler>(pointer.dragObject, pointer);
    pointer.isPressed = pointer.isDragging = pointer.canClick = false;
    pointer.pressObject = pointer.dragObject = nullptr;
    pointer.pressCanvas = nullptr;
    // A finger that is lifted, or another mouse button, is over nothing any more. The left button
    // also stands for the free mouse and goes on hovering.
    if (pointer.id != PointerData::Mouse)
    {
        pointer.currentObject = nullptr;
        Hover(pointer, {});
    }
}

// The pointer disappears without a release, so nothing was clicked.
void EventSystem::Cancel(PointerData& pointer)
{
    if (pointer.isPressed)
    {
        Execute<IPointerUpHandler>(pointer.pressObject, pointer);
        if (pointer.isDragging)
            Execute<IEndDragHandler>(pointer.dragObject, pointer);
    }
    // Also runs each frame for a mouse that is locked; with nothing pressed it sends only the exit
    // events, and none once enterObject is empty.
    pointer.isPressed = pointer.isDragging = pointer.canClick = false;
    pointer.pressObject = pointer.dragObject = pointer.currentObject = nullptr;
    Hover(pointer, {});
}

void EventSystem::Scroll(Vector2 notches)
{
    PointerData& pointer = Pointer(PointerData::Mouse);
    Look(pointer);
    // Valid only during the call; it is reset afterwards so that later events of this pointer
    // carry no scrolling.
    pointer.scroll = notches;
    ExecuteUpwards<IScrollHandler>(pointer.currentObject, pointer);
    pointer.scroll = {0, 0};
}
