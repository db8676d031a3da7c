#pragma once

#include "engine/input/WindowEvents.h"

#include <filesystem>
#include <string_view>
#include <vector>

namespace Game
{

// Plays the game by a script: key presses, mouse moves and touches at set times, and pictures taken on the way. For
// demos, and to see a feature without playing up to it each time. docs/playing-by-script.md lists the commands.
class InputScript
{
public:
    InputScript() = default;
    // Throws std::invalid_argument with the number of the line and the error in it.
    explicit InputScript(std::string_view text);

    // Return everything that is due at this time of play, in order and only once.
    std::vector<WindowEvent> TakeEvents(double now);
    std::vector<std::filesystem::path> TakePictures(double now);

    bool HasPictures() const { return !_pictures.empty(); }
    bool IsOver() const { return _nextEvent == _events.size() && _nextPicture == _pictures.size(); }

private:
    template <class T>
    struct Timed
    {
        double time;
        T what;
    };
    template <class T>
    static std::vector<T> Take(const std::vector<Timed<T>>& timed, std::size_t& next, double now);
    void ReadLine(std::string_view line, double& time);
    void ReadCommand(std::string_view line, double time);
    void Add(double time, WindowEvent event);
    void Glide(double time, double seconds, Vector2 movement, WindowEvent event);

    std::vector<Timed<WindowEvent>> _events;
    std::vector<Timed<std::filesystem::path>> _pictures;
    std::size_t _nextEvent = 0, _nextPicture = 0;
    Vector2 _pointer{640, 360};
};
} // namespace Game
