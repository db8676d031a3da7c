/*
 * Times the engine's basic costs per component: raising an event to 0, 1 or 10 listeners, and a
 * frame that updates ten thousand components. Counter's methods only add to a number, so that
 * little but the calling is measured.
 */
#include "engine/Application.h"

#include <benchmark/benchmark.h>

namespace
{
class Counter : public Component
{
public:
    void Update() override { ++frames; }
    void Hear(int value) { heard += value; }
    int frames = 0, heard = 0;
};

void RaiseEvent(benchmark::State& state)
{
    Application application{{.isStepped = true}};
    Event<int> event;
    for (int i = 0; i < state.range(0); ++i)
        event.Add(&GameObject::Make("listener").AddComponent<Counter>(), &Counter::Hear);
    for (auto _ : state)
        event(1);
}
BENCHMARK(RaiseEvent)->Arg(0)->Arg(1)->Arg(10);

void UpdateTenThousandComponents(benchmark::State& state)
{
    Application application{{.isStepped = true}};
    for (int i = 0; i < 10000; ++i)
        GameObject::Make("counter").AddComponent<Counter>();
    // Runs one frame untimed, so that what the new components need at their start stays out of the
    // result.
    application.RunFrame();
    for (auto _ : state)
        application.RunFrame();
}
BENCHMARK(UpdateTenThousandComponents)->Unit(benchmark::kMicrosecond);
} // namespace
