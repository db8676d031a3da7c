/*
 * Opens an SDL window with an OpenGL 3.3 context, draws pictures into memory before showing them,
 * and turns SDL's events into the game's own. Draw follows the window's size, paints the world
 * into `world`, copies it to `picture` (by way of `smooth` if it is both multisampled and
 * smaller), adds the filters and the interface, and copies the result to the window. Screenshots
 * and PixelAt read `picture`, because the window's own buffer can't be relied on after a swap.
 * Drawing, reading back and freeing need the context of Parts, so they make it current first.
 */
#include "engine/render/Window.h"
#include "engine/render/Rehearsal.h"
#include "engine/render/UiPainter.h"
#include "engine/render/WorldPainter.h"
#include "engine/text/Utf8.h"

#include <dlfcn.h>
#include <epoxy/gl.h>
#include <fstream>
#include <link.h>
#include <SDL.h>
#include <stb_image_write.h>

namespace Render
{
namespace
{

// Goes by the place of a key, not by its letter, so the controls keep their positions on every
// layout. Keys without a match give Key::None, which NextEvent drops.
Key ToKey(SDL_Scancode code)
{
    // Counts on Key listing its letters, digits 1 to 9 and F1 to F12 in the same unbroken order as
    // SDL. The D key, three after A in SDL, becomes Key::A + 3.
    const auto from = [code](Key first, SDL_Scancode start) { return Key(int(first) + code - start); };
    if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z)
        return from(Key::A, SDL_SCANCODE_A);
    if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9)
        return from(Key::Digit1, SDL_SCANCODE_1);
    if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12)
        return from(Key::F1, SDL_SCANCODE_F1);
    switch (code)
    {
    // SDL puts 0 after 9, so it can't be part of the range that starts at 1.
    case SDL_SCANCODE_0:
        return Key::Digit0;
    case SDL_SCANCODE_SPACE:
        return Key::Space;
    case SDL_SCANCODE_RETURN:
    case SDL_SCANCODE_KP_ENTER:
        return Key::Enter;
    case SDL_SCANCODE_ESCAPE:
    case SDL_SCANCODE_AC_BACK:
        return Key::Escape; // the back button of a phone
    case SDL_SCANCODE_TAB:
        return Key::Tab;
    case SDL_SCANCODE_BACKSPACE:
        return Key::Backspace;
    case SDL_SCANCODE_DELETE:
        return Key::Delete;
    case SDL_SCANCODE_INSERT:
        return Key::Insert;
    case SDL_SCANCODE_HOME:
        return Key::Home;
    case SDL_SCANCODE_END:
        return Key::End;
    case SDL_SCANCODE_PAGEUP:
        return Key::PageUp;
    case SDL_SCANCODE_PAGEDOWN:
        return Key::PageDown;
    case SDL_SCANCODE_LEFT:
        return Key::Left;
    case SDL_SCANCODE_RIGHT:
        return Key::Right;
    case SDL_SCANCODE_UP:
        return Key::Up;
    case SDL_SCANCODE_DOWN:
        return Key::Down;
    case SDL_SCANCODE_LSHIFT:
        return Key::LeftShift;
    case SDL_SCANCODE_RSHIFT:
        return Key::RightShift;
    case SDL_SCANCODE_LCTRL:
        return Key::LeftControl;
    case SDL_SCANCODE_RCTRL:
        return Key::RightControl;
    case SDL_SCANCODE_LALT:
        return Key::LeftAlt;
    case SDL_SCANCODE_RALT:
        return Key::RightAlt;
    case SDL_SCANCODE_MINUS:
        return Key::Minus;
    case SDL_SCANCODE_EQUALS:
        return Key::Equals;
    case SDL_SCANCODE_COMMA:
        return Key::Comma;
    case SDL_SCANCODE_PERIOD:
        return Key::Period;
    case SDL_SCANCODE_SLASH:
        return Key::Slash;
    case SDL_SCANCODE_GRAVE:
        return Key::Backquote;
    default:
        return Key::None;
    }
}

