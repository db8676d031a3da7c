#include "engine/render/Window.h"
#include "game/Program.h"

#include <iostream>
#include <unistd.h>

int main(int count, char** arguments)
{
    Game::Options options;
    try
    {
        options = Game::Options::Parse({arguments + 1, arguments + count});
        if (options.wantsHelp)
        {
            std::cout << Game::Options::Help();
            return 0;
        }
        auto program = std::make_unique<Game::Program>(options);
        const int result = program->Run();
        // The memory of a large home goes at once with the process, faster than piece by piece. The pointer is
        // volatile so that it is really kept: otherwise the sanitizers report all of it as lost.
        [[maybe_unused]] static Game::Program* volatile ended = program.release();
        return result;
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << "\n";
        if (!options.seconds && !isatty(STDERR_FILENO)) // started from a desktop, where nobody sees the error output
            Render::Window::Tell(error.what());
        return 2;
    }
}
