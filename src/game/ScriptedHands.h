#pragma once

#include "game/ScriptedFighter.h"
#include "game/ScriptedKeys.h"
#include "game/ScriptedWalker.h"

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class GameObject;

namespace Game
{
class ScriptedBlow;
class ScriptedFisher;
struct TokenData;

// Carries out a command that takes as long as it needs, with the same keys and mouse moves as a player: walks
// somewhere, uses an object, fights, or waits for the story.
class ScriptedHands
{
public:
    // Whether this class knows the command; other commands have a set time.
    static bool Knows(std::string_view command);
    // Throws std::invalid_argument with the error. `found` collects the names of all objects that a script has found:
    // such objects may have been taken or used up later, while an object that never existed is an error.
    explicit ScriptedHands(std::string_view command, std::set<std::string>* found = nullptr);
    ~ScriptedHands();

    // The nearest marker that leads the player on, or none. Markers of tombs don't count.
    static const TokenData* FindMarker(const Vector3& here, int kind = -1);

    // Plays one frame; returns false once the command is done, or after a while with an error in the log.
    bool Play(float seconds);

private:
    struct Deed;
    static const Deed deeds[];
    static const Deed* FindDeed(std::string_view name);
    void ReadArguments(std::istream& words);

    // These play one frame of a deed, and return true once it is done.
    bool Go() { return Go(_range); }
    bool Face();
    bool Use();
    bool Hit();
    bool FightAll() { return _fighter.Fight(_range); }
    bool Fish();
    bool TakeTheWayHome(); // as soon as the way home is offered
    bool Rest() { return _time > _range; }
    bool WaitForStage();
    bool See() { return Await(true); }
    bool Miss() { return Await(false); }
    bool Have();
    bool Carry();
    bool Quit();

    bool Go(float reach);
    bool Await(bool isThere);
    bool HitMarked(); // until there is no marker of this kind left
    void LookAround();
    bool FindTarget();
    bool FindMarked();
    // Seconds since the last fight or walk.
    float Quiet() const { return std::min(_arrived, _fighter.Quiet()); }

    ScriptedKeys _keys;
    ScriptedWalker _walker{_keys};
    ScriptedFighter _fighter{_keys, _walker};

    const Deed* _deed;
    std::string _command, _object;
    std::vector<std::pair<std::string, int>> _things; // names and counts
    Ref<GameObject> _thing;                           // the object named _object
    bool _wasThere = false;
    std::set<std::string>* _found;
    float _nextLook = 0; // the value of _time at the next LookAround
    Vector3 _place;
    float _range = 0;                          // metres: of a fight, or from the target
    int _quest = 0, _stage = 0;                // the ones to wait for
    float _time = 0, _frame = 0, _arrived = 0; // seconds; the last since a walk
    float _size = 0;                           // of the target
    float _seen = 0;                           // seconds for which the target has been in view
    std::shared_ptr<ScriptedFisher> _fisher;
    std::shared_ptr<ScriptedBlow> _blow; // listens from the first blow on
    float _nearer = 0;                   // metres, after blows in the air
    int _marker = -1;                    // the kind of the marker found first
    float _without = 0;                  // seconds without a marker
    bool _isUsed = false;
};
} // namespace Game
