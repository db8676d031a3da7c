#include "game/ScriptedHands.h"

#include "control/cameras/PlayerCameras.h"
#include "control/combat/FPManager.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/Application.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Renderer.h"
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
#include "vitals/consumption/PlayerConsumeModel.h"
#include "vitals/death/Revival.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/Doors.h"
#include "world/markers/TokensModel.h"

#include <sstream>

namespace Game
{
namespace
{
Ref<Sundrift::PlayerEventHandler> Player()
{
    return Core::Model<Sundrift::PlayerEventHandler>();
}

float Distance(const Vector3& a, const Vector3& b)
{
    return std::hypot(a.x - b.x, a.z - b.z);
}

constexpr const char* marked = "marker"; // as an object's name: the object at the nearest marker
constexpr float tooNear = 4.5f;          // an enemy is ignored beyond this distance
constexpr float nearEnough = 1.2f;       // the default distance from a place
constexpr float untilItHappens = 60;     // seconds to wait for an event

float GroundAt(const Vector3& place)
{
    const auto terrain = Application::Current().Scenes().FindObjectOfType<Terrain>();
    return terrain ? terrain->GetTransform().Position().y + terrain->SampleHeight(place) : place.y;
}

bool IsHarmless(const Component& creature)
{
    constexpr std::string_view kinds[] = {"deer", "fox", "rabbit", "animal_chicken", "crab_normal_chestbody"};
    return std::ranges::any_of(kinds, [&](auto kind) { return creature.GetGameObject().Name().starts_with(kind); });
}

bool IsOfTheStory(const Component& enemy)
{
    Ref<Transform> root = &enemy.GetTransform();
    while (root->Parent())
        root = root->Parent();
    return root->GetGameObject().Name() == "Quests";
}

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

enum Enemies
{
    BeatsNear,
    Guards, // beats enemies that come near, and goes back to the start
    Seeks,
    RunsFrom,
    Ignores
};

// The bounds of the visible or solid part, as a point to look at.
Bounds BoundsOf(const GameObject& object)
{
    if (const auto collider = object.GetComponentInChildren<Collider>())
        return collider->GetBounds();
    if (const auto shown = object.GetComponentInChildren<Renderer>())
        return shown->GetBounds();
    return {object.GetTransform().Position(), {}};
}

// The window that offers the way home, or none.
Ref<Views::IView> OfferOfTheWayHome()
{
    const auto& shown = Views::ViewsSystem::Instance()->ActiveViews();
    const auto offer = shown.find(ViewConfigID::TeleporHomeConfig);
    return offer == shown.end() || offer->second.empty() ? nullptr : offer->second.back();
}
} // namespace

// Notices when an object is struck. A blow at a place without an object always counts.
class ScriptedBlow : public Object
{
public:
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

struct ScriptedHands::Deed
{
    std::string_view name;
    Wants wants;
    bool (ScriptedHands::*play)();
    Enemies enemies = BeatsNear;
    bool shoots = false;
    float patience = 240; // seconds; then the deed has failed

