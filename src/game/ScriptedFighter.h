#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

#include <vector>

class GameObject;

namespace Game
{
class ScriptedKeys;
class ScriptedWalker;
namespace Models
{
class EnemyHealthModel;
}

// What a player who follows a script does about enemies meanwhile.
enum class ScriptedManner
{
    BeatsNear,
    Guards, // beats enemies that come near, and goes back to the start
    Seeks,
    RunsFrom,
    Ignores
};

// How a player who follows a script fights, shoots, backs off and takes medicine.
class ScriptedFighter
{
public:
    ScriptedFighter(ScriptedKeys& keys, ScriptedWalker& walker) : _keys(keys), _walker(walker) {}

    struct
    {
        ScriptedManner manner = ScriptedManner::BeatsNear;
        bool shoots = false;
        bool walks = false; // even without enemies, so keys may stay pressed
    } style;

    void Play(float seconds); // at the beginning of each frame; takes medicine
    void LookAround();        // finds all enemies

    // Fights whoever is within the range in metres, or the enemies of the story for 0. Returns true if nobody is left.
    bool Fight(float range);
    bool FightNear();                      // the same for enemies that come near while something else is done
    float Quiet() const { return _quiet; } // seconds since the last fight

private:
    void Shoot(const GameObject& enemy);
    static int FindMedicine();
    static bool IsInDanger();
    void Heal();

    ScriptedKeys& _keys;
    ScriptedWalker& _walker;
    std::vector<Ref<Models::EnemyHealthModel>> _enemies; // from the last LookAround
    Ref<Models::EnemyHealthModel> _foe;                  // the enemy being fought
    Key _medicine = Key::Digit1;                         // the key pressed last
    float _sick = 0;                                     // seconds since it was pressed
    float _frame = 0, _quiet = 0, _retreat = 0;          // seconds
    int _blows = 0, _inVain = 0;                         // in a row
    float _foesHealth = 0;                               // at the last blow
};
} // namespace Game
