/*
 * Lets one component react to pointer events of ten kinds. The handler overrides pass their kind
 * to Raise, which runs the calls of matching entries and then the listeners registered through On.
 * Handles tells which kinds have a reaction at all.
 */
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvents.h"

// Calls from data, or listeners in code, for pointer events. Events that have neither go on to the objects above.
class PointerTrigger : public Component,
                       public IPointerEnterHandler,
                       public IPointerExitHandler,
                       public IPointerDownHandler,
                       public IPointerUpHandler,
                       public IPointerClickHandler,
                       public IBeginDragHandler,
                       public IDragHandler,
                       public IEndDragHandler,
                       public IDropHandler,
                       public IScrollHandler
{
public:
    struct Entry
    {
        PointerEvent event = PointerEvent::Click;
        std::vector<BoundCall> calls;
        void Describe(Fields& fields);
    };

    // Needed because the class implements all the handler interfaces, so finding the interface on
    // it doesn't show that the event is wanted.
    bool Handles(PointerEvent event) const;
    // Adding a listener to the result makes Handles true for that kind.
    Event<PointerData&>& On(PointerEvent event) { return _events[static_cast<std::size_t>(event)]; }

    void OnPointerEnter(PointerData& pointer) override { Raise(PointerEvent::Enter, pointer); }
    void OnPointerExit(PointerData& pointer) override { Raise(PointerEvent::Exit, pointer); }
    void OnPointerDown(PointerData& pointer) override { Raise(PointerEvent::Down, pointer); }
    void OnPointerUp(PointerData& pointer) override { Raise(PointerEvent::Up, pointer); }
    void OnPointerClick(PointerData& pointer) override { Raise(PointerEvent::Click, pointer); }
    void OnBeginDrag(PointerData& pointer) override { Raise(PointerEvent::BeginDrag, pointer); }
    void OnDrag(PointerData& pointer) override { Raise(PointerEvent::Drag, pointer); }
    void OnEndDrag(PointerData& pointer) override { Raise(PointerEvent::EndDrag, pointer); }
    void OnDrop(PointerData& pointer) override { Raise(PointerEvent::Drop, pointer); }
    void OnScroll(PointerData& pointer) override { Raise(PointerEvent::Scroll, pointer); }
    void Describe(Fields& fields) override;

private:
    void Raise(PointerEvent event, PointerData& pointer);

    // Filled from data; the same event may occur more than once.
    std::vector<Entry> _entries;
    // Indexed by the value of PointerEvent, so the length must match its number of names.
    std::array<Event<PointerData&>, 10> _events;
};
