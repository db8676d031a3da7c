#pragma once

#include "engine/render/GivingWay.h"

#include <span>
#include <vector>

namespace Render
{
class WorldView;

constexpr float smallest = 0.012f; // smaller things aren't drawn far away: their radius for one metre of distance

// The instances that a picture shows, sorted by how they are drawn. Ordinary solid ones are listed with their meshes.
struct VisibleInstances
{
    void Sort(WorldView& view, const World& world);

    struct Far
    {
        float away;
        uint32_t index;
    };
    struct Opened
    {
        uint32_t instance;
        Opening opening;
    };
    std::vector<uint32_t> water;
    std::vector<Far> clear; // transparent instances, the farthest first
    std::vector<Far> kinds; // visible meshes, the nearest first, so that the pixels they hide aren't shaded
    std::vector<uint32_t> outlined;
    std::vector<Opened> opened; // instances in the way with their own hole, as large or aimed at

private:
    void SortMeshes(WorldView& view);
};

} // namespace Render
