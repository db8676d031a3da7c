/*
 * Moves values over time, singly or in sequences. New tweens go into the application's Tweens,
 * whose Animate adds the frame's time to each and calls Seek. Seek splits that time into loops
 * passed and a rest, Place eases the rest into a share, and then either the Way applies the share
 * or PlaceParts seeks each part of a sequence in the same manner. Dead tweens stay in the list
 * until the end of Animate.
 */
#include "engine/tween/Tween.h"

#include "engine/log/Log.h"

namespace
{
constexpr double Tolerance = 1e-5;          // seconds; rounding errors that a sum of frame times may have
constexpr float Shortest = 1e-4f;           // length of a loop, so that an endless tween without length can't hang
constexpr std::int64_t MostLoops = 100'000; // that an endless sequence catches up on after a frame of hours
} // namespace

// Swings back and forth about the value at its start.
class Tween::Shake : public Way
{
public:
    Shake(Transform& target, float seconds, const Shaking& shaking, Random& random) : _target(target)
    {
        // At least two, so that there is a swing between the zero ends. With fading, 0.5 s at
        // vibrato 10 gives 5 swings and 6 offsets, with strengths 0, 1, 0.8, 0.6, 0.4 and 0.
        const int swings = std::max(2, static_cast<int>(seconds * static_cast<float>(shaking.vibrato)));
        _offsets.resize(static_cast<std::size_t>(swings) + 1);
        Vector3 direction = random.OnUnitSphere();
        for (int i = 1; i < swings; ++i)
        {
            const float fade = shaking.fadesOut ? 1 - static_cast<float>(i - 1) / static_cast<float>(swings) : 1;
            _offsets[static_cast<std::size_t>(i)] = direction * shaking.strength * fade;
            const float turn = random.Range(-shaking.randomness, shaking.randomness);
            direction = Math::AngleAxis(turn, random.OnUnitSphere()) * -direction;
        }
    }
    void Begin() override { _from = _target->LocalScale(); }
    void Apply(float share) override
    {
        const float place = share * static_cast<float>(_offsets.size() - 1);
        // With 6 offsets, share 0.5 is place 2.5, halfway between offsets 2 and 3. At share 1 the
        // cap keeps `i + 1` in range, and the result is the last offset.
        const auto i = std::min(static_cast<std::size_t>(place), _offsets.size() - 2);
        const Vector3 offset = Math::Lerp(_offsets[i], _offsets[i + 1], place - static_cast<float>(i));
        _target->SetLocalScale(_from + offset);
    }

private:
    Ref<Transform> _target;
    Vector3 _from{};
    std::vector<Vector3> _offsets; // the first and the last are zero
};

Tween& Tween::Make(Object& target, float seconds, std::unique_ptr<Way> way)
{
    auto tween = std::make_unique<Tween>();
    tween->_target = target;
    tween->_seconds = std::max(seconds, 0.0f);
    tween->_way = std::move(way);
    tween->_madeIn = Time::FrameCount();
    // The reference survives growth of the list, but not the Animate that erases the tween after
    // its end.
    return *Application::Current().Get<Tweens>()._running.emplace_back(std::move(tween));
}

Tween& Tween::Scale(Transform& target, const Vector3& to, float seconds)
{
    return To(target, &Transform::LocalScale, &Transform::SetLocalScale, to, seconds);
}

Tween& Tween::LocalMove(Transform& target, const Vector3& to, float seconds)
{
    return To(target, &Transform::LocalPosition, &Transform::SetLocalPosition, to, seconds);
}

Tween& Tween::WorldMove(Transform& target, const Vector3& to, float seconds)
{
    return To(target, &Transform::Position, &Transform::SetPosition, to, seconds);
}

Tween& Tween::WorldRotate(Transform& target, const Quaternion& to, float seconds)
{
    return To(target, &Transform::Rotation, &Transform::SetRotation, to, seconds);
}

Tween& Tween::ShakeScale(Transform& target, float seconds, const Shaking& shaking)
{
    Random& random = Application::Current().Get<Tweens>()._random;
    return Make(target, seconds, std::make_unique<Shake>(target, seconds, shaking, random)).SetEase(Ease::Linear);
}

Tween& Tween::Wait(Object& target, float seconds)
{
    return Make(target, seconds, nullptr);
}

Tween& Tween::Sequence(Object& target)
{
    return Make(target, 0, nullptr).SetEase(Ease::Linear);
}

void Tween::KillAll(const Object& target)
{
    for (const auto& tween : Application::Current().Get<Tweens>()._running)
        if (tween)
        {
            // Parts may have other targets than their sequence, so they are searched whether or
            // not the sequence matches. A killed part leaves its time span behind, and later parts
            // keep their starts.
            tween->KillPartsOf(target);
            if (tween->_target.Identity() == target.GetLife())
                tween->Kill();
        }
}

void Tween::KillPartsOf(const Object& target)
{
    for (const Part& part : _parts)
    {
        part.tween->KillPartsOf(target);
        if (part.tween->_target.Identity() == target.GetLife())
            part.tween->Kill();
    }
}

Tween& Tween::SetEase(Ease ease)
{
    _ease = ease;
    return *this;
}

Tween& Tween::SetUnscaled(bool isUnscaled)
{
    _isUnscaled = isUnscaled;
    return *this;
}

Tween& Tween::SetLoops(int count, Loop loop)
{
    _loops = count;
    _loop = loop;
    return *this;
}

