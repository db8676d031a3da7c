#pragma once

#include "engine/render/Renderer.h"

// Sparks, smoke, splashes: small soft spots that fly and fade, or solid chips that tumble. Each particle's place
// follows from its number and the time, so nothing is computed until it is drawn.
class ParticleSystem : public Renderer
{
public:
    // Particle systems below its object do the same, unless `withChildren` is false.
    void Play(bool withChildren = true);
    void Stop(bool withChildren = true); // particles in the air stay until their time is over
    void Clear(bool withChildren = true);
    void StopAndClear(bool withChildren = true);
    void Restart(bool withChildren = true);
    void SetEmission(bool isOn);
    bool IsPlaying() const; // emits, or would if emission were on
    int ParticleCount() const;

    bool playOnAwake = true;
    bool isLooping = true;
    float duration = 5; // when it doesn't loop
    float rate = 10;    // particles per second
    int burst = 0;      // particles at the start, all at once
    float lifetime = 1;
    float radius = 0.1f; // of the ball in which particles start
    Vector3 velocity{0, 1, 0};
    float spread = 0.3f; // metres a second, in any direction
    float gravity = 0;   // metres a second², down
    float size = 0.15f, endSize = 0.05f;
    Vector3 chip{0, 0, 0}; // the edges of solid chips, which have this size in place of those above
    Color endColor{1, 1, 1, 0};
    bool isGlowing = false;
    bool usesRealTime = false; // goes on while the game's time is stopped

    void OnEnable() override;
    void OnDisable() override;
    Bounds LocalBounds() const override;
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    template <class Call>
    void ForEach(bool withChildren, Call call);
    // Calls it with the number and age of each particle in the air.
    template <class Call>
    void ForEachParticle(Call call) const;
    double Now() const;
    void BeginEmission();
    void EndEmission();

    void PlayAll() { Play(); }
    void StopAll() { Stop(); }

    static constexpr double LongAgo = -1e9;
    bool _isPlaying = false;
    double _startedAt = LongAgo;
    double _emitsFrom = LongAgo, _emitsTo = LongAgo; // the latest period of emission
    double _clearedAt = LongAgo;
    bool _isEmissionOn = true;
};
