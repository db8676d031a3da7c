#pragma once

#include "game/InputScript.h"

#include <memory>
#include <set>

namespace Game
{
class ScriptedHands;

// A whole script. It consists of parts with set times, and of lines between them that begin with "then" and wait until
// everything before them is done.
class PlayedScript
{
public:
    PlayedScript();
    // Throws std::invalid_argument with the number of the line and the error in it.
    explicit PlayedScript(std::string_view text);
    ~PlayedScript();
    PlayedScript& operator=(PlayedScript&&) noexcept;

    bool HasPictures() const;
    // Plays one frame, at this time of play. Returns the pictures that are due.
    std::vector<std::filesystem::path> Play(double now);

private:
    struct Part
    {
        std::string deed; // done before the script of this part; may be empty
        InputScript script;
    };
    std::vector<Part> _parts;
    std::size_t _part = 0;
    std::unique_ptr<ScriptedHands> _hands; // while a deed is under way
    std::set<std::string> _found;          // the objects found by the lines so far
    double _begin = 0, _before = 0;
};
} // namespace Game