    bool Walks() const { return wants == Place || enemies == Guards; }
};

const ScriptedHands::Deed ScriptedHands::deeds[] = {
    {"go", Place, &ScriptedHands::Go},
    {"run", Place, &ScriptedHands::Go, Ignores},
    {"face", Place, &ScriptedHands::Face},
    {"use", Place, &ScriptedHands::Use},
    {"grab", Place, &ScriptedHands::Use, Ignores},
    {"hit", Place, &ScriptedHands::Hit},
    {"fight", MaybeNumber, &ScriptedHands::FightAll, Seeks},
    {"shoot", MaybeNumber, &ScriptedHands::FightAll, Seeks, true},
    {"fish", Nothing, &ScriptedHands::Fish},
    {"home", Nothing, &ScriptedHands::TakeTheWayHome},
    {"rest", Number, &ScriptedHands::Rest},
    {"dodge", Number, &ScriptedHands::Rest, RunsFrom},
    {"stage", Stage, &ScriptedHands::WaitForStage, BeatsNear, false, untilItHappens},
    {"see", Thing, &ScriptedHands::See, Guards},
    {"miss", Thing, &ScriptedHands::Miss, Guards},
    {"have", Things, &ScriptedHands::Have, BeatsNear, false, untilItHappens},
    {"carry", Things, &ScriptedHands::Carry, Ignores},
    {"quit", Nothing, &ScriptedHands::Quit, Ignores},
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

ScriptedHands::ScriptedHands(std::string_view command, std::set<std::string>* found) : _command(command), _found(found)
{
    std::istringstream words(_command);
    std::string name;
    words >> name;
    _deed = FindDeed(name);
    if (!_deed)
        throw std::invalid_argument("there is no action " + name);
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
        if (!(words >> _range) && (_deed->wants == Number || !words.eof()))
            throw std::invalid_argument("a number is missing");
        break;
    case Stage:
        if (!(words >> _quest >> _stage))
            throw std::invalid_argument("a stage needs two numbers: its quest and its stage");
        break;
    }
}

ScriptedHands::~ScriptedHands()
{
    LetGo();
}

bool ScriptedHands::Play(float seconds)
{
    if (!Player())
        return true; // the game is still loading
    _frame = seconds;
    if (_clicking > 0 && (_clicking -= seconds) <= 0)
        Press(MouseButton::Left, false);
    _time += seconds;
    _pause -= seconds;
    _free -= seconds;
    _quiet += seconds;
    LookAround();
    Heal();
    const Vector3 here = Player()->GetTransform().Position();
    if (_time == seconds)
        _post = here;
    _still = glm::distance(here, _before) > 1.5f * seconds ? 0 : _still + seconds;
    _before = here;
    const bool isDead = Core::Model<Models::PlayerHealthModel>()->IsDead();
    // Nobody can fight while the game waits for the answer to its offer.
    if (!isDead && _deed->enemies != Seeks && _deed->enemies != Ignores && !OfferOfTheWayHome())
    {
        const bool isWary = _deed->enemies == RunsFrom || IsInDanger();
        if (!Fight(_deed->enemies == Guards ? 16 : isWary ? 12 : tooNear))
            return true;
    }
    const bool isDone = (this->*_deed->play)();
    if (isDone || _time > (isDead ? _range : std::max(_deed->patience, _range)))
    {
        if (!isDone)
            Log::Error(
                "The script can't " + _command + " at " + std::to_string(here.x) + ", " + std::to_string(here.z));
        LetGo();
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
    SceneManager& scenes = Application::Current().Scenes();
    _enemies = scenes.FindObjectsOfType<Models::EnemyHealthModel>();
    if (!_object.empty())
        _thing = scenes.FindByName(_object);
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

// Closes a window that a blow has opened.
void ScriptedHands::CloseWindow()
{
    const bool isOpen = Core::Model<Models::ViewsStateModel>()->WindowOpened() && _pause < 0;
    Hold(Key::Escape, isOpen);
    if (isOpen)
        _pause = 1;
}

bool ScriptedHands::Await(bool isThere)
{
    if (_wasThere && (_thing && _thing->IsActiveInHierarchy()) == isThere)
        return true;
    if (Distance(Player()->GetTransform().Position(), _post) > 2)
        WalkTowards(_post);
    else
        Hold(Key::W, false);
    return false;
}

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

// The index of the cell in the hot bar, or -1.
int ScriptedHands::FindMedicine()
{
    const auto& cells = Core::Model<Models::HotBarModel>()->ItemsContainer().Cells();
    const auto found = std::ranges::find_if(
        cells, [](const auto& cell) { return cell->IsHasItem() && cell->Item()->Name().starts_with("medical"); });
    return found == cells.end() ? -1 : static_cast<int>(found - cells.begin());
}

// Whether the player is badly hurt and has medicine, but needs time to take it.
bool ScriptedHands::IsInDanger()
{
    constexpr float badly = 0.4f;
    const auto health = Core::Model<Models::PlayerHealthModel>();
    return health->Health() < badly * health->HealthMax() && FindMedicine() >= 0;
}

void ScriptedHands::Heal()
{
    Hold(_medicine, false);
    const auto health = Core::Model<Models::PlayerHealthModel>();
    const int cell = FindMedicine();
    _sick += _frame;
    if (cell < 0 || _sick < 1.5f || !Core::Model<Models::PlayerConsumeModel>()->IsCanConsume() ||
        health->Health() > health->HealthMax() * 0.6f)
        return;
    _sick = 0;
    _medicine = static_cast<Key>(static_cast<int>(Key::Digit1) + cell);
    Hold(_medicine, true);
}

const TokenData* ScriptedHands::FindMarker(const Vector3& here, int kind)
{
    const TokenData* nearest = nullptr;
    for (const TokenData& token : Core::Model<Models::TokensModel>()->Tokens())
        if ((kind < 0 || token.configIdx == kind) && !token.key.starts_with("Tomb") && !token.IsAside() &&
            (!nearest || Distance(token.position, here) < Distance(nearest->position, here)))
            nearest = &token;
    return nearest;
}

bool ScriptedHands::FindMarked()
{
    const Vector3 here = Player()->GetTransform().Position();
    const TokenData* const marker = FindMarker(here, _marker);
    if (!marker)
        return false;
    _wasThere = true;
    _marker = marker->configIdx;
    _place = marker->position;
    // The marker floats above the object, so the view moves up and down below the marker.
    _place.y = here.y + 0.9f + 0.8f * std::sin(_time * 2);
    return true;
}

bool ScriptedHands::FindTarget()
{
    if (_object.empty())
        return true;
    if (_object == marked)
        return FindMarked();
    if (!_thing)
        return false;
    const Bounds bounds = BoundsOf(*_thing);
    _place = bounds.center;
    _size = std::min(bounds.extents.x, bounds.extents.z);
    return _thing->IsActiveInHierarchy();
}

bool ScriptedHands::Go(float reach)
{
    if (!FindTarget())
        return false;
    if (Distance(Player()->GetTransform().Position(), _place) < reach)
        return true;
    WalkTowards(_place);
    _quiet = 0;
    return false;
}

bool ScriptedHands::Face()
{
    if (!FindTarget())
        return false;
    if (_object.empty())
        _place.y = GroundAt(_place);
    return LookAt(_place);
}

void ScriptedHands::WalkTowards(const Vector3& place)
{
    CloseWindow();
    const Vector3 here = Player()->GetTransform().Position();
    Navigation& navigation = Navigation::Current();
    const auto ground = [&](const Vector3& point) { return navigation.SamplePosition(point, 6).value_or(point); };
    Vector3 next = place;
    NavMeshPath path;
    Vector3 target = place;
    if (target.y == 0)
        target.y = GroundAt(target);
    if (constexpr float far = 100; !navigation.SamplePosition(here, 6))
        next = navigation.SamplePosition(here, far).value_or(place); // in deep water: first to the shore
    else if (constexpr bool opensDoors = true; navigation.CalculatePath(ground(here), ground(target), path, opensDoors))
        for (const Vector3& corner : path.corners)
            if (Distance(corner, here) > 0.7f)
            {
                next = corner;
                break;
            }
    const Vector3 way = next - here;
    if (std::hypot(way.x, way.z) < 0.05f)
        return;
    Turn({way.x, 0, way.z}, false);
    const Vector3 view = Core::Model<Models::WorldCameraModel>()->WorldCamera->GetTransform().Forward();
    const bool isAhead =
        glm::dot(glm::normalize(Vector2(view.x, view.z)), glm::normalize(Vector2(way.x, way.z))) > 0.8f;
    Hold(Key::W, isAhead);
    Hold(Key::LeftShift, isAhead && Distance(here, place) > 6);
    if (isAhead && _still > 0.8f)
        FreeYourself();
    if (_free < 0)
    {
        Hold(Key::A, false);
        Hold(Key::D, false);
        Hold(Key::Space, false);
        Hold(Key::E, false);
    }
}

void ScriptedHands::FreeYourself()
{
    _still = 0;
    _free = 0.7f;
    Hold(Key::Space, true);
    Hold(++_turns % 2 ? Key::A : Key::D, true);
    const auto look = Player()->RaycastData.Value();
    Hold(Key::E, look && look->HitObject() && look->HitObject()->GetComponentInParent<ManualDoorOpener>());
}

bool ScriptedHands::Use()
{
    if (_object == marked && !_isUsed && Core::Model<Models::ViewsStateModel>()->WindowOpened())
        return true; // pressing the key again would close the window
    if (constexpr float longEnough = 10; !FindTarget())
        return _isUsed || (_wasThere && _time > longEnough); // it was taken earlier
    Hold(Key::E, _isUsed && _pause > 0.9f);
    if (_isUsed && _pause < 0)
        return true;
    if (_isUsed || !Go(1.3f + std::max(_size, 0.6f)))
        return false;
    Hold(Key::W, false);
    Hold(Key::LeftShift, false);
    LookAt(_place);
    const auto data = Player()->RaycastData.Value();
    const Ref<GameObject> seen = data ? data->HitObject() : nullptr;
    const Ref<GameObject> wanted = _object == marked ? seen : _thing;
    const bool isSeen = seen && wanted && seen->GetTransform().IsChildOf(wanted->GetTransform());
    const bool isHidden = !isSeen && _quiet > 2; // somebody may be in the way, so the player steps to either side
    const bool goesLeft = std::fmod(_time, 6.0f) < 3;
    Hold(Key::A, isHidden && goesLeft);
    Hold(Key::D, isHidden && !goesLeft);
    _seen = isSeen ? _seen + _frame : 0;
    if (_seen < 0.3f || _pause > 0 || _quiet < 0.7f) // the view may still pass over other objects
        return false;
    Hold(Key::E, true);
    _isUsed = true;
    _pause = 1;
    return false;
}

bool ScriptedHands::HitMarked()
{
    if (_marker >= 0 && Core::Model<Models::ViewsStateModel>()->WindowOpened())
        return true; // the marked object was one to open
    if (!FindTarget())
    {
        Hold(Key::W, false);
        _without += _frame;
        return _marker >= 0 && _without > 1; // the next marker may be about to appear
    }
    _without = 0;
    if (!Go(1.7f))
        return false;
    Hold(Key::W, false);
    Hold(Key::LeftShift, false);
    LookAt(_place);
    if (_pause < 0)
    {
        Click();
        _pause = 0.3f;
    }
    return false;
}

bool ScriptedHands::Hit()
{
    if (_object == marked)
        return HitMarked();
    if (_blow && _blow->HasStruck() && _pause < 0)
        return true;
    if (!FindTarget())
        return _wasThere; // it is used up
    if (!Go(1.3f + _size))
        return false;
    Hold(Key::W, false);
    Hold(Key::LeftShift, false);
    LookAt(_place);
    if (_quiet < 1 || _pause > 0)
        return false;
    if (!_blow)
        _blow = Share<ScriptedBlow>(_thing);
    Click();
    _pause = 1.5f;
    return false;
}

bool ScriptedHands::Fight(float range)
{
    const Vector3 here = Player()->GetTransform().Position();
    Ref<Models::EnemyHealthModel> nearest;
    float least = range > 0 ? range : 300;
    for (const auto& enemy : _enemies)
        if (const float away = enemy ? glm::distance(here, enemy->GetTransform().Position()) - (enemy == _foe) : least;
            away < least && !enemy->IsDead() && enemy->GetGameObject().IsActiveInHierarchy() &&
            (range > 0 || away < (_deed->shoots ? 12 : tooNear) || IsOfTheStory(*enemy)) &&
            (IsOfTheStory(*enemy) || !IsHarmless(*enemy)))
        {
            nearest = enemy;
            least = away;
        }
    if (!nearest)
    {
        if (!_deed->Walks())
            for (const Key key : {Key::W, Key::LeftShift, Key::A, Key::D, Key::Space, Key::E})
                Hold(key, false);
        return _deed->enemies != Seeks || _quiet > 1.5f;
    }
    _foe = nearest; // keep to one enemy: changing between several would hit none of them
    CloseWindow();
    _quiet = 0;
    const Vector3 place = nearest->GetTransform().Position();
    if (_deed->enemies == RunsFrom)
    {
        RunFrom(place);
        return true;
    }
    if (IsInDanger())
    {
        Aim(false);
        RunFrom(place);
        return false;
    }
    if (_retreat > 0)
    {
        Aim(false);
        _retreat -= _frame;
        RunFrom(place);
        return false;
    }
    if (_deed->shoots)
    {
        Shoot(nearest->GetGameObject());
        return false;
    }
    const Vector3 size = BoundsOf(nearest->GetGameObject()).extents;
    const float away = Distance(here, place) - std::clamp(std::min(size.x, size.z) - 0.4f, 0.0f, 1.5f);
    if (away > 1.7f)
    {
        WalkTowards(place);
        if (away > 2.3f)
            return false;
    }
    else
        Hold(Key::W, false);
    Turn(place - here, false);
    if (_pause < 0)
    {
        constexpr float strong = 90; // health; don't stay within reach of such an enemy
        const bool isStrong = nearest->HealthMax() > strong;
        const float health = nearest->Health();
        _inVain = std::exchange(_foesHealth, health) == health && away < 1.7f ? _inVain + 1 : 0;
        if (isStrong && ++_blows % 3 == 0)
            _retreat = 1.5f;
        else if (_inVain > 0 && _inVain % 8 == 0) // for example, when the player stands too high above a crab
            _retreat = 1;
        else
            Click();
        _pause = isStrong ? 0.5f : 0.3f;
    }
    return false;
}

// Shoots from out of the enemy's reach. If the enemy comes near, the player runs, but stays near the fight.
void ScriptedHands::Shoot(const GameObject& enemy)
{
    if (Sundrift::FPManager::IsPlayerInWater()) // nobody can shoot in water
    {
        Aim(false);
        WalkTowards(_post);
        return;
    }
    const Vector3 here = Player()->GetTransform().Position();
    const Vector3 place = BoundsOf(enemy).center;
    const float away = glm::distance(place, here);
    constexpr float near = 8, far = 18;
    const bool isTooNear = away < near && Distance(here, _post) < far;
    Aim(!isTooNear && away < far);
    if (isTooNear)
        _retreat = 2;
    else if (away > far)
        WalkTowards(place);
    else
    {
        Hold(Key::W, false);
        Hold(Key::LeftShift, false);
        if (LookAt(place) && _pause < 0)
        {
            Click();
            _pause = 1.3f;
        }
    }
}

// Runs in the direction with the most room.
void ScriptedHands::RunFrom(const Vector3& enemy)
{
    Navigation& navigation = Navigation::Current();
    const Vector3 here = navigation.SamplePosition(Player()->GetTransform().Position(), 6).value_or(enemy);
    const float away = std::atan2(here.x - enemy.x, here.z - enemy.z);
    Vector3 best = navigation.SamplePosition(here + (here - enemy) * 3.0f, 6).value_or(here); // not into the sea
    float most = 0;
    for (const float turn : {0.0f, 40.0f, -40.0f, 75.0f, -75.0f, 105.0f, -105.0f})
    {
        const float angle = away + glm::radians(turn);
        NavMeshHit hit;
        navigation.Raycast(here, here + Vector3(std::sin(angle), 0, std::cos(angle)) * 12.0f, hit);
        const float room = Distance(hit.position, enemy);
        if (room > most + 1)
        {
            best = hit.position;
            most = room;
        }
    }
    WalkTowards(best);
}

bool ScriptedHands::WaitForStage()
{
    const auto quests = Core::Model<Models::QuestsModel>();
    return std::pair(quests->GetActiveQuestIndex(), quests->ActiveStage()) >= std::pair(_quest, _stage);
}

// Fishes in the direction of the view until there is a catch.
bool ScriptedHands::Fish()
{
    if (!_fisher)
        _fisher = Share<ScriptedFisher>();
    Hold(Key::Q, _fisher->WantsKey(_frame));
    return _fisher->HasCaught();
}

bool ScriptedHands::LookAt(const Vector3& place)
{
    const Transform& eye = Core::Model<Models::WorldCameraModel>()->WorldCamera->GetTransform();
    const Vector3 way = glm::normalize(place - eye.Position());
    Turn(way, true);
    return glm::dot(way, eye.Forward()) > 0.999f;
}

void ScriptedHands::Turn(const Vector3& direction, bool alsoUp)
{
    const Vector3 view = Core::Model<Models::WorldCameraModel>()->WorldCamera->GetTransform().Forward();
    const auto yaw = [](const Vector3& v) { return glm::degrees(std::atan2(v.x, v.z)); };
    const auto pitch = [](const Vector3& v)
    { return glm::degrees(std::asin(glm::clamp(glm::normalize(v).y, -1.0f, 1.0f))); };
    const float aside = std::remainder(yaw(direction) - yaw(view), 360.0f);
    const float down = alsoUp ? pitch(view) - pitch(direction) : 0;
    constexpr float pixelsPerDegree = 2, most = 60;
    Input::Current().Push(
        {.kind = WindowEvent::Kind::MouseMove,
         .position = {640, 360},
         .movement = glm::clamp(Vector2(aside, down) * pixelsPerDegree, -most, most)});
}

void ScriptedHands::Hold(Key key, bool isHeld)
{
    const auto found = std::ranges::find(_held, key);
    if (isHeld == (found != _held.end()))
        return;
    if (isHeld)
        _held.push_back(key);
    else
        _held.erase(found);
    Input::Current().Push({.kind = isHeld ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp, .key = key});
}

bool ScriptedHands::TakeTheWayHome()
{
    const Ref<Views::IView> offer = OfferOfTheWayHome();
    if (!offer)
        return _isUsed;
    if (_pause > 0)
        return false;
    _isUsed = true;
    _pause = 1;
    const Ref<Transform> button = dynamic_cast<const Component&>(*offer).GetTransform().Find("Panel/Buttons/OkButton");
    const Vector2 place = button->GetComponent<RectTransform>()->WorldRect().Center();
    for (const auto kind : {WindowEvent::Kind::MouseDown, WindowEvent::Kind::MouseUp})
        Input::Current().Push(
            {.kind = kind, .button = MouseButton::Left, .position = {place.x, Screen::Current().Size().y - place.y}});
    return false;
}

void ScriptedHands::Click()
{
    Press(MouseButton::Left, true);
    _clicking = 0.1f;
}

void ScriptedHands::Press(MouseButton button, bool isHeld)
{
    Input::Current().Push(
        {.kind = isHeld ? WindowEvent::Kind::MouseDown : WindowEvent::Kind::MouseUp,
         .button = button,
         .position = {640, 360}});
}

// One click starts aiming, and the next one ends it.
void ScriptedHands::Aim(bool aims)
{
    if (std::exchange(_isAiming, aims) == aims)
        return;
    Press(MouseButton::Right, true);
    Press(MouseButton::Right, false);
    _pause = 0.8f; // while the bow is drawn
}

void ScriptedHands::LetGo()
{
    if (std::exchange(_clicking, 0) > 0)
        Press(MouseButton::Left, false);
    Aim(false);
    while (!_held.empty())
        Hold(_held.back(), false);
}
} // namespace Game
