#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
// Marks something that looks useful but is only there, such as a dry well or a neighbour: whoever tries to use it is
// told so. It needs no collider and has no cursor.
class Remark : public Component
{
public:
    static const std::vector<Ref<Remark>>& All() { return _all; } // the active ones

    float Radius() const { return _radius; } // metres from its object to whoever stands right before it
    bool IsLast() const { return _isLast; }  // he means anything else first, as bushes stand everywhere
    bool IsAdvice() const { return _help != LocalizationKeyID{}; } // it tells more than that there is nothing
    bool IsOfNothing() const;                                      // it tells only that there is nothing to take or do
    bool IsOfPerson() const;                                       // who says hello
    bool HasJustTold() const;                                      // so he means something else now
    LocalizationKeyID ThingName() const { return _name; }
    void Tell() const;
    void OnEnable() override { _all.emplace_back(*this); }
    void OnDisable() override { std::erase(_all, Ref(*this)); }
    void Describe(Fields& fields) override;

private:
    static inline std::vector<Ref<Remark>> _all;

    std::string _icon;
    LocalizationKeyID _name{}; // of the thing, if the text doesn't tell it
    LocalizationKeyID _why{}, _help{};
    float _radius = 0.3f;
    bool _isLast = false;
    mutable double _toldAt = -1000; // seconds, in the game's time
};
} // namespace Game
