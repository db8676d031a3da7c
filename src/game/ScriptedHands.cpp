#include "game/ScriptedHands.h"

#include "control/cameras/PlayerCameras.h"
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
#include "world/markers/TokensModel.h"

#include <sstream>

namespace Game
{
namespace
{
template <class T>
Ref<T> Get()
{
    const auto models = Core::ModelsSystem::Instance();
    return models ? models->Get<T>() : nullptr;
}

Ref<Sundrift::PlayerEventHandler> Player()
{
    return Get<Sundrift::PlayerEventHandler>();
}

float Distance(const Vector3& a, const Vector3& b)
{
    return std::hypot(a.x - b.x, a.z - b.z);
}

constexpr const char* marked = "marker"; // for an object: what the nearest marker shows
constexpr float tooNear = 4.5f;          // for an enemy who is left alone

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

// Where one looks to see a thing.
Bounds BoundsOf(const GameObject& object)
{
    if (const auto collider = object.GetComponentInChildren<Collider>())
        return collider->GetBounds();
    if (const auto shown = object.GetComponentInChildren<Renderer>())
        return shown->GetBounds();
    return {object.GetTransform().Position(), {}};
}
} // namespace

bool ScriptedHands::Knows(std::string_view command)
{
    return command == "go" || command == "run" || command == "use" || command == "hit" || command == "fight" ||
           command == "shoot" || command == "rest" || command == "dodge" || command == "stage" || command == "carry" ||
           command == "quit" || command == "grab" || command == "fish" || command == "home";
}

ScriptedHands::ScriptedHands(std::string_view command)
{
    std::istringstream words{std::string(command)};
    words >> _deed;
    if (_deed == "stage")
    {
        if (!(words >> _quest >> _stage))
            throw std::invalid_argument("a stage is told by the numbers of quest and stage");
        _patience = 60;
    }
    else if (_deed == "carry" || _deed == "quit")
    {
        for (std::string name; words >> name;)
            if (int count = 0; words >> count)
                _load.emplace_back(name, count);
            else
                throw std::invalid_argument("how many of " + name + " is missing");
    }
    else if (_deed == "fish" || _deed == "home")
        _range = 0;
    else if ((_deed == "fight" || _deed == "shoot") && words.rdbuf()->in_avail() == 0)
        _range = 0; // with those of the story, wherever they are
    else if (_deed == "fight" || _deed == "shoot" || _deed == "rest" || _deed == "dodge")
    {
        if (!(words >> _range))
            throw std::invalid_argument("a number is missing");
    }
    else if (float x = 0, z = 0; words >> x >> z)
    {
        _place = {x, 0, z};
        if (!(words >> _range))
            _range = 1.2f;
    }
    else
    {
        _object = command.substr(std::min(_deed.size() + 1, command.size()));
        _range = 1.2f;
        if (_object.empty())
            throw std::invalid_argument("where to go is missing");
    }
}

ScriptedHands::~ScriptedHands()
{
    LetGo();
}

bool ScriptedHands::Play(float seconds)
{
    if (!Player())
        return true; // the game still loads
    if (_deed == "carry" || _deed == "quit")
    {
        _deed == "carry" ? Carry() : Application::Current().Quit();
        return false;
    }
    _frame = seconds;
    if (_clicking > 0 && (_clicking -= seconds) <= 0)
        Press(MouseButton::Left, false);
    _time += seconds;
    _pause -= seconds;
    _free -= seconds;
    _quiet += seconds;
    Heal();
    const Vector3 here = Player()->GetTransform().Position();
    _still = glm::distance(here, _before) > 1.5f * seconds ? 0 : _still + seconds;
    _before = here;
    if (!IsFight() && _deed != "run" && _deed != "grab" && !Fight(_deed == "dodge" || IsInDanger() ? 12 : tooNear))
        return true;
    const bool isDone = _deed == "go" || _deed == "run"       ? Go(_range)
                        : _deed == "use" || _deed == "grab"   ? Use()
                        : _deed == "hit"                      ? Hit()
                        : IsFight()                           ? Fight(_range)
                        : _deed == "fish"                     ? Fish()
                        : _deed == "home"                     ? TakeTheWayHome()
                        : _deed == "rest" || _deed == "dodge" ? _time > _range
                                                              : WaitForStage();
    if (isDone || _time > std::max(_patience, _range))
    {
        if (!isDone)
            Log::Error(
                "The script can't " + _deed + " " + _object + " at " + std::to_string(here.x) + ", " +
                std::to_string(here.z));
        LetGo();
        return false;
    }
    return true;
}

// After a good meal. What one can wear is worn, the rest fills first the hot bar, then the bag.
void ScriptedHands::Carry()
{
    const auto clothes = Get<Models::InventoryEquipmentModel>();
    for (ItemsContainer* const all :
         {&clothes->ItemsContainer(), &Get<Models::HotBarModel>()->ItemsContainer(),
          &Get<Models::InventoryModel>()->ItemsContainer()})
        all->RemoveAllItems();
    Revival::Refill();
    for (const auto& [name, count] : _load)
    {
        const ItemData& item = Get<Models::ItemsDB>()->GetItem(name);
        if (const auto* const slot = item.GetProperty(ItemProperty::Name::EquipmentCategory))
            clothes->ItemsContainer().SetCell(clothes->GetSlotIdByCategory(slot->EquipmentCategory), item.Id, count);
        else
            Get<Models::InventoryOperationsModel>()->AddItemToPlayer(
                name, count, {}, {.priority = Models::AddedItemDestinationPriority::HotBar, .belongsToPlayer = true});
    }
}

// The place in the hot bar, or -1.
int ScriptedHands::FindMedicine()
{
    const auto& cells = Get<Models::HotBarModel>()->ItemsContainer().Cells();
    const auto found = std::ranges::find_if(
        cells, [](const auto& cell) { return cell->IsHasItem() && cell->Item()->Name().starts_with("medical"); });
    return found == cells.end() ? -1 : static_cast<int>(found - cells.begin());
}

// Badly hurt, with something to drink against it once there is time.
bool ScriptedHands::IsInDanger()
{
    constexpr float badly = 0.4f;
    const auto health = Get<Models::PlayerHealthModel>();
    return health->Health() < badly * health->HealthMax() && FindMedicine() >= 0;
}

void ScriptedHands::Heal()
{
    Hold(_medicine, false);
    const auto health = Get<Models::PlayerHealthModel>();
    const int cell = FindMedicine();
    _sick += _frame;
    if (cell < 0 || _sick < 1.5f || !Get<Models::PlayerConsumeModel>()->IsCanConsume() ||
        health->Health() > health->HealthMax() * 0.6f)
        return;
    _sick = 0;
    _medicine = static_cast<Key>(static_cast<int>(Key::Digit1) + cell);
    Hold(_medicine, true);
}

const TokenData* ScriptedHands::FindMarker(const Vector3& here, int kind)
{
    const TokenData* nearest = nullptr;
    for (const TokenData& token : Get<Models::TokensModel>()->Tokens())
        if ((kind < 0 || token.configIdx == kind) && !token.key.starts_with("Tomb") &&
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
    _marker = marker->configIdx;
    _place = marker->position;
    // It floats above the thing, so one looks up and down below it.
    _place.y = here.y + 0.9f + 0.8f * std::sin(_time * 2);
    return true;
}

bool ScriptedHands::FindTarget()
{
    if (_object.empty())
        return true;
    if (_object == marked)
        return FindMarked();
    const Ref<GameObject> object = Application::Current().Scenes().FindByName(_object);
    if (object)
    {
        const Bounds bounds = BoundsOf(*object);
        _place = bounds.center;
        _size = std::min(bounds.extents.x, bounds.extents.z);
    }
    return object && object->IsActiveInHierarchy();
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

void ScriptedHands::WalkTowards(const Vector3& place)
{
    const Vector3 here = Player()->GetTransform().Position();
    Navigation& navigation = Navigation::Current();
    const auto ground = [&](const Vector3& point) { return navigation.SamplePosition(point, 6).value_or(point); };
    Vector3 next = place;
    NavMeshPath path;
    Vector3 target = place;
    if (const auto terrain = Application::Current().Scenes().FindObjectOfType<Terrain>(); terrain && target.y == 0)
        target.y = terrain->GetTransform().Position().y + terrain->SampleHeight(target);
    if (constexpr float far = 100; !navigation.SamplePosition(here, 6))
        next = navigation.SamplePosition(here, far).value_or(place); // out at sea: to the shore first
    else if (navigation.CalculatePath(ground(here), ground(target), path))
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
    const Vector3 view = Get<Models::WorldCameraModel>()->WorldCamera->GetTransform().Forward();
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
    Hold(Key::E, true); // it may be a door
}

bool ScriptedHands::Use()
{
    if (constexpr float longEnough = 10; !FindTarget())
        return _isUsed || _time > longEnough; // it has been taken before
    Hold(Key::E, _isUsed && _pause > 0.9f);
    if (_isUsed && _pause < 0)
        return true;
    if (_isUsed || !Go(1.9f))
        return false;
    Hold(Key::W, false);
    Hold(Key::LeftShift, false);
    LookAt(_place);
    const auto data = Player()->RaycastData.Value();
    const Ref<GameObject> seen = data ? data->HitObject() : nullptr;
    const Ref<GameObject> wanted = _object == marked ? seen : Application::Current().Scenes().FindByName(_object);
    if (!seen || !wanted || !seen->GetTransform().IsChildOf(wanted->GetTransform()) || _pause > 0 || _quiet < 0.7f)
        return false;
    Hold(Key::E, true);
    _isUsed = true;
    _pause = 1;
    return false;
}

bool ScriptedHands::HitMarked()
{
    if (_marker >= 0 && Get<Models::ViewsStateModel>()->WindowOpened())
        return true; // it was a thing to be opened
    if (!FindTarget())
    {
        Hold(Key::W, false);
        _without += _frame;
        return _marker >= 0 && _without > 1; // the next one may be about to come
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
    if (_isUsed && _pause < 0)
        return true;
    if (!FindTarget())
        return true; // it is used up
    if (_isUsed || !Go(1.3f + _size))
        return false;
    Hold(Key::W, false);
    Hold(Key::LeftShift, false);
    LookAt(_place);
    if (_quiet < 1)
        return false;
    Click();
    _isUsed = true;
    _pause = 1.5f;
    return false;
}

bool ScriptedHands::Fight(float range)
{
    const Vector3 here = Player()->GetTransform().Position();
    Ref<Models::EnemyHealthModel> nearest;
    float least = range > 0 ? range : 300;
    for (const auto& enemy : Application::Current().Scenes().FindObjectsOfType<Models::EnemyHealthModel>())
        if (const float away = glm::distance(here, enemy->GetTransform().Position());
            !enemy->IsDead() && away < least &&
            (range > 0 || away < (_deed == "shoot" ? 12 : tooNear) || IsOfTheStory(*enemy)) &&
            (IsOfTheStory(*enemy) || !IsHarmless(*enemy)))
        {
            nearest = enemy;
            least = away;
        }
    if (!nearest)
    {
        if (IsFight() || _deed == "rest" || _deed == "dodge" || _deed == "stage") // else it would walk on
            for (const Key key : {Key::W, Key::LeftShift, Key::A, Key::D, Key::Space, Key::E})
                Hold(key, false);
        return !IsFight() || _quiet > 1.5f;
    }
    _quiet = 0;
    const Vector3 place = nearest->GetTransform().Position();
    if (_deed == "dodge")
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
    if (_deed == "shoot")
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
        constexpr float strong = 90; // blows of such a one are not to be waited for
        const bool isStrong = nearest->HealthMax() > strong;
        if (isStrong && ++_blows % 3 == 0)
            _retreat = 1.5f;
        else
            Click();
        _pause = isStrong ? 0.5f : 0.3f;
    }
    return false;
}

// From where they can't reach him; whoever comes near makes him run.
void ScriptedHands::Shoot(const GameObject& enemy)
{
    const Vector3 place = BoundsOf(enemy).center;
    const float away = glm::distance(place, Player()->GetTransform().Position());
    constexpr float near = 8, far = 18;
    Aim(away > near && away < far);
    if (away < near)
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

// Where there is most room.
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

bool ScriptedHands::WaitForStage() const
{
    const auto quests = Get<Models::QuestsModel>();
    return std::pair(quests->GetActiveQuestIndex(), quests->ActiveStage()) >= std::pair(_quest, _stage);
}

// Where he looks, until something is caught.
bool ScriptedHands::Fish()
{
    if (!_fisher)
        _fisher = Share<ScriptedFisher>();
    Hold(Key::Q, _fisher->WantsKey(_frame));
    return _fisher->HasCaught();
}

bool ScriptedHands::LookAt(const Vector3& place)
{
    const Transform& eye = Get<Models::WorldCameraModel>()->WorldCamera->GetTransform();
    const Vector3 way = glm::normalize(place - eye.Position());
    Turn(way, true);
    return glm::dot(way, eye.Forward()) > 0.999f;
}

void ScriptedHands::Turn(const Vector3& direction, bool alsoUp)
{
    const Vector3 view = Get<Models::WorldCameraModel>()->WorldCamera->GetTransform().Forward();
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
    const auto& shown = Views::ViewsSystem::Instance()->ActiveViews();
    const auto offer = shown.find(ViewConfigID::TeleporHomeConfig);
    if (offer == shown.end() || offer->second.empty())
        return _isUsed;
    if (_pause > 0)
        return false;
    _isUsed = true;
    _pause = 1;
    const Ref<Transform> button =
        dynamic_cast<const Component&>(*offer->second.back()).GetTransform().Find("Panel/Buttons/OkButton");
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

// One click begins it, the next one ends it.
void ScriptedHands::Aim(bool aims)
{
    if (std::exchange(_isAiming, aims) == aims)
        return;
    Press(MouseButton::Right, true);
    Press(MouseButton::Right, false);
    _pause = 0.8f; // until the bow is drawn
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