// The letters on the player's keyboard. Keyboards with another alphabet also show Latin letters, by which players know
// the keys of games: for those it returns nothing, and the last names stay.
std::vector<WindowEvent> KeyNames()
{
    constexpr SDL_Keycode firstGreek = 0x370; // all other alphabets come after it
    std::vector<WindowEvent> names;
    for (int i = 0; i < 26; ++i)
    {
        // Asks what the current layout types at each place: on a French keyboard the place of
        // Key::Q gives 'a', so Key::Q is named "A".
        const SDL_Keycode letter = SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + i));
        // SDL sets this mask bit in the codes of keys that have no character, and an unknown key
        // has the code 0.
        if (letter <= ' ' || (letter & SDLK_SCANCODE_MASK)) // the key alone types no letter
            continue;
        // One such letter is enough to drop the names gathered so far as well, so a list never
        // mixes two alphabets.
        if (letter >= firstGreek)
            return {};
        WindowEvent& name = names.emplace_back(WindowEvent{.kind = WindowEvent::Kind::KeyNamed});
        name.key = Key(int(Key::A) + i);
        Text::AppendCharacter(name.text, Text::ToUpper(char32_t(letter)));
    }
    return names;
}

// Graphics drivers keep their own memory and threads, which would be lost if the last window unloaded the drivers.
void KeepDriversLoaded()
{
    // The names are copied first and the libraries opened after the walk, so that dlopen isn't
    // called while the loader is going through its list. The main program has an empty name and is
    // passed over.
    std::vector<std::string> names;
    const auto collect = [](dl_phdr_info* info, size_t, void* list)
    {
        static_cast<std::vector<std::string>*>(list)->push_back(info->dlpi_name);
        // Any other value would end the walk early.
        return 0;
    };
    // RTLD_NOLOAD below means that nothing new is loaded: the libraries already in the process are
    // only marked to stay. So this has to run after the context was made, when the drivers are in.
    dl_iterate_phdr(collect, &names);
    for (const std::string& name : names)
        if (!name.empty())
            dlopen(name.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
}

// Unless told otherwise, Xlib ends the process when the display refuses a request, and when it goes away.
template <class... Of>
void SetXlibHandler(const char* setter, int (*handler)(Of...))
{
    // The setter is looked up by name, so the program needs no link to Xlib. If the library isn't
    // in the process, dlopen returns null and the handler is not set.
    if (void* const xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD)) // if SDL has loaded it
        reinterpret_cast<void (*)(int (*)(Of...))>(dlsym(xlib, setter))(handler);
}

// Global because Xlib takes a plain function pointer, which can't carry a captured function.
std::function<void()> endWithoutDisplay;

// Memory to draw into: colour, and depth with stencil.
struct Target
{
    // parts[0] is the colour, parts[1] the depth with stencil. Zeros mean that nothing has been
    // made yet; OpenGL ignores the deletion of name 0, so Free may run on an unused target. Frame
    // buffer 0 is also the window's own, which Draw uses as its last target.
    unsigned frameBuffer = 0, parts[2] = {};
    int width = 0, height = 0;

    // Costs nothing while the size stays, so it can be called for each picture. The sample count
    // is not compared: a target has to be given the same count each time, which holds because
    // Parts::samples is set once, before the first use.
    void SetSize(int newWidth, int newHeight, int sampleCount)
    {
        if (newWidth == width && newHeight == height)
            return;
        Free();
        width = newWidth;
        height = newHeight;
        glGenFramebuffers(1, &frameBuffer);
        glGenRenderbuffers(2, parts);
        glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
        const GLenum formats[2] = {GL_RGBA8, GL_DEPTH24_STENCIL8};
        const GLenum places[2] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
        for (int i = 0; i < 2; ++i)
        {
            glBindRenderbuffer(GL_RENDERBUFFER, parts[i]);
            // A sample count of 0 gives ordinary storage with one value per pixel, which
            // glReadPixels and stretching copies need.
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, sampleCount, formats[i], width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, places[i], GL_RENDERBUFFER, parts[i]);
        }
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
            throw std::runtime_error("No frame buffer of this size can be had");
    }

    void Free()
    {
        glDeleteFramebuffers(1, &frameBuffer);
        glDeleteRenderbuffers(2, parts);
    }
};

// The image writer calls this again and again with pieces of the file, so it must add to the
// string and not replace it.
void Append(void* to, void* data, int size)
{
    static_cast<std::string*>(to)->append(static_cast<const char*>(data), size_t(size));
}
} // namespace

