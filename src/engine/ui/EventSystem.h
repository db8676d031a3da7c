#pragma once

#include "engine/Application.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/PointerTrigger.h"

// Turns the input of mouse and fingers into events of the UI elements under them, before the frame's updates, and knows
// which element is selected.
//
// On release, the pressed object gets the up event, then the click if the pointer is still over it, then the drag ends.
class EventSystem : public System
{
public:
    static constexpr int Order = -90; // after Input
    static EventSystem& Current() { return Application::Current().Get<EventSystem>(); }

    // Passes the new object, then the previous one; either may be none.
    Event<Ref<GameObject>, Ref<GameObject>> OnSelectionChanged;
    Ref<GameObject> SelectedObject() const { return _selected; }
    void Select(Ref<GameObject> object);

    // Whether the pointer is over the UI, and so doesn't act on the world.
    bool IsPointerOverUi(int pointerId = PointerData::Mouse) const;
    // The same for the latest press of the left mouse button, which may have closed its window since.
    bool WasPressOnUi() const { return _wasPressOnUi; }
    double LastClickTime() const { return _lastClickTime; } // unscaled; on a control, by whatever pointer
    // Whether a pressed pointer has moved farther than a click or a tap may.
    static bool HasStrayed(const PointerData& pointer);
    // A new pointer without history, for code that simulates a press.
    PointerData MakePointerData() const;

    // Calls all components of the object that handle the event; false if there are none.
    template <class Handler>
    static bool Execute(const Ref<GameObject>& object, PointerData& pointer)
    {
        if (!object || !object->IsActiveInHierarchy())
            return false;
        bool isHandled = false;
        for (const Ref<Handler>& handler : object->GetComponents<Handler>())
            if (handler && Accepts(*handler, Handler::Kind))
            {
                isHandled = true;
                Guarded([&] { handler->Handle(pointer); });
            }
        return isHandled;
    }
    // Calls the nearest object that handles the event, from this one upwards, and returns it. A cell that doesn't want
    // a drag passes it on: ExecuteUpwards<IBeginDragHandler>(parent, pointer)
    template <class Handler>
    static Ref<GameObject> ExecuteUpwards(const Ref<GameObject>& from, PointerData& pointer)
    {
        const Ref<GameObject> handler = FindHandler<Handler>(from);
        Execute<Handler>(handler, pointer);
        return handler;
    }
    template <class Handler>
    static Ref<GameObject> FindHandler(const Ref<GameObject>& from)
    {
        for (Ref<GameObject> object = from; object; object = ParentOf(*object))
            if (object->IsActiveInHierarchy())
                for (const Ref<Handler>& handler : object->GetComponents<Handler>())
                    if (Accepts(*handler, Handler::Kind))
                        return object;
        return {};
    }

    void BeforeFrame() override;

private:
    template <class Handler>
    static bool Accepts(Handler& handler, PointerEvent kind)
    {
        return Accepts(dynamic_cast<Component&>(handler), kind);
    }
    static bool Accepts(Component& component, PointerEvent kind);
    static Ref<GameObject> ParentOf(const GameObject& object);
    static void Guarded(const std::function<void()>& call);

    PointerData& Pointer(int id);
    void MoveTo(PointerData& pointer, Vector2 position);
    void Hover(PointerData& pointer, const Ref<GameObject>& object);
    void Press(PointerData& pointer);
    void Drag(PointerData& pointer);
    void Release(PointerData& pointer);
    void Cancel(PointerData& pointer);
    void Look(PointerData& pointer); // finds the element under it
    void Scroll(Vector2 notches);

    std::vector<std::unique_ptr<PointerData>> _pointers;
    Ref<GameObject> _selected;
    Ref<GameObject> _lastClicked;
    double _lastClickTime = -1;
    double _lastBlowTime = -1; // the latest press that went to the world, as the pointer was locked
    Vector2 _lastClickPosition{0, 0};
    int _clickCount = 0;
    bool _wasPressOnUi = false;
};
