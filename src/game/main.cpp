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
        return Game::Program(options).Run();
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << "\n";
        if (!options.seconds && !isatty(STDERR_FILENO)) // started from a desktop, where nobody sees the error output
            Render::Window::Tell(error.what());
        return 2;
    }
}
