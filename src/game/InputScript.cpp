/*
 * Turns the text of a script into two lists of timed entries, window events and picture files, and
 * hands them out as time passes. The constructor reads each line as a time and a command; releases
 * and glides are dated later than their line. Times may be out of order in the text, so both lists
 * are sorted once everything is read, and from then on only the read positions move. The pointer's
 * place passes from command to command in the order of the lines, not of their times.
 */
#include "game/InputScript.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace Game
{
namespace
{
using Kind = WindowEvent::Kind;

constexpr double tap = 0.1; // seconds of a short press

// Splits a line into its words.
class Words
{
public:
    explicit Words(std::string_view line) : _line(std::string(line)) {}

    // Skips white space first, so that blanks at the end of a line don't count as another word.
    bool IsAtEnd() { return (_line >> std::ws).eof(); }
    std::string Word()
    {
        std::string word;
        if (!(_line >> word))
            throw std::invalid_argument("something is missing at its end");
        return word;
    }
    double Number()
    {
        const std::string word = Word();
        std::size_t length = 0;
        double number = 0;
        try
        {
            // If this throws, the length stays 0 and the check below refuses the word. That check
            // also stops "2x", of which only one character is read, and "inf" and "nan", which
            // stod accepts.
            number = std::stod(word, &length);
        }
        catch (const std::exception&)
        {
        }
        if (length != word.size() || !std::isfinite(number))
            throw std::invalid_argument("\"" + word + "\" is no number");
        return number;
    }
    double NumberOr(double usual) { return IsAtEnd() ? usual : Number(); }
    Vector2 Point()
    {
        const double x = Number();
        return {static_cast<float>(x), static_cast<float>(Number())};
    }
    // Keeps the spaces between words, for typed texts and file names. At the end of the line it
    // gives an empty string.
    std::string Rest()
    {
        std::string rest;
        std::getline(_line >> std::ws, rest);
        return rest;
    }
    template <class Enum>
    Enum Named(const char* what)
    {
        const std::string word = Word();
        Enum value{};
        if (!ParseEnum(word, value))
            throw std::invalid_argument(std::string("there is no ") + what + " " + word);
        return value;
    }

private:
    std::istringstream _line;
};
} // namespace

InputScript::InputScript(std::string_view text)
{
    // Kept from line to line, as a time with a plus counts from the line before. Empty lines don't
    // change it.
    double time = 0;
    for (int number = 1; !text.empty(); ++number)
    {
        const std::size_t end = std::min(text.find('\n'), text.size());
        try
        {
            // The search for '#' runs through all the remaining text and may find one in a later
            // line; the smaller position keeps to this line.
            ReadLine(text.substr(0, std::min(end, text.find('#'))), time);
        }
        catch (const std::invalid_argument& error)
        {
            throw std::invalid_argument("line " + std::to_string(number) + ": " + error.what());
        }
        // The last line may lack a line break, and then end + 1 would be beyond the text.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    // The sort has to be stable: a click dates its move and its press alike, and the move must
    // stay first.
    const auto earlier = [](const auto& a, const auto& b) { return a.time < b.time; };
    std::stable_sort(_events.begin(), _events.end(), earlier);
    std::stable_sort(_pictures.begin(), _pictures.end(), earlier);
}

void InputScript::ReadLine(std::string_view line, double& time)
{
    // A plus needs no removal before the number is read, because Number takes it as a sign.
    Words words(line);
    if (words.IsAtEnd())
        return;
    // "+2" means two seconds after the previous line.
    time = line[line.find_first_not_of(" \t")] == '+' ? time + words.Number() : words.Number();
    if (time < 0)
        throw std::invalid_argument("nothing can happen before the beginning");
    ReadCommand(words.Rest(), time);
}

void InputScript::ReadCommand(std::string_view line, double time)
{
    // Each command takes the words it needs, with usual values for those that may be left out. A
    // key at 2 seconds without a duration goes down at 2 and up at 2.1.
    Words words(line);
    const std::string command = words.Word();
    if (command == "key")
    {
        const Key key = words.Named<Key>("key");
        Add(time, {.kind = Kind::KeyDown, .key = key});
        Add(time + words.NumberOr(tap), {.kind = Kind::KeyUp, .key = key});
    }
    else if (command == "button")
    {
        const MouseButton button = words.Named<MouseButton>("mouse button");
        Add(time, {.kind = Kind::MouseDown, .button = button, .position = _pointer});
        Add(time + words.NumberOr(tap), {.kind = Kind::MouseUp, .button = button, .position = _pointer});
    }
    else if (command == "look")
    {
        const Vector2 movement = words.Point();
        // The event still holds the old pointer position, from which Glide starts, so _pointer may
        // change only afterwards.
        Glide(time, words.NumberOr(0), movement, {.kind = Kind::MouseMove, .position = _pointer});
        _pointer += movement;
    }
    else if (command == "click")
    {
        const Vector2 to = words.Point();
        // The movement is measured from the old position: with the pointer at 640, 360, a click at
        // 600, 300 moves it by -40, -60.
        Add(time, {.kind = Kind::MouseMove, .position = to, .movement = to - _pointer});
        _pointer = to;
        Add(time, {.kind = Kind::MouseDown, .position = to});
        Add(time + words.NumberOr(tap), {.kind = Kind::MouseUp, .position = to});
    }
    else if (command == "drag")
    {
        const Vector2 from = words.Point(), to = words.Point();
        // The duration of the movement comes before the rest in the line, though the rest happens
        // first. With 0.3 and 0.5, a drag at 1 second presses at 1, starts to move after 1.5 and
        // lets go at 1.8.
        const double seconds = words.NumberOr(0.3);
        const double rest = words.NumberOr(0);
        Add(time, {.kind = Kind::MouseMove, .position = from, .movement = from - _pointer});
        Add(time, {.kind = Kind::MouseDown, .position = from});
        Glide(time + rest, seconds, to - from, {.kind = Kind::MouseMove, .position = from});
        Add(time + rest + seconds, {.kind = Kind::MouseUp, .position = to});
        _pointer = to;
    }
    else if (command == "touch")
    {
        // Each touch adds at least three events, so the count has grown by the next one and no
        // number comes twice in this script.
        const std::int64_t finger = std::int64_t(_events.size()) + 1; // a new finger for each touch
        const Vector2 from = words.Point();
        const Vector2 to = words.Point();
        const double seconds = words.NumberOr(tap);
        const double rest = words.NumberOr(0);
        Add(time, {.kind = Kind::FingerDown, .finger = finger, .position = from});
        Glide(time + rest, seconds, to - from, {.kind = Kind::FingerMove, .finger = finger, .position = from});
        Add(time + rest + seconds, {.kind = Kind::FingerUp, .finger = finger, .position = to});
    }
    else if (command == "wheel")
        Add(time, {.kind = Kind::MouseWheel, .movement = {0, static_cast<float>(words.Number())}});
    else if (command == "type")
        Add(time, {.kind = Kind::Text, .text = words.Rest()});
    else if (command == "keyboard")
        while (!words.IsAtEnd())
        {
            const std::string pair = words.Word();
            const std::size_t equals = std::min(pair.find('='), pair.size());
            WindowEvent name{.kind = Kind::KeyNamed};
            // Refuses a pair without "=", where equals is the whole length, and one with nothing
            // after it.
            if (equals + 1 >= pair.size() || !ParseEnum(pair.substr(0, equals), name.key))
                throw std::invalid_argument("\"" + pair + "\" names no key");
            name.text = pair.substr(equals + 1);
            Add(time, std::move(name));
        }
    else if (command == "picture")
        _pictures.push_back({time, words.Rest()});
    else
        throw std::invalid_argument("there is no command " + command);
    // Words left over are an error, so that a mistyped line isn't played in part.
    if (!words.IsAtEnd())
        throw std::invalid_argument("\"" + words.Rest() + "\" is too much");
}

void InputScript::Add(double time, WindowEvent event)
{
    _events.push_back({time, std::move(event)});
}

// Moves like a hand, a little in each frame.
void InputScript::Glide(double time, double seconds, Vector2 movement, WindowEvent event)
{
    const Vector2 from = event.position;
    // Sixty steps a second, but at least one, so that a glide of 0 seconds is a single jump. Half
    // a second makes 30 steps, and a movement of 60 becomes 2 in each.
    const int steps = std::max(1, static_cast<int>(seconds * 60));
    event.movement = movement / static_cast<float>(steps);
    for (int step = 1; step <= steps; ++step)
    {
        // Counted from the start each time, so that rounding errors don't add up.
        event.position = from + event.movement * static_cast<float>(step);
        Add(time + seconds * step / steps, event);
    }
}

// Needs the list sorted by time, as it stops at the first entry that isn't due. A long frame may
// get several at once.
template <class T>
std::vector<T> InputScript::Take(const std::vector<Timed<T>>& timed, std::size_t& next, double now)
{
    std::vector<T> due;
    for (; next < timed.size() && timed[next].time <= now; ++next)
        due.push_back(timed[next].what);
    return due;
}

std::vector<WindowEvent> InputScript::TakeEvents(double now)
{
    return Take(_events, _nextEvent, now);
}

std::vector<std::filesystem::path> InputScript::TakePictures(double now)
{
    return Take(_pictures, _nextPicture, now);
}
} // namespace Game