struct Window::Parts
{
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    // The size of the drawable area in pixels, at least 1 each way once FollowSize has run.
    int width = 0, height = 0;
    // Samples per pixel of `world`; 0 turns smoothing off. The other targets always have 0.
    int samples = 0;
    int timesShown = 0; // how many refreshes of the screen each picture lasts
    bool isSeen = false;
    Target world, picture;
    Target smooth; // the world after smoothing, if it is smaller than the picture
    std::unique_ptr<WorldPainter> worldPainter;
    std::unique_ptr<UiPainter> uiPainter;
    int rehearsed = 0;                 // scenes drawn so far
    std::vector<WindowEvent> keyNames; // not reported yet

    // `driver` may be null for the one that fits the machine. Returns an error, or nothing.
    std::string Open(const char* driver, const Settings& settings)
    {
        if (SDL_VideoInit(driver) != 0)
            return SDL_GetError();
        const auto goOn = [](void*, void*) { return 0; }; // SDL still tells what it couldn't do
        // Comes after SDL_VideoInit because the handler can only be set once SDL has loaded Xlib.
        // The plus sign turns the lambda into a function pointer, from which the template can
        // deduce its types.
        SetXlibHandler("XSetErrorHandler", +goOn);
        SDL_InitSubSystem(SDL_INIT_EVENTS);
        // SDL reads these attributes when it creates the window and the context, so they must be
        // set before both.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | (settings.hidden ? SDL_WINDOW_HIDDEN : 0);
        window = SDL_CreateWindow(
            settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.width, settings.height,
            flags);
        if (window)
            context = SDL_GL_CreateContext(window);
        if (context)
        {
            timesShown = settings.waitForScreen ? 1 : 0;
            SDL_GL_SetSwapInterval(timesShown);
            // SDL may start with text input switched on. From here on, Text events wait for
            // ShowKeyboard(true).
            SDL_StopTextInput();
            return {};
        }
        // Read before Close, whose own SDL calls could replace the message. A failed window also
        // ends here, since the context then stayed null.
        const std::string error = SDL_GetError();
        Close();
        return error;
    }

    void Close()
    {
        if (context)
            SDL_GL_DeleteContext(context);
        if (window)
            SDL_DestroyWindow(window);
        // The null context tells ~Parts that there is nothing left to free, so a failed Open isn't
        // closed twice.
        context = nullptr;
        window = nullptr;
        SDL_VideoQuit();
        SDL_QuitSubSystem(SDL_INIT_EVENTS);
    }

    void FollowSize()
    {
        int newWidth = 0, newHeight = 0;
        SDL_GL_GetDrawableSize(window, &newWidth, &newHeight);
        // Keeps the size from reaching 0, by which DrawWorld and LastPicture would divide.
        newWidth = std::max(newWidth, 1);
        newHeight = std::max(newHeight, 1);
        width = newWidth;
        height = newHeight;
        picture.SetSize(width, height, 0);
    }

    // Leaves the finished world in `picture`, at full size. shown.resolution limits the shorter
    // side: with 540 in a window of 1920 by 1080 the share is 0.5, and the world is drawn at 960
    // by 540 and stretched. A resolution of 0 or less, or one above the window's, means full size.
    void DrawWorld(const World& shown, const Meshes& meshes)
    {
        const int shortSide = std::min(width, height);
        const double share = shown.resolution > 0 ? std::min(double(shown.resolution) / shortSide, 1.0) : 1;
        world.SetSize(std::max(int(width * share), 1), std::max(int(height * share), 1), samples);
        worldPainter->Draw(shown, meshes, world.frameBuffer, world.width, world.height);
        if (samples > 0 && share < 1) // samples can't be merged and stretched in one step
        {
            smooth.SetSize(world.width, world.height, 0);
            Copy(world, smooth);
            Copy(smooth, picture);
        }
        else
            Copy(world, picture);
    }

    // Draws the next rehearsal scene the way a real one is drawn, filters included. It takes the
    // resolution of the real picture so that `world` keeps its size and isn't freed and made anew
    // twice per picture.
    void Rehearse(int resolution)
    {
        World scene = RehearsalScene(rehearsed++);
        scene.resolution = resolution;
        DrawWorld(scene, {});
        glBindFramebuffer(GL_FRAMEBUFFER, picture.frameBuffer);
        worldPainter->DrawFilters(scene, width, height);
    }

