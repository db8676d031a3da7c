#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game
{
// Stands on an object that the key does nothing with, and tells whoever presses it there what the object wants instead:
// a few blows, say.
class Remark : public Component
{
public:
    void Tell() const;
    void Describe(Fields& fields) override;

private:
    std::string _icon;
    LocalizationKeyID _why{};
};
} // namespace Game
