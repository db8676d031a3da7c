/*
 * Carries out one command of a script, mostly by pressing keys and turning the view as a player
 * would. The constructor finds the command's row in the table of deeds and reads its arguments;
 * Play then runs once per frame until it returns false. In each frame the fighter may claim the
 * player first, and otherwise the deed's method takes one small step and returns true when it is
 * done. The methods keep their progress in fields such as _isUsed, _wasThere and the pause of the
 * keys, so one object serves one command.
 */
#include "game/ScriptedHands.h"

#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/look/HitZoneManager.h"
#include "control/look/MeantThings.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/physics/Collider.h"
#include "engine/ui/RectTransform.h"
#include "game/ScriptedFisher.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/Revival.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"

#include <sstream>

namespace Game
{
using Manner = ScriptedManner;

namespace
{
Ref<Sundrift::PlayerEventHandler> Player()
{
    return Core::Model<Sundrift::PlayerEventHandler>();
}

constexpr const char* marked = "marker"; // as an object's name: the object at the nearest marker
constexpr float nearEnough = 1.2f;       // the default distance from a place
constexpr float untilItHappens = 60;     // seconds to wait for an event

// Tells ReadArguments how to read the words after a deed's name. A Place that doesn't begin with
// two numbers is read as a Thing.
enum Wants
{
    Nothing,
    Place, // or an object's path
    Thing,
    Things, // names, each with a number
    Number,
    MaybeNumber,
    Stage
};

// The window that offers the way home, or none.
Ref<Views::IView> OfferOfTheWayHome()
{
    const auto& shown = Views::ViewsSystem::Instance()->ActiveViews();
    const auto offer = shown.find(ViewConfigID::TeleporHomeConfig);
    return offer == shown.end() || offer->second.empty() ? nullptr : offer->second.back();
}

// The thing that the key would use, though a foe within reach takes the look for himself.
Ref<GameObject> FindBesideFoe()
{
    // Answers only while a living foe is in the line of sight. Otherwise the result is empty, and
    // Use relies on what the player looks at.
    const auto look = Player()->RaycastData.Value();
    const Ref<Collider> foe = look ? look->HitInfo().collider : nullptr;
    if (!foe || !HitZoneManager::IsAlive(*foe))
        return {};
    const auto& things = Player()->GetComponent<MeantThings>()->All();
    const auto thing = std::ranges::find(things, Physics::Endless, &MeantThings::Thing::toStrike);
    return thing == things.end() ? nullptr : Ref(thing->part->GetGameObject());
}
} // namespace

// Notices when an object is struck. A blow at a place without an object always counts.
class ScriptedBlow : public Object
{
public:
    // Has to exist before the click whose strike it should notice, because it learns of strikes
    // through the event.
    explicit ScriptedBlow(const Ref<GameObject>& thing) : _thing(thing), _hasStruck(!thing)
    {
        Player()->GetGameObject().GetComponentInChildren<ThirdPersonMeleeDamager>()->OnStrike.Add(
            this, &ScriptedBlow::OnStrike);
    }
    bool HasStruck() const { return _hasStruck; }

private:
    void OnStrike(const GameObject& object)
    {
        _hasStruck = _hasStruck || (_thing && object.GetTransform().IsChildOf(_thing->GetTransform()));
    }

