/*
 * Builds a small world for each index, with its objects five metres in front of an unmoved camera.
 * Indices 0 to 9 go to Solids, 10 to 15 to Waters, and the last three show an outline, a line with
 * a particle, and the effects over the whole screen. They are meant to be drawn in ascending
 * order, because a mirror needs several pictures of water in a row.
 */
#include "engine/render/Rehearsal.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Render
{
namespace
{
World Stage()
{
    World world;
    world.camera.projection = glm::perspective(glm::radians(60.f), 1.f, 0.1f, 100.f);
    return world;
}

// The reference holds only until the next Put, which may move the instances.
Instance& Put(World& world, Surface surface, float alpha = 1)
{
    world.instances.push_back(
        {.matrix = glm::translate(Matrix4(1), Vector3(0, 0, 5)), .color = {1, 1, 1, alpha}, .surface = surface});
    return world.instances.back();
}

// Each surface by day, with shadows, and by night.
World Solids(int index)
{
    // Index 5, for example, is metal (5 / 2 = 2) by night (5 % 2 = 1).
    World world = Stage();
    if (index % 2)
        world.sun.intensity = 0;
    switch (index / 2)
    {
    case 0:
        Put(world, Surface::Solid);
        break;
    case 1:
        Put(world, Surface::Ground);
        break;
    case 2:
        Put(world, Surface::Metal);
        break;
    case 3:
        world.camera.hasSubject = true;
        // Behind the cube as seen from the camera, so that the cube hides it and has to give way.
        world.camera.subject = {0, 0, 20};
        Put(world, Surface::Solid);
        break;
    default:
        Put(world, Surface::Solid, 0.5f);
    }
    return world;
}

// Water with and without a mirror and visible depth. A mirror is drawn only once the water was seen, and then in every
// other picture.
World Waters(int index)
{
    World world = Stage();
    world.camera.seesDepth = index % 2;
    world.water.reflection = {
        .size = index / 2 ? 16 : 0, .view = world.camera.view, .projection = world.camera.projection};
    Put(world, Surface::Solid);
    Put(world, Surface::Water, 0.5f);
    return world;
}
} // namespace

World RehearsalScene(int index)
{
    constexpr int solids = 10, waters = 6;
    if (index < solids)
        return Solids(index);
    // Indices 13 to 15 all give scene 3, with mirror and depth, so that it lasts long enough for
    // its mirror to be drawn.
    if (index < solids + waters)
        return Waters(std::min(index - solids, 3));
    World world = Stage();
    // The three groups must add up to `rehearsalScenes`: 10 + 6 + 3 = 19.
    switch (index - solids - waters)
    {
    case 0:
        Put(world, Surface::Solid).outline = {1, 1, 1, 1};
        break;
    case 1:
        world.lines.push_back({.from = {0, 0, 5}, .to = {1, 0, 5}});
        world.particles.push_back({.position = {0, 0, 5}});
        break;
    default:
        world.grayscale = 1;
        world.screenColor = {1, 1, 1, 0.5f};
    }
    return world;
}

} // namespace Render
