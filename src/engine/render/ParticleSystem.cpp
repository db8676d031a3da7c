/*
 * Draws particles without storing them: their number, age and path are worked out anew from a few
 * points in time. Play, Stop, Clear and SetEmission only move these times. ForEachParticle finds
 * which particles are alive, and Show seeds its random numbers with the particle's number, so each
 * keeps its path from frame to frame.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/math/Math.h"
#include "engine/render/Picture.h"
#include "engine/time/Time.h"

REGISTER_TYPE(ParticleSystem)

template <class Call>
void ParticleSystem::ForEach(bool withChildren, Call call)
{
    if (!withChildren)
        return call(*this);
    for (const Ref<ParticleSystem>& system : GetGameObject().GetComponentsInChildren<ParticleSystem>())
        call(*system);
}

void ParticleSystem::Play(bool withChildren)
{
    ForEach(
        withChildren,
        [](ParticleSystem& system)
        {
            // Play doesn't restart a running system. One that isn't looping and has passed its
            // duration no longer counts as playing and starts again.
            if (system.IsPlaying())
                return;
            // Both must be set before BeginEmission, which reads them.
            system._isPlaying = true;
            system._startedAt = system.Now();
            system.BeginEmission();
        });
}

void ParticleSystem::Stop(bool withChildren)
{
    ForEach(
        withChildren,
        [](ParticleSystem& system)
        {
            // Only births end here; living particles fly on until their lifetime is over.
            system.EndEmission();
            system._isPlaying = false;
        });
}

void ParticleSystem::Clear(bool withChildren)
{
    ForEach(withChildren, [](ParticleSystem& system) { system._clearedAt = system.Now(); });
}

void ParticleSystem::StopAndClear(bool withChildren)
{
    Stop(withChildren);
    Clear(withChildren);
}

void ParticleSystem::Restart(bool withChildren)
{
    StopAndClear(withChildren);
    Play(withChildren);
}

void ParticleSystem::SetEmission(bool isOn)
{
    // Setting the same state again must not begin a new emission, which would bring another burst.
    if (std::exchange(_isEmissionOn, isOn) == isOn)
        return;
    if (isOn)
        BeginEmission();
    else
        EndEmission();
}

void ParticleSystem::BeginEmission()
{
    if (!IsPlaying() || !_isEmissionOn)
        return;
    _emitsFrom = Now();
    // Emission switched on again keeps the original end: started at 10 with duration 5 and resumed
    // at 12, it still ends at 15.
    _emitsTo = isLooping ? std::numeric_limits<double>::infinity() : _startedAt + duration;
}

void ParticleSystem::EndEmission()
{
    // The smaller time wins, so a late Stop can't prolong an emission that is already over.
    _emitsTo = std::min(_emitsTo, Now());
}

double ParticleSystem::Now() const
{
    return usesRealTime ? Time::UnscaledNow() : Time::Now();
}

bool ParticleSystem::IsPlaying() const
{
    return _isPlaying && (isLooping || Now() < _startedAt + duration);
}

template <class Call>
void ParticleSystem::ForEachParticle(Call call) const
{
    const double now = Now();
    // The burst is born at _emitsFrom. With >= it survives a Clear at the same instant, as in
    // Restart. Its negative numbers keep its seeds apart from those of the stream, which counts
    // from 0.
    if (now - _emitsFrom < lifetime && _emitsFrom >= _clearedAt)
        for (int i = 0; i < burst; ++i)
            call(-1 - i, static_cast<float>(now - _emitsFrom));
    if (rate <= 0)
        return;
    const double first = std::max({_emitsFrom, _clearedAt, now - lifetime}), last = std::min(now, _emitsTo);
    if (first >= last)
        return;
    // Starts at the oldest particle still alive. With _emitsFrom 10, rate 4, lifetime 1 and now
    // 12, i runs from 4 to 7, for births at 11, 11.25, 11.5 and 11.75.
    for (auto i = static_cast<std::int64_t>(std::ceil((first - _emitsFrom) * rate));; ++i)
    {
        const double bornAt = _emitsFrom + static_cast<double>(i) / rate;
        if (bornAt >= last)
            return;
        call(i, static_cast<float>(now - bornAt));
    }
}

int ParticleSystem::ParticleCount() const
{
    int count = 0;
    ForEachParticle([&](std::int64_t, float) { ++count; });
    return count;
}

void ParticleSystem::Show(Drawing&, Render::World& world)
{
    Color color = ShownColor(), last = endColor;
    color.a *= 1 - Vanished();
    last.a *= 1 - Vanished();
    ForEachParticle(
        [&](std::int64_t number, float age)
        {
            // The shifts below would turn 0 into 0 for ever; the 1 keeps particle 0 from that.
            auto seed = static_cast<std::uint32_t>(number) * 2654435761u + 1;
            const auto chance = [&] // -1..1
            {
                seed ^= seed << 13;
                seed ^= seed >> 17;
                seed ^= seed << 5;
                // 24 random bits divided by 2^23 give 0 to just under 2.
                return static_cast<float>(seed >> 8) / static_cast<float>(1 << 23) - 1;
            };
            const auto inBall = [&]
            {
                const Vector3 inCube(chance(), chance(), chance());
                const Vector3 sides = glm::abs(inCube);
                // Pulls the cube into a ball: the corner 1,1,1 is scaled by 1 / 1.732 and ends at
                // distance 1.
                return inCube * (std::max({sides.x, sides.y, sides.z, 1e-6f}) / std::max(glm::length(inCube), 1e-6f));
            };
            const Vector3 from = inBall() * radius;
            const Vector3 way = velocity + inBall() * spread;
            // Uses the object's present transform, so living particles move along with it. Gravity
            // is applied afterwards, to pull down in world space.
            Vector3 position = GetTransform().TransformPoint(from + way * age);
            position.y -= gravity * age * age * 0.5f;
            const float share = age / lifetime;
            if (chip == Vector3(0, 0, 0))
            {
                world.particles.push_back(
                    {position, Math::Lerp(size, endSize, share), Math::Lerp(color, last, share), isGlowing});
                return;
            }
            constexpr float turn = 9, end = 0.2f; // radians a second; the share of its life in which a chip shrinks
            // The fixed 1.1 keeps the axis from having no length, which normalize couldn't handle.
            const Vector3 axis = glm::normalize(Vector3(chance(), chance(), 1.1f));
            // Full size until 0.8 of the life, then shrinking: at 0.9 the factor is 0.1 / 0.2 =
            // 0.5.
            const float scale = (1 + 0.5f * chance()) * std::min((1 - share) / end, 1.0f);
            Matrix4 matrix = glm::translate(Matrix4(1), position);
            matrix = glm::rotate(matrix, (age + lifetime * chance()) * turn, axis);
            world.instances.push_back(
                {.matrix = glm::scale(matrix, chip * scale), .color = color, .castsShadow = false});
        });
}

Bounds ParticleSystem::LocalBounds() const
{
    // The box spans the straight path from the origin, widened by scatter and size. A velocity of
    // 2 over 3 seconds reaches 6: centre 3, half-width 3 plus the margin.
    const Vector3 reach = velocity * lifetime;
    return {reach * 0.5f, glm::abs(reach) * 0.5f + Vector3(radius + spread * lifetime + std::max(size, chip.x))};
}

void ParticleSystem::OnEnable()
{
    Renderer::OnEnable();
    if (playOnAwake)
        Play(false);
}

void ParticleSystem::OnDisable()
{
    Renderer::OnDisable();
    if (GetGameObject().IsActiveInHierarchy())
        return; // it is only hidden, and plays on
    _isPlaying = false;
    // With both times equal, the stream's span of births is empty.
    _emitsFrom = _emitsTo = LongAgo;
}

void ParticleSystem::Describe(Fields& fields)
{
    Renderer::Describe(fields);
    fields("playOnAwake", playOnAwake);
    fields("isLooping", isLooping);
    fields("duration", duration);
    fields("rate", rate);
    fields("burst", burst);
    fields("lifetime", lifetime);
    fields("radius", radius);
    fields("velocity", velocity);
    fields("spread", spread);
    fields("gravity", gravity);
    fields("size", size);
    fields("endSize", endSize);
    fields("chip", chip);
    fields("endColor", endColor);
    fields("isGlowing", isGlowing);
    fields("usesRealTime", usesRealTime);
}

void ParticleSystem::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Play", &ParticleSystem::PlayAll);
    list("Stop", &ParticleSystem::StopAll);
    list("SetEmission", &ParticleSystem::SetEmission);
}