    Ref<GameObject> _thing;
    bool _hasStruck;
};

// One row of the table: how to read the arguments, which method plays the deed, and how the
// fighter behaves meanwhile.
struct ScriptedHands::Deed
{
    std::string_view name;
    Wants wants;
    bool (ScriptedHands::*play)();
    Manner manner = Manner::BeatsNear;
    bool shoots = false;
    float patience = 240; // seconds; then the deed has failed
};

// Deeds can share a method and differ in manner: "go" stops to beat enemies that come near, while
// "run" passes them by. A new deed needs just a row here if an existing method and kind of
// argument suit it.
const ScriptedHands::Deed ScriptedHands::deeds[] = {
    {"go", Place, &ScriptedHands::Go},
    {"run", Place, &ScriptedHands::Go, Manner::Ignores},
    {"face", Place, &ScriptedHands::Face},
    {"use", Place, &ScriptedHands::Use},
    {"grab", Place, &ScriptedHands::Use, Manner::Ignores},
    {"hit", Place, &ScriptedHands::Hit},
    {"fight", MaybeNumber, &ScriptedHands::FightAll, Manner::Seeks},
    {"shoot", MaybeNumber, &ScriptedHands::FightAll, Manner::Seeks, true},
    {"fish", Nothing, &ScriptedHands::Fish},
    {"home", Nothing, &ScriptedHands::TakeTheWayHome},
    {"rest", Number, &ScriptedHands::Rest},
    {"dodge", Number, &ScriptedHands::Rest, Manner::RunsFrom},
    {"stage", Stage, &ScriptedHands::WaitForStage, Manner::BeatsNear, false, untilItHappens},
    {"see", Thing, &ScriptedHands::See, Manner::Guards},
    {"miss", Thing, &ScriptedHands::Miss, Manner::Guards},
    {"have", Things, &ScriptedHands::Have, Manner::BeatsNear, false, untilItHappens},
    {"carry", Things, &ScriptedHands::Carry, Manner::Ignores},
    {"quit", Nothing, &ScriptedHands::Quit, Manner::Ignores},
};

const ScriptedHands::Deed* ScriptedHands::FindDeed(std::string_view name)
{
    const auto* const found = std::ranges::find(deeds, name, &Deed::name);
    return found == std::end(deeds) ? nullptr : found;
}

bool ScriptedHands::Knows(std::string_view command)
{
    return FindDeed(command);
}

// Throws std::invalid_argument for an unknown deed or missing arguments. The set, if there is one,
// holds names of objects found so far, so that an object used up earlier can be told from one that
// hasn't appeared yet.
ScriptedHands::ScriptedHands(std::string_view command, std::set<std::string>* found) : _command(command), _found(found)
{
    std::istringstream words(_command);
    std::string name;
    words >> name;
    _deed = FindDeed(name);
    if (!_deed)
        throw std::invalid_argument("there is no action " + name);
    // Deeds that walk by themselves keep their keys; for the others the fighter releases the
    // movement keys when no enemy is left.
    _fighter.style = {_deed->manner, _deed->shoots, _deed->wants == Place || _deed->manner == Manner::Guards};
    // Has to come before _wasThere is set, because it fills in _object.
    ReadArguments(words >> std::ws);
    _wasThere = found && found->contains(_object);
}

void ScriptedHands::ReadArguments(std::istream& words)
{
    switch (_deed->wants)
    {
    case Nothing:
        break;
    case Place:
        // "go 12 -30 2" means x 12, z -30 and a range of 2; without the last number the range is
        // 1.2.
        if (float x = 0, z = 0; words >> x >> z)
        {
            _place = {x, 0, z};
            if (!(words >> _range))
                _range = nearEnough;
            break;
        }
        _range = nearEnough;
        [[fallthrough]];
    case Thing:
        // The name comes from the command itself, since the stream has failed on it and a name may
        // contain spaces: "hit Old Barrel" gives "Old Barrel". Exactly one space must follow the
        // deed's name. The minimum keeps substr from throwing when the command ends there.
        _object = _command.substr(std::min(_deed->name.size() + 1, _command.size()));
        if (_object.empty())
            throw std::invalid_argument("the name of an object is missing");
        break;
    case Things:
        for (std::string name; words >> name;)
            if (int count = 0; words >> count)
                _things.emplace_back(name, count);
            else
                throw std::invalid_argument("the amount of " + name + " is missing");
        break;
    case Number:
    case MaybeNumber:
        // "fight" alone passes, because the words are at their end and _range keeps its value.
        // "fight x" throws, and so does "rest" without a number.
        if (!(words >> _range) && (_deed->wants == Number || !words.eof()))
            throw std::invalid_argument("a number is missing");
        break;
    case Stage:
        if (!(words >> _quest >> _stage))
            throw std::invalid_argument("a stage needs two numbers: its quest and its stage");
        break;
    }
}

ScriptedHands::~ScriptedHands() = default;

// Returns true while the command still needs frames, and false once it is done or given up. While
// FightNear returns false the deed has to wait, and it isn't given up in those frames either,
// though _time goes on.
bool ScriptedHands::Play(float seconds)
{
    if (!Player())
        return true; // the game is still loading
    _frame = seconds;
    _time += seconds;
    _arrived += seconds;
    LookAround();
    _keys.Play(seconds);
    _walker.Play(seconds);
    _fighter.Play(seconds);
    const bool isDead = Core::Model<Models::PlayerHealthModel>()->IsDead();
    // Nobody can fight while the game waits for the answer to its offer.
    if (!isDead && _deed->manner != Manner::Seeks && _deed->manner != Manner::Ignores && !OfferOfTheWayHome())
        if (!_fighter.FightNear())
            return true;
    const bool isDone = (this->*_deed->play)();
    // "rest 300" may take 300 seconds despite the usual patience of 240. A dead player gets no
    // patience beyond _range, but the deed is still tried once, so it can succeed in that frame.
    if (isDone || _time > (isDead ? _range : std::max(_deed->patience, _range)))
    {
        const Vector3 here = Player()->GetTransform().Position();
        if (!isDone)
            Log::Error(
                "The script can't " + _command + " at " + std::to_string(here.x) + ", " + std::to_string(here.z));
        _keys.LetGo();
        return false;
    }
    return true;
}

// Searches the scene only twice a second, because a search takes longer than everything else here.
void ScriptedHands::LookAround()
{
    if (_time < _nextLook)
        return;
    _nextLook = _time + 0.5f;
    _fighter.LookAround();
    // Searching again replaces the last result, so an object that has left the scene is noticed at
    // the next look.
    if (!_object.empty())
        _thing = Application::Current().Scenes().FindByName(_object);
    if (!_thing)
        return;
    _wasThere = true;
    if (_found)
        _found->insert(_object);
}

bool ScriptedHands::Quit()
{
    Log::Info("The script has ended");
    Application::Current().Quit();
    return true;
}

// An object that was never found satisfies neither question. Waiting for the absence of a misspelt
// name therefore runs out of time instead of succeeding at once.
bool ScriptedHands::Await(bool isThere)
{
    if (_wasThere && (_thing && _thing->IsActiveInHierarchy()) == isThere)
        return true;
    if (ScriptedWalker::Distance(Player()->GetTransform().Position(), _walker.Post()) > 2)
        _walker.WalkTowards(_walker.Post());
    else
        _keys.Hold(Key::W, false);
    return false;
}

// Without any items in the command this is true at once.
bool ScriptedHands::Have()
{
    return std::ranges::all_of(
        _things, [](const auto& thing)
        { return Core::Model<Models::InventoryOperationsModel>()->GetItemCount(thing.first) >= thing.second; });
}

// Gives the player exactly these items, and refills health. Clothes are put on; the hot bar fills before the bag.
bool ScriptedHands::Carry()
{
    const auto clothes = Core::Model<Models::InventoryEquipmentModel>();
    // Empties all three containers first, so that nothing from before is left beside the new
    // items.
    for (ItemsContainer* const all :
         {&clothes->ItemsContainer(), &Core::Model<Models::HotBarModel>()->ItemsContainer(),
          &Core::Model<Models::InventoryModel>()->ItemsContainer()})
        all->RemoveAllItems();
    Revival::Refill();
    for (const auto& [name, count] : _things)
    {
        const ItemData& item = Core::Model<Models::ItemsDB>()->GetItem(name);
        if (const auto* const slot = item.GetProperty(ItemProperty::Name::EquipmentCategory))
            clothes->ItemsContainer().SetCell(clothes->GetSlotIdByCategory(slot->EquipmentCategory), item.Id, count);
        else
            Core::Model<Models::InventoryOperationsModel>()->AddItemToPlayer(
                name, count, {}, {.priority = Models::AddedItemDestinationPriority::HotBar, .belongsToPlayer = true});
    }
    return true;
}

// A negative kind accepts markers of every kind. The result points to an entry of the model's
// list, so use it at once and don't keep it.
const TokenData* ScriptedHands::FindMarker(const Vector3& here, int kind)
{
    const TokenData* nearest = nullptr;
    for (const TokenData& token : Core::Model<Models::TokensModel>()->Tokens())
        if ((kind < 0 || token.configIdx == kind) && !token.key.starts_with("Tomb") &&
            !token.key.starts_with("Attacker") && !token.IsAside() &&
            (!nearest ||
             ScriptedWalker::Distance(token.position, here) < ScriptedWalker::Distance(nearest->position, here)))
            nearest = &token;
    return nearest;
}

// The first marker found settles the kind. Later calls look for that kind alone, even if a marker
// of another kind is nearer.
bool ScriptedHands::FindMarked()
{
    const Vector3 here = Player()->GetTransform().Position();
    const TokenData* const marker = FindMarker(here, _marker);
    if (!marker)
        return false;
    _wasThere = true;
    _marker = marker->configIdx;
    // The height that replaces the marker's own swings between 0.1 and 1.7 above the player's
    // position, about once in 3.1 seconds.
    _place = marker->position;
    // The marker floats above the object, so the view moves up and down below the marker.
    _place.y = here.y + 0.9f + 0.8f * std::sin(_time * 2);
    return true;
}

// Brings _place and _size up to date for the object or marker. A place given by coordinates is
// always found and stays as it was read. An inactive object counts as not found.
bool ScriptedHands::FindTarget()
{
    if (_object.empty())
        return true;
    if (_object == marked)
        return FindMarked();
    if (!_thing)
        return false;
    const Bounds bounds = ScriptedKeys::BoundsOf(*_thing);
    _place = bounds.center;
    _size = std::min(bounds.extents.x, bounds.extents.z);
    return _thing->IsActiveInHierarchy();
}

bool ScriptedHands::Go(float reach)
{
    if (!FindTarget())
        return false;
    if (ScriptedWalker::Distance(Player()->GetTransform().Position(), _place) < reach)
        return true;
    _walker.WalkTowards(_place);
    // Play adds to _arrived in each frame, so it holds the seconds since the last step of the
    // walk.
    _arrived = 0;
    return false;
}

bool ScriptedHands::Face()
{
    if (!FindTarget())
        return false;
    // Coordinates in a command have no height, so without this the player would look at height 0
    // instead of the ground.
    if (_object.empty())
        _place.y = ScriptedWalker::GroundAt(_place);
    return _keys.LookAt(_place);
}

// Walks up, looks at the object, presses the key once, and waits for the pause to end. The steps
// are spread over many frames, and _isUsed separates those before the press from those after it.
bool ScriptedHands::Use()
{
    if (_object == marked && !_isUsed && Core::Model<Models::ViewsStateModel>()->WindowOpened())
        return true; // pressing the key again would close the window
    if (constexpr float longEnough = 10; !FindTarget())
        return _isUsed || (_wasThere && _time > longEnough); // it was taken earlier
    // The press below sets the pause to 1, so the key stays down for about 0.1 seconds and the
    // deed ends after a whole second.
    _keys.Hold(Key::E, _isUsed && _keys.pause > 0.9f);
    if (_isUsed && _keys.pause < 0)
        return true;
    // An object with _size 1 is used from 2.3 away, a small one from 1.9. After the press the
    // player no longer walks.
    if (_isUsed || !Go(1.3f + std::max(_size, 0.6f)))
        return false;
    _keys.Stop();
    _keys.LookAt(_place);
    const auto data = Player()->RaycastData.Value();
    const Ref<GameObject> seen = data ? data->HitObject() : nullptr;
    // A marker names no object, so whatever the player sees at its place is accepted.
    const Ref<GameObject> wanted = _object == marked ? seen : _thing;
    const auto isWanted = [&](const Ref<GameObject>& thing)
    { return thing && wanted && thing->GetTransform().IsChildOf(wanted->GetTransform()); };
    const bool isSeen = isWanted(seen) || (_object != marked && isWanted(FindBesideFoe()));
    const bool isHidden = !isSeen && Quiet() > 2; // somebody may be in the way, so the player steps to either side
    // Changes sides every 3 seconds, so the player doesn't drift off in one direction.
    const bool goesLeft = std::fmod(_time, 6.0f) < 3;
    _keys.Hold(Key::A, isHidden && goesLeft);
    _keys.Hold(Key::D, isHidden && !goesLeft);
    // Counts unbroken sight: a single frame without the object starts the 0.3 seconds again.
    _seen = isSeen ? _seen + _frame : 0;
    if (_seen < 0.3f || _keys.pause > 0 || Quiet() < 0.7f) // the view may still pass over other objects
        return false;
    _keys.Hold(Key::E, true);
    _isUsed = true;
    _keys.pause = 1;
    return false;
}

// Strikes at one marker after another of the same kind. It is done when none has been there for
// more than a second, or when a window opens.
bool ScriptedHands::HitMarked()
{
    if (_marker >= 0 && Core::Model<Models::ViewsStateModel>()->WindowOpened())
        return true; // the marked object was one to open
    if (!FindTarget())
    {
        _keys.Hold(Key::W, false);
        _without += _frame;
        return _marker >= 0 && _without > 1; // the next marker may be about to appear
    }
    _without = 0;
    if (!Go(1.7f))
        return false;
    _keys.Stop();
    _keys.LookAt(_place);
    if (_keys.pause < 0)
    {
        _keys.Click();
        _keys.pause = 0.3f;
    }
    return false;
}

// Clicks until ScriptedBlow reports a strike on the object, or until an object that was there is
// gone.
bool ScriptedHands::Hit()
{
    if (_object == marked)
        return HitMarked();
    if (_blow && _blow->HasStruck() && _keys.pause < 0)
        return true;
    if (!FindTarget())
        return _wasThere; // it is used up
    // Every click brings the player 0.2 closer, in case the last one fell short: with _size 0.5
    // and _nearer 0.4 the reach is 1.4. It never falls below 0.8.
    if (!Go(std::max(1.3f + _size - _nearer, 0.8f)))
        return false;
    _keys.Stop();
    _keys.LookAt(_place);
    if (Quiet() < 1 || _keys.pause > 0)
        return false;
    // Created before the first click and kept for the later ones, so a strike that lands during
    // the pause still counts.
    if (!_blow)
        _blow = Share<ScriptedBlow>(_thing);
    _keys.Click();
    _keys.pause = 1.5f;
    _nearer += 0.2f;
    return false;
}

bool ScriptedHands::WaitForStage()
{
    const auto quests = Core::Model<Models::QuestsModel>();
    // Pairs compare the quest first, so quest 3 at stage 0 satisfies a wait for quest 2, stage 5.
    // A stage already passed doesn't block the script.
    return std::pair(quests->GetActiveQuestIndex(), quests->ActiveStage()) >= std::pair(_quest, _stage);
}

// Fishes in the direction of the view until there is a catch.
bool ScriptedHands::Fish()
{
    if (!_fisher)
        _fisher = Share<ScriptedFisher>();
    // Set in every frame, since a tap ends when WantsKey returns false in the next one.
    _keys.Hold(Key::Q, _fisher->WantsKey(_frame));
    return _fisher->HasCaught();
}

// Clicks the button once a second while the offer is shown. It is done when the offer has gone
// after at least one click; before that, a missing offer means waiting.
bool ScriptedHands::TakeTheWayHome()
{
    const Ref<Views::IView> offer = OfferOfTheWayHome();
    if (!offer)
        return _isUsed;
    if (_keys.pause > 0)
        return false;
    _isUsed = true;
    _keys.pause = 1;
    const Ref<Transform> button = dynamic_cast<const Component&>(*offer).GetTransform().Find("Panel/Buttons/OkButton");
    const Vector2 place = button->GetComponent<RectTransform>()->WorldRect().Center();
    // A click needs both events. The height is turned over for them: on a screen 720 high, a
    // button at 100 is clicked at 620.
    for (const auto kind : {WindowEvent::Kind::MouseDown, WindowEvent::Kind::MouseUp})
        Input::Current().Push(
            {.kind = kind, .button = MouseButton::Left, .position = {place.x, Screen::Current().Size().y - place.y}});
    return false;
}

} // namespace Game
