#pragma once

#include <string>

namespace Game
{
// Something that the player may do beside the story, as a component. The markers at or below its object look different
// from the story's, and tell what they are about.
class ISideTask
{
public:
    virtual ~ISideTask() = default;
    virtual bool IsAside() const = 0;      // false while it is a part of the story
    virtual std::string Words() const = 0; // in the player's language
};
} // namespace Game
