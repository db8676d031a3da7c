#pragma once

#include "engine/scene/GameObject.h"

namespace DebugRelated
{
// Hides objects that are scattered over the scenes while it is switched off. The objects aren't moved, so their order,
// by which save files tell them apart, stays the same.
class ObjectsGroup : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<GameObject>> Find() const;

    std::vector<std::string> _parents; // the names of objects; those that aren't loaded are ignored
    std::vector<std::string> _names;   // only affects children whose names begin like this; empty: all
    bool _isSwitchedOff = false;       // also stops the objects, besides hiding them
    std::vector<Ref<Component>> _hidden;
    std::vector<Ref<GameObject>> _stopped;
};
} // namespace DebugRelated