    // Copies colour only, stretching it if the sizes differ. A multisampled source must have the
    // size of its target, or OpenGL refuses the copy.
    static void Copy(const Target& from, const Target& to)
    {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from.frameBuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frameBuffer);
        glBlitFramebuffer(
            0, 0, from.width, from.height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT,
            from.width == to.width ? GL_NEAREST : GL_LINEAR);
    }

    // The painters and targets go while the context still exists and is current. Left to the
    // members' own destructors, the painters would be destroyed after Close.
    ~Parts()
    {
        if (!context)
            return;
        SDL_GL_MakeCurrent(window, context);
        worldPainter.reset();
        uiPainter.reset();
        world.Free();
        smooth.Free();
        picture.Free();
        Close();
    }
};

Window::Window(const Settings& settings) : _parts(std::make_unique<Parts>())
{
    if (const std::string error = _parts->Open(settings.hidden ? "offscreen" : nullptr, settings); !error.empty())
        throw std::runtime_error(
            "The game can't draw here: " + error +
            "\nIt needs OpenGL 3.3. Where the graphics card doesn't have it, the processor can draw, slower:\n"
            "    LIBGL_ALWAYS_SOFTWARE=1 ./play");
    // Hidden windows use the offscreen driver, but SDL can also be told from outside to use a
    // driver without a screen, so the driver in use decides and not the setting.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    _parts->isSeen = driver != "offscreen" && driver != "dummy";
    KeepDriversLoaded();
    // Smooth edges cost too much where the processor does the drawing.
    const std::string renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const bool software = renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos;
    // An explicit setting wins; without one, smoothing is on unless a software renderer was found.
    _parts->samples = settings.smoothEdges.value_or(!software) ? 4 : 0;
    _parts->worldPainter = std::make_unique<WorldPainter>();
    _parts->uiPainter = std::make_unique<UiPainter>();
    _parts->FollowSize();
    _parts->keyNames = KeyNames();
}

// Defined here, where Parts is complete, because unique_ptr must know the type it deletes.
Window::~Window() = default;

// The size as of the last Draw or the constructor; a resize shows here only after the next Draw.
Vector2 Window::Size() const
{
    return {_parts->width, _parts->height};
}

bool Window::IsSeen() const
{
    return _parts->isSeen;
}

void Window::SetFullScreen(bool isFull)
{
    SDL_SetWindowFullscreen(_parts->window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::Hide()
{
    SDL_HideWindow(_parts->window);
}

int Window::ScreenRate() const
{
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_parts->window), &mode);
    // The mode starts zeroed, so a failed query, like a screen that doesn't tell its rate, ends up
    // as 60.
    return mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

// 0 doesn't wait for the screen, 1 shows a new picture at each refresh, and 2 at every second one,
// which makes 30 a second on a screen of 60. SDL is only called when the number changes.
void Window::SetTimesShown(int times)
{
    if (std::exchange(_parts->timesShown, times) != times)
        SDL_GL_SetSwapInterval(times);
}

void Window::EndWithoutDisplay(std::function<void()> end)
{
    // Stored before the handler is set, so that the handler can't meet an empty function. `end`
    // must do all that is needed before it returns, since Xlib by default ends the process
    // afterwards.
    endWithoutDisplay = std::move(end);
    SetXlibHandler(
        "XSetIOErrorHandler",
        +[](void*)
        {
            endWithoutDisplay();
            return 0;
        });
}

void Window::AddIcons(std::string_view json)
{
    _parts->uiPainter->AddIcons(ReadIcons(json));
}

void Window::Draw(const Picture& picture, const Meshes& meshes)
{
    Parts& parts = *_parts;
    SDL_GL_MakeCurrent(parts.window, parts.context);
    parts.FollowSize();
    const int width = parts.width, height = parts.height;
    // One scene per Draw, which spreads the work over several pictures. The real world is drawn
    // over it below, so the rehearsal never reaches the window.
    if (!picture.world.visible && parts.rehearsed < rehearsalScenes) // hidden by the loading screen
        parts.Rehearse(picture.world.resolution);
    parts.DrawWorld(picture.world, meshes);
    // The copy in DrawWorld left different buffers bound for reading and drawing; this binds
    // `picture` for both.
    glBindFramebuffer(GL_FRAMEBUFFER, parts.picture.frameBuffer);
    parts.worldPainter->DrawFilters(picture.world, width, height);
    parts.uiPainter->Draw(picture.ui, width, height);
    // A Target without a frame buffer name stands for the window itself. The sizes are equal, so
    // pixels are copied unchanged.
    Parts::Copy(parts.picture, {.width = width, .height = height});
    SDL_GL_SwapWindow(parts.window);
}

struct Window::Pixels
{
    int width, height;
    std::vector<uint8_t> colors; // red, green, blue; from the upper left corner
};

// Reads back the last picture, shrunk to fit both limits with its proportions kept, and never
// enlarged. With limits of 480 by 480, a picture of 1920 by 1080 has a share of 0.25 and comes out
// as 480 by 270, each pixel the mean of 4 by 4.
Window::Pixels Window::LastPicture(int maxWidth, int maxHeight) const
{
    const Parts& parts = *_parts;
    SDL_GL_MakeCurrent(parts.window, parts.context);
    std::vector<uint8_t> pixels(size_t(parts.width) * size_t(parts.height) * 3);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, parts.picture.frameBuffer);
    // By default OpenGL pads rows to a multiple of 4 bytes. At a width of 1366 a row has 4098
    // bytes and would take 4100, running past the end of the buffer.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, parts.width, parts.height, GL_RGB, GL_UNSIGNED_BYTE, pixels.data());

    const float share = std::min({float(maxWidth) / float(parts.width), float(maxHeight) / float(parts.height), 1.f});
    const int width = std::max(int(float(parts.width) * share), 1),
              height = std::max(int(float(parts.height) * share), 1);
    std::vector<uint8_t> smaller(size_t(width) * size_t(height) * 3);
    for (int y = 0; y < height;
         ++y) // each pixel is the mean of those it covers; the first row comes last in the buffer
        for (int x = 0; x < width; ++x)
        {
            const int left = x * parts.width / width, right = std::max((x + 1) * parts.width / width, left + 1);
            // Turns the picture over, as OpenGL counts rows from the bottom. Shrinking 1080 rows
            // to 270, y = 0 covers rows 1076 to 1079, the top ones. The max keeps at least one
            // row, so the division below is never by 0.
            const int low = (height - 1 - y) * parts.height / height,
                      high = std::max((height - y) * parts.height / height, low + 1);
            for (int channel = 0; channel < 3; ++channel)
            {
                int sum = 0;
                for (int row = low; row < high; ++row)
                    for (int column = left; column < right; ++column)
                        sum += pixels[size_t((row * parts.width + column) * 3 + channel)];
                smaller[size_t((y * width + x) * 3 + channel)] = uint8_t(sum / ((high - low) * (right - left)));
            }
        }
    return {width, height, std::move(smaller)};
}

