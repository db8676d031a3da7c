#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/render/Picture.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Render
{

// The window that shows the game: it draws pictures and reports the player's input.
// Without a display it draws unseen, and its pictures can still be saved.
// The constructor throws std::runtime_error if nothing can be drawn at all; the game then goes on without a window.
class Window
{
public:
    struct Settings
    {
        std::string title = "Island";
        int width = 1280, height = 720;
        bool hidden = false; // draws unseen even if there is a display
        bool waitForScreen = true;
        std::optional<bool> smoothEdges; // if unset, only with a graphics chip
    };

    explicit Window(const Settings& settings);
    ~Window();

    Vector2 Size() const; // in pixels; follows the player's resizing
    bool IsSeen() const;  // false where there is no display, or when hidden
    void SetFullScreen(bool isFull);
    void Hide();
    int ScreenRate() const;        // how many new pictures a second the screen can show
    void SetTimesShown(int times); // each picture lasts at least as many refreshes of the screen. 0: Draw never waits
    // If the display goes away, this function is called and must end the process, without using or freeing the window.
    // Wayland's reports Kind::Quit instead.
    void EndWithoutDisplay(std::function<void()> end);
    // Adds icons (see Icons.h for their form), replacing those of the same name. Throws std::runtime_error on a fault.
    void AddIcons(std::string_view json);

    void Draw(const Picture& picture, const Meshes& meshes);
    // Saves the last picture drawn, as a JPG if the file has that ending, else as a PNG. Returns false, and a reason,
    // if it can't be written.
    bool SavePicture(const std::filesystem::path& file, std::string& error) const;
    // The last picture as the content of a PNG, shrunk to fit this size.
    std::string Png(int maxWidth, int maxHeight) const;
    Color PixelAt(int x, int y) const; // of the last picture; y runs down

    // Takes the next event; false when there are no more.
    bool NextEvent(WindowEvent& event);
    void LockPointer(bool locked); // hides the pointer and reports its movement without end
    void ShowKeyboard(bool shown); // text events come only while it is shown

    // Shows a message in a small window until the player closes it. Needs no Window; does nothing without a display.
    static void Tell(const std::string& text);

private:
    struct Parts;
    struct Pixels;
    Pixels LastPicture(int maxWidth, int maxHeight) const;

    std::unique_ptr<Parts> _parts;
};

} // namespace Render
