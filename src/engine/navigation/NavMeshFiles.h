#pragma once

#include "engine/navigation/NavMeshLayers.h"

#include <filesystem>
#include <mutex>

struct NavMeshSoup;

// Keeps the ground of tiles in files, as most of a world is the same in each game. Each file is named after all that
// its ground was made from, so that it is found only while that is the same. One that is damaged or missing is made
// anew. Several threads, and several games, may use a folder at once.
class NavMeshFiles
{
public:
    static constexpr std::uint64_t forSaves = 100u << 20; // with less on the disk, the game warns the player

    // If the folder is empty, nothing is kept. `leftFree`: bytes of the disk that stay for others.
    explicit NavMeshFiles(std::filesystem::path folder, std::uint64_t leftFree = forSaves)
        : _folder(std::move(folder)),
          _leftFree(leftFree)
    {
    }

    std::vector<NavMeshLayer> ReadOrBuild(const NavMeshSoup& soup, const std::pair<int, int>& place);

private:
    const std::filesystem::path _folder;
    const std::uint64_t _leftFree;
    std::once_flag _isPrepared;
};
