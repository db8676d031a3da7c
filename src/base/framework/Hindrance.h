#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Object.h"

class Collider;
class Outline;

// The text that says why nothing can be built or put down where this stands.
LocalizationKeyID WhyInTheWay(const Collider& thing);
// What that text calls only "something", or none if this has no name.
LocalizationKeyID NameInTheWay(const Collider& thing);
// What removes this, or none if nothing does or that text has its own help.
LocalizationKeyID HelpInTheWay(const Collider& thing);

// Outlines what is in the way of a preview, or what a button would move.
class HindranceMark
{
public:
    explicit HindranceMark(int color = 0) : _color(color) {} // as in Outline
    HindranceMark(const HindranceMark&) = delete;
    HindranceMark& operator=(const HindranceMark&) = delete;
    ~HindranceMark() { Show({}); }
    void Show(const Ref<Collider>& thing); // none: hides the outline
    const Ref<Collider>& Thing() const { return _thing; }

private:
    int _color;
    Ref<Collider> _thing;
    std::vector<Ref<Outline>> _outlines;
};
