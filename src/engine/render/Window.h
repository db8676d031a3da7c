#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/render/Picture.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Render
{

// The window in which the game is seen: draws pictures and reports what the player's hands do.
// Without a display it draws unseen, and its pictures can still be saved.
// The constructor throws std::runtime_error if nothing can be drawn at all; the game then goes on without a window.
class Window
{
public:
    struct Settings
    {
        std::string title = "Island";
        int width = 1280, height = 720;
        bool hidden = false; // draws unseen even where there is a display
        bool waitForScreen = true;
        std::optional<bool> smoothEdges; // unless set, only where a graphics chip draws
    };

    explicit Window(const Settings& settings);
    ~Window();

    Vector2 Size() const; // in pixels; follows the player's resizing
    bool IsSeen() const;  // false where there is no display, or when hidden
    void SetFullScreen(bool isFull);
    int ScreenRate() const;        // how many times a second the screen can show another picture
    void SetTimesShown(int times); // at least, of each picture: Draw waits until then. 0: it never waits
    // Adds icons (see Icons.h for their form), replacing those of the same name. Throws std::runtime_error on a fault.
    void AddIcons(std::string_view json);

    void Draw(const Picture& picture, const Meshes& meshes);
    // The last picture drawn, as a PNG or, if the file is called so, a JPG. False (and a reason) if it can't be
    // written.
    bool SavePicture(const std::filesystem::path& file, std::string& error) const;
    // The same as the content of a PNG, made smaller where it is larger than this.
    std::string Png(int maxWidth, int maxHeight) const;
    Color PixelAt(int x, int y) const; // of the last picture; y runs down

    // The next thing that happened; false when there is nothing more.
    bool NextEvent(WindowEvent& event);
    void LockPointer(bool locked); // hides it and reports endless movement
    void ShowKeyboard(bool shown); // text events come only while it is shown

    // In a small window of its own, until it is read; needs no other. Nothing happens where there is no display.
    static void Tell(const std::string& text);

private:
    struct Parts;
    struct Pixels;
    Pixels LastPicture(int maxWidth, int maxHeight) const;

    std::unique_ptr<Parts> _parts;
};

} // namespace Render
