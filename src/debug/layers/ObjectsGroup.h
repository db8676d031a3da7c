#pragma once

#include "engine/scene/GameObject.h"

namespace DebugRelated
{
// Stands for things that lie scattered over the scenes: while it is switched off they can't be seen. They themselves
// stay where they are, and so does the order by which saves tell them apart.
class ObjectsGroup : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<GameObject>> Find() const;

    std::vector<std::string> _parents; // objects by name, those that are there
    std::vector<std::string> _names;   // of their children only those that begin like this; none: all
    bool _isSwitchedOff = false;       // they don't only vanish, they stop
    std::vector<Ref<Component>> _hidden;
    std::vector<Ref<GameObject>> _stopped;
};
} // namespace DebugRelated