// Exactly ".jpg" gives a JPEG; any other ending, or none, gives a PNG. `error` is only touched on
// failure.
bool Window::SavePicture(const std::filesystem::path& file, std::string& error) const
{
    std::string content;
    if (file.extension() == ".jpg")
    {
        const Pixels pixels = LastPicture(_parts->width, _parts->height);
        stbi_write_jpg_to_func(Append, &content, pixels.width, pixels.height, 3, pixels.colors.data(), 88);
    }
    else
        content = Png(_parts->width, _parts->height);
    std::ofstream stream(file, std::ios::binary);
    // Flushing brings a full disk to light before success is reported. A file that couldn't be
    // opened fails here as well.
    if (stream.write(content.data(), std::streamsize(content.size())).flush())
        return true;
    error = "The picture can't be written to " + file.string();
    return false;
}

std::string Window::Png(int maxWidth, int maxHeight) const
{
    const Pixels pixels = LastPicture(maxWidth, maxHeight);
    std::string content;
    stbi_write_png_to_func(Append, &content, pixels.width, pixels.height, 3, pixels.colors.data(), pixels.width * 3);
    return content;
}

// Counts x and y from the upper left corner, in pixels of the last picture; both must lie inside
// it. Row 0 is therefore height - 1 for OpenGL.
Color Window::PixelAt(int x, int y) const
{
    uint8_t pixel[4] = {};
    SDL_GL_MakeCurrent(_parts->window, _parts->context);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _parts->picture.frameBuffer);
    glReadPixels(x, _parts->height - 1 - y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
}

