#include "base/building/ConstructionTest.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/placement/BuildingPiece.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/combat/ranged/Projectiles.h"
#include "control/cursors/CursorIdentifier.h"
#include "core/ids/WorldObjectID.h"
#include "engine/animation/Animator.h"
#include "items/containers/HotBarModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/Doors.h"

using namespace Game;
using namespace Game::Models;

namespace
{
enum class Hand
{
    Mouse,
    Finger,
    Sword, // the button for a finger
    Key
};

// One press before one thing, in each situation.
class PressTest : public ConstructionTest, public Object
{
protected:
    PressTest()
    {
        Screen::Current().SetSize({1920, 1080});
        Find<PlayerHealthModel>()->CantRecieveDamage(true);
        Find<ShelterUpgradeModel>()->OnInteractWithShelterUpgradeTable.Add(this, &PressTest::OnBench);
    }
    void OnBench() { isBenchUsed = true; }

    void Press(Hand hand)
    {
        if (hand == Hand::Key)
            return Tap(Key::E);
        if (hand == Hand::Mouse)
            return Click();
        const Vector2 place = hand == Hand::Sword ? Vector2(1750, 280) : Vector2(1400, 900);
        Touch(WindowEvent::Kind::FingerDown, place);
        application.Run(0.1);
        Touch(WindowEvent::Kind::FingerUp, place);
        application.Run(0.1);
    }
    Ref<GameObject> Add(const std::string& thing)
    {
        if (thing.empty())
            return {};
        const auto object = AddObjects("[" + thing + "]").front();
        const auto identifier = object->GetComponentInChildren<CursorIdentifier>();
        const Ref<Collider> part = (identifier ? identifier->GetGameObject() : *object).GetComponentInChildren<Collider>();
        Vector3 place = InView(1.4f) - part->GetBounds().center;
        place.y = 0;
        object->GetTransform().SetPosition(place);
        application.Run(0.1);
        return object;
    }
    // Everything that a press can do; two things at once are joined.
    std::string Done(const Ref<GameObject>& thing, const std::function<void()>& press)
    {
        isBenchUsed = false;
        const auto door = thing ? thing->GetComponentInChildren<ManualDoorOpener>() : nullptr;
        const Quaternion leaf = door ? door->DoorRoot()->Rotation() : Quaternion();
        const std::size_t fires = Standing(WorldObjectID::CampFire);
        press();
        application.Run(0.15);
        std::string done;
        const auto animator = player->GetGameObject().GetComponentInChildren<Animator>();
        const int layer = animator->GetLayerIndex("Attack");
        if (animator->GetCurrentState(layer).IsName("Swing") || animator->GetNextState(layer).IsName("Swing"))
            done += "blow ";
        if (application.Scenes().FindObjectOfType<ArrowProjectile>())
            done += "shot ";
        if (Find<ViewsStateModel>()->WindowOrPopupOpened() || isBenchUsed || (door && door->DoorRoot()->Rotation() != leaf))
            done += "use ";
        if (Standing(WorldObjectID::CampFire) != fires)
            done += "placed ";
        return done;
    }

    bool isBenchUsed = false;
};
} // namespace

TEST_F(PressTest, EachPressHasOneMeaning)
{
    const std::pair<const char*, const char*> things[] = {
        {"gate", R"({"template": "defense_door_wood"})"},
        {"chest", R"({"template": "items_box_wooden_small"})"},
        {"fire", R"({"template": "CampFire"})"},
        {"workshop", R"({"template": "Tools"})"},
        {"bench", R"({"SphereCollider": {"center": [0, 1, 0], "radius": 0.3}, "CursorIdentifier": {"_cursorID": "TableUpgradeCurcor"},
                      "TableUpgradeShelterView": {"ShelterModelID": "Ship"}})"},
        {"grave", R"({"template": "Tomb"})"},
        {"tree", R"({"template": "Pine"})"},
        {"nothing", ""}};
    const auto rest = [](const char*) {};
    struct Situation
    {
        const char* name;
        const char* press;      // what it does before each of the things that can be used
        const char* elsewhere;  // before a tree, and nothing
        const char* key;        // what the key does with what can be used
        std::function<void()> begin, end;
    };
    const Situation situations[] = {
        {"alone", "use ", "blow ", "use ", [] {}, [] {}},
        {"in a fight", "blow ", "blow ", "use ",
         [this] { AddObjects(R"([{"name": "Enemy", "template": "animal_wolf", "position": [0, 0, -6]}])"); },
         [] { DestroyNow(SceneManager::Current().FindByName("Enemy")); }},
        {"on the run after a blow", "blow ", "blow ", "use ",
         [this]
         {
             ControlTest::Press(Key::S);
             Click();
             application.Run(1.2);
         },
         [this] { Release(Key::S); }},
        {"aiming", "shot ", "shot ", "use ",
         [this]
         {
             Find<HotBarModel>()->ItemsContainer().SetItem(1, Share<SavableItem>(ItemsDB::Instance().GetItem("weapon_bow_hunting"), 1));
             Find<HotBarModel>()->Equp(1);
             application.Run(0.1);
             Click(MouseButton::Right);
             application.Run(1);
         },
         [this]
         {
             Click(MouseButton::Right);
             PutToolsAway();
         }},
    };
    for (const Situation& situation : situations)
        for (const auto& [name, thing] : things)
            for (const Hand hand : {Hand::Mouse, Hand::Sword, Hand::Finger, Hand::Key})
            {
                SCOPED_TRACE(testing::Message() << name << ", " << situation.name << ", hand " << int(hand));
                player->SetPosition({0, 0.05f, 0});
                situation.begin();
                const Ref<GameObject> object = Add(thing);
                const bool isUsable = object && object->GetComponentInChildren<CursorIdentifier>();
                EXPECT_EQ(Done(object, [&] { Press(hand); }), !isUsable ? hand == Hand::Key ? "" : situation.elsewhere : hand == Hand::Key ? situation.key : situation.press);
                Views::ViewsSystem::Instance()->HideAll();
                situation.end();
                for (const auto& arrow : application.Scenes().FindObjectsOfType<ArrowProjectile>())
                    DestroyNow(arrow->GetGameObject());
                if (object)
                    DestroyNow(object);
                application.Run(1.5);
            }
}
