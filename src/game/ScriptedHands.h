#pragma once

#include "engine/input/WindowEvents.h"
#include "engine/math/Vectors.h"
#include "engine/object/Object.h"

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
namespace Models
{
class EnemyHealthModel;
}
struct TokenData;

// Does one thing that takes as long as it takes, by the same keys and mouse moves as a player: walks somewhere, uses a
// thing, fights, or waits for the story.
class ScriptedHands
{
public:
    // Whether a command is one of these; else it has a set time.
    static bool Knows(std::string_view command);
    // Throws std::invalid_argument that says what is wrong. A script keeps the names of all that it has found: those
    // things may be taken or used up by now, while one that never was there is an error.
    explicit ScriptedHands(std::string_view command, std::set<std::string>* found = nullptr);
    ~ScriptedHands();

    // The marker that leads the player on from here, if there is one. That of his tomb doesn't.
    static const TokenData* FindMarker(const Vector3& here, int kind = -1);

    // One frame of it; false once it is done. What can't be done is logged as an error after a while.
    bool Play(float seconds);

private:
    struct Deed;
    static const Deed deeds[];
    static const Deed* FindDeed(std::string_view name);
    void ReadArguments(std::istream& words);

    // What a deed does in each frame; true once it is done.
    bool Go() { return Go(_range); }
    bool Face();
    bool Use();
    bool Hit();
    bool FightAll() { return Fight(_range); }
    bool Fish();
    bool TakeTheWayHome(); // once it is offered
    bool Rest() { return _time > _range; }
    bool WaitForStage();
    bool See() { return Await(true); }
    bool Miss() { return Await(false); }
    bool Have();
    bool Carry();
    bool Quit();

    bool Go(float reach);
    bool Await(bool isThere);
    bool HitMarked();        // until there is no such marker any more
    bool Fight(float range); // until nobody is there
    void Aim(bool aims);
    void Shoot(const GameObject& enemy);
    void RunFrom(const Vector3& enemy);
    static int FindMedicine();
    static bool IsInDanger();
    void Heal();
    void CloseWindow();
    void LookAround();
    bool FindTarget();
    bool FindMarked();
    void WalkTowards(const Vector3& place);
    void FreeYourself();
    // The view turns towards it; true when it looks there.
    bool LookAt(const Vector3& place);
    void Turn(const Vector3& direction, bool alsoUp);
    void Hold(Key key, bool isHeld);
    void Click();
    void Press(MouseButton button, bool isHeld);
    void LetGo();

    const Deed* _deed;
    std::string _command, _object;
    std::vector<std::pair<std::string, int>> _things;    // and how many
    std::vector<Ref<Models::EnemyHealthModel>> _enemies; // found at the latest look around
    Ref<Models::EnemyHealthModel> _foe;                  // whom he fights
    Ref<GameObject> _thing;                              // that is called _object
    bool _wasThere = false;
    std::set<std::string>* _found;
    float _nextLook = 0; // when, by _time
    Vector3 _place;
    float _range = 0;                                               // of a fight, or how near one goes; metres
    int _quest = 0, _stage = 0;                                     // that are waited for
    float _time = 0, _still = 0, _free = 0, _pause = 0, _quiet = 0; // seconds
    float _frame = 0, _size = 0, _retreat = 0, _clicking = 0;
    Vector3 _before, _post; // where he was, and where he began
    std::vector<Key> _held;
    Key _medicine = Key::Digit1; // pressed last
    float _sick = 0;             // seconds since then
    float _seen = 0;             // seconds that he has looked at what he wants to use
    std::shared_ptr<ScriptedFisher> _fisher;
    std::shared_ptr<ScriptedBlow> _blow; // since the first one
    int _blows = 0, _inVain = 0;         // one after the other
    float _foesHealth = 0;               // at the latest blow
    int _marker = -1;                    // its kind, once there was one
    float _without = 0;                  // seconds
    int _turns = 0;                      // tries to get free
    bool _isUsed = false, _isAiming = false;
};
} // namespace Game
