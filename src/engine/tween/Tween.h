#pragma once

#include "engine/Application.h"
#include "engine/math/Easing.h"
#include "engine/math/Math.h"

// A value between two others; share may be a little outside 0..1.
inline float Between(float a, float b, float share)
{
    return Math::LerpUnclamped(a, b, share);
}
inline Vector2 Between(const Vector2& a, const Vector2& b, float share)
{
    return a + (b - a) * share;
}
inline Vector3 Between(const Vector3& a, const Vector3& b, float share)
{
    return Math::LerpUnclamped(a, b, share);
}
inline Color Between(const Color& a, const Color& b, float share)
{
    return {Between(a.r, b.r, share), Between(a.g, b.g, share), Between(a.b, b.b, share), Between(a.a, b.a, share)};
}
inline Quaternion Between(const Quaternion& a, const Quaternion& b, float share)
{
    return Math::Slerp(a, b, share);
}

// What a tween does after each loop.
enum class Loop
{
    Restart, // it jumps back to the start
    YoYo,    // it goes there and back
};

// Moves a value of an object to another value over time. It begins in the frame after it was made, and reads the start
// value then. It ends when its time is over, when it is killed, or when its target dies; every Ref to it then reads as
// none.
//     _fade = Tween::To(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.3f)
//                 .SetUnscaled().OnComplete(this, &MessageView::Close);
class Tween : public Object
{
public:
    template <class Target, class Get, class GetClass, class Set, class SetClass>
    static Tween& To(
        Target& target, Get (GetClass::*get)() const, void (SetClass::*set)(Set),
        const std::type_identity_t<std::remove_cvref_t<Set>>& to, float seconds)
    {
        using Value = std::remove_cvref_t<Set>;
        return Make(
            target, seconds, std::make_unique<Move<Target, Value, decltype(get), decltype(set)>>(target, get, set, to));
    }
    static Tween& Scale(Transform& target, const Vector3& to, float seconds);
    static Tween& LocalMove(Transform& target, const Vector3& to, float seconds);
    static Tween& WorldMove(Transform& target, const Vector3& to, float seconds);
    static Tween& WorldRotate(Transform& target, const Quaternion& to, float seconds);
    // Swings `vibrato` times a second about the current scale, and ends exactly there. Randomness is how far each swing
    // may turn from the opposite of the last, in degrees.
    struct Shaking
    {
        Vector3 strength{1, 1, 1};
        int vibrato = 10;
        float randomness = 90;
        bool fadesOut = true;
    };
    static Tween& ShakeScale(Transform& target, float seconds, const Shaking& shaking);
    // Only waits. It is killed with its target.
    static Tween& Wait(Object& target, float seconds);
    // Runs other tweens one after the other. Its loops and its clock apply to the whole sequence.
    static Tween& Sequence(Object& target);

    // Stops all tweens of this target where they are, including those in sequences; none of them completes.
    static void KillAll(const Object& target);

    // Further settings, to be made before the tween begins.
    Tween& SetEase(Ease ease);
    Tween& SetUnscaled(bool isUnscaled = true);            // real time, even at time scale 0
    Tween& SetLoops(int count, Loop loop = Loop::Restart); // below 0: endless
    // Called once, when the last loop is over; never after a kill. In a sequence: each time the tween reaches its end
    // going forward.
    template <class Class>
    Tween& OnComplete(std::type_identity_t<Class>* owner, void (Class::*method)())
    {
        _completed.Add(owner, method);
        return *this;
    }
    Tween& Append(Tween& tween); // adds a tween to the end of a sequence

    // Stops it where it is, without completing.
    void Kill();
    // Jumps to its end and completes.
    void Complete();
    float Duration() const; // of all loops; infinite if endless

private:
    friend class Tweens;

    // Sets the value for a share of the way.
    class Way
    {
    public:
        virtual ~Way() = default;
        virtual void Begin() = 0; // reads the start value
        virtual void Apply(float share) = 0;
    };
    template <class Target, class Value, class Get, class Set>
    class Move : public Way
    {
    public:
        Move(Target& target, Get get, Set set, const Value& to) : _target(target), _get(get), _set(set), _to(to) {}
        void Begin() override { _from = ((*_target).*_get)(); }
        void Apply(float share) override { ((*_target).*_set)(share == 1 ? _to : Between(_from, _to, share)); }

    private:
        Ref<Target> _target;
        Get _get;
        Set _set;
        Value _from{};
        Value _to;
    };
    class Shake;
    struct Part
    {
        std::unique_ptr<Tween> tween;
        double start;
    };

    static Tween& Make(Object& target, float seconds, std::unique_ptr<Way> way);
    // Moves it to this time since its start, forwards or backwards. True when it reaches its end and wasn't there
    // before.
    bool Seek(double time);
    void Place(double time); // within one loop
    void PlaceParts(double time);
    void Finish();
    void KillPartsOf(const Object& target);

    Ref<Object> _target;
    std::unique_ptr<Way> _way; // none for a wait or a sequence
    std::vector<Part> _parts;
    Event<> _completed;
    Ease _ease = Ease::Default;
    Loop _loop = Loop::Restart;
    int _loops = 1;
    float _seconds = 0;
    double _time = 0;   // since its start
    double _placed = 0; // a sequence's place in its loop
    std::int64_t _loopsPassed = 0;
    std::int64_t _madeIn = 0; // the frame
    bool _isUnscaled = false;
    bool _hasBegun = false;
    bool _isAtEnd = false;
};

// Moves all tweens once a frame, after animations, in the order they were made.
class Tweens : public System
{
public:
    static constexpr int Order = 30;
    void Animate() override;
    int Count() const; // of running tweens

private:
    friend class Tween;
    std::vector<std::unique_ptr<Tween>> _running; // empty where a tween has moved into a sequence
    Random _random;                               // separate, as a shake must not change the game's draws
};
