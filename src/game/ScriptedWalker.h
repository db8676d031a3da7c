#pragma once

#include "engine/math/Vectors.h"

namespace Game
{
class ScriptedKeys;

// How a player who follows a script gets somewhere, with the keys and the view only.
class ScriptedWalker
{
public:
    explicit ScriptedWalker(ScriptedKeys& keys) : _keys(keys) {}
    void Play(float seconds); // at the beginning of each frame

    void WalkTowards(const Vector3& place);
    void RunFrom(const Vector3& enemy);
    const Vector3& Post() const { return *_post; } // the position at the start

    static float Distance(const Vector3& a, const Vector3& b); // along the ground
    static float GroundAt(const Vector3& place);

private:
    void FreeYourself();

    ScriptedKeys& _keys;
    std::optional<Vector3> _post;
    Vector3 _before;  // the last position
    float _still = 0; // seconds without getting on
    float _free = 0;  // seconds until an attempt to get free ends
    int _turns = 0;   // attempts to get free
};
} // namespace Game
