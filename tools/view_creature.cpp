// Draws the motions of a creature's figure, to check them without playing:
//     view_creature OUT.png TEMPLATE CLIP... [--size WIDTHxHEIGHT] [--turn DEGREES]
// Each clip is a row of pictures from its start to its end. The figure is the object below the template's Animator.

#include "control/combat/Lunge.h"
#include "creatures/Outfit.h"
#include "engine/animation/Animator.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/scene/Template.h"

#include <cstdio>

namespace
{
// Pictures in a row. The first shows the start of the clip and the last its end, so there are 7
// steps between them.
constexpr int columns = 8;

struct View
{
    std::vector<std::string> names; // the template, then clips
    // A height of 0 lets Draw choose one that makes the cells square: 1600 wide with 3 clips gives
    // 1600 * 3 / 8 = 600.
    Vector2 size{1600, 0};
    float turn = 55; // degrees that the figures are turned to the side
};

// Estimates how far the figure extends from its origin, and at least 0.3. Each renderer counts
// with the distance of its centre plus 0.7 of its half diagonal: a centre at height 1 with extents
// (0.3, 1, 0.3) gives 1 + 1.09 * 0.7, about 1.76. Draw adds a quarter and uses the result as the
// spacing of the grid.
float Reach(const GameObject& figure)
{
    float reach = 0.3f;
    for (const Ref<Renderer>& renderer : figure.GetComponentsInChildren<Renderer>(true))
    {
        const Bounds bounds = renderer->GetBounds();
        reach = std::max({reach, glm::length(bounds.center) + glm::length(bounds.extents) * 0.7f});
    }
    return reach;
}

void Draw(const char* out, View view)
{
    Application application({.isStepped = true});
    const Ref<GameObject> creature = Assets::Current().FindTemplate(view.names.front());
    const Ref<Animator> animator = creature->GetComponentInChildren<Animator>(true);
    if (!animator)
        throw std::runtime_error("it has no Animator");
    const float reach = Reach(animator->GetGameObject()) * 1.25f;
    const std::size_t rows = view.names.size() - 1;
    for (std::size_t row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            // The copy stays inactive until the unwanted components are gone, so they are removed
            // before the figure is active. The copied Animator goes too, which leaves the pose to
            // the clip written below.
            GameObject& figure = InstantiateInactive(animator->GetGameObject());
            for (const Ref<Component>& component : figure.GetComponentsInChildren<Component>(true))
                if (!dynamic_cast<Renderer*>(component.Get()) && !dynamic_cast<Transform*>(component.Get()) &&
                    !dynamic_cast<Game::FigureOutfit*>(component.Get()) && !dynamic_cast<Lunge*>(component.Get()))
                    DestroyNow(component); // the figure only has to be visible
            figure.SetActive(true);
            const Ref<AnimationClip> clip = Assets::Current().Find<AnimationClip>(view.names[row + 1]);
            // Divided by 7, so that the last column gets the exact end: a clip of 1.4 seconds is
            // shown at 0, 0.2, 0.4 and so on to 1.4.
            BoundClip(figure, *clip).Write(clip->length * static_cast<float>(column) / (columns - 1));
            figure.GetTransform().SetPosition(
                {reach * static_cast<float>(column), -reach * static_cast<float>(row), 0});
            figure.GetTransform().SetRotation(Math::FromEuler(0, view.turn, 0));
            GameObject& floor = GameObject::Make("floor");
            floor.GetTransform().SetPosition(figure.GetTransform().Position());
            // As wide as the spacing, so the floors of a row join into one strip.
            floor.AddComponent<MeshRenderer>().SetShape(MeshRenderer::Shape::Box, {reach, 0.01f, reach * 0.8f});
            floor.GetComponent<MeshRenderer>()->SetColor({0.55f, 0.6f, 0.45f, 1});
        }
    if (view.size.y == 0)
        view.size.y = view.size.x * static_cast<float>(rows) / columns;
    Screen::Current().SetSize(view.size);
    constexpr float distance = 40;
    const float height = reach * static_cast<float>(rows);
    GameObject& eye = GameObject::Make("eye");
    auto& camera = eye.AddComponent<Camera>();
    // The angle at which the height of all rows just fills the picture from this distance: a
    // height of 8 gives 2 * atan(4 / 40), about 11.4 degrees. Being far away with a narrow angle
    // keeps the perspective weak, so figures at the edges look much like those in the middle.
    camera.fieldOfView = glm::degrees(2 * std::atan(height / 2 / distance));
    camera.clear = Camera::Clear::Color;
    camera.backgroundColor = {0.55f, 0.68f, 0.78f, 1};
    // Leaves 0.85 of a cell above a figure's origin and 0.15 below it. The eye is then raised by
    // 0.12 * 40 = 4.8 to look down on the floors a little.
    const Vector3 middle(reach * (columns - 1) / 2, reach * 0.85f - height / 2, 0);
    eye.GetTransform().SetPosition(middle + Vector3(0, distance * 0.12f, -distance));
    eye.GetTransform().LookAt(middle);
    GameObject& sun = GameObject::Make("sun");
    sun.GetTransform().SetRotation(Math::FromEuler(40, 25, 0));
    sun.AddComponent<Light>().kind = Light::Kind::Sun;
    application.RunFrame();
    Render::Window window(
        {.width = static_cast<int>(view.size.x), .height = static_cast<int>(view.size.y), .hidden = true});
    window.Draw(Drawing::Current().Look(), Drawing::Current().Meshes());
    if (std::string error; !window.SavePicture(out, error))
        throw std::runtime_error(error);
}
} // namespace

int main(int count, char** arguments)
{
    View view;
    // An option counts only if a value follows; everything else is a name. A size without a
    // height, such as 800, leaves the height at 0 for Draw to work out.
    for (int i = 2; i < count; ++i)
        if (const std::string_view name = arguments[i]; name == "--size" && i + 1 < count)
            std::sscanf(arguments[++i], "%fx%f", &view.size.x, &view.size.y);
        else if (name == "--turn" && i + 1 < count)
            view.turn = std::strtof(arguments[++i], nullptr);
        else
            view.names.emplace_back(name);
    // A template and at least one clip are needed, so Draw has at least one row to divide the
    // picture by.
    if (view.names.size() < 2)
    {
        std::puts("view_creature OUT.png TEMPLATE CLIP... [--size WIDTHxHEIGHT] [--turn DEGREES]");
        return 1;
    }
    try
    {
        Draw(arguments[1], view);
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
