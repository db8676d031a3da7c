#include "activities/fishing/FishingLine.h"

#include "activities/fishing/FishingModel.h"
#include "core/Order.h"
#include "engine/math/Math.h"
#include "engine/render/LineRenderer.h"
#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(FishingLine, Order::GameUpdate + 1) // after the float

namespace
{
// Evaluates the curve by repeated interpolation.
Vector3 Bezier(std::array<Vector3, 4> points, float t)
{
    for (std::size_t count = points.size() - 1; count > 0; --count)
        for (std::size_t i = 0; i < count; ++i)
            points[i] = Math::Lerp(points[i], points[i + 1], t);
    return points[0];
}
} // namespace

void FishingLine::Awake()
{
    Hide();
}

void FishingLine::OnDisable()
{
    Hide();
}

void FishingLine::Subscribe()
{
    Listen(Model()->OnThrowLineShow, &FishingLine::OnThrowLineShow);
    Listen(Model()->OnStartFishing, &FishingLine::OnStartFishing);
    Listen(Model()->OnHookResult, &FishingLine::OnHookResult);
    Listen(Model()->OnPull, &FishingLine::OnPull);
    Listen(Model()->OnFisingSuccessful, &FishingLine::Hide);
    Listen(Model()->OnFishingFailTorn, &FishingLine::Hide);
    Listen(Model()->OnFishingFailEscape, &FishingLine::Hide);
}

void FishingLine::Show()
{
    Rebuild();
    line->SetEnabled(true);
}

void FishingLine::Hide()
{
    StopAllRoutines();
    line->SetEnabled(false);
}

void FishingLine::OnThrowLineShow(const Vector3&)
{
    BendFrom(-2 * dropPower, 0, Model()->throwTime);
    Show();
}

void FishingLine::OnStartFishing(bool isOk)
{
    if (!isOk)
        return Hide();
    BendFrom(0, dropPower, dropTime);
    Show();
}

void FishingLine::OnHookResult(bool isOk)
{
    isOk ? Tauten() : Hide();
}

void FishingLine::Tauten()
{
    StopAllRoutines();
    tanglePower = 0;
}

void FishingLine::BendFrom(float from, float to, float seconds)
{
    StopAllRoutines();
    StartRoutine(Bend(from, to, seconds));
}

Routine FishingLine::Bend(float from, float to, float seconds)
{
    for (float time = 0;; time += Time::DeltaTime())
    {
        tanglePower = Math::Lerp(from, to, dropCurve.Evaluate(Math::Clamp01(time / seconds)));
        if (time >= seconds)
            break;
        co_await NextFrame();
    }
}

void FishingLine::LateUpdate()
{
    constexpr float still = 1e-10f;
    if (!line->IsEnabled())
        return;
    if (Math::SqrMagnitude(rodPoint->Position() - wasRodPos) < still &&
        Math::SqrMagnitude(fishingFloatPoint->Position() - wasFloatPos) < still && tanglePower == wasTension)
        return;
    Rebuild();
}

Vector3 FishingLine::ControlPoint(const Vector3& from, const Vector3& to) const
{
    const Vector3 way = to - from;
    const Vector3 bend = tanglePower >= 0 ? -Math::Up : Math::Up;
    return from + Math::Normalize(Math::Lerp(way, bend, std::abs(tanglePower))) * (glm::length(way) * tangentLenght);
}

void FishingLine::Rebuild()
{
    const Vector3 rod = wasRodPos = rodPoint->Position();
    const Vector3 end = wasFloatPos = fishingFloatPoint->Position();
    wasTension = tanglePower;
    const Vector3 tangentRod = ControlPoint(rod, end);
    const Vector3 tangentFloat = ControlPoint(end, rod);
    tangentRodView->SetPosition(tangentRod);
    tangentFloatView->SetPosition(tangentFloat);

    line->points.assign(1, rod);
    for (int i = 1; i <= anglCount; ++i)
        line->points.push_back(
            Bezier({rod, tangentRod, tangentFloat, end}, static_cast<float>(i) / static_cast<float>(anglCount)));
    line->points.push_back(end);
}

void FishingLine::Describe(Fields& fields)
{
    fields("line", line);
    fields("anglCount", anglCount);
    fields("rodPoint", rodPoint);
    fields("fishingFloatPoint", fishingFloatPoint);
    fields("tangentRodView", tangentRodView);
    fields("tangentFloatView", tangentFloatView);
    fields("dropCurve", dropCurve);
    fields("dropPower", dropPower);
    fields("dropTime", dropTime);
    fields("tangentLenght", tangentLenght);
}
} // namespace Game
