#pragma once

#include "game/InputScript.h"

#include <memory>
#include <set>

namespace Game
{
class ScriptedHands;

// A script from its first line to the last: parts with set times, and between them lines that begin with "then" and
// wait for what was before.
class PlayedScript
{
public:
    PlayedScript();
    // Throws std::invalid_argument, which names the line and what is wrong there.
    explicit PlayedScript(std::string_view text);
    ~PlayedScript();
    PlayedScript& operator=(PlayedScript&&) noexcept;

    bool HasPictures() const;
    // One frame, at this time of play. Returns the pictures that are due.
    std::vector<std::filesystem::path> Play(double now);

private:
    struct Part
    {
        std::string deed; // comes first, or none
        InputScript script;
    };
    std::vector<Part> _parts;
    std::size_t _part = 0;
    std::unique_ptr<ScriptedHands> _hands; // while they do something
    std::set<std::string> _found;          // by the lines so far
    double _begin = 0, _before = 0;
};
} // namespace Game