Tween& Tween::Append(Tween& tween)
{
    if (tween._loops < 0)
        throw std::logic_error("a tween without end can't be part of a sequence");
    for (auto& running : Application::Current().Get<Tweens>()._running)
        if (running.get() == &tween)
        {
            // Leaves an empty entry rather than erasing it, so the indices of a running Animate
            // stay right. The duration is read once, so loops must be set before: parts of 0.5 s
            // and of 0.3 s with two loops start at 0 and 0.5, and the sequence lasts 1.1 s.
            _parts.push_back({std::move(running), _seconds});
            _seconds += tween.Duration();
            return *this;
        }
    throw std::logic_error("this tween is part of a sequence already");
}

void Tween::Kill()
{
    Die();
}

void Tween::Complete()
{
    if (!IsAlive() || !_target)
        return;
    // An endless tween has no end to jump to, so its current loop becomes its last.
    if (_loops < 0)
        _loops = static_cast<int>(_loopsPassed) + 1;
    Seek(Duration());
    Finish();
}

void Tween::Finish()
{
    Die(); // first, so that a listener can start the next tween in its place
    _completed();
}

float Tween::Duration() const
{
    return _loops < 0 ? std::numeric_limits<float>::infinity() : _seconds * static_cast<float>(_loops);
}

bool Tween::Seek(double time)
{
    // Only on the first call, so later loops and moves backwards keep the same start value.
    if (!std::exchange(_hasBegun, true) && _way)
        _way->Begin();
    const double length = std::max(_seconds, Shortest);
    auto passed = static_cast<std::int64_t>((time + Tolerance) / length);
    const bool isAtEnd = _loops >= 0 && (time >= Duration() - Tolerance || passed >= _loops);
    if (isAtEnd)
        passed = std::max(_loops - 1, 0); // it stays at the end of its last loop

    const auto isReturning = [this] { return _loop == Loop::YoYo && _loopsPassed % 2 == 1; };
    if (_loops < 0 && passed - _loopsPassed > MostLoops)
        _loopsPassed += (passed - _loopsPassed - MostLoops) / 2 * 2; // an even number, so a yo-yo keeps its direction
    // Only a sequence plays skipped loops one by one, as its parts and their listeners must see
    // each. A single value depends on the final place alone.
    for (; _loopsPassed < passed && !_parts.empty() && IsAlive(); ++_loopsPassed)
    {
        Place(isReturning() ? 0 : length);
        if (_loop == Loop::Restart)
            Place(0);
    }
    _loopsPassed = passed;
    // With loops of 0.3 s, time 0.4 has passed one loop and leaves 0.1; a yo-yo is then returning
    // and is placed at 0.2.
    const double rest = isAtEnd ? length : std::max(time - static_cast<double>(passed) * length, 0.0);
    if (IsAlive())
        Place(isReturning() ? length - rest : rest);
    // True only on arrival, so staying at the end doesn't complete a tween again, while going back
    // and returning does.
    return std::exchange(_isAtEnd, isAtEnd) != isAtEnd && isAtEnd;
}

void Tween::Place(double time)
{
    const double length = std::max(_seconds, Shortest);
    const float share = Evaluate(_ease, static_cast<float>(time / length));
    if (_way)
        _way->Apply(share);
    else if (!_parts.empty())
        PlaceParts(share >= 1 ? length : share * length);
}

void Tween::PlaceParts(double time)
{
    const bool isForward = time >= std::exchange(_placed, time);
    for (std::size_t i = 0; i < _parts.size() && IsAlive(); ++i)
    {
        // Going back visits the last part first, so where parts move the same value, the earliest
        // has the final say.
        const Part& part = _parts[isForward ? i : _parts.size() - 1 - i];
        Tween& tween = *part.tween;
        const double own = time - part.start;
        // Forwards, a part is due once it has started, until it reached its end. Backwards, it is
        // due if it has begun and the new time lies before its end; a time before its start puts
        // it back to 0.
        const bool isTouched =
            isForward ? own >= -Tolerance && !tween._isAtEnd : tween._hasBegun && own < tween.Duration() - Tolerance;
        if (isTouched && tween.IsAlive() && tween._target && tween.Seek(std::max(own, 0.0)) && isForward)
            tween._completed();
    }
}

void Tweens::Animate()
{
    const std::size_t count = _running.size();
    for (std::size_t i = 0; i < count; ++i)
    {
        Tween* const tween = _running[i].get();
        if (!tween || !tween->IsAlive() || tween->_madeIn == Time::FrameCount())
            continue;
        const float step = tween->_isUnscaled ? Time::UnscaledDeltaTime() : Time::DeltaTime();
        if (!tween->_target)
            tween->Die();
        else if (step > 0)
            try
            {
                // A listener of a part may kill the sequence during Seek, and a killed tween must
                // not complete.
                if (tween->Seek(tween->_time += step) && tween->IsAlive())
                    tween->Finish();
            }
            catch (...)
            {
                Log::Exception("A tween failed: ");
                tween->Die();
            }
    }
    std::erase_if(_running, [](const auto& tween) { return !tween || !tween->IsAlive(); });
}

// A sequence counts as one, since its parts have left the list.
int Tweens::Count() const
{
    return static_cast<int>(
        std::count_if(_running.begin(), _running.end(), [](const auto& tween) { return tween && tween->IsAlive(); }));
}