// Call until it returns false, after which `event` holds nothing of use. Waiting key names are
// handed out before SDL's queue, the last letter first. SDL events the game has no use for are
// skipped within the loop.
bool Window::NextEvent(WindowEvent& event)
{
    using Kind = WindowEvent::Kind;
    if (std::vector<WindowEvent>& names = _parts->keyNames; !names.empty())
    {
        event = std::move(names.back());
        names.pop_back();
        return true;
    }
    const Vector2 size = Size();
    SDL_Event from;
    while (SDL_PollEvent(&from))
    {
        // Clears what a skipped event may have left behind.
        event = {};
        switch (from.type)
        {
        case SDL_QUIT:
            event.kind = Kind::Quit;
            return true;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            event.kind = from.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp;
            event.key = ToKey(from.key.keysym.scancode);
            event.repeated = from.key.repeat != 0;
            // Otherwise many desktops take a click with Alt as their own, to move the window.
            if (event.key == Key::LeftAlt || event.key == Key::RightAlt)
                SDL_SetWindowMouseGrab(_parts->window, event.kind == Kind::KeyDown ? SDL_TRUE : SDL_FALSE);
            if (event.key == Key::None)
                continue;
            return true;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            // Also leaves out the extra side buttons, which SDL numbers above the right one.
            if (from.button.which == SDL_TOUCH_MOUSEID || from.button.button > SDL_BUTTON_RIGHT)
                continue; // these come as finger events, too
            event.kind = from.type == SDL_MOUSEBUTTONDOWN ? Kind::MouseDown : Kind::MouseUp;
            event.button = from.button.button == SDL_BUTTON_LEFT    ? MouseButton::Left
                           : from.button.button == SDL_BUTTON_RIGHT ? MouseButton::Right
                                                                    : MouseButton::Middle;
            event.position = {from.button.x, from.button.y};
            return true;
        case SDL_MOUSEMOTION:
            if (from.motion.which == SDL_TOUCH_MOUSEID)
                continue;
            event.kind = Kind::MouseMove;
            event.position = {from.motion.x, from.motion.y};
            event.movement = {from.motion.xrel, from.motion.yrel};
            return true;
        case SDL_MOUSEWHEEL:
        {
            event.kind = Kind::MouseWheel;
            int x = 0, y = 0;
            // The place of the pointer is asked for separately, so that scrolling can be matched
            // to what lies under it.
            SDL_GetMouseState(&x, &y);
            event.position = {x, y};
            event.movement = {from.wheel.preciseX, from.wheel.preciseY};
            return true;
        }
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION:
            event.kind = from.type == SDL_FINGERDOWN ? Kind::FingerDown
                         : from.type == SDL_FINGERUP ? Kind::FingerUp
                                                     : Kind::FingerMove;
            event.finger = from.tfinger.fingerId;
            // SDL gives fingers as shares of the window from 0 to 1: 0.5 across a width of 1920 is
            // 960.
            event.position = Vector2(from.tfinger.x, from.tfinger.y) * size;
            event.movement = Vector2(from.tfinger.dx, from.tfinger.dy) * size;
            return true;
        case SDL_KEYMAPCHANGED:
            _parts->keyNames = KeyNames();
            // Hands out the first new name, or goes on with the queue if the new layout gave none.
            return NextEvent(event);
        case SDL_TEXTINPUT:
            event.kind = Kind::Text;
            event.text = from.text.text;
            return true;
        case SDL_WINDOWEVENT:
            if (from.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
                event.kind = Kind::FocusGained;
            else if (from.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            {
                event.kind = Kind::FocusLost;
                // Ends the grab taken for Alt even if the release of the key never arrives here.
                SDL_SetWindowMouseGrab(_parts->window, SDL_FALSE);
            }
            else if (from.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            {
                event.kind = Kind::Resized;
                // Only reports the new size; the targets follow in the next Draw.
                event.position = {from.window.data1, from.window.data2};
            }
            else if (from.window.event == SDL_WINDOWEVENT_MINIMIZED)
                event.kind = Kind::Minimized;
            else if (from.window.event == SDL_WINDOWEVENT_RESTORED)
                event.kind = Kind::Restored;
            else
                continue;
            return true;
        default:
            continue;
        }
    }
    return false;
}

void Window::LockPointer(bool locked)
{
    // In relative mode SDL hides the pointer and goes on reporting movement at the window's edge,
    // so MouseMove's `movement` is what counts then.
    SDL_SetRelativeMouseMode(locked ? SDL_TRUE : SDL_FALSE);
}

void Window::Tell(const std::string& text)
{
    // Uses neither Parts nor a parent window, so it can also report that no window could be
    // opened. The title is the default one of Settings.
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, Settings().title.c_str(), text.c_str(), nullptr);
}

// Also switches typed text on and off where there is a real keyboard: Kind::Text events come only
// while this is on.
void Window::ShowKeyboard(bool shown)
{
    if (shown)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

} // namespace Render
