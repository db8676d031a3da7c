/*
 * Splits a script at its "then" lines into parts and plays them one after another. Each part has
 * its own clock, which starts once the part before it is over and its own deed, if it has one, is
 * done. The constructor checks the whole text; Play is then called once a frame with the time of
 * play.
 */
#include "game/PlayedScript.h"

#include "engine/input/Input.h"
#include "game/ScriptedHands.h"

#include <stdexcept>

namespace Game
{
// Defined here because the unique_ptr can delete ScriptedHands only where that type is complete.
PlayedScript::PlayedScript() = default;
PlayedScript::~PlayedScript() = default;
PlayedScript& PlayedScript::operator=(PlayedScript&&) noexcept = default;

PlayedScript::PlayedScript(std::string_view text)
{
    constexpr std::string_view then = "then ";
    std::string part, deed; // earlier lines are kept as empty ones, so that errors give the right line number
    // Takes the deed out and leaves it empty for the next part.
    const auto add = [&] { _parts.push_back({std::exchange(deed, {}), InputScript(part)}); };
    int number = 0;
    while (!text.empty())
    {
        const std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        ++number;
        if (line.starts_with(then))
        {
            add();
            line = line.substr(0, line.find('#'));
            line.remove_prefix(std::min(line.find_first_not_of(' ', then.size()), line.size()));
            part.assign(static_cast<std::size_t>(number) - 1, '\n');
            if (ScriptedHands::Knows(line.substr(0, line.find(' '))))
            {
                deed = line.substr(0, line.find_last_not_of(' ') + 1);
                try
                {
                    // Made only to find errors before the game starts; Play makes the one that
                    // acts.
                    ScriptedHands check(deed);
                }
                catch (const std::invalid_argument& error)
                {
                    throw std::invalid_argument("line " + std::to_string(number) + ": " + error.what());
                }
            }
            else
                part += "0 " + std::string(line);
        }
        else
            part += line;
        part += '\n';
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    add();
}

bool PlayedScript::HasPictures() const
{
    return std::ranges::any_of(_parts, [](const Part& part) { return part.script.HasPictures(); });
}

std::vector<std::filesystem::path> PlayedScript::Play(double now)
{
    const auto seconds = static_cast<float>(now - std::exchange(_before, now));
    if (_hands)
    {
        // The part's clock stands still while the hands are busy. When they finish, the part
        // begins in this same call.
        if (_hands->Play(seconds))
            return {};
        _hands.reset();
        _begin = now;
    }
    if (_part >= _parts.size())
        return {};
    InputScript& script = _parts[_part].script;
    const auto pictures = script.TakePictures(now - _begin);
    for (WindowEvent& event : script.TakeEvents(now - _begin))
        Input::Current().Push(std::move(event));
    // At most one part ends in a call, so the next begins with a later frame at the earliest.
    if (script.IsOver() && ++_part < _parts.size())
    {
        _begin = now;
        if (const std::string& deed = _parts[_part].deed; !deed.empty())
            _hands = std::make_unique<ScriptedHands>(deed, &_found);
    }
    return pictures;
}
} // namespace Game
