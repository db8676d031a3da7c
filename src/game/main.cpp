#include "game/Program.h"

#include <iostream>

int main(int count, char** arguments)
{
    try
    {
        const Game::Options options = Game::Options::Parse({arguments + 1, arguments + count});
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
        return 2;
    }
}
