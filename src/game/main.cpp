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
        [[maybe_unused]] static const Game::Program* const ended = program.release();
        return result; // the memory of a large home goes at once with the process, faster than piece by piece
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << "\n";
        if (!options.seconds && !isatty(STDERR_FILENO)) // started from a desktop, where nobody sees the error output
            Render::Window::Tell(error.what());
        return 2;
    }
}
