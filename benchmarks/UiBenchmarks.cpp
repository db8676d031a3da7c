/*
 * Measures with Google Benchmark what a HUD costs while nothing in it changes. Both benchmarks
 * build the scene and run one frame before the timed loop, so setup isn't counted; one then times
 * whole frames, the other only painting.
 */
#include "engine/input/Input.h"
#include "engine/render/Picture.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

#include <benchmark/benchmark.h>

namespace
{
// 100 panels with a picture, a text, an icon and a button each, under a pointer that doesn't move.
struct Hud
{
    Hud()
    {
        GameObject& canvas = GameObject::Make("HUD");
        canvas.AddComponent<Canvas>().SetReferenceSize({1280, 720});
        for (int i = 0; i < 100; ++i)
        {
            GameObject& panel = GameObject::Make("Panel", canvas.GetTransform());
            // Ten columns by ten rows around the origin: panel 37 is in column 7 and row 3, so it
            // goes to (250, -90).
            panel.AddComponent<RectTransform>().SetAnchoredPosition({i % 10 * 100 - 450, i / 10 * 60 - 270});
            panel.AddComponent<Image>();
            GameObject::Make("Text", panel.GetTransform()).AddComponent<Label>().SetText("Wood 12/20");
            GameObject::Make("Icon", panel.GetTransform()).AddComponent<Image>().SetSprite("wood");
            GameObject& button = GameObject::Make("Button", panel.GetTransform());
            button.AddComponent<Image>();
            button.AddComponent<Button>();
        }
        WindowEvent event;
        event.kind = WindowEvent::Kind::MouseMove;
        event.position = {5, 5};
        Input::Current().Push(event);
        application.Run(1);
    }
    // Its initializer runs before the constructor's body, so the application exists when the first
    // object is made.
    Application application{{.isStepped = true}};
};

void QuietHudFrame(benchmark::State& state)
{
    Hud hud;
    for (auto _ : state)
        hud.application.RunFrame();
}
BENCHMARK(QuietHudFrame);

void QuietHudPaint(benchmark::State& state)
{
    Hud hud;
    Render::UiList list;
    for (auto _ : state)
    {
        // Emptied in each iteration, so the clearing is part of the measured time.
        list.Clear();
        Ui::Current().Paint(list);
    }
}
BENCHMARK(QuietHudPaint);
} // namespace
